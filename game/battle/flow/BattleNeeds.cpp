/*
 * Gathers the addresses of the templates a battle may call for, by walking the data tables from
 * heroes, waves, teachers and courses down through actors, skills, effects, boxes and items. Rows
 * can lead back to each other, as an effect may attach a skill or summon an actor with skills of
 * its own. IsNew therefore stands before each descent and ends the walk at a row already met.
 */
#include "game/battle/flow/BattleNeeds.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/EffectTable.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"

void BattleNeeds::Address(const std::string& address, eNeed need) {
    // The greatest need named so far stands, so the order in which an address is named doesn't
    // matter. Empty addresses are left out.
    if (!address.empty()) _templates[address] = std::max(_templates[address], need);
}

void BattleNeeds::Wave(int32_t index) {
    const BattleWaveData* wave = Service<BattleWaveTable>().Find(index);
    // A missing wave, or a spawner's missing actor, is an error. Skills, effects and items without
    // a row are merely passed over.
    if (!wave) throw std::runtime_error(Format("there is no wave {0}", index));
    Spawners(wave->EnemyRegenGroup);
}

void BattleNeeds::Spawners(int32_t group) {
    for (const EnemyRegenData* row : Service<EnemyRegenTable>().OfGroup(group)) {
        // Comes before the actor is looked up, so a row that spawns nobody needs no valid actor.
        if (!row->IsSpawning()) continue;
        const ActorData* actor = Service<ActorTable>().Find(row->ActorIndex);
        if (!actor) throw std::runtime_error(Format("spawner {0} has no actor {1}", row->Index, row->ActorIndex));
        Actor(*actor);
    }
}

void BattleNeeds::Hero(const CharacterInfo& hero) {
    const auto& player = Service<PlayerDataManager>();
    Address(hero.GetAddress(), eNeed::Vital);
    Address(hero.GetIllustDataAddress());  // for the cut-in
    Actor(*hero.Data, eNeed::Looks);
    // EquipInfos holds unique numbers, not items; Equip accepts null for one that leads to
    // nothing. What GetEquipInfo returns lives until the end of the statement, long enough for the
    // raw pointer.
    for (const auto& [part, unique] : hero.EquipInfos) Equip(player.Items->GetEquipInfo(unique).get());
    for (const int32_t group : hero.Cards)
        if (const auto card = player.Items->GetCardInfo(group))
            for (const int32_t effect : card->Data->Effects) Effect(effect);
    for (const uint32_t unique : {hero.Cos1, hero.Cos2}) {
        const auto costume = player.Items->GetCostumeInfo(unique);
        if (!costume) continue;
        Address(costume->Data->Address);
        Effect(costume->Option);
        if (const CostumeSetData* set = player.Items->GetCostumeSetData(*costume->Data)) Effect(set->Effect);
    }
    if (const ClassData* attended = Service<ClassTable>().Find(hero.Data->ClassIndex)) {
        Effect(attended->BaseEffect);
        for (const int32_t group : attended->SupportGroups) SkillGroup(group);
    }
    // These go by weapon type, so two heroes with the same weapon name the same effects; the
    // second time IsNew stops them.
    for (const IntensiveMajorData* major : player.Progress->GetIntensiveMajorDatas(hero.Data->WeaponType))
        Effect(major->Effect);
}

void BattleNeeds::Equip(const EquipInfo* equip) {
    if (!equip) return;
    const EquipData& row = *equip->Data;
    Effect(row.BaseEffect);
    // A group of 0 may be passed on, as SkillGroup drops it.
    for (const int32_t group : {equip->RandomSkillGroup, row.SpecialSkillGroup, row.SpecialSkillGroup2})
        SkillGroup(group);
    for (const int32_t index : equip->Gems)
        if (const GemData* gem = Service<GemTable>().Find(index))
            Skills(std::array{gem->SkillGroup, gem->SkillGroup2});
}

void BattleNeeds::Actor(const ActorData& row, eNeed need) {
    // Named before IsNew is asked: an actor met earlier may come again with a greater need, which
    // an early return would lose.
    Address(row.Address, need);
    if (!IsNew(&row)) return;
    Address(row.WeaponAddress);
    Address(row.Weapon2Address);
    Skills(row.Skills);
    for (const int32_t group : {row.SpecialSkillGroup, row.PassiveSkillGroup, row.PartyPassiveSkillGroup,
                                row.OnFieldSkillGroup, row.OnFieldSkillGroup2})
        SkillGroup(group);
    // A group may also be among those above; its skills are still walked once.
    for (const int32_t group : row.AllSkillGroups) SkillGroup(group);
}

void BattleNeeds::Teachers() {
    for (const TeacherData& teacher : Service<TeacherTable>()) {
        const ActorData* actor = Service<ActorTable>().FirstOfGroup(teacher.ActorGroup);
        // Teachers are taken from the whole table, whoever is in the squad. One without a combine
        // skill or an actor is skipped.
        if (teacher.CombineSkillGroup == 0 || !actor) continue;
        Actor(*actor, eNeed::Looks);
        SkillGroup(teacher.CombineSkillGroup);
    }
}

void BattleNeeds::Academy() {
    const auto& player = Service<PlayerDataManager>();
    // Skills takes a view, and the temporary array behind it lasts until the call is over.
    for (const auto& course : player.Progress->GetBattleCurriculumInfos()) Skills(std::array{course->SkillGroup});
    Effect(player.Shop->GetStudentIDPackageBuffIndex());
}

void BattleNeeds::Skills(std::span<const int32_t> indices) {
    for (const int32_t index : indices) Skill(Service<SkillTable>().Find(index));
}

// At every level, the hero's own and the battle's.
void BattleNeeds::SkillGroup(int32_t group) {
    if (group == 0) return;
    for (const SkillData* row : Service<SkillTable>().OfGroup(group)) Skill(row);
    for (const SkillData* row : Service<SkillWrapTable>().OfGroup(group)) Skill(row);
}

void BattleNeeds::Skill(const SkillData* row) {
    // Asked before the effects are followed, so a skill whose effect attaches the same skill again
    // doesn't go round for ever. It also has to turn away null, since Skills passes on whatever
    // the table finds.
    if (!IsNew(row)) return;
    Address(row->Address);
    for (const int32_t effect : row->Effects) Effect(effect);
    for (const int32_t effect : row->ExtraEffects) Effect(effect);
}

void BattleNeeds::Effect(int32_t index) {
    // The check is made here, as the overload for a row makes none of its own.
    if (const EffectData* row = Service<EffectTable>().Find(index); IsNew(row)) Effect(*row);
}

void BattleNeeds::Effect(const EffectData& row) {
    for (const std::string* address : {&row.Address, &row.FXAddress, &row.AddressHit}) Address(*address);

    // What the factor names depends on the type: a skill, a box group or an actor. For other types
    // it is no index: a GetBattleExp row with a factor of 30 ends at the default, and nothing is
    // looked up under 30.
    const int32_t named = row.EffectFactor.To();
    switch (row.EffectType) {
    case eSkillEffectType::AttachSkill: return Skills(std::array{named});
    case eSkillEffectType::BattleRandomBoxOpen: return Box(named);
    case eSkillEffectType::SummonActor:
    case eSkillEffectType::SummonActorHero:
        if (const ActorData* actor = Service<ActorTable>().Find(named)) Actor(*actor, eNeed::Looks);
        return;
    default: return;
    }
}

void BattleNeeds::Box(int32_t group) {
    // What a box will give isn't known beforehand, so all its listed items are followed.
    for (const ItemInfo& item : Service<RandomBoxTable>().GetBoxItemInfos(group)) Item(item.DataIndex);
}

void BattleNeeds::Item(int32_t index) {
    const ItemData* row = Service<ItemTable>().Find(index);
    if (!IsNew(row)) return;
    Address(row->Address);
    // Value1 is followed as the index of an effect for these two types alone; other items stop at
    // their address.
    if (row->ItemType == eItemType::BattleUpkeepEffect2MainHero ||
        row->ItemType == eItemType::BattleUpkeepEffect2HeroTeam)
        Effect(ToWhole(row->Value1));
}
