#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/UIText.h"

// Shows the chosen one of several texts; a tap opens the list of all.
class DropDown final : public UIPart {
public:
    Ref<UIText> Label;
    Ref<SceneObject> List;    // with all that belongs to it; hidden until it is opened
    Ref<SceneObject> Option;  // the pattern of a line, with a Button and a text below it
    std::vector<std::string> Options;
    float Tallest = 420;  // lines that stand in a ScrollView take no more room than this
    FIELDS(Label, List, Option, Options, Tallest)

    ReactiveCommand<int> WhenChosen;  // by the player

    void SetOptions(std::vector<std::string> options);
    void Select(int index);
    int Selected() const { return _selected; }

    void Open();
    void Close();
    std::span<const Operation> Operations() const override;

protected:
    void WhenCreated() override;
    void WhenDisabled() override { Close(); }

private:
    void Choose(int index);
    void ScrollTo(SceneObject& line);
    int _selected = 0;
    ScopeSlot _lines;
};
