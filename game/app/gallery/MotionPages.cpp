/*
 * Sets figures, particles, eases and tweens in motion, either at the press of a button or in
 * endless rounds. Stroke turns a function into a drawn line, and Repeat loops a tween with a
 * pause; the pages for eases and tweens use both, so that a line and the thing moving along it
 * come from the same ease or path. All of it runs in the page's scope and goes on after the
 * functions have returned.
 */
#include "game/app/gallery/MotionPages.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Sequence.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/ui/UITweens.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticlePlayer.h"
#include "game/player/records/Records.h"

namespace {

// A line along a course, which gives the place for each share from 0 to 1.
std::vector<Quad> Stroke(const std::function<Vec2(float share)>& course, float width) {
    constexpr int steps = 80;
    std::vector<Quad> quads;
    for (int i = 0; i < steps; i++) {
        // Step i covers the shares from i / 80 to (i + 1) / 80, so the last one ends exactly at 1.
        const Vec2 from = course(float(i) / steps), to = course(float(i + 1) / steps);
        // Both are half the width long, one along the step and one across it. Each piece reaches
        // that far beyond its two ends, so neighbours overlap and bends show no gaps: with width
        // 3, a step to the right starts 1.5 earlier, ends 1.5 later and is 3 high.
        const Vec2 along = (to - from).Normalized() * (width / 2), side{-along.Y, along.X};
        quads.push_back(
            {Vertex{from - along - side}, {from - along + side}, {to + along + side}, {to + along - side}});
    }
    return quads;
}

// Again and again, with a rest at its end.
void Repeat(const Tween& tween, Scope& scope) {
    Sequence().Append(tween).Interval(0.6f).Loop(0).Play(Clock::Real, scope);
}

}  // namespace

Task<> ShowFiguresAsync(SceneObject& page, Scope& scope) {
    constexpr std::string_view family = "UIHero_";
    constexpr size_t onSheet = 12;
    std::vector<Ref<SceneObject>> tiles;
    for (const std::string& address : Service<Assets>().Beginning(std::string(family))) {
        SceneObject& tile = AddTile(page, "Place", address.substr(family.size()));
        // The first twelve are seen at once; the others are loaded as well but wait for
        // "ButtonMore".
        tile.SetActive(tiles.size() < onSheet);
        tiles.push_back(&tile);
        // Each figure is awaited before the next tile is made, so the tiles fill one by one in the
        // order of the addresses.
        Animator& figure = *(co_await CopyAsync(address, *tile.Find("Feet"), scope))->Get<Animator>();
        WhenPressed(tile, "Stage", [&figure] { figure.Play("Touch"); }, scope);
        WhenSwitched(page, "ButtonRun", [&figure](bool on) { figure.Set("IsRun", on); }, scope);
    }
    // Made after the loop, as it copies the list of tiles. With 30 of them first goes 0, 12, 24
    // and then back to 0, because 36 is past the end; the last sheet shows six.
    const auto turn = [tiles, first = size_t(0)]() mutable {
        first = first + onSheet < tiles.size() ? first + onSheet : 0;
        for (size_t i = 0; i < tiles.size(); i++) tiles[i]->SetActive(i >= first && i < first + onSheet);
    };
    WhenPressed(page, "ButtonMore", turn, scope);
    auto& cast = PartOf<Group>(page, "Cast");
    // One value on the group fades the whole cast, with no need to touch each figure.
    WhenSwitched(page, "ButtonFade", [&cast](bool on) { cast.Alpha = on ? 0.4f : 1; }, scope);
}

Task<> ShowParticlesAsync(SceneObject& page, Scope& scope) {
    // Every emitter on the page subscribes to the same three buttons, so they start, stop and
    // clear together.
    for (ParticlePlayer* player : page.GetAllBelow<ParticlePlayer>()) {
        WhenPressed(page, "ButtonPlay", [player] { player->Play(); }, scope);
        WhenPressed(page, "ButtonStop", [player] { player->StopEmitting(); }, scope);
        WhenPressed(page, "ButtonClear", [player] { player->Clear(); }, scope);
    }
    co_return;
}

Task<> ShowEasesAsync(SceneObject& page, Scope& scope) {
    // Walks the enum by number, which needs the eases from InSine to InOutBounce to follow one
    // another without a gap.
    for (int number = int(eEase::InSine); number <= int(eEase::InOutBounce); number++) {
        const auto ease = eEase(number);
        const SceneObject& tile = AddTile(page, "Ease", EnumName(ease));
        const Vec2 size = PartOf<UIRect>(tile, "Graph").Size;
        // Moves the middle of the curve to the origin: on a graph of 100 by 60, time 0 with value
        // 0 lies at (-50, -30) and time 1 with value 1 at (50, 30). Eases that overshoot leave
        // this frame.
        const auto course = [=](float time) { return Vec2{time - 0.5f, float(Eased(ease, time)) - 0.5f} * size; };
        PartOf<MeshRenderer>(tile, "Graph").Quads = Stroke(course, 3);

        const auto dot = FieldOf(PartOf<UIRect>(tile, "Dot"), &UIRect::At);
        // X runs evenly as time while Y follows the ease over the same two seconds, so the dot's
        // way has the shape of the curve drawn above.
        Repeat(Sequence()
                   .Append(TweenTo(Part(dot, &Vec2::X), size.X, 2).Ease(eEase::Linear))
                   .Join(TweenTo(Part(dot, &Vec2::Y), size.Y, 2).Ease(ease)),
               scope);
    }
    co_return;
}

Task<> ShowTweensAsync(SceneObject& page, Scope& scope) {
    const auto placeOf = [&page](const char* name) { return FieldOf(PartOf<UIRect>(page, name), &UIRect::At); };
    Repeat(Jump(placeOf("Jumper"), {110, -60}, 110, 3, 1.8f).Ease(eEase::Linear), scope);
    Repeat(Shake(placeOf("Shaker"), 20, 0.8f, {.Swings = 30}), scope);
    // Wheel and card both turn by whole rounds, -720 and 360 degrees, so they end as they began
    // and the next round starts without a jump.
    Repeat(Turn(LocalRotationOf(*page.Find("Wheel")), {0, 0, -720}, 2, eTurn::AddOwn).Ease(eEase::InOutCubic),
           scope);
    Repeat(Turn(LocalRotationOf(*page.Find("Card")), {0, 360, 0}, 2, eTurn::Full).Ease(eEase::InOutSine), scope);

    const Path path({{-110, -60}, {-70, 60}, {20, 40}, {-10, -50}, {70, -60}, {110, 60}});
    PartOf<MeshRenderer>(page, "Way").Quads = Stroke([&path](float share) { return path.At(share).XY(); }, 5);
    // Dividing the length by 220 fixes the speed instead of the time: a path of 660 would take 3
    // seconds.
    Repeat(Follow(placeOf("Flyer"), path, path.Length() / 220).Ease(eEase::Linear), scope);

    auto& swatch = PartOf<UIImage>(page, "Swatch");
    // Not through Repeat: going back and forth returns colour and size to their start, where a
    // plain loop would jump.
    Sequence()
        .Append(TweenTo(ColorOf(swatch), *FindColor("Ember"), 1))
        .Join(TweenTo(SizeOf(swatch.Rectangle()), {260, 160}, 1).Ease(eEase::InOutBack))
        .Loop(0, eLoop::BackAndForth)
        .Play(Clock::Real, scope);

    auto& count = PartOf<UIText>(page, "TextCount");
    Repeat(TweenValue(0, 128000, 2.5f, [&count](int value) { count.Set(GetCommaText(value)); }), scope);
    // The fixed start lets each round begin at 0, wherever the slider stands.
    Repeat(TweenTo(ValueOf(PartOf<Slider>(page, "SliderCount")), 1, 2.5f).From(0), scope);
    co_return;
}
