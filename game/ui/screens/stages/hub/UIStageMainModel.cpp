/*
 * Runs the hub of stage tabs: it opens on the wanted tab or falls back to the story, guards the
 * changes of tab, and greets the player with tutorials and news. A tapped button and the first
 * opening both go through ProcessChangeTabAsync, and the tab host's CurrentTab is the shared state
 * that the row marks and the news follow. The order of opening matters: the rows listen first,
 * then a tab is chosen, then ArriveAsync plays what is due, and at its end the news begins to
 * follow the tabs.
 */
#include "game/ui/screens/stages/hub/UIStageMainModel.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/modes/abilitytest/UIAbilityTestModel.h"
#include "game/ui/screens/modes/farming/UIFarmingStageModel.h"
#include "game/ui/screens/modes/olympiad/UIOlympiadModel.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"
#include "game/ui/screens/stages/hub/Announcements.h"
#include "game/ui/screens/stages/lessons/UIStoryStageModel.h"

namespace {

using eHubTab = UIStageMainModel::eEventType;

// The order must be that of the events from Tab_Story on, for PlaceOfTab and TabAtPlace turn one
// into the other by counting alone. The first tab has no lock.
const std::vector<TabHost::Tab>& HubTabs() {
    static const std::vector<TabHost::Tab> tabs = {
        {"UI_MainContents_Lesson", ChildOf<UIStoryStageModel>()},
        {"UI_MainContents_Autonomy", ChildOf<UIFarmingStageModel>(), eContentsType::Farming},
        {"UI_MainContents_AbilityTest", ChildOf<UIAbilityTestModel>(), eContentsType::AbilityTest},
        {"UI_MainContents_Olympiad", ChildOf<UIOlympiadModel>(), eContentsType::Olympiad},
    };
    return tabs;
}

// Tab_Olympiad, three after Tab_Story, is at place 3. None would give -1, which is no place.
int PlaceOfTab(eHubTab tab) { return int(tab) - int(eHubTab::Tab_Story); }
eHubTab TabAtPlace(size_t place) { return eHubTab(int(place) + int(eHubTab::Tab_Story)); }

eHubTab TabOfContent(eContentsType content) {
    for (size_t place = 0; place < HubTabs().size(); place++)
        if (HubTabs()[place].Lock == content) return TabAtPlace(place);
    return eHubTab::Tab_Story;
}

}  // namespace

UIStageMainModel::Showing::Showing(eEventType startTab, std::optional<int32_t> startStoryStage)
    : StartTabType(startTab),
      StartStoryStage(startStoryStage),
      Tabs(*this, HubTabs()) {}

bool UIStageMainModel::Showing::IsOn(eEventType tab) const { return Tabs.CurrentTab == PlaceOfTab(tab); }

UIStageMainModel::UIStageMainModel(ScreenServices& services, LobbyNavigation& navigation, ContentLocks& locks,
                                   ITutorial& tutorial, LocalSettingsController& settings, ShopHelper& shop,
                                   AfterBattle& afterBattle, UITransitionModel& transition)
    : GameScreen(services),
      _locks(locks),
      _tutorial(tutorial),
      _settings(settings),
      _shop(shop),
      _afterBattle(afterBattle),
      _transition(transition) {
    // The handler keeps a pointer to this model, which must therefore live as long as navigation
    // can call it. The hub opens even for an olympiad out of season and then lands on the story;
    // the result tells the caller so.
    navigation.OpenWith(Screen.Id, [this](ContentLink link) -> Task<bool> {
        const eEventType tab = TabOfContent(link.Content);
        _ui.Open<UIStageMainModel>(tab, link.Place);
        co_return !IsOutOfSeason(tab);
    });
}

// --- Tabs ---

Task<> UIStageMainModel::WhenOpenView(Showing& it) {
    it.Life.Hold(_ui.HideBeneath(it));
    // Subscribed before the first change of tab, so that this change marks the rows too.
    it.Tabs.CurrentTab.Subscribe([this, &it](int) { ShowTabs(it); }, it.Life);
    // False also when the story was asked for, so that it opens once, below, with its starting
    // stage. A start tab that can't be opened ends there as well.
    const bool isOnMode =
        it.StartTabType != eEventType::Tab_Story && co_await ProcessChangeTabAsync(it, it.StartTabType);
    if (!isOnMode)
        co_await ProcessChangeTabAsync(it, eEventType::Tab_Story, ChildOf<UIStoryStageModel>(it.StartStoryStage));
    co_await ArriveAsync(it);
}

void UIStageMainModel::WhenCloseView(Showing&) { _afterBattle.Forget(); }

// What only its tutorial keeps locked begins with that.
Task<> UIStageMainModel::On(Showing& it, eEventType event) {
    // None must go no further: its place of -1 would index far outside the tabs.
    if (event == eEventType::None) co_return;
    const auto& lock = HubTabs()[size_t(PlaceOfTab(event))].Lock;
    // Out of season the tutorial is passed over, and the change of tab below gives the reason.
    const auto tutorial = lock && !IsOutOfSeason(event) ? _locks.TutorialDue(*lock) : std::nullopt;
    if (tutorial && co_await _tutorial.OpensAsync(*tutorial)) co_return;
    co_await ProcessChangeTabAsync(it, event);
}

bool UIStageMainModel::IsOutOfSeason(eEventType tab) const {
    return tab == eEventType::Tab_Olympiad && !_player.Progress->GetActiveOlympiadData();
}

Task<bool> UIStageMainModel::ProcessChangeTabAsync(Showing& it, eEventType tab, TabChild instead) {
    // A tab already on isn't questioned, so a season that ends while its tab is open brings no
    // message on a second tap.
    if (!it.IsOn(tab) && IsOutOfSeason(tab)) {
        // The key of a text: no olympiad is being held.
        _boxes.Tell("ERROR", "유효한 보스레이드 데이터가 존재하지 않습니다.");
        co_return false;
    }
    co_return co_await it.Tabs.ChangeAsync(PlaceOfTab(tab), std::move(instead));
}

void UIStageMainModel::ShowTabs(Showing& it) const {
    std::vector<TabCellInfo> rows;
    for (const TabHost::Tab& tab : HubTabs())
        rows.push_back({tab.Lock && _locks.IsLockContents(*tab.Lock), it.IsOn(TabAtPlace(rows.size()))});
    it.TabCellInfos.Replace(std::move(rows));
}

// --- What greets the player ---

Task<> UIStageMainModel::ArriveAsync(Showing& it) {
    using enum eTutorialType;
    for (const eTutorialType tutorial : {UnlockFarming, UnlockAbilityTest, UnlockOlympiad}) {
        co_await _tutorial.StartTutorial(tutorial);
        // The hub may have been closed while the tutorial ran.
        if (it.Closed()) co_return;
    }
    ShowTabs(it);
    co_await _transition.LiftedAsync(it.Life);  // what comes now is to be seen from its beginning
    if (it.IsOn(eEventType::Tab_Story)) co_await _shop.CheckShopPackageTrigger(ePackageTrigger::ClearStoryMode);
    // Subscribed last, so that earlier changes of tab bring no news over a tutorial or the
    // transition.
    it.Tabs.CurrentTab.Subscribe([this, &it](int) { it.Life.Start(TellNewsAsync(it)); }, it.Life);
}

Task<> UIStageMainModel::TellNewsAsync(Showing& it) {
    // The tab is asked for again after each wait, as the player may have moved on meanwhile.
    if (it.IsOn(eEventType::Tab_Story)) co_await ShowStoryStageFirstOpenUIAsync(it);
    if (it.IsOn(eEventType::Tab_Olympiad)) co_await ShowOlympiadOpenUIAsync(it);
    if (it.IsOn(eEventType::Tab_AbilityTest)) co_await ShowAbilityTestLastSeasonRewardUIAsync(it);
    co_await _afterBattle.ProcessStageAfterActionAsync(it);
}

Task<> UIStageMainModel::ShowStoryStageFirstOpenUIAsync(Showing& it) {
    const StageData* newest = NewestOpenLesson(ListedLessons(), _player);
    // Counted as at least 1, so a lesson of index 1 is never announced; with nothing saved, index
    // 2 is the earliest.
    const int32_t announced = std::max(_settings.GetValue(eLocalSettingType::LastOpenStage, 0), 1);
    if (newest && newest->Index > announced && !_tutorial.IsPlaying())
        co_await _ui.OpenAsync<UIStoryStageOpenModel>(it.Life, newest);
}

Task<> UIStageMainModel::ShowOlympiadOpenUIAsync(Showing& it) {
    const OlympiadData* season = _player.Progress->GetActiveOlympiadData();
    if (season && season->Index != _settings.GetValue(eLocalSettingType::OlympiadOpen, 0))
        co_await _ui.OpenAsync<UIOlympiadOpenModel>(it.Life, season);
}

Task<> UIStageMainModel::ShowAbilityTestLastSeasonRewardUIAsync(Showing& it) {
    const AbilityTestInfo& record = _player.Data.AbilityTestInfo;
    if (record.IsLastSeasonGeted || !record.Data) co_return;
    // The record is a reference into the player's data, so the window gets it as it stands after
    // the request.
    if (const auto reply =
            co_await RequestAsync(it, _server, CS_StageAbilityTestLastSeasonReward{.Season = record.Season}))
        co_await _ui.OpenAsync<UIAbilityTestOpenModel>(it.Life, record,
                                                       _player.Items->ToRewardInfos(reply->RewardInfos));
}
