#pragma once

#include "game/battle/flow/IBattleScreens.h"
#include "game/net/MainServerHandler.h"

class ServiceCommon;
class Services;
class UIMessageBoxModel;

// From a decided battle to the lobby: the score, the server's word on it, the result screen, the talk after it.
class Result {
public:
    Result(BattleController& battle, Services& services);

    Task<> FinishAsync();
    // The scene after a lesson, which is told once: to whoever leaves, and to whoever plays it again.
    Task<> TellOfVictoryAsync();

    // What a lesson does; modes have their own.
    int32_t CalcBattleScore() const;
    Task<std::optional<BattleResult>> SendAsync();

    // The way of every finish request. Without a network the handler would ask to send again for ever; here the
    // player may leave instead.
    template <class CS>
    Task<typename CS::Reply> SendOnce(const CS& request) {
        return Server.Send(request, eSend::Once);
    }
    // False when the request has failed, after the player has been told why. A battle that is counted is one more
    // for each hero of the deck.
    Task<bool> AcceptAsync(const ISC_Common& reply, bool isCounted);

    bool IsBattleResult = false;  // won
    int32_t BattleScore = 0;

    MainServerHandler& Server;
    ServiceCommon& Common;
    UIMessageBoxModel& Boxes;

    // Whether to try once more, after a result that the server hasn't taken.
    Task<bool> AskToSendAgainAsync();

private:
    Task<std::optional<BattleResult>> SendStageAsync();
    Task<std::optional<BattleResult>> SendStoryAsync(const CharacterStoryStageData& node);

    BattleController& _battle;
};
