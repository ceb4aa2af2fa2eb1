#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"

struct UITabSlotCell final : SlotCell<TabRow> {
    Ref<UIText> TextOn, TextOff;
    Ref<SceneObject> RedDot;
    FIELDS(TextOn, TextOff, Optional(RedDot))

    void Show(TabRow& row) override {
        TextOn->SetKey(row.Name);
        TextOff->SetKey(row.Name);
        if (RedDot) RedDot->SetActive(row.IsRedDot);
        Get<Toggle>()->Set(row.IsSelect);
    }
};
