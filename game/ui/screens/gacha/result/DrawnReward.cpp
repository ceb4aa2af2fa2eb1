/*
 * Tells which prizes of a draw are new or special. Ownership copies the account's groups when it
 * is built, so it has to be built before the prizes are added to the account; Mark then compares
 * each prize with that copy.
 */
#include "game/ui/screens/gacha/result/DrawnReward.h"

#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// Null for whatever is not equipment, and also for a weapon that OwnerOf finds no hero for.
const ActorData* DrawnReward::SpecialActor() const {
    const auto* weapon = What.As<EquipData>();
    return weapon ? OwnerOf(*weapon) : nullptr;
}

bool DrawnReward::IsSpecial() const { return Hero() || SpecialActor(); }

Ownership::Ownership(const PlayerDataManager& player) {
    for (const int32_t group : player.Heroes->GetHaveCharacterGroups()) _heroes.insert(group);
    for (const auto& [key, equip] : player.Items->GetAllEquipInfos()) _equips.insert(equip->Data->Group);
    for (const auto& [key, card] : player.Items->GetAllCardInfos()) _cards.insert(card->Data->Group);
}

DrawnRewards Ownership::Mark(const RewardInfos& rewards) const {
    DrawnRewards drawn;
    for (const auto& reward : rewards) {
        const Thing what(*reward);
        // The sets don't grow while marking, so two copies of a missing hero in one draw are both
        // new. NewGroupsOf lists such a group once.
        drawn.push_back({reward, what, Lacks(what)});
    }
    return drawn;
}

bool Ownership::Lacks(const Thing& thing) const {
    if (const auto* hero = thing.As<ActorData>()) return !_heroes.contains(hero->Group);
    if (const auto* equip = thing.As<EquipData>()) return !_equips.contains(equip->Group);
    if (const auto* card = thing.As<CardData>()) return !_cards.contains(card->Group);
    // Other kinds, such as plain items, are not tracked and so are not marked as new.
    return false;
}
