/*
 * Updates the asset catalogue state first, then downloads the listed labels while a per-frame
 * watcher copies the progress into share.
 */
#include "game/ui/screens/login/GameContent.h"

#include "engine/assets/Assets.h"

Task<> DownloadContentAsync(Assets& assets, Scope& scope) {
    // Lives in this coroutine's frame until the inner call is done, so the reference stays valid.
    ReactiveProperty<float> unseen;
    co_await DownloadContentAsync(assets, unseen, scope);
}

Task<> DownloadContentAsync(Assets& assets, ReactiveProperty<float>& share, Scope& scope) {
    static const std::vector<std::string> labels = {
        "Tables",      "BGMs", "SFXs", "UIUsingAtlases", "ComicsView", "GachaSubView",    "HeroIllust", "Stages",
        "StageSkills", "Orb",  "Boss", "HeroSkills",     "Font",       "UISpecialWeapon", "Costume"};
    co_await assets.UpdateAsync(scope);
    // Ends with this call or with the outer scope; share then goes back to -1, which stands for no
    // download.
    Scope watching(scope);
    watching.WhenEnds([&share] { share = -1; });
    EachFrame(Phase::End, [&] { share = assets.DownloadShare(); }, watching);
    co_await assets.DownloadAsync(labels, scope);
}
