#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIText.h"

struct TextEvent;

// A line that the player writes, from a tap on it until he confirms or taps elsewhere.
class TextInput final : public UIPart, public IPressed {
public:
    Ref<UIText> Text;
    Ref<SceneObject> Hint;  // shown while nothing is written
    Ref<UIRect> Cursor;
    int Most = 0;         // signs; 0: any number
    bool Secret = false;  // shows a dot for each sign
    SpriteRef Picture;    // in place of the image's own while the player writes
    FIELDS(Text, Hint, Cursor, Most, Secret, Picture)

    ReactiveCommand<std::string> WhenChanged;  // by the player

    const std::string& Value() const { return _value; }
    void Set(std::string_view value);
    void Begin();
    void End();
    bool Editing() const { return _editing.Active(); }

    void WhenDown(const Touch&) override {}
    void WhenUp(const Touch&) override {}
    void WhenTapped(const Touch&) override { Begin(); }

protected:
    void WhenEnabled() override;
    void Update() override;
    void WhenDisabled() override { End(); }

private:
    void Take(const TextEvent& event);
    void Insert(std::string_view text);
    void Show();

    std::string _value, _composing;
    size_t _cursor = 0;  // in bytes
    double _since = 0;   // the last change: the cursor begins to blink anew
    ScopeSlot _editing;
};
