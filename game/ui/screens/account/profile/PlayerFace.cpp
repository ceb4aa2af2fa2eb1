#include "game/ui/screens/account/profile/PlayerFace.h"

#include "engine/base/Services.h"
#include "engine/ui/UIImage.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

void FollowName(ReactiveProperty<PlayerName>& name, PlayerDataManager& player, const AuthService& auth,
                Scope& scope) {
    player.WhenChangeNickName.Follow(
        [&name, &player, &auth] {
            name = PlayerName{player.Progress->GetNickName(auth), player.Progress->GetNickName().empty()};
        },
        scope);
}

void FollowPortrait(ReactiveProperty<std::string>& sprite, PlayerDataManager& player, Scope& scope) {
    player.WhenChangePortrait.Follow([&sprite, &player] { sprite = PortraitSprite(player.Data.Portrait); }, scope);
}

std::string PortraitSprite(int32_t item) {
    const auto [teacher, variant] = PlayerProgress::GetPortrait(item);
    const TeacherData* row = Service<TeacherTable>().Find(teacher);
    return row ? row->GetPortrait(variant) : "";
}

void ShowPortrait(UIImage& image, std::string_view sprite) { image.ShowIcon("TeacherPortraitAtlas", sprite); }
