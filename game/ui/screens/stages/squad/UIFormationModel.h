#pragma once

#include "game/ui/screens/stages/squad/Squads.h"

// The lobby's menu of squads. What was changed is saved when the player leaves it, or presses the back key.
class UIFormationModel final : public GameScreen<UIFormationModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIFormation", .From = eOrderFrom::Fixed, .Back = eBackKey::Pass, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, LeftDeck, RightDeck, ToggleSort)

    struct SortInfo {
        std::string TextSort;
        bool IsUp = true;
    };
    struct Showing : SquadShowing {
        ReactiveProperty<SortInfo> FormationSortInfo;
    };

    UIFormationModel(ScreenServices& services, Squads& squads, LocalSettingsController& settings)
        : GameScreen(services),
          _squads(squads),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { _squads.Refresh(it, eRows::Refreshed); }
    void WhenCloseView(Showing& it) { _currentDeckIndex = it.Decks.Key(); }
    Task<> On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);
    Task<bool> OnReqClose(Showing& it);

private:
    Task<> ChooseOrderAsync(Showing& it);

    Squads& _squads;
    LocalSettingsController& _settings;
    int32_t _currentDeckIndex = 0;  // from one opening to the next
};
