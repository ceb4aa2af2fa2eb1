/*
 * Explains screens outside the battle in three ways. Some wait for the player to find the screen
 * and share one routine, Explain, driven by a table; some lead there themselves; some begin when
 * the screen opens. They share a pattern: speak, leave the orientation if need be, get the screen
 * open, box or circle a part of it, speak again and finish. When the screen is already open, the
 * way to it is left out.
 */
#include "game/tutorial/scripts/ExplainedScreens.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/EventTables.h"
#include "game/data/StageTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/tutorial/scripts/Walks.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/gear/cards/CardRules.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/tabs/UIShopMainModel.h"
#include "game/ui/screens/shop/tabs/UIShopPackageView.h"
#include "game/ui/screens/stages/lessons/Lessons.h"

namespace {

bool IsOpen(ScreenId screen) { return Service<UIController>().IsOpen(screen); }

// --- Those that wait for the player to open it ---

bool HasAny(const auto& records, auto test) {
    // The records are maps from an index to a pointer, hence *record.second. With no records at
    // all the answer is false.
    return std::ranges::any_of(records, [&test](const auto& record) { return test(*record.second); });
}

// One weapon below its highest grade is enough. With none the refining screen cannot be reached,
// and Explain says so instead of sending the player to look for it.
bool HasWeaponToRaise() {
    return HasAny(Service<PlayerDataManager>().Items->GetAllEquipInfos(),
                  [](const EquipInfo& weapon) { return !IsMaxGrade(*weapon.Data); });
}
bool HasCardToRaise() {
    return HasAny(Service<PlayerDataManager>().Items->GetAllCardInfos(),
                  [](const CardInfo& card) { return !IsMaxGrade(*card.Data); });
}
// The limit is one level shared by all gems, not a grade of the single gem as with weapons and
// cards.
bool HasGemToCraft() {
    return HasAny(Service<PlayerDataManager>().Items->GetAllGemInfos(),
                  [](const GemInfo& gem) { return gem.Level < GemInfo::GetMaxLevel(); });
}

// One row for Explain. Area names the screen too, through its Screen(). Texts is the stem of the
// line names: the three lists give the numbers added to it, and _Way and _None are added for the
// directions and the refusal. An empty list says nothing at that point.
struct Explanation {
    eTutorialType Type;
    GuideTarget Area;
    GuideTarget Door;  // where the way from the lobby begins; he finds the rest by what _Way has told him
    std::string Texts;
    std::vector<int> First, OnScreen, AfterArea;
    double Pause = 0;                 // seconds in which the screen is seen before the guide covers it
    bool (*CanBeOpened)() = nullptr;  // when there is no way to it, _None is all that is said
};

// Built at the first call and constant from then on. Explain keeps a reference to a row across its
// waits, so the rows must stay where they are.
const std::vector<Explanation>& Explanations() {
    using enum eTutorialType;
    // clang-format off
    static const std::vector<Explanation> rows = {
        // type, area, door, texts; the numbers said first, on the screen and after the area; pause, can it be opened
        {Formation, {"UIFormation", "RectTTutorialFocusArea"}, {"UILobbyHUD", "ButtonFormation"}, "Tutorial_Contents_Formation_Ment", {1}, {3, 4, 5, 6}, {7}},
        {CharacterWeaponGradeUp, {"UIEquipItemGradeUp", "RectTTutorialFocusArea"}, {"UILobbyHUD", "ButtonCharacter"}, "Tutorial_Contents_Refine_Ment", {1}, {}, {2, 3, 4}, 0.5, HasWeaponToRaise},
        {CharacterCardGradeUp, {"UICardItemGradeUp", "RectTTutorlaiFocusArea"}, {"UILobbyHUD", "ButtonCharacter"}, "Tutorial_Contents_Breakthrough_Ment", {1}, {}, {2, 3, 4, 5, 6, 7}, 0.5, HasCardToRaise},
        {GemLevelUp, {"UIGemItemLevelUp", "RectTTutorialFocusArea"}, {"UILobbyHUD", "ButtonCharacter"}, "Tutorial_Contents_OrbCrafting_Ment", {}, {}, {1, 2, 3, 4}, 0.5, HasGemToCraft},
        {ClassTeacher, {"UIClassTeacher", "RectTTutorlaiFocusArea"}, {"UILobby", "ButtonRudevavev"}, "Tutorial_Contents_Class_Ment", {1, 2}, {}, {3, 4, 5, 6}},
        {Class, {"UIClassLevelUp", "RectTTutorlaiFocusArea"}, {"UILobby", "ButtonRudevavev"}, "Tutorial_Contents_ClassLevel_Ment", {1}, {}, {2, 3, 4, 5}},
    };
    // clang-format on
    return rows;
}

Task<> Explain(TutorialRun& run) {
    // The result is not tested, because Explain is registered only for types taken from this same
    // table.
    const Explanation& it = *std::ranges::find(Explanations(), run.Type(), &Explanation::Type);
    const ScreenId screen = it.Area.Screen();
    co_await run.OpenMent(it.Texts, it.First);
    co_await LeaveOrientation(run);
    // An open screen proves that it can be reached, so the question is asked only when it is
    // closed. With no gem to craft, GemLevelUp has no first lines and says just
    // Tutorial_Contents_OrbCrafting_Ment_None.
    if (!IsOpen(screen) && it.CanBeOpened && !it.CanBeOpened())
        co_return co_await FinishWith(run, it.Texts + "_None");
    // The circle shows only the first step from the lobby. From there the player goes on alone,
    // and LetPlayerFind waits for the screen.
    if (!IsOpen(screen)) {
        co_await run.OpenMent(it.Texts + "_Way");
        co_await run.OpenCircle(it.Door, 150);
    }
    co_await run.LetPlayerFind(screen);
    // The pause lets the screen be seen first: half a second for the three grade and gem rows,
    // none for the others.
    co_await run.LookAt(screen, it.Pause);
    co_await run.OpenMent(it.Texts, it.OnScreen);
    co_await run.OpenBox(it.Area);
    co_await run.OpenMent(it.Texts, it.AfterArea);
    co_await run.Finish();
}

// --- Those that lead to it ---

Task<> TutorialLackStamina(TutorialRun& run) {
    auto& ui = Service<UIController>();
    co_await run.OpenMent("Tutorial_Contents_StaminaCharge_Ment_01");
    co_await LeaveOrientation(run);
    co_await run.OpenMent("Tutorial_Contents_StaminaCharge_Ment_02");
    const UIView* frame = ui.GetView<UIView>("UILobbyHUD");
    // Either lookup can give null, since the lobby's frame may not be there; each is tested before
    // it is used.
    const SceneObject* stamina = frame ? frame->Cell("ItemContainer", 0) : nullptr;
    co_await run.OpenCircleFullScreenRaycast(stamina ? stamina->Find("RectTTutorialFocusArea") : nullptr, 100);
    // The tap on the circle need not have opened the window, so the code does it if it is still
    // closed. Without this the wait below might not end.
    if (!IsOpen("UILackStamina")) ui.Open("UILackStamina");
    co_await run.WaitForOpenUI("UILackStamina");
    co_await run.OpenMent("Tutorial_Contents_StaminaCharge_Ment_03");
    co_await run.OpenBoxFullScreenRaycast({"UILackStamina", "RectTTutorialFocusArea"});
    co_await run.OpenMent("Tutorial_Contents_StaminaCharge_Ment", {4, 5});
    co_await run.Finish();
}

// The first that the player may make harder; the early ones have no difficulties to choose from.
int32_t LessonToDeepen() {
    // Takes the first listed lesson that has difficulties and is cleared. If none qualifies,
    // lesson 1 is the answer, so the walk always has somewhere to go.
    for (const StageData* lesson : ListedLessons())
        if (!lesson->LevelControls.empty() && Service<PlayerDataManager>().Progress->IsClearStage(lesson->Index))
            return lesson->Index;
    return 1;
}

Task<> TutorialStoryLevelControl(TutorialRun& run) {
    // Asked once, before windows open and close, so that both halves below agree on whether the
    // way has to be shown.
    const bool isThere = IsOpen("UIStoryStageLevelControl");
    co_await run.OpenMent("Tutorial_Contents_Depth_Ment_01");
    co_await LeaveOrientation(run);
    if (!isThere) {
        // Only points at the button. The code goes there itself, because it has to arrive at one
        // particular lesson and not just at the list.
        co_await run.OpenCircle({"UILobby", "ButtonAcademy"}, 150, TutorialRun::NoClick);
        Service<LobbyNavigation>().Goto(eContentsType::StageStory, LessonToDeepen());
        co_await run.WaitForOpenUI("UIStoryStage");
    }
    co_await run.OpenMent("Tutorial_Contents_Depth_Ment_02");
    if (!isThere) {
        co_await run.OpenMent("Tutorial_Contents_Depth_Ment", {3, 4});
        co_await run.OpenCircle({"UIStoryStage", "ButtonLevelControl"}, 150);
    }
    co_await run.OpenBox({"UIStoryStageLevelControl", "RectTTutorlaiFocusArea"});
    co_await run.OpenMent("Tutorial_Contents_Depth_Ment", {5, 6, 7, 8, 9});
    co_await run.Finish();
}

// --- Those that begin when it opens ---

// The orientation sends the player there.
Task<> TutorialGacha(TutorialRun& run) {
    // Begun from the lobby it leads to the screen; begun on the screen itself it starts to speak
    // at once.
    if (!IsOpen("UIGacha")) {
        co_await LeaveOrientation(run);
        co_await run.OpenCircle({"UILobbyHUD", "ButtonGacha"}, 150);
    }
    co_await run.WaitForOpenUI("UIGacha");
    co_await run.OpenMent("Tutorial_Contents_Gacha_Ment", {1, 2, 3, 4, 5, 6});
    co_await run.OpenCircle({"UIGacha", "ButtonTicketManage"}, 120, TutorialRun::NoClick);
    co_await run.OpenMent("Tutorial_Contents_Gacha_Ment", {7});
    co_await run.Finish();
}

Task<> TutorialShopNormalPackageFree(TutorialRun& run) {
    using Shop = UIShopMainModel;
    co_await run.WaitForOpenUI("UIShopMain");
    // Whoever stands on the package tab already is spared the first line and the tap on the tab.
    if (Service<UIController>().Find<Shop>()->Tabs.CurrentTab != int(Shop::eEventType::Tab_Package)) {
        co_await run.OpenMent("Tutorial_FreePackage_Ment_01");
        co_await run.OpenCircle({"UIShopMain", "Tab_Package"}, 150);
    }
    co_await run.WaitForOpenUI("UIShopPackage");
    co_await run.OpenMent("Tutorial_FreePackage_Ment", {2, 3});
    const auto* packages = Service<UIController>().GetView<UIShopPackageView>("UIShopPackage");
    SceneObject* free = packages ? packages->GetTutorialSlotCell() : nullptr;
    // Without a package to point at the run is refused and not finished, so it stays uncleared and
    // can come another time.
    if (!free) throw TutorialRun::Stopped{eTutorialEnd::Refused};
    co_await run.OpenBox(free);
    co_await run.OpenMent("Tutorial_FreePackage_Ment_04");
    co_await run.Finish();
}

// The condition of the package guide: it is offered only while the mark for a free package is on.
bool IsFreePackageWaiting() { return Service<Marks>().IsOn(eReddotType::NormalPackageShopFree); }

Task<> TutorialCharacterStory(TutorialRun& run) {
    co_await run.WaitForOpenUI("UICharacterStoryMain");
    co_await run.OpenMent("Tutorial_Story_Ment", {1, 2});
    co_await run.OpenCircle({"UICharacterStoryMain", "ChangeActorRoot"}, 200, TutorialRun::NoClick);
    co_await run.OpenMent("Tutorial_Story_Ment_03");
    // The circle above only pointed, so the code presses the button after the line is spoken. The
    // next window opens from that press.
    run.Press({"UICharacterStoryMain", "ButtonChangeActor"});
    co_await run.WaitForOpenUI("UIChangeCharacterStory");
    co_await run.OpenMent("Tutorial_Story_Ment", {4, 5});
    co_await run.Finish();
}

}  // namespace

std::vector<TutorialScript> ExplainedScreenScripts() {
    using enum eTutorialType;
    std::vector<TutorialScript> scripts = {
        {LackStamina, TutorialLackStamina},
        {StoryLevelControl, TutorialStoryLevelControl},
        {Gacha, TutorialGacha},
        {ShopNormalPackageFree, TutorialShopNormalPackageFree, IsFreePackageWaiting},
        {CharacterStory, TutorialCharacterStory},
    };
    // Every row of the table uses the same function, which finds its row again by the type of the
    // run. A new row is thus registered without further code.
    for (const Explanation& row : Explanations()) scripts.push_back({row.Type, Explain});
    return scripts;
}
