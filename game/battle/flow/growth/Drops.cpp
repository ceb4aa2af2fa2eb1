/*
 * Lays items on the field at the start of a stage, at an enemy's death or out of a random box, and
 * carries out what they do for the hero who collects them. Every way of laying one ends in
 * DropItem, which enters the unit in DropItemInfos. PickUp and Attract start its flight, and
 * Arrive then applies the effect and removes the item.
 */
#include "game/battle/flow/growth/Drops.h"

#include "engine/base/math/Directions.h"
#include "engine/base/math/Numbers.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/CRandom.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"

// --- Lying down ---

void Drops::SetStageStartDropItems() {
    const CommonStageData& stage = *_battle.Order().Stage;
    for (int32_t i = 0; i < stage.StartDropItemCount; i++) {
        const auto item = PlayerItems::OpenRandomBox(stage.DropBoxGroupStart);
        // One box without a prize ends the whole loop, not just this turn.
        if (!item || !item->Data) return;
        const float distance = CRandom.Range(5.f, 10.f);
        const int32_t angle = CRandom.Range(0, 360);
        DropItem(*item->Data, _battle.HeroInfo.Value()->Position() + ClockwiseFromUp(float(angle)) * distance);
    }
}

void Drops::DropItemByDie(const BattleUnitInfo& enemy) {
    const eActorGrade grade = enemy.Data->ActorGrade;
    const bool isElite = grade == eActorGrade::Elite;
    // Bosses leave nothing here; elites do so half the time, others a quarter.
    if (grade == eActorGrade::Boss || !CRandom.Chance(isElite ? 0.5f : 0.25f)) return;
    const CommonStageData& stage = *_battle.Order().Stage;
    DropFromBox(isElite ? stage.DropBoxGroupElite : stage.DropBoxGroupNormal, enemy.Position());
}

void Drops::DropFromBox(int32_t boxGroup, Vec2 place, float upkeepTime) {
    const auto item = PlayerItems::OpenRandomBox(boxGroup);
    if (item && item->Data) DropItem(*item->Data, place, upkeepTime);
}

BattleDropItemInfo* Drops::DropItem(const ItemData& item, Vec2 place, float upkeepTime) {
    // Both refusals come before a unit is made, so there is nothing to undo.
    if (_battle.Bosses.IsLastBossDie || !_battle.FindTemplate(item.Address)) return nullptr;
    auto& drop = _battle.NewUnit<BattleDropItemInfo>(eUnitType::DropItem);
    drop.DropItemData = &item;
    drop.UpkeepTime = upkeepTime;
    drop.SetupPosition = place;
    drop.FirstBuild();
    // The list is filled only after this, so it never receives an item without a view.
    if (!drop.CreateView()) {
        drop.Dispose();
        return nullptr;
    }
    _battle.DropItemInfos.Add(&drop);
    return &drop;
}

// --- Picking up ---

bool Drops::PickUp(BattleUnitInfo& picker, BattleDropItemInfo& item) {
    // The callback holds references to both units, so it must not run once either is gone.
    return item.ProcessGet(picker, [this, &picker, &item] { Arrive(picker, item); });
}

void Drops::Attract(BattleUnitInfo& picker, float radius) {
    // Walks a copy, since the list may change while items are being picked up.
    for (BattleDropItemInfo* item : _battle.DropItemInfos.Copy())
        if ((item->Position() - picker.Position()).Length() < radius) PickUp(picker, *item);
}

void Drops::Arrive(BattleUnitInfo& picker, BattleDropItemInfo& item) {
    // Once the battle is finished a late arrival neither acts nor removes its item.
    if (_battle.State >= eBattleState::Finished) return;
    if (picker.AsHero()) Apply(picker, *item.DropItemData);
    _battle.RemoveDropItem(item);
}

// Any other item type leaves the receivers empty and does nothing. The picker counts as the source
// even when another hero receives the effect.
void Drops::Apply(BattleUnitInfo& picker, const ItemData& item) {
    std::vector<BattleUnitInfo*> receivers;
    if (item.ItemType == eItemType::BattleUpkeepEffect2HeroTeam) receivers = _battle.HeroInfos.Copy();
    if (item.ItemType == eItemType::BattleUpkeepEffect2MainHero) receivers = {_battle.HeroInfo.Value()};

    for (BattleUnitInfo* hero : receivers)
        _battle.ApplySkillEffect({&_battle, &picker}, hero, ToWhole(item.Value1));
}
