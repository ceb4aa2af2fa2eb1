/*
 * Leads the player through giving a hero a card and levelling it, and through opening a socket and
 * setting a gem in it. Each lesson is a chain of types: an opener that clears itself at once, then
 * walks through the real windows, where code and player take turns. The walks look up cells and
 * records as they go, because the player's taps change them. Where something is missing the walk
 * says so and still finishes, or passes on to the next link, so nobody is led through it again and
 * again.
 */
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/tutorial/scripts/Growth.h"
#include "game/tutorial/scripts/Walks.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipView.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemView.h"
#include "game/ui/screens/gear/gems/UIGemSlotOpenModel.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/weapons/UIEquipItemView.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"

namespace {

const PlayerDataManager& Player() { return Service<PlayerDataManager>(); }

// Looked up anew at each call instead of being kept across waits. The gear page has to be open,
// which TurnToGear waits for.
const UICharacterInfoEquipView& Gear() { return Shown<UICharacterInfoEquipView>("UICharacterInfoEquip"); }

// On the hero's page, with the inventory of one kind.
Task<> TurnToGear(TutorialRun& run, eEquipTab inventory) {
    // The circle only points at the tab. The code changes the tab itself, because it has to choose
    // the kind of inventory as well.
    co_await OpenHeroTab(run, eHeroTab::Equip, 120, TutorialRun::NoClick);
    Service<UICharacterInfoModel>().ChangeTab(eHeroTab::Equip, inventory);
    co_await run.WaitForOpenUI("UICharacterInfoEquip");
}

// --- Cards ---

constexpr int32_t FirstCard = 53031;  // comes with the opener
// OpenMent adds the numbers in two digits, so 12 gives Tutorial_Contents_Card_Ment_12.
constexpr const char* CardLines = "Tutorial_Contents_Card_Ment";

// Shows nothing itself. It is reported as cleared first, and the walk then runs under a type of
// its own.
Task<> TutorialCharacterCard(TutorialRun& run) { return run.ClearAndGoOnAs(eTutorialType::CharacterCardNext); }

// A 0 in Cards is an empty place: {53031, 0, 0} has room, {1, 2, 3} has none. The hero is not
// tested for null, so ask only after WalkToHero has found her.
bool HasRoomForCard() {
    return std::ranges::count(Player().Heroes->GetCharacterInfoByGroup(FirstHero)->Cards, 0) > 0;
}

// Expects the card's window to be open or opening, and leaves it closed on both ways: with room
// the player equips the card, without room the code closes the window. The caller relies on that
// when it opens the window again.
Task<> GiveCard(TutorialRun& run) {
    co_await run.OpenBox({"UICardItem", "RectTTutorlaiFocusArea"});
    co_await run.OpenMent(CardLines, {7});
    if (HasRoomForCard()) {
        co_await run.OpenCircle({"UICardItem", "ButtonEquipActive"}, 140);
    } else {
        co_await run.OpenMent(CardLines, {8});
        Service<UIController>().Close("UICardItem");
    }
    co_await run.WaitForCloseUI("UICardItem");
    co_await run.OpenMent(CardLines, {9, 10, 11, 12});
}

Task<> TutorialCharacterCardNext(TutorialRun& run) {
    auto& ui = Service<UIController>();
    co_await run.OpenMent(CardLines, {1, 2});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run)) co_return co_await FinishWith(run, NoFirstHero);
    co_await TurnToGear(run, eEquipTab::Card);
    // Null when the inventory does not list the card, for example because she wears it already.
    const auto* cell = Gear().GetFirstCardScrollViewSlotCell(FirstCard);
    if (!cell) co_return co_await FinishWith(run, "Tutorial_Exception_Card");
    const GuideTarget imp = &cell->Object();
    co_await run.OpenMent(CardLines, {6});
    co_await run.OpenBox(imp, TutorialRun::Click);
    co_await GiveCard(run);

    // Read again after the card was given, and shown in a new window, since GiveCard has closed
    // the first. The cell found above shows that the player owns the card.
    const Card card = Player().Items->GetCardInfo(FirstCard);
    ui.Open<UICardItemModel>(FirstHero, card);
    co_await run.WaitForOpenUI("UICardItem");
    // Without stones for even one level the level window would be a dead end, so the lesson ends
    // here and counts as done.
    if (AffordableLevels(*card, HeldFor(Player(), ItemTable::MAGICSTONE_INDEX)) == 0)
        co_return co_await FinishWith(run, "Tutorial_Exception_LevelUp");
    co_await run.OpenMent(CardLines, {13});
    co_await run.OpenCircle({"UICardItem", "ButtonLevelUpActive"}, 140);
    co_await run.LookAt("UICardItemLevelUp", 0.5);
    co_await run.OpenBox({"UICardItemLevelUp", "RectTTutorlaiFocusArea"});
    co_await run.OpenMent(CardLines, {15, 16, 17});
    co_await RaiseLevel(run, {"UICardItemLevelUp", "ButtonLevelUpActive"}, 185, "UICardItemLevelUpResult");
    co_await run.Finish();
}

// --- Gems ---

constexpr int32_t FirstGem = 60011, FirstGun = 28226;  // come with the opener, and a drill for the gun's socket
constexpr int32_t Gunner = 10501;                      // Rezuzedor
constexpr const char* GemLines = "Tutorial_Contents_Orb_Ment";

Task<> TutorialWeaponGem(TutorialRun& run) { return run.ClearAndGoOnAs(eTutorialType::WeaponGemNext); }

// Serves a closed socket as well as an empty one. The box frames the icon, but the press goes to
// the whole row.
Task<> TapSocket(TutorialRun& run, const UIEquipItemGemSlotCell& socket) {
    const GuideTarget row = &socket.Object();
    co_await run.OpenBox(&socket.ImageType->Object());
    run.Press(row);
}

// The click on the cell opens the gem's window. The code closes it at the end, so that the tabs
// below can be reached for the next circle.
Task<> ShowGem(TutorialRun& run, SceneObject& cell) {
    co_await run.OpenBox(&cell, TutorialRun::Click);
    co_await run.OpenBox({"UIGemItem", "RectTTutorialFocusArea"});
    co_await run.OpenMent(GemLines, {5, 6, 7, 8, 9});
    Service<UIController>().Close("UIGemItem");
}

// The caller has made sure that a drill is there. It leaves the weapon's window open, and
// TakeWeapon starts from there.
Task<> DrillSocket(TutorialRun& run, SceneObject& gunCell) {
    co_await run.OpenBox(&gunCell, TutorialRun::Click);
    co_await run.WaitForOpenUI("UIEquipItem");
    co_await run.OpenMent(GemLines, {10, 11});
    co_await TapSocket(run, *Shown<UIEquipItemView>("UIEquipItem").GetLockEquipItemGemSlotCell());
    co_await run.LookAt("UIGemSlotOpen", 0.5);
    // Taken while the window is open, since the sockets are compared after it has closed.
    const Weapon gun = Service<UIController>().Find<UIGemSlotOpenModel>()->Info;
    co_await run.OpenMent(GemLines, {12});
    co_await run.OpenBox({"UIGemSlotOpen", "RectTTutorialFocusArea"});
    co_await run.OpenMent(GemLines, {13});
    // A copy of the sockets as they were. If they are the same once the window has closed, nothing
    // was drilled, and the run stops as Failed without clearing this part.
    const auto closed = gun->Gems;
    co_await run.OpenCircle({"UIGemSlotOpen", "ButtonConfirmActive"}, 180);
    co_await run.WaitForCloseUI("UIGemSlotOpen");
    if (gun->Gems == closed) throw TutorialRun::Stopped{eTutorialEnd::Failed};
    co_await run.OpenMent(GemLines, {14});
}

// Where he or the gem is missing, the next walk says so.
Task<> TutorialWeaponGemNext(TutorialRun& run) {
    co_await run.OpenMent(GemLines, {1});
    co_await LeaveOrientation(run);
    if (!co_await WalkToHero(run, Gunner)) co_return co_await run.ClearAndGoOnAs(eTutorialType::WeaponGemNext2);
    co_await TurnToGear(run, eEquipTab::Gem);
    co_await run.LookAt("UICharacterInfoEquip", 0.3);
    const auto* gem = Gear().GetFirstGemScrollViewSlotCell(FirstGem);
    if (!gem) co_return co_await run.ClearAndGoOnAs(eTutorialType::WeaponGemNext2);
    co_await ShowGem(run, gem->Object());

    // The tab cells are in the order of eEquipTab, so its value serves as the index. Only after
    // this tap does the page list weapons.
    co_await run.OpenCircle(Gear().Cell("TabSlotCells", size_t(eEquipTab::Weapon)), 95);
    const auto* gun = Gear().GetFirstWeaponScrollViewSlotCell(FirstGun);
    // It takes both the gun and a drill. If either is missing one line says so, and the lesson
    // still goes on to setting the gem.
    if (gun && Player().Items->GetItemCount(ItemTable::EQUIPGEMSLOTOPEN_INDEX) > 0)
        co_await DrillSocket(run, gun->Object());
    else
        co_await run.OpenMent("Tutorial_Exception_OrbOpen");
    co_await run.ClearAndGoOnAs(eTutorialType::WeaponGemNext2);
}

// The gun, or else what the hero wears.
SceneObject* WeaponForGem() {
    // The gun in the inventory comes first. The worn weapon counts only if its slot shows its
    // normal face; otherwise the result is null.
    if (const auto* gun = Gear().GetFirstWeaponScrollViewSlotCell(FirstGun)) return &gun->Object();
    SceneObject* worn = Gear().Cell("EquipSlotCells", 0);
    return worn && worn->Get<UICharacterInfoEquipSlotCell>()->RectTNormal->ActiveSelf() ? worn : nullptr;
}

// False when there is none. It goes on from where the walk before this one has ended.
Task<bool> TakeWeapon(TutorialRun& run) {
    const auto& ui = Service<UIController>();
    if (ui.IsOpen("UIEquipItem")) co_return true;
    if (!ui.IsOpen("UICharacterInfoEquip")) {
        co_await run.OpenMent(GemLines, {15});
        // The result can be ignored, because the caller has already checked that the hero is
        // there.
        co_await WalkToHero(run, Gunner);
        co_await TurnToGear(run, eEquipTab::Weapon);
    }
    SceneObject* weapon = WeaponForGem();
    if (!weapon) co_return false;
    co_await run.OpenBox(weapon, TutorialRun::Click);
    co_await run.WaitForOpenUI("UIEquipItem");
    co_return true;
}

// Sets the gem. The checks run from gem to hero to weapon to socket, and the first that fails
// names what is missing, so who lacks both gem and hero hears of the gem.
Task<> TutorialWeaponGemNext2(TutorialRun& run) {
    const auto gem = Player().Items->GetGemInfo(FirstGem);
    if (!gem) co_return co_await FinishWith(run, "Tutorial_Exception_Orb");
    // Not zero when the gem already sits in a weapon. That is a success, so two closing lines are
    // spoken and no exception.
    if (gem->EquipUniqueIndex) {
        co_await run.OpenMent("Tutorial_Contents_Orb_Ment_Done", {1, 2});
        co_return co_await run.Finish();
    }
    if (!Player().Heroes->GetCharacterInfoByGroup(Gunner))
        co_return co_await FinishWith(run, "Tutorial_Exception_Rezuzedor");
    if (!co_await TakeWeapon(run)) co_return co_await FinishWith(run, "Tutorial_Exception_OrbSlot");

    co_await run.OpenMent(GemLines, {18});
    const auto* socket = Shown<UIEquipItemView>("UIEquipItem").GetUnlockEmptyEquipItemGemSlotCell();
    if (!socket) co_return co_await FinishWith(run, "Tutorial_Exception_OrbSlot");
    co_await TapSocket(run, *socket);
    co_await run.OpenBox({"UIEquipItemSelectGem", "RectTTutorialFocusArea"});
    co_await run.OpenMent(GemLines, {19, 20, 21, 22});
    // The gem is owned, but the list may still not offer it for this socket.
    const auto* choice = Shown<UIEquipItemSelectGemView>("UIEquipItemSelectGem").GetFirstActiveSlotCell(FirstGem);
    if (!choice) co_return co_await FinishWith(run, "Tutorial_Exception_Orb");
    co_await run.OpenBox(&choice->Object(), TutorialRun::Click);
    co_await run.OpenCircle({"UIEquipItemSelectGem", "ButtonEquipActive"}, 185);
    co_await run.WaitForCloseUI("UIEquipItemSelectGem");
    co_await run.Finish();
}

}  // namespace

std::vector<TutorialScript> CardAndGemScripts() {
    using enum eTutorialType;
    // The openers have no condition. The later links carry one that names the link before them and
    // themselves, so a lesson left halfway is resumed at the link that is due.
    return {
        {CharacterCard, TutorialCharacterCard},
        {CharacterCardNext, TutorialCharacterCardNext, IsOnceAfter<CharacterCard, CharacterCardNext>},
        {WeaponGem, TutorialWeaponGem},
        {WeaponGemNext, TutorialWeaponGemNext, IsOnceAfter<WeaponGem, WeaponGemNext>},
        {WeaponGemNext2, TutorialWeaponGemNext2, IsOnceAfter<WeaponGemNext, WeaponGemNext2>},
    };
}
