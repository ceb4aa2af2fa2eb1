#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"

// A value as it is and as it will be, or as it was and is. Without a next one it stands alone.
struct ValueRow {
    std::string Name, Value, Next;
};

// The template "ValueSlotCell" is one.
struct UIValueSlotCell final : SlotCell<ValueRow> {
    Ref<UIText> TextName, TextValue, TextNext;
    Ref<SceneObject> ImageArrow;
    FIELDS(TextName, TextValue, TextNext, ImageArrow)

    void Show(ValueRow& row) override {
        TextName->Set(row.Name);
        TextValue->Set(row.Value);
        TextNext->Set(row.Next);
        TextNext->Object().SetActive(!row.Next.empty());
        ImageArrow->SetActive(!row.Next.empty());
    }
};
