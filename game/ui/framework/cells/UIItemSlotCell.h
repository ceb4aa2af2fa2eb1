#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/Thing.h"

// The picture of something that can be owned, in the frame of its grade, with a line below it.
class UIItemSlotCell final : public Component {
public:
    Ref<SceneObject> ImageBack1, ImageBack2, ImageBack3, ImageBack4, ImageBack5;
    Ref<UIImage> ImageItem;
    Ref<UIImage> ImageCardDeco;  // over the picture of a card
    Ref<UIText> TextBottom;
    FIELDS(ImageBack1, ImageBack2, ImageBack3, ImageBack4, ImageBack5, ImageItem, ImageCardDeco, TextBottom)

    void Setup(const Thing& thing, std::string_view text = {});
    // With its short count, where it is one.
    void Setup(const IRewardInfo& reward);
};
