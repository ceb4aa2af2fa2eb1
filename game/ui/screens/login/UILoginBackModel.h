#pragma once

#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

class UIImage;

// The picture behind the first screens, with what the game does before anybody can sign in.
class UILoginBackModel final : public ScreenModel<UILoginBackModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UILoginBack", .From = eOrderFrom::Fixed, .Back = eBackKey::Ignore};
    using Showing = CallUIEvent;
    explicit UILoginBackModel(UIController& ui) : ScreenModel(ui) {}

    // Also while it is closed: it shows them as soon as it opens.
    ReactiveProperty<bool> IsVisibleLoaderIamge{false};
    ReactiveProperty<float> AssetDownloadPercent{-1};  // 0 to 1; below 0 nothing is downloaded

    void WhenCloseView(Showing&) { AssetDownloadPercent = -1; }
};

class UILoginBackView final : public UIView {
public:
    Ref<SceneObject> SiiderAssetDownload, LoaderIamge;
    Ref<UIImage> Fill;  // of the slider
    FIELDS_OF(UIView, SiiderAssetDownload, LoaderIamge, Fill)

private:
    void Initialize(CallUIEvent& it) override;
};
