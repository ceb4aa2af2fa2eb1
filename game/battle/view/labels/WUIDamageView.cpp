/*
 * Shows one number from its set-up to its end. The set-ups choose a text and a style and pass them
 * to Show, which looks for a free spot and marks it on the canvas above. From then on the age
 * alone decides: Update raises it on game time and destroys the object at 0.8 seconds, and Draw
 * derives size, height and alpha from it.
 */
#include "game/battle/view/labels/WUIDamageView.h"

#include "engine/base/Frame.h"
#include "engine/base/Text.h"
#include "engine/base/math/Random.h"
#include "game/battle/view/labels/WUIBattleWorldCanvas.h"

namespace {

constexpr float NumberHolds = 0.5f, NumberFades = 0.3f, NumberRises = 0.3f;
constexpr float NumberMakesRoom = 0.1f;     // fades in that time when a newer one takes its place
constexpr Vec2 NumberMargin{0.15f, 0.08f};  // that it wants between itself and others
constexpr int SpotsTried = 8;
constexpr float SpreadGrows = 0.45f;                           // with each of them
constexpr float NumberLands = 0.12f, NumberLandsFrom = 1.25f;  // it comes in larger

}  // namespace

void WUIDamageView::Setup(Vec3 position, int64_t damage, bool isCritical) {
    Show(position, TransformNumber(damage), isCritical ? TextCritical : TextNormal);
}

void WUIDamageView::SetupAttacked(Vec3 position, int64_t damage) {
    Show(position, TransformNumber(damage), TextAttacked);
}

void WUIDamageView::SetupRecovery(Vec3 position, int64_t recovery) {
    Show(position, TransformNumber(recovery), TextHPPlus);
}

void WUIDamageView::SetupMana(Vec3 position, std::string_view text) {
    Show(position, std::string(text), TextSPPlus);
}

std::string WUIDamageView::TransformNumber(int64_t number) {
    std::string text = std::to_string(number);
    const size_t sign = number < 0 ? 1 : 0, digits = text.size() - sign;
    if (digits <= 3) return text;
    // For 12345 there is one group of thousands and the point falls at 2: the text is cut to 123,
    // becomes 12.3 and gets a K. The sign is part of the text's length, so the point is right for
    // negative numbers as well.
    const size_t thousands = (digits - 1) / 3, point = text.size() - 3 * thousands;
    text.resize(point + 1);
    text.insert(point, 1, '.');
    return text + "KMGTPE"[thousands - 1];
}

void WUIDamageView::Show(Vec3 position, std::string text, const TextStyle& style) {
    _text = std::move(text);
    _style = &style;
    _age = 0;
    // Laid out before the search, because Area needs the size of the block.
    _block.Set(_text, style, {});
    auto* canvas = Object().GetAbove<WUIBattleWorldCanvas>();
    for (int spot = 0; spot < SpotsTried; spot++) {
        // Each try reaches farther, up to 4.15 times the base at the eighth, while the lower bound
        // below stays fixed. If no try finds room, the last place is used and Take settles who
        // yields.
        const Vec2 spread = RandomPosition * (1 + SpreadGrows * float(spot));
        Object().SetPosition(position + Vec3{LooksRandom.Range(-spread.X, spread.X),
                                             LooksRandom.Range(-RandomPosition.Y, spread.Y)});
        if (!canvas || canvas->Numbers.IsFree(Area())) break;
    }
    if (canvas) canvas->Numbers.Take(Area(), *this);
    Object().SetActive(true);
}

Rect WUIDamageView::Area() const {
    return Rect::Around(Object().Position().XY(), _block.Size() * Sprite::WorldScale + NumberMargin);
}

// Moves the age on to 0.7, so that 0.1 seconds remain. The maximum keeps a number that is already
// older from becoming younger, and makes a repeated call harmless.
void WUIDamageView::MakeRoom() { _age = std::max(_age, NumberHolds + NumberFades - NumberMakesRoom); }

float WUIDamageView::Alpha() const { return 1 - std::clamp((_age - NumberHolds) / NumberFades, 0.f, 1.f); }

void WUIDamageView::Update() {
    _age += float(FrameLoop::Current().Delta(Clock::Game));
    if (_age >= NumberHolds + NumberFades) Object().Destroy();
}

void WUIDamageView::Draw(Painter& painter) {
    if (!_style) return;
    const float alpha = Alpha();
    // Starts at 1.25 times its size and reaches its normal one after 0.12 seconds; halfway it is
    // at 1.125.
    const float scale = Sprite::WorldScale * Lerp(NumberLandsFrom, 1.f, std::min(_age / NumberLands, 1.f));
    // The rise hangs on the alpha, so a number stands still while it holds and climbs 0.3 as it
    // fades.
    const Vec3 place = Object().Position() + Vec3{0, NumberRises * (1 - alpha)};
    painter.Place({.AxisX = {scale, 0}, .AxisY = {0, scale}, .Offset = place}, {eSortingLayer::WorldTop});
    _block.Set(_text, *_style, {});  // anew only when the glyphs have moved
    _block.Draw(painter, {}, {.Tint = Color{}.WithAlpha(alpha)});
}
