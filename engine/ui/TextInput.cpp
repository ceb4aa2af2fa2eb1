/*
 * Edits one line of UTF-8 text and shows it with hint, cursor and dots. Begin opens a scope that
 * holds the input subscriptions and the steps that undo its changes, so ending that scope is what
 * stops the editing. In between, Take applies each text event to the value and the byte cursor,
 * and Show draws the result anew. Text still being composed is kept apart from the value until it
 * is inserted.
 */
#include "engine/ui/TextInput.h"

#include "engine/base/Scripts.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/ui/UIImage.h"

namespace {

// Steps over one lead byte and then the bytes that continue it, so the cursor never stops inside a
// sign. At the end of the text it stays there.
size_t NextSign(const std::string& text, size_t at) {
    if (at < text.size()) at++;
    while (at < text.size() && ContinuesSign(text[at])) at++;
    return at;
}
size_t LastSign(const std::string& text, size_t at) {
    if (at > 0) at--;
    while (at > 0 && ContinuesSign(text[at])) at--;
    return at;
}

}  // namespace

void TextInput::WhenEnabled() { Show(); }

void TextInput::Set(std::string_view value) {
    _value.clear();
    _composing.clear();
    _cursor = 0;
    Insert(value);
    Show();
}

// As much as there is room for; line breaks become blanks.
void TextInput::Insert(std::string_view text) {
    // Room is counted in signs, not bytes: with Most at 5 and "abc" written, "déf" adds "dé", as
    // the second byte of "é" costs nothing. The loop can stop only at the start of a sign.
    int room = Most > 0 ? Most - CountSigns(_value) : INT_MAX;
    std::string taken;
    for (size_t i = 0; i < text.size(); i++) {
        if (!ContinuesSign(text[i]) && room-- <= 0) break;
        if (text[i] != '\r') taken += text[i] == '\n' ? ' ' : text[i];
    }
    _value.insert(_cursor, taken);
    _cursor += taken.size();
}

void TextInput::Begin() {
    if (Editing()) return;
    Input& input = Service<App>().Input;
    Scope& editing = _editing.Renew(Life());
    input.EditsText = true;
    editing.WhenEnds([&input] { input.EditsText = false; });
    auto* image = Get<UIImage>();
    if (image && Picture) {
        const SpriteRef own = std::exchange(image->Sprite, Picture);
        editing.WhenEnds([image = Ref<UIImage>(image), own] {
            if (image) image->Sprite = own;
        });
    }
    input.WhenText.Subscribe([this](const TextEvent& event) { Take(event); }, editing);
    input.WhenPointer.Subscribe(
        [this](const PointerEvent& event) {
            UIRect& rect = Rectangle();
            if (event.What == ePointer::Down && !rect.Area().Contains(rect.FromPixels(event.Position))) End();
        },
        editing);
    _cursor = _value.size();
    _since = FrameLoop::Current().Now(Clock::Real);
    Show();
}

void TextInput::End() {
    if (!Editing()) return;
    const size_t before = _value.size();
    // Insert only adds, so comparing sizes below is enough to tell a change. The scope ends before
    // Show and WhenChanged, so both find Editing() false.
    Insert(std::exchange(_composing, ""));  // in Korean the last sign is always still being put together
    _editing.End();
    Show();
    if (_value.size() != before) WhenChanged.Execute(_value);
}

void TextInput::Take(const TextEvent& event) {
    // Composing leaves the value as it was and so raises no WhenChanged; neither does erasing at
    // an end of the text, where the range is empty.
    const std::string before = _value;
    const auto erase = [this](size_t from, size_t to) {
        _value.erase(from, to - from);
        _cursor = from;
    };
    _since = FrameLoop::Current().Now(Clock::Real);
    if (event.What != eTextEdit::Composing) _composing.clear();
    switch (event.What) {
    case eTextEdit::Typed: Insert(event.Text); break;
    case eTextEdit::Composing: _composing = event.Text; break;
    case eTextEdit::Erase: erase(LastSign(_value, _cursor), _cursor); break;
    case eTextEdit::EraseNext: erase(_cursor, NextSign(_value, _cursor)); break;
    case eTextEdit::Left: _cursor = LastSign(_value, _cursor); break;
    case eTextEdit::Right: _cursor = NextSign(_value, _cursor); break;
    case eTextEdit::Home: _cursor = 0; break;
    case eTextEdit::End: _cursor = _value.size(); break;
    case eTextEdit::Confirmed: return End();
    }
    Show();
    if (_value != before) WhenChanged.Execute(_value);
}

void TextInput::Show() {
    if (!Text) return;
    const auto shown = [this](const std::string& text) {
        if (!Secret) return text;
        std::string dots;
        for (int sign = CountSigns(text); sign > 0; sign--) dots += "•";
        return dots;
    };
    const std::string before = shown(_value.substr(0, _cursor) + _composing);
    Text->Set(before + shown(_value.substr(_cursor)));
    if (Hint) Hint->SetActive(_value.empty() && _composing.empty());
    if (!Cursor) return;
    Cursor->Object().SetActive(Editing());
    if (!Editing()) return;

    // A long text moves so that the cursor stays in sight.
    UIRect& text = Text->Rectangle();
    UIRect* field = text.Above();
    const float at = TextBlock::Measure(before, Text->FullStyle()).X;
    const float room = field ? field->LaidOutSize().X - text.Margin.Both().X : at;
    // With room for 200 and the cursor at 260, the text moves 60 to the left and the cursor stands
    // at 200; at 80 nothing moves.
    text.At.X = std::min(0.f, room - at);
    Cursor->At.X = text.Margin.Left + std::min(at, room);
}

void TextInput::Update() {
    if (!Cursor || !Editing()) return;
    const double since = FrameLoop::Current().Now(Clock::Real) - _since;
    // Visible for the first 0.6 of each second since the last event, so it stays lit while the
    // player types quickly.
    Cursor->Object().SetActive(std::fmod(since, 1.0) < 0.6);
}
