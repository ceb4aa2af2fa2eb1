#include "game/battle/flow/end/Result.h"

#include "engine/base/math/Numbers.h"
#include "game/battle/flow/Battles.h"
#include "game/data/BattleScores.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

Result::Result(BattleController& battle, Services& services)
    : Server(services.Get<MainServerHandler>()),
      Common(services.Get<ServiceCommon>()),
      Boxes(services.Get<UIMessageBoxModel>()),
      _battle(battle) {}

Task<> Result::FinishAsync() {
    if (!IsBattleResult) _battle.Battles.StageAfterAction = eStageAfterAction::Giveup;
    _battle.UpdateMissionInfos(true);
    BattleScore = _battle.CalcBattleScore();
    // While nobody knows what became of an earlier battle, the server would take the same result for that one's.
    bool isEarlierInDoubt = Server.IsAccountInDoubt();
    std::optional<BattleResult> result;
    do {
        if (isEarlierInDoubt) co_await FetchAccountAsync(Server);
        isEarlierInDoubt = isEarlierInDoubt && Server.IsAccountInDoubt();
        if (!isEarlierInDoubt) result = co_await _battle.SendResultAsync();
    } while (!result && co_await AskToSendAgainAsync());

    if (result) {
        _battle.Game.Sound.StopBgm(0.3f);
        co_await _battle.Screens.ShowResultAsync(_battle, std::move(*result), _battle.Life);
        co_await TellOfVictoryAsync();
    } else if (!Server.IsAccountInDoubt()) {  // that, the lobby sees to
        co_await FetchAccountAsync(Server);   // it was refused, so the account may be another by now
    }
    if (!_battle.IsCloseBattle()) _battle.Battles.Leave();
}

Task<> Result::TellOfVictoryAsync() {
    if (const StageData* stage = _battle.GetStageData(); stage && stage->AfterTalk != 0 && IsBattleResult)
        co_await _battle.Screens.ShowNewTalkAsync(stage->AfterTalk, _battle.Life);
}

// The back key rests: pressed once too often, it would throw a victory away.
Task<bool> Result::AskToSendAgainAsync() {
    const Guard noBackKey = Service<UIController>().BlockEscape(UIController::eBlock::Everybody);
    const MessageBox box{.Title = TextTable::Get("UI_Battle_ResultFailed_Title"),
                         .Text = TextTable::Get("UI_Battle_ResultFailed_Content"),
                         .Button1 = "UI_Battle_ResultFailed_Again",
                         .Button2 = "UI_Battle_ResultFailed_Leave"};
    co_return co_await Boxes.AskAsync(box, _battle.Life) == eAnswer::Ok;
}

// Who wins early scores for the seconds left, but in a lesson no more than 15 % of what clearing it asks for. A
// defeat leaves the more of them, the worse it is.
int32_t Result::CalcBattleScore() const {
    const float secondsLeft = IsBattleResult ? std::max(_battle.Waves.BattleWaveLimitRemainTime.Value(), 0.f) : 0;
    float timeBonus = secondsLeft * ScoreOfSecondLeft;
    if (const StageData* stage = _battle.GetStageData()) {
        const auto forClearing = std::ranges::find_if(stage->StageFixRewards, &StageFixRewardInfo::IsClear);
        if (forClearing != stage->StageFixRewards.end())
            timeBonus = std::min(timeBonus, float(forClearing->Score) * 0.15f);
    }
    return ToWhole((timeBonus + _battle.Deaths.KillScore) * (1 + _battle.LevelControl.ScoreFactor()));
}

// After a failure the account stays as it is: the request that is sent again must bear the same number.
Task<bool> Result::AcceptAsync(const ISC_Common& reply, bool isCounted) {
    // First, as an account that is fetched anew has counted the battle already.
    if (!reply.Error && isCounted) _battle.Game.Player.Heroes->IncreaseBattleCount(*_battle.GetDeckInfo());
    // Of a battle that has been closed meanwhile nobody is told, as it would last until the player has read it.
    const auto endWithBattle = [this] {
        if (_battle.IsCloseBattle()) throw Cancelled();
    };
    endWithBattle();
    if (reply.Error)
        co_await Server.ErrorHandling(reply.Error);
    else
        co_await Server.SettleDoubtAsync();
    endWithBattle();
    co_return reply.Error == 0;
}

Task<std::optional<BattleResult>> Result::SendAsync() {
    const CharacterStoryStageData* node = _battle.Order().Story;
    return node ? SendStoryAsync(*node) : SendStageAsync();
}

Task<std::optional<BattleResult>> Result::SendStageAsync() {
    const DeckInfo& deck = *_battle.GetDeckInfo();
    const int32_t stage = _battle.GetStageIndex();
    const auto reply =
        co_await SendOnce(CS_StageFinish{.StageIndex = stage,
                                         .DeckIndex = deck.Key,
                                         .Score = BattleScore,
                                         .ClearWaveCount = _battle.Waves.ClearWave,
                                         .IsClear = IsBattleResult,
                                         .Mission = IsBattleResult ? _battle.Missions.WonBits() : 0});
    if (!co_await AcceptAsync(reply, IsBattleResult)) co_return std::nullopt;

    Common.LogNormalStageFinish(stage);
    std::vector<std::string> missions;
    if (IsBattleResult && reply.MissionInfos) missions = _battle.Missions.WonNames();
    co_return BattleResult{.IsBattleResult = IsBattleResult,
                           .BattleScore = BattleScore,
                           .Rewards = _battle.Game.Player.Items->ToRewardInfos(reply.RewardInfos),
                           .Missions = missions,
                           .IsEnableRetry = true};
}

// The server takes any result as the node's end, so none goes out before the first win. From then on that of the
// last battle still counts for its score; a plain one is no news any more.
Task<std::optional<BattleResult>> Result::SendStoryAsync(const CharacterStoryStageData& node) {
    BattleResult result{.IsBattleResult = IsBattleResult, .BattleScore = BattleScore, .Story = &node};
    const bool isReplay = _battle.GetDeckInfo()->GetCharacterInfo(0)->Story >= node.NodeIndex;
    const bool isNews = isReplay ? node.NodeType != eCharacterStoryStageNodeType::Battle : IsBattleResult;
    if (!isNews) co_return result;

    const auto reply = co_await SendOnce(
        CS_CharacterStoryFinish{.Group = node.Group, .Node = node.NodeIndex, .Score = BattleScore});
    if (!co_await AcceptAsync(reply, false)) co_return std::nullopt;
    result.IsBattleFinish = true;
    result.Rewards = _battle.Game.Player.Items->ToRewardInfos(reply.RewardInfos);
    co_return result;
}
