#pragma once

#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/modes/Goals.h"

class AfterBattle;
class ITutorial;
class LobbyNavigation;
class RollingOfferHelper;
class UILobbyModel;
struct CostumeData;
struct StageData;

// The lobby of the costume stage: what there is to wear, and two tracks of rewards for the clears of a week.
class UICoordiHouseModel final : public GameScreen<UICoordiHouseModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICoordiHouse", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonGoto, ButtonGotoShop, ButtonCostumeList)

    struct Showing : CallUIEvent {
        const StageData* Stage = nullptr;
        ReactiveProperty<MaterialCost> MainInfo;  // of a battle; without an item there is none
        std::string FigureAddress;                // of the lobby's hero, who tries them on:
        Rows<const CostumeData*> CosDatas;
        ReactiveProperty<uint32_t> PlayCount{0};
        ReactiveProperty<bool> IsLock2{true};  // the second track takes the student card
        Rows<GoalRow> Reward1s, Reward2s;
    };

    UICoordiHouseModel(ScreenServices& services, LobbyNavigation& navigation, AfterBattle& afterBattle,
                       RollingOfferHelper& offers, ITutorial& tutorial, UILobbyModel& lobby)
        : GameScreen(services),
          _navigation(navigation),
          _afterBattle(afterBattle),
          _offers(offers),
          _tutorial(tutorial),
          _lobby(lobby) {}

    Task<> WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenCloseView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    void ShowCostumes(Showing& it) const;

    LobbyNavigation& _navigation;
    AfterBattle& _afterBattle;
    RollingOfferHelper& _offers;
    ITutorial& _tutorial;
    UILobbyModel& _lobby;
};
