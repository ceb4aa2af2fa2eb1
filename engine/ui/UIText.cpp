/*
 * Finds a text's words, style and size, and draws it whole or sign by sign. Shown gives the words,
 * FullStyle fills what is left open from the kind of text, and both Preferred and Paint build on
 * these two. Set stops a running typewriter and drops the key; the typewriters call it first and
 * then move the limit of shown signs.
 */
#include "engine/ui/UIText.h"

#include "engine/base/Scripts.h"
#include "engine/base/Services.h"
#include "engine/graphics/Font.h"

// From here on it is an ordinary colour, which clips and tweens may change.
void UIText::WhenCreated() {
    if (Tint.A < 0) Tint = Kind().Tint;
}

void UIText::Set(std::string_view text) {
    Changes();
    // The old tween goes, as it would otherwise keep limiting the signs of the new text.
    _typing = Tween();
    _block.ShownSigns = INT_MAX;
    Key.clear();
    Text = text;
}

void UIText::SetKey(std::string_view key) {
    if (key == Key) return;
    // Set clears the key, so the new one must be stored after it.
    Set("");
    Key = key;
    // 0 means not asked yet. Shown remembers the table's number plus one, so language 0 counts as
    // 1, and -1 stands for no table.
    _language = 0;
}

const std::string& UIText::Shown() {
    if (Key.empty()) return Text;
    const ITextTable* table = Services::Current().Try<ITextTable>();
    const int language = table ? table->Language() + 1 : -1;
    // Without a table the key itself is shown. A table that turns up later gives another number
    // than -1, so the words are fetched then.
    if (language != _language) {
        _language = language;
        Text = table ? table->TextOf(Key) : Key;
    }
    return Text;
}

const TextStyle& UIText::FullStyle() {
    const TextKind& kind = Kind();
    _style.Font = Font ? Font : UIStyle::Current().Font;
    _style.Size = Size > 0 ? Size : kind.Size;
    _style.Tint = Tint.WithAlpha(1);  // it fades when it is drawn, outline and all
    _style.Bold = Bold.value_or(kind.Bold);
    // A pivot of 0.2 gives left, 0.5 centre and 0.8 right; exactly 0.25 or 0.75 is still centre.
    const float side = Rectangle().OwnPivot().X;
    _style.Align = Align          ? *Align
                   : side < 0.25f ? eTextAlign::Left
                   : side > 0.75f ? eTextAlign::Right
                                  : eTextAlign::Center;
    _style.Row = Row;
    _style.Wrap = Wrap;
    _style.Overflow = Overflow;
    // A share of the size that was just resolved: 26 with a Shrink of 0.7 may go down to 18.2.
    _style.SmallestSize = _style.Size * Shrink;
    _style.LineSpacing = LineSpacing;
    _style.Tags = Tags;
    _style.Outline = Outline >= 0 ? Outline : kind.Outline;
    _style.OutlineColor = kind.OutlineColor;
    return _style;
}

Vec2 UIText::Preferred(float width) {
    const TextStyle& style = FullStyle();
    const std::string& text = Shown();
    const uint32_t fonts = ::Font::Changes();
    // New words, another style or a change of fonts void both sizes; another width voids only the
    // wrapped one. No real width equals -1, so it marks that one as not measured.
    if (_fonts != fonts || _measured != text || _measuredStyle != style) {
        _fonts = fonts;
        _measured = text;
        _measuredStyle = style;
        _wrappedAt = -1;
        _natural = TextBlock::Measure(text, style);
    }
    // Where the natural width fits, wrapping would change nothing, and the second measuring is
    // saved.
    if (width >= _natural.X || !Wrap) return _natural;
    if (_wrappedAt != width) {
        _wrapped = TextBlock::Measure(text, style, width);
        _wrappedAt = width;
    }
    return _wrapped;
}

Vec2 UIText::WantedSize(float width) {
    const Vec2 size = Preferred(width > 0 ? width : 1e9f);
    // Rounded up, 100.2 to 101, since a rectangle narrower than the words could make them wrap.
    return {std::ceil(size.X), std::ceil(size.Y)};
}

void UIText::Paint(Painter& painter, const Rect& area) {
    _block.Set(Shown(), FullStyle(), area.Size());
    _block.Draw(painter, area.Min(), {.Tint = Color().WithAlpha(Tint.A)});
}

// --- Typewriters ---

void UIText::Type(std::string_view text, float signsPerSecond, std::function<void()> done) {
    // Laid out once in advance, only to count the signs: 30 of them at 15 a second take 2 seconds.
    // The lower bound of the pace keeps the division away from zero.
    _block.Set(text, FullStyle(), Rectangle().LaidOutSize());
    const int signs = _block.Signs();
    Uncover(text, signs, float(signs) / std::max(signsPerSecond, 0.001f), eEase::Linear, std::move(done));
}

void UIText::Reveal(std::string_view text, float seconds, std::function<void()> done) {
    Uncover(text, CountSigns(text), seconds, eEase::Default, std::move(done));
}

void UIText::Uncover(std::string_view text, int signs, float seconds, eEase ease, std::function<void()> done) {
    Set(text);
    Tween typing = TweenValue(0, signs, seconds, [this](int shown) { _block.ShownSigns = shown; })
                       .Ease(ease)
                       .WhenFinished([this, done = std::move(done)] {
                           // Lifts the limit altogether, so the end does not depend on the count
                           // having been exact.
                           _block.ShownSigns = INT_MAX;
                           if (done) done();
                       });
    _typing = typing;  // first: who hears of the end may begin the next text
    typing.Play(Clock::Real, Life());
}
