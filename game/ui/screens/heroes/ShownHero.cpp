#include "game/ui/screens/heroes/ShownHero.h"

#include "game/data/ActorTables.h"
#include "game/player/PlayerDataManager.h"

ShownHero::ShownHero(Record preview) : _group(preview->Data->Group), _preview(std::move(preview)) {}

ShownHero::Record ShownHero::Of(const PlayerDataManager& player) const {
    if (_preview) return _preview;
    if (Record owned = player.GetCharacterInfoByGroup(_group)) return owned;
    return PlayerDataManager::CreateDummyCharacterInfo(_group);
}
