/*
 * Ties a rented copy of a template to one opening of a screen and lets both be driven by event
 * names. Bind comes first and sets the opening that the rest relies on; its subscriptions end with
 * the opening's life. A button's event goes through OnClickEvent to the clips that listen and
 * then, if taps count, to the model. Play awaits an animator's clip or a tween graph and listens
 * to the same events to know when it is skipped.
 */
#include "game/ui/framework/stack/UIView.h"

#include "engine/animation/Animator.h"
#include "engine/animation/TweenMono.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIModel.h"

namespace {

// The graph starts once the view is active. It may be gone after that wait, which counts as
// stopped, like a play that was broken off.
Task<eClipEnd> PlayGraphAsync(const UIView& view, Ref<TweenMono> graph, Scope& scope) {
    co_await Until([&view] { return view.Active(); }, scope);
    co_return graph&& co_await graph->PlayAsync(scope) ? eClipEnd::Finished : eClipEnd::Stopped;
}

}  // namespace

std::span<const Operation> UIView::Operations() const {
    static constexpr Operation operations[] = {Do<&UIView::OnClickEvent>("OnClickEvent")};
    return operations;
}

bool UIView::TakesTaps() const { return _showing && !_showing->Closed() && !_showing->BlockReasons.Any(); }

bool UIView::Knows(std::string_view event) const {
    return _hearingClips > 0 || _clipEvents.contains(event) || (_showing && _showing->Model().Knows(event));
}

void UIView::OnClickEvent(std::string_view name) {
    if (_showing && !_showing->Closed() && !Knows(name))
        LogWarning(Format("{0}: neither its model nor a clip knows the event '{1}'", Object().Name(), name));
    // Clips hear the event without a look at TakesTaps, so one can be skipped while the screen is
    // busy. TakesTaps is asked afterwards, because a listener may have closed the screen.
    _told.Execute(std::string(name));
    if (TakesTaps()) _showing->Life.Start(_showing->Model().Event(*_showing, name));
}

Task<> UIView::Play(std::string clip, Scope& scope, Playing how) {
    // The name stays known after the clip has ended, so a late second press on the skip button is
    // not logged as a slip.
    _clipEvents.insert(how.SkippedBy);
    const auto animators = Object().GetAllBelow<Animator>();
    const auto found = std::ranges::find_if(animators, [&clip](const Animator* it) { return it->Has(clip); });
    const Ref<Animator> animator = found != animators.end() ? *found : nullptr;
    const SceneObject* part = animator ? nullptr : Part(clip);
    const Ref<TweenMono> graph = part ? part->Get<TweenMono>() : nullptr;
    if (!animator && !graph) co_return;

    enum class eEnd { Over, Skipped, Stopped };
    Signal<eEnd> end;
    // Ends with the caller's scope or with the view, whichever goes first. The subscriptions, the
    // timer and the clip's task hang on it, since they refer to locals of this coroutine.
    Scope playing(scope);
    playing.EndWith(Life());
    const auto hear = [&](const std::string& event) {
        if (how.Hear) how.Hear(event);
        if (!event.empty() && event == how.SkippedBy) end.Set(eEnd::Skipped);
    };
    if (animator) animator->WhenEvent.Subscribe(hear, playing);
    _told.Subscribe(hear, playing);
    if (how.Hear) {
        _hearingClips++;
        playing.WhenEnds([this] { _hearingClips--; });
    }
    After(how.Longest, Clock::Real, [&end] { end.Set(eEnd::Over); }, playing);

    struct Clip {
        static Task<> RunAsync(Task<eClipEnd> clip, Signal<eEnd>& end) {
            const eClipEnd how = co_await std::move(clip);
            end.Set(how == eClipEnd::Stopped ? eEnd::Stopped : eEnd::Over);
        }
    };
    auto play = animator ? animator->PlayAsync(clip, playing) : PlayGraphAsync(*this, graph, playing);
    playing.Start(Clip::RunAsync(std::move(play), end));
    const eEnd ended = co_await end.Wait(playing);
    playing.End();
    // Throws instead of returning, so that the caller's next steps do not run after a clip that
    // was broken off or whose player is gone. Running out of `Longest` is a normal end, without a
    // jump to the last frame.
    if (ended == eEnd::Stopped || (!animator && !graph)) throw Cancelled();
    if (ended == eEnd::Skipped && animator) animator->Play(clip, {}, 1);
    if (ended == eEnd::Skipped && graph) graph->Complete();
}

SceneObject* UIView::Part(std::string_view name) const {
    const auto named = [this](std::string_view it) { return ReferredBy(it) ? ReferredBy(it) : Object().Find(it); };
    if (SceneObject* part = named(name)) return part;
    // Screens spell this one in two ways.
    constexpr std::string_view one = "RectTTutorialFocusArea", other = "RectTTutorlaiFocusArea";
    return name == one ? named(other) : name == other ? named(one) : nullptr;
}

SceneObject* UIView::Cell(std::string_view list, size_t row) const {
    const SceneObject* part = Part(list);
    if (!part) return nullptr;
    if (auto* recycled = part->Get<RecycledList>()) {
        if (row >= size_t(recycled->Rows())) return nullptr;
        // The row is brought into view before its cell is asked for, as a recycled list has live
        // cells for just a part of its rows.
        if (auto* rows = part->Get<ScrollList>()) rows->JumpTo(int(row), eEdge::Middle);
        if (auto* carousel = part->Get<Carousel>()) carousel->SelectCell(int(row), 0);
        return recycled->CellOf(int(row));
    }
    // Counts down over the active children that are cells: with a hidden cell before A and B, row
    // 1 gives B.
    for (SceneObject& child : part->Children())
        if (child.ActiveSelf() && child.Get<SlotCellBase>() && row-- == 0) return &child;
    return nullptr;
}

bool UIView::Press(std::string_view name) const {
    const SceneObject* part = Part(name);
    Button* button = part ? part->GetBelow<Button>() : nullptr;
    if (button) button->Press();
    return button;
}

void UIView::WhenCreated() {
    if (!MainCanvas) MainCanvas = Get<Canvas>();
}

void UIView::Bind(CallUIEvent& it) {
    _showing = &it;
    // In a template the order of a canvas counts from that of its screen.
    for (Canvas* canvas : Object().GetAllBelow<Canvas>()) canvas->Order += it.SortOrder;
    if (it.SortOrder >= UIController::OverlayOrder) MainCanvas->Mode = eCanvasMode::Overlay;
    Object().SetActive(true);
    const auto show = [this, &it] {
        MainCanvas->SetEnabled(it.IsCompleteLoading && it._hidden == 0);
        if (it.IsCompleteLoading) it._loading.Drop();
    };
    it.IsCompleteLoading.Subscribe([show](bool) { show(); }, it.Life);
    it._hidden.Subscribe([show](int) { show(); }, it.Life);
    it.BlockReasons.Count().Subscribe(
        [this, since = -1.0](int count) mutable {
            if (Blocker) Blocker->SetActive(count > 0);
            const double now = FrameLoop::Current().Now(Clock::Real);
            if (count > 0) {
                // Further reasons keep the start of the first. Busy from 12.0 to 12.5 turns the
                // canvas; from 12.0 to 12.0, within one frame, does not.
                if (since < 0) since = now;
            } else if (std::exchange(since, -1) != now)  // not for a moment, inside what a press does
                MainCanvas->Turn();
        },
        it.Life);
    // Last, so that the derived view finds the opening and the canvas already set up.
    Initialize(it);
}
