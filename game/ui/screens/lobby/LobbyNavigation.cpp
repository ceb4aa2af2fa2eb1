/*
 * Leads the player between the lobby's main menus and along links to contents, steered by two
 * tables: one of menus, one of contents that can be linked. A link lies in a single slot until one
 * loop takes it out, reaches the content's menu, asks its lock and tutorial, opens the screen and
 * waits until that has come. A menu switch and the showing of a content hold BlockReasons
 * meanwhile, so a second switch is refused and the next link waits. The work runs in the scope of
 * the present visit, so Enter has to come before a switch works or a link is followed.
 */
#include "game/ui/screens/lobby/LobbyNavigation.h"

#include <algorithm>
#include <ranges>
#include <span>

#include "engine/base/Log.h"
#include "engine/world/SceneView.h"
#include "game/player/ContentLocks.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"

namespace {

using List = std::vector<ScreenId>;

// Patience bounds each single wait, not the whole link: a content with two screens can take nearly
// 20 s before it is given up.
constexpr double Patience = 10, Rest = 0.3;  // seconds

// Has to stand above Menus, which copies it: globals of one source file are initialized in the
// order of their definition.
const List HeroScreens = {"UICharacterInfo",   "UIEquipItem", "UIEquipItemLevelUp", "UICardItem",
                          "UICardItemLevelUp", "UIGemItem",   "UIGemItemLevelUp"};

struct MenuRow {
    eLobbyMenu Menu = eLobbyMenu::None;
    ScreenId Main;
    bool IsHome = false;             // choosing it again closes what lies over it
    // These close together with Main when another menu takes over. A screen that is neither Main
    // nor listed here stays open through a plain switch; a link closes such screens beforehand
    // with CloseOverAsync.
    std::vector<List> Leaving = {};  // what belongs to it beside the main screen
};
const MenuRow Menus[] = {
    {},
    {eLobbyMenu::Lobby,
     "UILobby",
     true,
     {HeroScreens,
      {"UIStageMain", "UIRudevavev", "UIIntensiveMajor", "UIComicsMain", "UIComicsMainStory", "UIComicsActorStory",
       "UIComicsActorStoryList", "UIAchievementMain", "UINotice"}}},
    {eLobbyMenu::Formation, "UIFormation", true, {HeroScreens}},
    {eLobbyMenu::Character, "UIClassMain", true, {HeroScreens}},
    {eLobbyMenu::Gacha, "UIGacha", false, {List{"UICharacterInfo"}}},
    {eLobbyMenu::Shop, "UIShopMain"},
};
// Dereferences without a check, so each value of eLobbyMenu needs its row; the empty first one
// answers for None. The result refers into the table, which lets ChangeMenuAsync compare rows by
// address.
const MenuRow& RowOf(eLobbyMenu menu) { return *std::ranges::find(Menus, menu, &MenuRow::Menu); }

}  // namespace

// Stands outside the unnamed namespace because the header declares it for the private methods that
// take a row. Inside, it would be another type.
struct ContentRow {
    eContentsType Content;
    eLobbyMenu Menu;  // None: over the present one
    List Shows;       // the first is opened, the others come with it
    // Taken when the link names no place itself: GachaActorBase goes to UIGacha with 10001, unless
    // the caller gave another number.
    std::optional<int32_t> Place = {};
    bool TellsOfLock = false;  // the first one does, so it comes all the same
};

namespace {

const List Courses = {"UIRudevavev", "UICurriculumMain", "UICurriculum"};

// The search takes the first match, so a second row for the same content would have no effect. A
// content without a row gets a warning in the log and changes nothing on the screen.
const ContentRow Contents[] = {
    {eContentsType::StageStory, eLobbyMenu::Lobby, {"UIStageMain", "UIStoryStage"}},
    {eContentsType::Farming, eLobbyMenu::Lobby, {"UIStageMain", "UIFarmingStage"}},
    {eContentsType::Olympiad, eLobbyMenu::Lobby, {"UIStageMain", "UIOlympiad"}},
    {eContentsType::AbilityTest, eLobbyMenu::Lobby, {"UIStageMain", "UIAbilityTest"}},
    {eContentsType::Rudevavev, eLobbyMenu::Lobby, {"UIRudevavev"}},
    {eContentsType::Curriculum, eLobbyMenu::Lobby, Courses, {}, true},
    {eContentsType::CurriculumBattle, eLobbyMenu::Lobby, Courses, {}, true},
    {eContentsType::CurriculumSupport, eLobbyMenu::Lobby, Courses, {}, true},
    {eContentsType::ClassInfo, eLobbyMenu::Lobby, {"UIRudevavev", "UIClassList"}},
    {eContentsType::PointShop, eLobbyMenu::Lobby, {"UIPointShop"}},
    {eContentsType::IntensiveMajor, eLobbyMenu::Lobby, {"UIIntensiveMajor"}},
    {eContentsType::CharacterStory, eLobbyMenu::Lobby, {"UICharacterStoryMain"}},
    {eContentsType::Attendance28, eLobbyMenu::Lobby, {"UIAttendance28"}},
    {eContentsType::Attendance7, eLobbyMenu::Lobby, {"UIAttendance7"}},
    {eContentsType::Attendance5, eLobbyMenu::Lobby, {"UIAttendance5"}},
    {eContentsType::Profile, eLobbyMenu::None, {"UIProfile"}},
    {eContentsType::Option, eLobbyMenu::None, {"UIOption"}},
    {eContentsType::Achievement, eLobbyMenu::Lobby, {"UIAchievementMain"}},
    {eContentsType::ChangeLobbyCharacter, eLobbyMenu::Lobby, {"UIChangeLobby"}},
    {eContentsType::NoticeView, eLobbyMenu::Lobby, {"UINotice"}},
    {eContentsType::BattlePass, eLobbyMenu::Lobby, {"UIBattlePass"}},
    {eContentsType::Mail, eLobbyMenu::Lobby, {"UIMail"}},
    {eContentsType::CurrencyList, eLobbyMenu::Lobby, {"UICurrencyList"}},
    {eContentsType::RollingOffer, eLobbyMenu::Lobby, {"UIRollingOffer"}},
    {eContentsType::FirstPurchase, eLobbyMenu::Lobby, {"UIIAPFirstBonus"}},
    {eContentsType::EventOnBoarding, eLobbyMenu::Lobby, {"UIEventOnBoarding"}},
    {eContentsType::StoryStagePass, eLobbyMenu::Lobby, {"UIStoryStagePass"}},
    {eContentsType::CoordiHouse, eLobbyMenu::Lobby, {"UICoordiHouse"}},
    {eContentsType::GachaActorBase, eLobbyMenu::Gacha, {"UIGacha"}, 10001},
    {eContentsType::GachaWeaponBase, eLobbyMenu::Gacha, {"UIGacha"}, 20001},
    {eContentsType::ShopNormal, eLobbyMenu::Shop, {"UIShopMain", "UIShopNormal"}},
    {eContentsType::ShopAd, eLobbyMenu::Shop, {"UIShopMain", "UIShopNormal"}},
    {eContentsType::ShopPackage, eLobbyMenu::Shop, {"UIShopMain", "UIShopPackage"}},
    {eContentsType::ShopSpecial, eLobbyMenu::Shop, {"UIShopMain", "UIShopPackage"}},
    {eContentsType::ShopSkin, eLobbyMenu::Shop, {"UIShopMain", "UIShopPackage"}},
    {eContentsType::ShopTreasure, eLobbyMenu::Shop, {"UIShopMain", "UIShopTreasure"}},
};

}  // namespace

// --- Menus ---

void LobbyNavigation::Enter(Scope& lobby) {
    // Without this reset, a second lobby could begin with CurrentMenu still at Lobby, and the
    // switch in EnterAsync would take that menu for the present one and open nothing.
    CurrentMenu = eLobbyMenu::None;
    // A link left for this lobby replaces one that the last visit didn't get to. With none left,
    // that older link is followed now.
    if (_next) _link = std::exchange(_next, std::nullopt);
    _visit.Renew(lobby).Start(EnterAsync());
}

Task<> LobbyNavigation::EnterAsync() {
    // When the lobby stays blocked for all of Patience, no menu opens and the link remains in its
    // slot, until a later Enter follows it or a Goto replaces it.
    if (!co_await WaitUntilFree()) co_return;
    co_await ChangeMenuAsync(eLobbyMenu::Lobby);
    co_await FollowAsync();
}

// The guide of cards keeps the player with his students. A link that he follows there ends it instead.
void LobbyNavigation::ChangeMenu(eLobbyMenu menu) {
    const bool isHeld =
        _tutorial.Current == eTutorialType::CharacterCard || _tutorial.Current == eTutorialType::CharacterCardNext;
    const bool mayGo = _visit.Active() && (!isHeld || menu == eLobbyMenu::Character);
    if (mayGo) _visit.Current().Start(ChangeMenuAsync(menu));
}

// Asks the old screens, opens the new main screen, waits for it, and only then records the menu
// and closes the old ones. False from any step before that leaves CurrentMenu as it was.
Task<bool> LobbyNavigation::ChangeMenuAsync(eLobbyMenu menu, ContentLink link) {
    if (!_visit.Active() || BlockReasons.Any()) co_return false;
    const MenuRow &from = RowOf(CurrentMenu), &to = RowOf(menu);
    const Guard busy = Busy("ChangeMenu");
    // Recruitment and shop aren't IsHome, so choosing them again gives true and closes nothing.
    if (&from == &to) co_return !to.IsHome || co_await CloseOverAsync(to.Main);
    // They stay until the next one is seen: when one refuses or that doesn't come, the player still stands there.
    std::vector<std::shared_ptr<CallUIEvent>> left;
    const auto present = _ui.AllEvents();
    for (const auto& it : present | std::views::reverse) {
        const auto isIn = [&it](const List& screens) { return std::ranges::count(screens, it->Info().Id) > 0; };
        if (it->Info().Id == from.Main || std::ranges::any_of(from.Leaving, isIn)) left.push_back(it);
    }
    for (const auto& it : left)
        if (!co_await _ui.MayCloseAsync(*it)) co_return false;

    // A link shows none on the way. Not held before, as a screen may save or ask first.
    const Guard still = link.Content == eContentsType::eNone ? Guard() : SceneView::HoldPicture();
    Scope& visit = _visit.Current();
    if (!co_await OpenAsync(to.Main, link)) co_return false;
    // Looked up afresh, as OpenAsync may have gone through a registered opener, which gives back a
    // bool and no screen.
    CallUIEvent* const next = _ui.Find(to.Main);
    if (!next) co_return false;
    next->TakesPlace = !left.empty();
    if (!co_await _ui.WaitForOpenAsync(next->shared_from_this(), visit)) co_return false;
    CurrentMenu = menu;
    for (const auto& it : left) it->Close();
    co_return true;
}

Task<bool> LobbyNavigation::CloseOverAsync(ScreenId main) {
    // A copy, since screens come and go while the loop waits for an answer. For the same reason
    // Closed() is asked again for each one.
    const auto present = _ui.AllEvents();
    for (const auto& it : present | std::views::reverse) {
        const ScreenInfo& info = it->Info();
        const bool isScreen = info.From < eOrderFrom::Guide;
        if (it->Closed() || !isScreen || info.Id == main || info.Id == "UILobbyHUD") continue;
        // The loop runs from the end of the list, and the first refusal stops it: what has closed
        // by then stays closed, the rest stays open.
        if (!co_await _ui.RequestCloseAsync(*it)) co_return false;
    }
    co_return true;
}

// --- Links ---

void LobbyNavigation::Goto(eContentsType content, std::optional<int32_t> place) {
    if (!_visit.Active()) return Next(content, place);
    // While a link is being followed, only the slot changes and the running loop finds it on its
    // next turn. Of two calls made in that time, the second overwrites the first.
    _link = {content, place};
    if (!_follows) _visit.Current().Start(FollowAsync());
}

Task<bool> LobbyNavigation::WaitUntilFree() {
    return Until([this] { return !BlockReasons.Any(); }, Patience, _visit.Current());
}

// One link after the other. What the last one leads to may still have to be opened by its tutorial: that refuses
// while the player is only passing through, so it begins when no link is left.
Task<> LobbyNavigation::FollowAsync() {
    if (_follows) co_return;
    std::optional<eContentsType> untaught;
    {
        _follows = true;
        // Resets the flag when the loop ends, and also when the coroutine is destroyed halfway;
        // left at true, it would keep Goto from starting the loop again. The inner block ends
        // before the tutorial is asked, because HasLink counts _follows.
        const Guard over([this] { _follows = false; });
        while (_link) {
            const bool isFree = co_await WaitUntilFree();
            // Taken out after the wait, so that a Goto during it can still replace the link. It is
            // also dropped when the lobby didn't get free; otherwise the loop would wait for it
            // again and again.
            const ContentLink link = *std::exchange(_link, std::nullopt);
            untaught = isFree ? co_await FollowAsync(link) : std::nullopt;
        }
    }
    const auto tutorial = untaught ? _locks.TutorialDue(*untaught) : std::nullopt;
    if (tutorial && !co_await _tutorial.OpensAsync(*tutorial)) _locks.ShowLockContentsMessage(*untaught);
}

// The result is the content whose tutorial the caller has to open. Empty means that nothing is
// left to do, whether the content was shown, refused or unknown.
Task<std::optional<eContentsType>> LobbyNavigation::FollowAsync(ContentLink link) {
    const auto row = std::ranges::find(Contents, link.Content, &ContentRow::Content);
    if (row == std::end(Contents)) {
        LogWarning("no link leads to " + EnumName(link.Content));
        co_return std::nullopt;
    }
    const eContentsType lock = ContentLocks::LockOf(link.Content);
    const bool isUntaught = _locks.TutorialDue(lock).has_value();
    // The hub of the stages plays the tutorials of its tabs by itself.
    if (isUntaught && row->Shows.front() == "UIStageMain")
        co_return co_await FollowAsync({eContentsType::StageStory});

    // Noted before ReachAsync changes what is open. If the target menu is already in plain view,
    // there is no way to hide.
    const CallUIEvent* menu = _ui.Find(RowOf(row->Menu).Main);
    const bool isThere = row->Menu == eLobbyMenu::None || (menu && !_ui.IsCovered(*menu));
    if (!link.Place) link.Place = row->Place;
    if (!co_await ReachAsync(*row, link)) co_return std::nullopt;
    Guard still = isThere ? Guard() : SceneView::HoldPicture();  // the player sees no menu on the way
    if (isUntaught) co_return lock;
    // TryEnter tells the player of a lock by itself. Rows with TellsOfLock pass it by, so that he
    // isn't told twice.
    if (row->TellsOfLock || _locks.TryEnter(lock)) co_await ShowAsync(*row, link, std::move(still));
    co_return std::nullopt;
}

// To the menu of the content. False when there is nothing more to do: an open screen refuses to go, or the present
// main screen turns its pages by itself.
Task<bool> LobbyNavigation::ReachAsync(const ContentRow& row, ContentLink link) {
    // Closed outright, without the question that CloseOverAsync puts to other screens.
    _ui.Close("UIDeckSelect");
    const ScreenId present = RowOf(CurrentMenu).Main;
    // With the shop as the present menu, ShopPackage ends here: its first screen is UIShopMain,
    // which gets the link by being opened again.
    if (row.Shows.front() == present) {
        if (const CallUIEvent* open = _ui.Find(present); open && open->Info().Repeat != eRepeat::Forward)
            LogWarning(present.Name() + " hears of no link, as it isn't eRepeat::Forward");
        co_await OpenAsync(present, link);
        co_return false;
    }
    co_return row.Menu == eLobbyMenu::None ||
        (co_await CloseOverAsync(present) && co_await ChangeMenuAsync(row.Menu, link));
}

Task<> LobbyNavigation::ShowAsync(const ContentRow& row, ContentLink link, Guard still) {
    const Guard busy = Busy("NextContents");
    // The menu switch may have opened the first screen already, as it does with UIShopMain; it
    // isn't opened a second time.
    if (!_ui.IsOpen(row.Shows.front()) && !co_await OpenAsync(row.Shows.front(), link)) co_return;
    // While it is locked, only the screen comes that tells of it.
    const bool isLocked = _locks.IsLockContents(ContentLocks::LockOf(link.Content));
    const bool came = co_await HaveComeAsync(std::span(row.Shows).first(isLocked ? 1 : row.Shows.size()));
    still.Drop();
    // Busy still holds during this rest. After a failure there is none, and the lobby is free at
    // once.
    if (came) co_await Delay(Rest, Clock::Real, _visit.Current());
}

// Who closes one of them while it still comes shall have the lobby back at once.
Task<bool> LobbyNavigation::HaveComeAsync(std::span<const ScreenId> screens) {
    const auto isWhole = [this](ScreenId id) { return _ui.IsOpen(id) && _ui.Find(id)->IsWhole(); };
    for (const ScreenId screen : screens) {
        bool wasOpen = false;
        // A screen not seen open yet may still come; one that was open and is gone has been
        // closed. The first screen has to stay open throughout, as the others come with it.
        const auto isClosed = [&] {
            const bool isOpen = _ui.IsOpen(screen);
            wasOpen |= isOpen;
            return (wasOpen && !isOpen) || !_ui.IsOpen(screens.front());
        };
        co_await Until([&] { return isWhole(screen) || isClosed(); }, Patience, _visit.Current());
        // The wait ends in one of three ways, so the state is read again: whole goes on to the
        // next screen, closed gives up silently, and the time limit leaves a warning.
        if (isWhole(screen)) continue;
        if (!isClosed()) LogWarning(screen.Name() + " never came");
        co_return false;
    }
    co_return true;
}

void LobbyNavigation::Open(ScreenId screen, ContentLink link) {
    if (_visit.Active()) _visit.Current().Start(OpenAsync(screen, link));
}

// True says that the screen is on its way, not that it is whole. Listeners of WhenOpened run
// before the caller goes on and may close it again.
Task<bool> LobbyNavigation::OpenAsync(ScreenId screen, ContentLink link) {
    const auto opener = _openers.find(screen);
    const bool comes = opener != _openers.end() ? co_await opener->second(link) : _ui.Open(screen) != nullptr;
    if (comes) WhenOpened.Execute(screen, link);
    co_return comes;
}

// --- Guards ---

Guard LobbyNavigation::Busy(std::string reason) {
    // The pair is shared with the lambda, and assigning an empty pair lets go of both holds
    // together.
    auto both = std::make_shared<std::pair<Guard, Guard>>(BlockReasons.Hold(std::move(reason)),
                                                          _ui.BlockEscape(UIController::eBlock::OpenBefore));
    return Guard([both] { *both = {}; });
}

Guard LobbyNavigation::HideUI() {
    // Counts the holders: with two of them, the first release leaves 1 and the frame stays hidden,
    // the second leaves 0 and shows it. The guard keeps a pointer to this object, which has to
    // outlive it.
    IsHide = ++_hiders > 0;
    return Guard([this] { IsHide = --_hiders > 0; });
}
