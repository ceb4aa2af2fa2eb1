#include "game/ui/framework/guide/UIGuideView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Scripts.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"

namespace {

constexpr float Smallest = 88;  // hole that a finger meets
constexpr float Air = 8;        // between a box and what stands in it

// The hand comes from below on the right, and touches well inside that corner of the hole.
constexpr float Inset = 0.3f, MostInset = 56;  // a share of the hole, and units
constexpr Vec2 HandReach{84, 104}, HandLift{14, 18};

// Where lines stand: above the menus. A popup dims those, and less of it is covered further down.
constexpr float AboveMenus = 150, AboveEdge = 24;

}  // namespace

void UIGuideHighlight::Show(const GuideBox& box, Scope& step) {
    Hand->Object().SetActive(true);
    const auto find = [this, target = box.Target]() -> std::optional<Hole> {
        const auto area = AreaOf(target);
        if (!area) return std::nullopt;
        const Vec2 size{std::max(area->Width + 2 * Air, Smallest), std::max(area->Height + 2 * Air, Smallest)};
        return Hole{area->Center(), size, {100, 100}, {50, 50}};
    };
    Follow(find, box.RaycastTime, step);
}

void UIGuideHighlight::Show(const GuideCircle& circle, Scope& step) {
    Hand->Object().SetActive(!circle.IsIgnoreRaycast);
    const auto find = [this, circle]() -> std::optional<Hole> {
        const auto* point = std::get_if<Vec2>(&circle.Target);
        const auto area = point ? AreaOf(*point) : AreaOf(std::get<GuideTarget>(circle.Target));
        if (!area) return std::nullopt;
        const float wanted = circle.Radius > 0 ? circle.Radius : std::max(area->Width, area->Height);
        const float width = std::max(wanted, Smallest);
        return Hole{area->Center(), {width, width}, {width / 2, width / 2}, {10, 10}};
    };
    Follow(find, circle.RaycastTime, step);
}

void UIGuideHighlight::Follow(std::function<std::optional<Hole>()> find, float raycastTime, Scope& step) {
    const double since = FrameLoop::Current().Now(Clock::Real);
    _pulsesSince = since;
    // Whoever taps beside it sees at once where to.
    const auto answer = [this](const PointerEvent& event) {
        if (_pulsesSince && event.What == ePointer::Down) _pulsesSince = FrameLoop::Current().Now(Clock::Real);
    };
    Service<App>().Input.WhenPointer.Subscribe(answer, step);
    auto follow = [=, this, hole = std::optional<Hole>()] mutable {
        if (const auto found = find()) hole = found;
        Object().SetActive(hole.has_value());
        if (hole) Place(*hole, FrameLoop::Current().Now(Clock::Real) - since, raycastTime);
    };
    follow();
    EachFrame(Phase::End, follow, step);
}

void UIGuideHighlight::Place(const Hole& hole, double seconds, float raycastTime) {
    Cutout->At = hole.Center;
    Cutout->Size = hole.Size;
    Pulse(*ImageFocus, hole, 0);
    Pulse(*ImageFocus2, hole, 0.3);
    TapWithHand(hole);
    // A hole beside the screen would leave the player no way on.
    const bool isOutOfReach = !Rectangle().Area().Contains(hole.Center);
    ButtonFullScreen->SetActive(isOutOfReach || (raycastTime >= 0 && seconds >= raycastTime));
}

// It jumps out once a second, and fades on its way in.
void UIGuideHighlight::Pulse(UIImage& frame, const Hole& hole, double after) const {
    const double seconds = _pulsesSince ? FrameLoop::Current().Now(Clock::Real) - *_pulsesSince - after : -1;
    const auto way = float(Eased(eEase::Default, seconds - std::floor(seconds)));
    frame.SetEnabled(seconds >= 0);
    frame.Rectangle().Size = hole.Size + Lerp(hole.PulseFrom, hole.PulseTo, way);
    frame.Tint.A = 1 - way;
}

// It touches as a frame arrives. Where an edge of the screen is near, it comes from the other side.
void UIGuideHighlight::TapWithHand(const Hole& hole) const {
    Hand->SetEnabled(_pulsesSince.has_value());
    if (!_pulsesSince) return;
    const double seconds = FrameLoop::Current().Now(Clock::Real) - *_pulsesSince;
    const auto lift = float(0.5 - 0.5 * std::cos(2 * std::numbers::pi * seconds));
    const Rect screen = Rectangle().Area();
    const auto beside = [](float size) { return size / 2 - std::min(size * Inset, MostInset); };
    const Vec2 corner{beside(hole.Size.X), beside(hole.Size.Y)};
    const bool fromLeft = hole.Center.X + corner.X + HandReach.X > screen.Max().X;
    const bool fromAbove = hole.Center.Y - corner.Y - HandReach.Y < screen.Min().Y;
    const Vec2 side{fromLeft ? -1.f : 1.f, fromAbove ? 1.f : -1.f};
    Hand->Rectangle().At = hole.Center + side * (corner + HandLift * lift);
    Hand->Object().SetLocalScale({side.X, -side.Y, 1});
}

// By way of the screen's pixels, as the target may be seen through another camera.
std::optional<Rect> UIGuideHighlight::AreaOf(const GuideTarget& target) const {
    const SceneObject* object = target.Find();
    UIRect* rect = object ? object->Get<UIRect>() : nullptr;
    if (!rect || !rect->CanvasAbove()) return std::nullopt;
    const Vec2 a = Rectangle().FromPixels(rect->ToPixels(rect->Area().Min()));
    const Vec2 b = Rectangle().FromPixels(rect->ToPixels(rect->Area().Max()));
    return Rect{std::min(a.X, b.X), std::min(a.Y, b.Y), std::abs(b.X - a.X), std::abs(b.Y - a.Y)};
}

std::optional<Rect> UIGuideHighlight::AreaOf(Vec2 pixels) const {
    const Vec2 point = Rectangle().FromPixels(pixels);
    return Rect{point.X, point.Y, 0, 0};
}

void UIGuideView::Initialize(UIGuideModel::Showing& it) {
    it.Current.Subscribe([this, &it](const auto& step) { ShowStep(*step, _step.Renew(it.Life)); }, it.Life);
}

void UIGuideView::ShowStep(UIGuideModel::Step& step, Scope& scope) {
    const auto* line = std::get_if<GuideMent>(&step.Request);
    const auto* circle = std::get_if<GuideCircle>(&step.Request);
    RectTMaskBox->Object().SetActive(false);
    RectTMaskCircle->Object().SetActive(false);
    RectTMent->SetActive(line && !step.IsEmpty());
    Blocker->SetActive(step.IsEmpty());
    MentDecoRootObject->At.Y = Service<UIController>().BlackBoardSortOrder.Value() ? AboveEdge : AboveMenus;
    MainCanvas->TakesTaps = step.TakesTaps();

    const auto* box = std::get_if<GuideBox>(&step.Request);
    if (box) RectTMaskBox->Show(*box, scope);
    if (circle) RectTMaskCircle->Show(*circle, scope);
    if (box || circle) Settle();  // the second tap of a double one was meant for what was there before
    if (RectTMent->ActiveSelf()) scope.Start(SpeakAsync(*line, scope));
    scope.Start(RestAfterTapAsync(step, scope));
}

Task<> UIGuideView::RestAfterTapAsync(UIGuideModel::Step& step, Scope& scope) {
    co_await step.Ended.Wait(scope);
    for (const Ref<UIGuideHighlight>& mask : {RectTMaskBox, RectTMaskCircle}) mask->Rest();
}

// No tap counts before the whole line can be read.
Task<> UIGuideView::SpeakAsync(GuideMent line, Scope& step) {
    constexpr float writingSeconds = 1.f / 3;
    ButtonMent->SetActive(false);
    TextWriter->Set("");
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", line.MentPortrait);
    co_await Until([this] { return !ImageTeacherPortrait->Waits(); }, step);
    TextWriter->Type(line.Ment, float(CountSigns(line.Ment)) / writingSeconds,
                     [this] { ButtonMent->SetActive(true); });
}
