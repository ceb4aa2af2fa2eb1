/*
 * Opens a preview when a tooltip asks for one, and loads the illustration of the skin for it.
 */
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

#include "game/data/ActorTables.h"
#include "game/ui/framework/popups/UITooltipModel.h"

UISkinPreviewModel::UISkinPreviewModel(UIController& ui, UITooltipModel& tooltips) : ScreenModel(ui) {
    const auto preview = [this](const Thing& thing) {
        // Things that are not skins are passed over.
        if (const auto* skin = thing.As<ActorSkinData>()) _ui.Open<UISkinPreviewModel>(skin);
    };
    tooltips.WhenPreview.Subscribe(preview, _life);
}

Task<> UISkinPreviewModel::WhenOpenView(Showing& it) {
    if (!it.Skin) co_return;
    // Stays false during the wait, so IllustData is set before the flag says it is there.
    it.IsCompleteLoading = false;
    it.IllustData = co_await LoadIllustAsync(it.Skin->IllustDataAddress, it.Life);
    it.IsCompleteLoading = true;
}
