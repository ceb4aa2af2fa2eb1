#include "game/battle/flow/growth/Drops.h"

#include "engine/base/Directions.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/CRandom.h"
#include "game/player/PlayerDataManager.h"

void Drops::SetStageStartDropItems() {
    const CommonStageData& stage = *_battle.Order().Stage;
    for (int32_t i = 0; i < stage.StartDropItemCount; i++) {
        const auto item = PlayerDataManager::OpenRandomBox(stage.DropBoxGroupStart);
        if (!item || !item->Data) return;
        const float distance = CRandom.Range(5.f, 10.f);
        const int32_t angle = CRandom.Range(0, 360);
        DropItem(*item->Data, _battle.HeroInfo.Value()->Position() + ClockwiseFromUp(float(angle)) * distance);
    }
}

void Drops::DropItemByDie(const BattleUnitInfo& enemy) {
    const eActorGrade grade = enemy.Data->ActorGrade;
    const bool isElite = grade == eActorGrade::Elite;
    if (grade == eActorGrade::Boss || !CRandom.Chance(isElite ? 0.5f : 0.25f)) return;
    const CommonStageData& stage = *_battle.Order().Stage;
    const auto item =
        PlayerDataManager::OpenRandomBox(isElite ? stage.DropBoxGroupElite : stage.DropBoxGroupNormal);
    if (item && item->Data) DropItem(*item->Data, enemy.Position());
}

// Nothing lies down until it can be picked up.
void Drops::DropItem(const ItemData&, Vec2, float) {}
