/*
 * Picks the record a screen shows: the preview if there is one, else the player's own, else a
 * fresh dummy.
 */
#include "game/ui/screens/heroes/ShownHero.h"

#include "game/data/ActorTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"

// The group is read before the move because _group is declared first; preview must not be null.
ShownHero::ShownHero(Record preview) : _group(preview->Data->Group), _preview(std::move(preview)) {}

ShownHero::Record ShownHero::Of(const PlayerDataManager& player) const {
    if (_preview) return _preview;
    if (Record owned = player.Heroes->GetCharacterInfoByGroup(_group)) return owned;
    return PlayerHeroes::CreateDummyCharacterInfo(_group);
}
