#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/Thing.h"

// A price or material: its picture and how many the player has and needs. A tap tells what it is.
class UIReqItemSlotCell final : public Component {
public:
    // Full: 1,234. Short: 1.2K, for the held count only.
    enum class eCount { Full, Short };

    Ref<UIImage> ImageIcon;
    Ref<UIText> TextReqItemCost;
    FIELDS(ImageIcon, TextReqItemCost)

    void Setup(const Thing& thing, int32_t held, int32_t needed, eCount how = eCount::Full);  // 3/5
    void SetupPrice(const Thing& thing, int32_t held, int32_t needed);                        // 5
    void Setup(const Thing& thing, std::string_view text);

    void OnClickSlotCell();
    std::span<const Operation> Operations() const override;

private:
    Thing _thing;
};
