#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/graphics/TextBlock.h"
#include "engine/ui/UIRect.h"
#include "engine/ui/UIStyle.h"

// Writing on a canvas: words from the text table by key, or whatever code sets. What its rectangle has no room for
// becomes smaller, down to a share.
class UIText final : public Widget {
public:
    std::string Key, Text;
    const TextKind* Style = nullptr;   // none: Body
    std::shared_ptr<const Font> Font;  // none: that of the style
    float Size = 0;                    // 0: that of the style, as are these three:
    Color Tint{0, 0, 0, -1};
    float Outline = -1;
    std::optional<bool> Bold;
    std::optional<eTextAlign> Align;  // left out: towards the side that its rectangle holds on to
    eTextRow Row = eTextRow::Middle;
    bool Wrap = true;
    eTextOverflow Overflow = eTextOverflow::Overflow;
    float Shrink = 0.7f;  // 1: never
    float LineSpacing = 1;
    bool Tags = true;  // false for what players have written
    bool TakesTaps = false;
    FIELDS(Key, Text, Style, Font, Size, Tint, Outline, Bold, Align, Row, Wrap, Overflow, Shrink, LineSpacing,
           Tags, TakesTaps)

    void Set(std::string_view text);  // and no key any more
    void SetKey(std::string_view key);
    const std::string& Shown();

    Vec2 Preferred(float width = 1e9f);  // tags respected
    const TextStyle& FullStyle();        // with all that is left to the kind of text

    // Sign after sign, at an even pace of real time. A new text or an end of the object stops it silently.
    void Type(std::string_view text, float signsPerSecond, std::function<void()> done = {});
    int ShownSigns() const { return _block.ShownSigns; }
    // All within some seconds; tags take their part of the time.
    void Reveal(std::string_view text, float seconds, std::function<void()> done = {});

    void Paint(Painter& painter, const Rect& area) override;
    Vec2 WantedSize(float width) override;
    bool Touched(Vec2 point, const Rect& area) const override { return TakesTaps && area.Contains(point); }

protected:
    size_t Content() const override { return std::hash<std::string>()(Key.empty() ? Text : Key) | 1; }
    void WhenCreated() override;

private:
    const TextKind& Kind() const { return Style ? *Style : *UIStyle::Current().Find("Body"); }

    void Uncover(std::string_view text, int signs, float seconds, eEase ease, std::function<void()> done);

    TextBlock _block;
    TextStyle _style;
    TweenSlot _typing;
    int _language = 0;

    // What was measured last: layouts ask in every frame.
    std::string _measured;
    TextStyle _measuredStyle;
    uint32_t _fonts = 0;
    float _wrappedAt = -1;
    Vec2 _natural, _wrapped;
};
