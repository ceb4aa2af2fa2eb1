/*
 * Works out what a tooltip says about a thing, such as an item, a piece of gear, a hero or a
 * skill. The constructors settle which thing it is; WhenOpenView then fills the Showing with a
 * picture, texts, held counts and, if asked for, the places to get it. Explain finds names and
 * keys through the Of overloads. IsPreviewable and IsConsumable tell whether those actions make
 * sense, and On passes the button events to the listeners.
 */
#include "game/ui/framework/popups/UITooltipModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/services/InAppPurchasingController.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"

namespace {

// What stands for a kind of things: its key, and the same with "_Content".
std::string_view KindKey(const ItemData& item) {
    switch (item.ItemType) {
    case eItemType::TeacherPortrait:
    case eItemType::ActorPortrait: return "UI_Text_Portrait";
    case eItemType::ActorTitle: return "UI_Text_Title";
    case eItemType::FarmingStageEquip: return "UI_Text_Equip";
    case eItemType::FarmingStageCard: return "UI_Text_Card";
    case eItemType::FarmingStageGem: return "UI_Text_Gem";
    default: return "UI_Text_Item";
    }
}

std::string_view KindKey(eSkillType type) {
    // Without a default, a compiler can point out a type that is missing here. None ends in the
    // empty key, for which Explain leaves the headers alone.
    switch (type) {
    case eSkillType::None: break;
    case eSkillType::ActiveSkill: return "UI_SkillType_BaseSkill";
    case eSkillType::SpecialSkill: return "UI_SkillType_FinishSkill";
    case eSkillType::PassiveSkill: return "UI_SkillType_PassiveSkill";
    case eSkillType::PartyPassiveSkill: return "UI_SkillType_FormationSkill";
    case eSkillType::OnFieldSkill: return "UI_SkillType_VexmoralSkill";
    case eSkillType::SupportSkill: return "UI_SkillType_Support";
    case eSkillType::OlympiadFieldSkill:
    case eSkillType::BossSkill: return "UI_SkillType_BossSkill";
    case eSkillType::AbilityTestFieldSkill: return "UI_SkillType_FieldSkill";
    case eSkillType::PointShopSkill: return "UI_SkillType_PointShop";
    case eSkillType::CombineTeacherSkill: return "UI_SkillType_Teacher";
    case eSkillType::WeaponSpecialSkill2: return "UI_SkillType_Exclusive";
    }
    return {};
}

// Holds views, not copies, so it is good only as long as the row is; Explain turns them into texts
// at once.
struct About {
    std::string_view Kind, Name, Explain;
};
// std::visit needs an overload for each kind of row, also for none.
About Of(std::monostate) { return {}; }
About Of(const ItemData* row) { return {KindKey(*row), row->Name, row->Explain}; }
About Of(const EquipData* row) { return {"UI_Text_Equip", row->Name, row->Explain}; }
About Of(const GemData* row) { return {"UI_Text_Gem", row->Name, row->Explain}; }
About Of(const CardData* row) { return {"UI_Text_Card", row->Name, row->Explain}; }
About Of(const ActorData* row) { return {"UI_Text_Hero", row->Name, row->Explain}; }
About Of(const ActorSkinData* row) { return {"UI_Text_Skin", row->Name, row->Explain}; }
About Of(const ActorPortraitData* row) { return {"UI_Text_Portrait", row->Name, {}}; }
// Brings no name of its own; Explain takes it from the item, if there is one.
About Of(const DormitoryItemData*) { return {"UI_Text_Prop", {}, {}}; }
About Of(const CostumeData* row) { return {"UI_Text_Ornament", row->Name, "UI_Text_Ornament_Explain"}; }
About Of(const TeacherData* row) { return {"UI_Text_Teacher", row->Name, row->Explain}; }
About Of(const SkillOfKind& skill) { return {KindKey(skill.Type), skill.Data->Name, {}}; }

std::string TextOf(std::string_view key) { return key.empty() ? "" : TextTable::Get(key); }

Thing WhatBecameOf(const IRewardInfo& reward) {
    const auto* converted = dynamic_cast<const ItemInfoConvert*>(&reward);
    // For a converted reward the tooltip is about what the player got in its place.
    return converted ? Thing(converted->ConvertInfo) : Thing(reward);
}

}  // namespace

UITooltipModel::Showing::Showing(const IRewardInfo& reward) : Showing(WhatBecameOf(reward)) {}

UITooltipModel::Showing::Showing(const ShopData& row, const ItemInfo& item) : Showing(Thing(item)) {
    // The shop's picture is used for items; other goods, and rows without a sprite, keep the
    // picture they have.
    if (What.As<ItemData>() && !row.IconSprite.empty()) Picture = Icon{"ItemIconAtlas", row.IconSprite};
}

void UITooltipModel::WhenOpenView(Showing& it) {
    if (it.What.IsNothing()) return it.Close();
    if (const auto* hero = it.What.As<ActorData>()) {
        const auto owned = _player.Heroes->GetCharacterInfoByGroup(hero->Group);
        // An owned hero appears in the skin of the player's record, others in the default one. If
        // that skin is null, Picture stays as it was.
        if (const ActorSkinData* skin = owned ? owned->SkinData : hero->DefaultSkinData)
            it.Picture = Icon{"ActorDotIllustAtlas", skin->DotIllustName};
    }
    Explain(it);
    CountHeld(it);
    if (it.IsSetupSource) ListSources(it);
}

void UITooltipModel::Explain(Showing& it) const {
    About about = std::visit([](const auto& row) { return Of(row); }, it.What.Row);
    // Furniture and portraits are named by the item that brings them.
    if (it.What.Item && (it.What.As<DormitoryItemData>() || it.What.As<ActorPortraitData>())) {
        about.Name = it.What.Item->Name;
        about.Explain = it.What.Item->Explain;
    }
    it.Title = TextOf(about.Name);
    it.Explain = TextOf(about.Explain);
    // Has to follow the general texts: it replaces the empty explanation and puts the level before
    // the name already in Title, so level 3 of Slash reads "Lv.3 Slash".
    if (const auto* skill = std::get_if<SkillOfKind>(&it.What.Row)) {
        it.Explain = _explains.Get(*skill->Data);
        it.Title = Format("Lv.{0} {1}", skill->Data->Level, it.Title);
    }
    if (about.Kind.empty()) return;
    it.Header1 = TextOf(about.Kind);
    // A string_view can't be joined with +, so a string is built, which lives until the call is
    // over.
    it.Header2 = TextOf(std::string(about.Kind) + "_Content");
}

void UITooltipModel::CountHeld(Showing& it) const {
    const auto* item = it.What.As<ItemData>();
    if (!item || !item->Counting) return;
    // Some items only stand for the one that is really counted.
    if (const ItemData* real = _items.Find(item->Real)) item = real;
    // If Real leads to no row, the item itself is counted. Otherwise item is now the real one, and
    // its type also decides about CountPaid below.
    it.Count = _player.Items->GetItemCount(item->Index);

    const auto* store = Services::Current().Try<InAppPurchasingController>();
    // Without a store, or outside Japan, CountPaid keeps its initial value.
    if (!store || !store->IsCountryJP()) return;
    if (item->ItemType == eItemType::Dia)
        it.CountPaid = _player.Items->GetItemCount(ItemTable::DIAEX_DEFINE_INDEX);
    if (item->ItemType == eItemType::Gold)
        it.CountPaid = _player.Items->GetItemCount(ItemTable::GOLDEX_DEFINE_INDEX);
}

bool UITooltipModel::IsOpen(eItemSource source) const {
    const eContentsType content = GetGotoContentsType(source);
    const auto& attendance = _player.Data.Attendance7;
    // Attendance drops out once Geted reaches 7, or without a record; at 6 the lock below still
    // decides.
    if (content == eContentsType::Attendance7 && !(attendance && attendance->Geted < 7)) return false;
    return !_locks.IsLockContents(content);
}

void UITooltipModel::ListSources(Showing& it) const {
    const auto* item = it.What.As<ItemData>();
    auto* lobby = Services::Current().Try<ILobbyNavigation>();
    // Without a lobby there is nowhere to go, so no list is made.
    if (!item || !lobby) return;
    std::vector<SourceRow> rows;
    for (const eItemSource source : item->Sources)
        if (IsOpen(source)) rows.push_back({source, TextTable::Get(GetExplainKey(source))});
    it.Sources = std::move(rows);
    it.Sources.WhenTapped = [&it, lobby](const SourceRow& row) {
        it.Close();
        lobby->Goto(GetGotoContentsType(row.Source));
    };
}

bool UITooltipModel::IsPreviewable(const Thing& thing) const {
    // Without a listener a preview would lead nowhere, so the answer is no for whatever thing it
    // is.
    return WhenPreview.HasListeners() && (thing.As<ActorSkinData>() || thing.As<EquipData>() ||
                                          thing.As<CardData>() || thing.As<GemData>() || thing.As<CostumeData>());
}

bool UITooltipModel::IsConsumable(const Showing& it) const {
    const auto* item = it.What.As<ItemData>();
    // Everything has to hold at once: the thing is an item, this tooltip allows consuming,
    // somebody listens and the item is usable.
    return item && it.IsEnableConsume && WhenConsume.HasListeners() && item->IsUsable();
}

void UITooltipModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::ButtonSkinPreview: WhenPreview.Execute(it.What); break;
    case eEventType::ButtonConsume:
        // Closes before the listeners run, whereas a preview leaves the tooltip open.
        it.Close();
        WhenConsume.Execute(it.What);
        break;
    }
}
