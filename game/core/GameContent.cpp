/*
 * Brings the labelled content to the device: first the update, then the removal of damaged files,
 * then the download of what is lacking. Restoring skips the first two steps and the fonts.
 */
#include "game/core/GameContent.h"

#include "engine/assets/Assets.h"
#include "engine/base/Text.h"

namespace {

const std::vector<std::string> Labels = {"Tables",       "BGMs",       "SFXs",   "UIUsingAtlases",  "ComicsView",
                                         "GachaSubView", "HeroIllust", "Stages", "StageSkills",     "Orb",
                                         "Boss",         "HeroSkills", "Font",   "UISpecialWeapon", "Costume"};

std::string InNextUpdate(const std::string& address) {
    return ReplaceText(address, "Assets/ServerData/Android/", "Assets/ServerData/NextUpdate/Android/");
}

}  // namespace

Task<> DownloadContentAsync(Assets& assets, Scope& scope) {
    ReactiveProperty<float> unseen;
    co_await DownloadContentAsync(assets, unseen, scope);
}

Task<> DownloadContentAsync(Assets& assets, ReactiveProperty<float>& share, Scope& scope) {
    co_await assets.UpdateAsync(scope);
    co_await assets.DropDamagedAsync(Labels, scope);
    // A scope of its own stops the reports and sets the share to -1 however the download ends, by
    // failure too. The lambdas refer to the caller's property, which must outlive the task.
    Scope watching(scope);
    watching.WhenEnds([&share] { share = -1; });
    EachFrame(Phase::End, [&] { share = assets.DownloadShare(); }, watching);
    co_await assets.DownloadAsync(Labels, scope);
}

Task<> RestoreContentAsync(Assets& assets, Scope& scope) {
    auto labels = Labels;
    std::erase(labels, "Font");
    return assets.DownloadAsync(std::move(labels), scope);
}

void UseNextUpdate(Assets& assets, bool isDevAccount) { assets.Redirect = isDevAccount ? &InNextUpdate : nullptr; }
