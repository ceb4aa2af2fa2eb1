/*
 * Shows or hides the loader picture and the download bar as the model's two properties change.
 */
#include "game/ui/screens/login/UILoginBackModel.h"

#include "engine/ui/UIImage.h"

void UILoginBackView::Initialize(CallUIEvent& it) {
    // Holds only because this view belongs to UILoginBackModel.
    auto& model = static_cast<UILoginBackModel&>(it.Model());
    model.IsVisibleLoaderIamge.Subscribe([this](bool visible) { LoaderIamge->SetActive(visible); }, it.Life);
    model.AssetDownloadPercent.Subscribe(
        [this](float share) {
            // A negative share means no download, so the bar is hidden.
            SiiderAssetDownload->SetActive(share >= 0);
            Fill->Fill = share;
        },
        it.Life);
}
