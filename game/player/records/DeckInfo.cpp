/*
 * Finds the heroes behind a deck's three slots. A plain deck looks its groups up in the account,
 * while a dummy deck first offers the heroes put into it and falls back to the account for the
 * other slots.
 */
#include "game/player/records/DeckInfo.h"

#include "game/data/ActorTables.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"

std::shared_ptr<CharacterInfo> DeckInfo::GetCharacterInfo(int32_t slot) const {
    return slot >= 0 && slot < MAX_ACTOR ? _player.GetCharacterInfoByGroup(ActorGroups[size_t(slot)]) : nullptr;
}

std::vector<int32_t> DeckInfo::GetOwnGroups() const {
    std::vector<int32_t> groups;
    for (int32_t slot = 0; slot < MAX_ACTOR; slot++) {
        const int32_t group = ActorGroups[size_t(slot)];
        const auto hero = GetCharacterInfo(slot);
        // The lookup is virtual, so a dummy deck may return a preview here. Comparing pointers,
        // not groups, leaves it out even if the player owns the same hero.
        if (hero && hero == _player.GetCharacterInfoByGroup(group)) groups.push_back(group);
    }
    return groups;
}

void DeckDummyInfo::AddDummyCharacterInfo(int32_t slot, std::shared_ptr<CharacterInfo> hero) {
    // The group is read before the hero is moved away; at() throws for a slot out of range.
    ActorGroups.at(size_t(slot)) = hero && hero->Data ? hero->Data->Group : 0;
    _dummyInfos.at(size_t(slot)) = std::move(hero);
}

std::shared_ptr<CharacterInfo> DeckDummyInfo::GetCharacterInfo(int32_t slot) const {
    if (slot >= 0 && slot < MAX_ACTOR && _dummyInfos[size_t(slot)]) return _dummyInfos[size_t(slot)];
    return DeckInfo::GetCharacterInfo(slot);
}
