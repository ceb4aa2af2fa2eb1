/*
 * Declares the hub of stage tabs and the state of one showing of it: where to start, the tab host,
 * and the marks of the tab buttons. An event names a tab, the private methods guard and carry out
 * the change, and marks and news follow from it.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/TabHost.h"

class AfterBattle;
class ContentLocks;
class ITutorial;
class LobbyNavigation;
class LocalSettingsController;
class ShopHelper;
class UITransitionModel;

// The way to every kind of stage: a tab for each, and the news that greets the player on it.
class UIStageMainModel final : public GameScreen<UIStageMainModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStageMain", .From = eOrderFrom::Lobby, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Tab_Story, Tab_Farming, Tab_AbilityTest, Tab_Olympiad)

    struct TabCellInfo {
        bool IsLock = false, IsSelect = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(eEventType startTab = eEventType::Tab_Story, std::optional<int32_t> startStoryStage = {});
        // Only the first opening reads these two; later changes of tab leave them alone.
        const eEventType StartTabType;
        const std::optional<int32_t> StartStoryStage;
        TabHost Tabs;  // in the order of the events
        Rows<TabCellInfo> TabCellInfos;
        bool IsOn(eEventType tab) const;
    };

    UIStageMainModel(ScreenServices& services, LobbyNavigation& navigation, ContentLocks& locks,
                     ITutorial& tutorial, LocalSettingsController& settings, ShopHelper& shop,
                     AfterBattle& afterBattle, UITransitionModel& transition);

    Task<> WhenOpenView(Showing& it);
    // The locks hang on the account, so the marks are made anew with it.
    void ShowAccount(Showing& it) { ShowTabs(it); }
    void WhenCloseView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    bool IsOutOfSeason(eEventType tab) const;
    // False out of season, else what the tab host answers. The first opening of the story uses
    // instead to bring its starting stage.
    Task<bool> ProcessChangeTabAsync(Showing& it, eEventType tab, TabChild instead = {});
    void ShowTabs(Showing& it) const;

    Task<> ArriveAsync(Showing& it);
    Task<> TellNewsAsync(Showing& it);
    Task<> ShowStoryStageFirstOpenUIAsync(Showing& it);
    Task<> ShowOlympiadOpenUIAsync(Showing& it);
    Task<> ShowAbilityTestLastSeasonRewardUIAsync(Showing& it);

    // Held by reference, so all of these must outlive the model.
    ContentLocks& _locks;
    ITutorial& _tutorial;
    LocalSettingsController& _settings;
    ShopHelper& _shop;
    AfterBattle& _afterBattle;
    UITransitionModel& _transition;
};
