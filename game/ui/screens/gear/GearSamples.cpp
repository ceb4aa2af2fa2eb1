/*
 * Builds the list of gear screens that can be opened with made-up data, each as a group, a name
 * and a closure. Nothing is prepared while the list is made: a closure, when run, writes the
 * weapon, gem or card it needs into the live PlayerDataManager, reads it back and opens a model on
 * it. The helpers above the list do that writing and share fixed keys, so a sample replaces the
 * record left by an earlier one. Previews and results of levelling skip the account and take table
 * rows instead. Equip and material samples also draw on what the account already holds.
 */
#include "game/ui/screens/gear/GearSamples.h"

#include "engine/base/Services.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/gear/cards/UICardItemConvertModel.h"
#include "game/ui/screens/gear/cards/UICardItemExceedModel.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"
#include "game/ui/screens/gear/cards/UICardItemLevelUpModel.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemModel.h"
#include "game/ui/screens/gear/gems/UIGemItemLevelUpModel.h"
#include "game/ui/screens/gear/gems/UIGemItemModel.h"
#include "game/ui/screens/gear/gems/UIGemSlotOpenModel.h"
#include "game/ui/screens/gear/items/UIConsumeItemModel.h"
#include "game/ui/screens/gear/items/UIRandomCardSelectModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemLevelUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"

namespace {

constexpr int32_t GearHero = 10001;
// Unique and Epic, like Magic and Legendary below, are steps added to the first row of a weapon or
// card. OwnStaff + Epic is 28026 + 4 = 28030, and PlainSword + Unique is 28106 + 3 = 28109.
constexpr int32_t OwnStaff = 28026, PlainSword = 28106, Unique = 3, Epic = 4;
constexpr int32_t StarRuby = 1006, WordyGem = 1008;
constexpr int32_t DragonCard = 53101, WordyCard = 53121, Magic = 1, Legendary = 5, LockedLunchbox = 702;
// Shared by all weapon samples and by the gems set in them, so that opening one sample after
// another does not pile up weapons in the account.
constexpr uint32_t SampleWeaponIndex = 9001;

// The one weapon of these samples, made anew: with a gem, an empty socket and a closed one.
Weapon SampleWeapon(int32_t row, int32_t level) {
    PlayerDataManager& player = Service<PlayerDataManager>();
    // The first row of the table serves as the option, so the table must hold at least one row
    // when a sample is opened.
    const int32_t option = Service<ForgeTable>().begin()->SkillGroup;
    // Weapon and gem point at each other: the gem names its holder, 9001, and the first socket of
    // the weapon names the gem, 1008. Change one side and the other has to follow.
    player.Items->SetupGemInfo({{WordyGem, {88, SampleWeaponIndex}}});
    player.Items->SetupEquipInfo({{SampleWeaponIndex, {row, level, {WordyGem, 0, -1}, true, option}}});
    return player.Items->GetEquipInfo(SampleWeaponIndex);
}

// Gives a gem of the wanted level that sits in the sample weapon. SampleWeapon writes the same gem
// at level 88, so the wanted level has to be written after that call: SampleGem(42) stores 88
// first and then 42.
std::shared_ptr<GemInfo> SampleGem(int32_t level) {
    PlayerDataManager& player = Service<PlayerDataManager>();
    SampleWeapon(OwnStaff, 1);
    player.Items->SetupGemInfo({{WordyGem, {level, SampleWeaponIndex}}});
    return player.Items->GetGemInfo(WordyGem);
}

// The record is kept under the group while its row is the group plus the grade:
// SampleCard(WordyCard, Magic, 42) stores row 53122 under key 53121, with 12 copies. It is read
// back by the group, not by the row.
Card SampleCard(int32_t group, int32_t grade, int32_t level) {
    PlayerDataManager& player = Service<PlayerDataManager>();
    player.Items->SetupCardInfo({{uint32_t(group), {.DataIndex = group + grade, .Level = level, .Count = 12}}});
    return player.Items->GetCardInfo(group);
}

// Dresses the hero before the screen opens, so that the tabs have something worn to show: a new
// staff of row 28030 at level 100, a card and a costume.
void OpenSampleEquip(UIController& ui, eEquipTab tab) {
    PlayerDataManager& player = Service<PlayerDataManager>();
    player.Items->EquipItem(GearHero, SampleWeapon(OwnStaff + Epic, 100)->UniqueIndex);
    CharacterInfo& hero = *player.Heroes->GetCharacterInfoByGroup(GearHero);
    // The first card and, below, the first costume of the account are put on. Both maps are read
    // at begin() with no check, so the account must hold at least one of each.
    hero.Cards[0] = player.Items->GetAllCardInfos().begin()->first;
    hero.Cos1 = player.Items->GetAllCostumeInfos().begin()->first;
    ui.Open<UICharacterInfoEquipModel>(GearHero, tab);
}

// Looks up the materials for a new level 1 sword among the weapons of the account, with nothing
// chosen yet. Returns the model so that OpenSampleMaterial can go on from the same screen.
auto OpenSamplePicker(UIController& ui) {
    const auto materials = GradeUpMaterials(Service<PlayerDataManager>(), *SampleWeapon(PlainSword, 1), {});
    return ui.Open<UIEquipItemGradeUpSelectMaterialModel>(materials, size_t(2));
}

void OpenSampleMaterial(UIController& ui) {
    const auto it = OpenSamplePicker(ui);
    // The model may already be closed when it comes back, and then there are no cells to tap.
    // Otherwise the second cell is tapped, so the list needs two cells or more.
    if (!it->Closed()) it->MaterialCellInfos.Tap(it->MaterialCellInfos[1]);
}

// Shows a rise from level 12 to 99 without changing the account. The result keeps the address of
// the row, so pass a row that lives in a table and never a temporary. Weapons leave tries empty,
// while the gem sample passes 240.
template <class Model>
void OpenSampleResult(UIController& ui, const auto& row, std::optional<int32_t> tries) {
    ui.Open<Model>(LevelUpResult{&row, 12, 99, Service<ExplainGetter>().GetDiff(row, 12, 99), tries});
}

}  // namespace

// The closures hold ui by reference, so it must outlive the returned list.
std::vector<ScreenSample> GearSamples(UIController& ui) {
    // Both finders return a reference to the row inside its table, since a copy would be gone by
    // the time the result screen reads it. Find is dereferenced unchecked, so the index must
    // exist. The closures copy the finders, which are locals of this function.
    const auto weaponRow = [](int32_t index) -> const EquipData& { return *Service<EquipTable>().Find(index); };
    const auto gemRow = [](int32_t index) -> const GemData& { return *Service<GemTable>().Find(index); };
    // clang-format off
    return {
        {"Gear", "Weapons", [&ui] { OpenSampleEquip(ui, eEquipTab::Weapon); }, true},
        {"Gear", "Cards", [&ui] { OpenSampleEquip(ui, eEquipTab::Card); }, true},
        {"Gear", "Gems", [&ui] { OpenSampleEquip(ui, eEquipTab::Gem); }, true},
        {"Gear", "Costumes", [&ui] { OpenSampleEquip(ui, eEquipTab::Costume1); }, true},
        {"Weapon", "Own", [&ui] { ui.Open<UIEquipItemModel>(GearHero, SampleWeapon(OwnStaff + Unique, 99)); }},
        {"Weapon", "Plain", [&ui] { ui.Open<UIEquipItemModel>(10501, SampleWeapon(PlainSword, 1)); }},
        {"Weapon", "Preview", [=, &ui] { ui.Open<UIEquipItemModel>(weaponRow(PlainSword)); }},
        {"Weapon", "Level", [&ui] { ui.Open<UIEquipItemLevelUpModel>(SampleWeapon(PlainSword, 1)); }},
        {"Weapon", "Last level", [&ui] { ui.Open<UIEquipItemLevelUpModel>(SampleWeapon(OwnStaff, 100)); }},
        {"Weapon", "Levelled", [=, &ui] { OpenSampleResult<UIEquipItemLevelUpResultModel>(ui, weaponRow(OwnStaff), {}); }},
        {"Weapon", "Grade", [&ui] { ui.Open<UIEquipItemGradeUpModel>(SampleWeapon(PlainSword + Unique, 40)); }},
        {"Weapon", "Last grade", [&ui] { ui.Open<UIEquipItemGradeUpModel>(SampleWeapon(OwnStaff + Epic, 40)); }},
        {"Weapon", "Materials", [&ui] { OpenSamplePicker(ui); }},
        {"Weapon", "Material", [&ui] { OpenSampleMaterial(ui); }},
        {"Weapon", "Graded", [&ui] { ui.Open<UIEquipItemGradeUpResultModel>(SampleWeapon(OwnStaff + Epic, 40)); }},
        {"Gem", "Owned", [&ui] { ui.Open<UIGemItemModel>(SampleGem(42)); }},
        {"Gem", "Preview", [=, &ui] { ui.Open<UIGemItemModel>(gemRow(StarRuby)); }},
        {"Gem", "Choice", [&ui] { ui.Open<UIEquipItemSelectGemModel>(SampleWeapon(OwnStaff, 1), 1); }},
        {"Gem", "Socket", [&ui] { ui.Open<UIGemSlotOpenModel>(SampleWeapon(PlainSword, 1)); }},
        {"Gem", "Craft", [&ui] { ui.Open<UIGemItemLevelUpModel>(SampleGem(99)); }},
        {"Gem", "Crafted", [=, &ui] { OpenSampleResult<UIGemItemLevelUpResultModel>(ui, gemRow(WordyGem), 240); }},
        {"Card", "Owned", [&ui] { ui.Open<UICardItemModel>(GearHero, SampleCard(WordyCard, Magic, 42)); }},
        {"Card", "Epic", [&ui] { ui.Open<UICardItemModel>(GearHero, SampleCard(DragonCard, Epic, 100)); }},
        {"Card", "Preview", [&ui] { ui.Open<UICardItemModel>(*Service<CardTable>().Find(DragonCard)); }},
        {"Card", "Level", [&ui] { ui.Open<UICardItemLevelUpModel>(SampleCard(WordyCard, Magic, 42)); }},
        {"Card", "Last level", [&ui] { ui.Open<UICardItemLevelUpModel>(SampleCard(WordyCard, Epic, 100)); }},
        {"Card", "Levelled", [&ui] { ui.Open<UICardItemLevelUpResultModel>(SampleCard(WordyCard, Epic, 99), 12); }},
        {"Card", "Grade", [&ui] { ui.Open<UICardItemGradeUpModel>(SampleCard(WordyCard, Unique, 42)); }},
        {"Card", "Last grade", [&ui] { ui.Open<UICardItemGradeUpModel>(SampleCard(WordyCard, Epic, 42)); }},
        {"Card", "Exceed", [&ui] { ui.Open<UICardItemExceedModel>(SampleCard(WordyCard, Epic, 100)); }},
        {"Card", "Graded", [&ui] { ui.Open<UICardItemGradeUpResultModel>(SampleCard(WordyCard, Legendary, 100)); }},
        {"Card", "Convert", [&ui] { ui.Open<UICardItemConvertModel>(SampleCard(DragonCard, Epic, 42)); }},
        {"Use", "Card folder", [&ui] { ui.Open<UIRandomCardSelectModel>(); }},
        {"Use", "Card filter", [&ui] { ui.Open<UIRandomCardSelectFilterModel>(); }},
        {"Use", "Box", [&ui] { ui.Open<UIConsumeItemModel>(Service<ItemTable>().Find(LockedLunchbox)); }},
    };
    // clang-format on
}
