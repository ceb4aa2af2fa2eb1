/*
 * Decides what the player meets in the lobby, one thing after another. Entering tries the due
 * tutorials first, and only if none was completed come the waiting gacha choice and the offers.
 * The attendance screen follows after one more frame. Since each step waits, the state of the
 * tutorial and of the lobby is read anew before later steps.
 */
#include "game/ui/screens/lobby/LobbyEntry.h"

#include "engine/base/Text.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/AskWhile.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

// The order is the priority: tutorials are tried from first to last, and the first one completed
// ends the search.
constexpr eTutorialType LobbyTutorials[] = {
    eTutorialType::TutorialBattle2,      eTutorialType::StartOnBoarding,   eTutorialType::CharacterLevelUpNext,
    eTutorialType::CharacterWeaponNext,  eTutorialType::CharacterCardNext, eTutorialType::WeaponGemNext,
    eTutorialType::WeaponGemNext2,       eTutorialType::UnlockAttendance7, eTutorialType::UnlockPointShop,
    eTutorialType::UnlockIntensiveMajor, eTutorialType::UnlockCurriculum,  eTutorialType::UnlockCoordiHouse};
// The onboarding start and the character, weapon, card and gem tutorials are left out after
// lessons.
constexpr eTutorialType TutorialsAfterLessons[] = {
    eTutorialType::TutorialBattle2,      eTutorialType::UnlockAttendance7, eTutorialType::UnlockPointShop,
    eTutorialType::UnlockIntensiveMajor, eTutorialType::UnlockCurriculum,  eTutorialType::UnlockCoordiHouse};

}  // namespace

Task<> LobbyEntry::EnterAsync() {
    // Whoever has just been shown around looks at the reward, not at an offer above it.
    if (!co_await PlayFirstDueAsync(LobbyTutorials)) {
        // A yes has already sent the player to the gacha, so neither offers nor attendance may
        // follow.
        if (co_await LeadsToChoiceAsync()) co_return;
        if (!IsFirstDay()) {
            // A tutorial can have begun during the waits above, so this is asked again just before
            // the package.
            if (!_tutorial.IsPlaying()) co_await _shop.CheckShopPackageTrigger(ePackageTrigger::Date);
            co_await _offers.CheckTrigger({eRollingOfferTrigger::StartTime});
        }
    }
    co_await NextFrame(_life);

    const bool isFree = !_tutorial.IsPlaying() && _ui.IsOpen("UILobby");
    if (!isFree || _isVisitAttendance28 || !_marks.IsOn(eReddotType::Attendance28)) co_return;
    // Set before opening, so that a later entry in the same run doesn't bring the screen again.
    _isVisitAttendance28 = true;
    _navigation.Open("UIAttendance28");
}

Task<> LobbyEntry::ProcessTutorialAsync() { co_await PlayFirstDueAsync(LobbyTutorials); }

Task<> LobbyEntry::ProcessStoryCloseAsync() {
    co_await NextFrame(_life);  // the lessons also close on the way to another menu or into a battle
    if (_navigation.CurrentMenu != eLobbyMenu::Lobby || !_ui.IsOpen("UILobby")) co_return;
    // The conditions run from left to right, so the tutorials get their turn before the first-day
    // check can end the method.
    if (co_await PlayFirstDueAsync(TutorialsAfterLessons) || _tutorial.IsPlaying() || IsFirstDay()) co_return;
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::Date);
}

// The academy comes first then: what a date brings has time until the next.
bool LobbyEntry::IsFirstDay() const {
    // Counts of 0 and 1 are the first day. From 2 on, offers tied to a date may appear.
    return _player.Data.Achievement.GetAggregateMissionInfoValue(eAchievementMissionType::AttendanceCount) <= 1;
}

// For whoever has paid on another device.
Task<bool> LobbyEntry::LeadsToChoiceAsync() {
    const GachaMainData* banner = _gacha.AwaitingChoice();
    // The exchange stands last on purpose: the single question is used up only when a banner waits
    // and no tutorial is playing.
    if (!banner || _tutorial.IsPlaying() || std::exchange(_hasAskedForChoice, true)) co_return false;
    const std::string product = TextTable::Get(GachaHelper::ProductOf(*banner)->Name);
    const MessageBox box{.Title = TextTable::Get("UI_Gacha_SpecialGacha_Unselect_Title"),
                         .Text = Format(TextTable::Get("UI_Gacha_SpecialGacha_Waits"), product),
                         .Button1 = "UI_Gacha_SpecialGacha_Choose",
                         .Button2 = "UI_Gacha_SpecialGacha_Later"};
    // The question holds only while this same banner still waits, so a choice made in the meantime
    // turns the condition false.
    const auto waits = [this, banner] { return _gacha.AwaitingChoice() == banner; };
    if (!co_await AskWhileAsync<UIMessageBoxModel>(_ui, _life, waits, box)) co_return false;
    _navigation.Goto(eContentsType::GachaActorBase, banner->Index);
    co_return true;
}

Task<bool> LobbyEntry::PlayFirstDueAsync(std::span<const eTutorialType> tutorials) {
    for (const eTutorialType tutorial : tutorials) {
        const eTutorialEnd end = co_await _tutorial.StartAsync(tutorial);
        if (end == eTutorialEnd::Completed) co_return true;
        // Only a refusal moves on to the next tutorial. Any other end is thrown through the
        // callers, so offers and attendance are skipped as well.
        if (end != eTutorialEnd::Refused) throw Cancelled();  // nothing follows one that broke off
    }
    co_return false;
}
