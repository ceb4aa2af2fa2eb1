/*
 * Turns player data into what screens display: a name with the right to change it, and a portrait
 * sprite.
 */
#include "game/ui/screens/account/profile/PlayerFace.h"

#include "engine/base/Services.h"
#include "engine/ui/UIImage.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

// The shown name comes from the overload that takes auth, but the right to change depends on the
// plain one being empty.
PlayerName NameOf(const PlayerDataManager& player, const AuthService& auth) {
    return {player.Progress->GetNickName(auth), player.Progress->GetNickName().empty()};
}

std::string PortraitSprite(int32_t item) {
    const auto [teacher, variant] = PlayerProgress::GetPortrait(item);
    // A teacher missing from the table gives an empty sprite name.
    const TeacherData* row = Service<TeacherTable>().Find(teacher);
    return row ? row->GetPortrait(variant) : "";
}

void ShowPortrait(UIImage& image, std::string_view sprite) { image.ShowIcon("TeacherPortraitAtlas", sprite); }
