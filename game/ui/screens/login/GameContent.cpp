#include "game/ui/screens/login/GameContent.h"

#include "engine/assets/Assets.h"

Task<> DownloadContentAsync(Assets& assets, Scope& scope) {
    static const std::vector<std::string> labels = {
        "Tables",      "BGMs", "SFXs", "UIUsingAtlases", "ComicsView", "GachaSubView",    "HeroIllust", "Stages",
        "StageSkills", "Orb",  "Boss", "HeroSkills",     "Font",       "UISpecialWeapon", "Costume"};
    co_await assets.UpdateAsync(scope);
    co_await assets.DownloadAsync(labels, scope);
}
