/*
 * Introduces what the lobby unlocks over time: attendance, the point shop, the intensive major,
 * the curriculum and the coordi house. A script greets the player, plays the unlock effect on the
 * button, sends the clear, opens the new screen and explains it. The clear goes out before the
 * screen opens, so breaking off during the explanation doesn't undo it. GreetInLobby, LeaveHub and
 * UnfoldFacilities bring the lobby into the state that the next step needs, and the conditions at
 * the end decide when a script may start.
 */
#include "engine/base/Services.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/tutorial/scripts/UnlockSteps.h"
#include "game/tutorial/scripts/Unlocks.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/collections/major/UIIntensiveMajorView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

// --- What they share ---

// The lobby also asks when a screen over it closes because the player is leaving for another menu.
Task<> GreetInLobby(TutorialRun& run, std::string line) {
    // The order matters: only when nothing blocks the navigation any more is it settled whether
    // the player has stayed in the lobby. If he has gone elsewhere, the script is refused before a
    // word is spoken.
    co_await run.WaitUntil([] { return !Service<LobbyNavigation>().BlockReasons.Any(); });
    if (!Service<UIController>().IsOpen("UILobby")) throw TutorialRun::Stopped{eTutorialEnd::Refused};
    co_await run.WaitForScene();
    co_await run.OpenMent(std::move(line));
}

// Does nothing when the hub is already closed. Otherwise the player taps the way back himself, and
// the wait keeps later steps from pointing at lobby buttons behind the hub.
Task<> LeaveHub(TutorialRun& run) {
    const auto isGone = [] { return !Service<UIController>().IsOpen("UIStageMain"); };
    if (isGone()) co_return;
    co_await run.OpenCircle({"UILobbyHUD", "ButtonLobby"}, 150);
    co_await run.WaitUntil(isGone);
}

// Its button would fold it away again where it is open, as it is after a visit to the cafeteria.
Task<> UnfoldFacilities(TutorialRun& run) {
    // A menu that isn't found is treated like one that is folded up; in both cases the player is
    // led to the button.
    const SceneObject* menu = GuideTarget{"UILobby", "RectTSubMenu_Facilities"}.Find();
    if (!menu || !menu->ActiveSelf()) co_await run.OpenCircle({"UILobby", "ButtonFacilities"}, 150);
}

// --- The scripts ---

Task<> TutorialUnlockAttendance7(TutorialRun& run) {
    co_await GreetInLobby(run, "EventAttendance_Tutorial_Ment_01");
    // The button to be unlocked is in the lobby, so the hub has to be out of the way first.
    co_await LeaveHub(run);
    co_await PlayUnlockFx(run, {"UILobby", "ButtonAttendance7"}, 100);
    co_await run.OpenMent("EventAttendance_Tutorial_Ment", {2, 3});
    co_await run.SendTutorialClear();
    Service<LobbyNavigation>().Goto(eContentsType::Attendance7);
    co_await run.WaitForOpenUI("UIAttendance7");  // or it would cover the rewards
    co_await FinishUnlock(run);
}

Task<> TutorialUnlockPointShop(TutorialRun& run) {
    co_await GreetInLobby(run, "Cafeterial_Tutorial_Ment_01");
    // The effect plays twice, first on the button of the facilities menu and, once that is
    // unfolded, on the shop's own button inside it.
    co_await PlayUnlockFx(run, {"UILobby", "ButtonFacilities"}, 150);
    co_await run.OpenMent("Cafeterial_Tutorial_Ment_02");
    co_await run.SendTutorialClear();
    co_await UnfoldFacilities(run);
    co_await run.OpenMent("Cafeterial_Tutorial_Ment_03");
    co_await PlayUnlockFx(run, {"UILobby", "ButtonPointShop"}, 100);
    co_await LeadInto(run, {"UILobby", "ButtonPointShop"}, "UIPointShop");
    co_await run.OpenMent("Tutorial_Contents_Cafeteria_Ment", {4, 5, 6, 7});
    // The rewards come before the offer below. The package is shown only to a player who doesn't
    // have it active.
    co_await run.OpenRewardUI();
    if (!Service<PlayerDataManager>().Shop->IsActiveStudentIDPackage())
        Service<ShopHelper>().ShowStudentIDPackagePopup();
}

Task<> TutorialUnlockIntensiveMajor(TutorialRun& run) {
    co_await GreetInLobby(run, "Major_Tutorial_Ment_01");
    // The major's button is in the facilities menu too, so the menu has to be open before the
    // effect can play on it.
    co_await UnfoldFacilities(run);
    co_await run.LookAt("UILobby", 0.3, Clock::Real);
    co_await PlayUnlockFx(run, {"UILobby", "ButtonIntensiveMajor"}, 100);
    co_await run.SendTutorialClear();
    co_await LeadInto(run, {"UILobby", "ButtonIntensiveMajor"}, "UIIntensiveMajor");
    co_await run.OpenMent("Tutorial_Contents_Major_Ment", {3, 4});
    co_await run.OpenCircle({"UIIntensiveMajor", "UIState_RewardButton"}, 100, TutorialRun::NoClick);
    co_await run.OpenMent("Tutorial_Contents_Major_Ment", {5, 6, 7});
    // The view can be missing, in which case the box gets a null target and not a cell of a closed
    // screen.
    const auto* majors = Service<UIController>().GetView<UIIntensiveMajorView>("UIIntensiveMajor");
    co_await run.OpenBox(majors ? majors->GetMainSlotCell(eWeaponType::Sword) : nullptr);
    co_await run.OpenMent("Tutorial_Contents_Major_Ment_08");
    co_await FinishUnlock(run);
}

Task<> TutorialUnlockCurriculum(TutorialRun& run) {
    co_await GreetInLobby(run, "Curriculum_Tutorial_Ment_01");
    // The curriculum is entered from UIRudevavev and not from the lobby itself. The player opens
    // that screen first, and both the effect and the way in use its button.
    co_await run.OpenCircle({"UILobby", "ButtonRudevavev"}, 150);
    co_await run.LookAt("UIRudevavev", 1);
    co_await PlayUnlockFx(run, {"UIRudevavev", "ButtonCurriculum"}, 300);
    co_await run.SendTutorialClear();
    co_await LeadInto(run, {"UIRudevavev", "ButtonCurriculum"}, "UICurriculumMain");
    co_await run.OpenMent("Tutorial_Contents_Curriculum_Ment", {4, 5, 6, 7});
    co_await FinishUnlock(run);
}

Task<> TutorialUnlockCoordiHouse(TutorialRun& run) {
    co_await GreetInLobby(run, "Tutorial_CodyHouse_01");
    co_await LeaveHub(run);
    co_await PlayUnlockFx(run, {"UILobby", "ButtonCoordiHouse"}, 100);
    co_await run.SendTutorialClear();
    // Goes there by navigation, as the attendance does, and not through a tap on the button. The
    // wait below keeps the lines and boxes from starting before the screen is open.
    Service<LobbyNavigation>().Goto(eContentsType::CoordiHouse);
    co_await run.WaitForOpenUI("UICoordiHouse");
    co_await run.OpenMent("Tutorial_CodyHouse", {2, 3});
    co_await run.OpenBox({"UICoordiHouse", "TutorialFocusArea1"});
    co_await run.OpenMent("Tutorial_CodyHouse", {4, 5});
    co_await run.OpenBox({"UICoordiHouse", "TutorialFocusArea2"});
    co_await run.OpenMent("Tutorial_CodyHouse", {6, 7});
    co_await run.OpenBox({"UICoordiHouse", "TutorialFocusArea3"});
    co_await run.OpenMent("Tutorial_CodyHouse", {8, 9, 10, 11});
    co_await FinishUnlock(run);
}

// --- When they are due ---

// Not while the player is only passing through on his way to a content.
template <eContentsType Content>
bool IsDueInLobby() {
    // The link is tested first, so a content isn't considered at all while a navigation is under
    // way.
    return !Service<LobbyNavigation>().HasLink() && CanUnlock(Content, "UILobby");
}

bool IsAttendance7Due() {
    const auto week = Service<PlayerDataManager>().Data.Attendance7;
    // The week may be empty, so it is tested before Geted is read. With 6 collected the tutorial
    // is still due; with 7 there is nothing left to show.
    return IsDueInLobby<eContentsType::Attendance7>() && week && week->Geted < 7;
}

bool IsIntensiveMajorDue() {
    // Held back while the point shop is open, the screen into which that shop's own tutorial
    // leads.
    return IsDueInLobby<eContentsType::IntensiveMajor>() && !Service<UIController>().IsOpen("UIPointShop");
}

}  // namespace

std::vector<TutorialScript> LobbyUnlockScripts() {
    using enum eTutorialType;
    // Attendance and the intensive major have conditions of their own on top of the shared one;
    // the other three are due as soon as their content can be unlocked in the lobby.
    return {
        {UnlockAttendance7, TutorialUnlockAttendance7, IsAttendance7Due},
        {UnlockPointShop, TutorialUnlockPointShop, IsDueInLobby<eContentsType::PointShop>},
        {UnlockIntensiveMajor, TutorialUnlockIntensiveMajor, IsIntensiveMajorDue},
        {UnlockCurriculum, TutorialUnlockCurriculum, IsDueInLobby<eContentsType::Curriculum>},
        {UnlockCoordiHouse, TutorialUnlockCoordiHouse, IsDueInLobby<eContentsType::CoordiHouse>},
    };
}
