#include "game/player/records/DeckInfo.h"

#include "game/data/ActorTables.h"
#include "game/player/PlayerHeroes.h"

std::shared_ptr<CharacterInfo> DeckInfo::GetCharacterInfo(int32_t slot) const {
    return slot >= 0 && slot < MAX_ACTOR ? _player.GetCharacterInfoByGroup(ActorGroups[size_t(slot)]) : nullptr;
}

void DeckDummyInfo::AddDummyCharacterInfo(int32_t slot, std::shared_ptr<CharacterInfo> hero) {
    ActorGroups.at(size_t(slot)) = hero && hero->Data ? hero->Data->Group : 0;
    _dummyInfos.at(size_t(slot)) = std::move(hero);
}

std::shared_ptr<CharacterInfo> DeckDummyInfo::GetCharacterInfo(int32_t slot) const {
    if (slot >= 0 && slot < MAX_ACTOR && _dummyInfos[size_t(slot)]) return _dummyInfos[size_t(slot)];
    return DeckInfo::GetCharacterInfo(slot);
}
