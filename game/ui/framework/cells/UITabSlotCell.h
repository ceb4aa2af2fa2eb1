/*
 * Shows one tab of a list, with its name, red dot, picture and selected state taken from the row.
 * The name goes into both the on and the off text, so it reads the same whichever of them the
 * toggle shows.
 */
#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"

struct UITabSlotCell final : SlotCell<TabRow>, Beside<Toggle> {
    Ref<UIText> TextOn, TextOff;
    Ref<SceneObject> RedDot;
    Ref<UIImage> Icon;
    FIELDS(TextOn, TextOff, Optional(RedDot), Optional(Icon))

    void Show(TabRow& row) override {
        TextOn->SetKey(row.Name);
        TextOff->SetKey(row.Name);
        if (RedDot) RedDot->SetActive(row.IsRedDot);
        Get<Toggle>()->Set(row.IsSelect);
        if (Icon && !row.Icon.empty()) ShowIcon(row);
    }

private:
    void ShowIcon(const TabRow& row) {
        Icon->ShowIcon(row.Atlas, row.Icon);
        /* Makes room for the picture in both texts, so the name doesn't jump when the tab is
           switched. */
        for (UIText* text : {TextOn.Get(), TextOff.Get()}) UIRect::Of(text->Object())->Margin.Left = 52;
    }
};
