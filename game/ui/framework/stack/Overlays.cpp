/*
 * Drives what lies above and behind the screens: the transition cover, the dim board, the busy
 * sign, the touch burst and the line of news. OpenOverlaysAsync puts the views below one lasting
 * object, and each subscribes in WhenStarted to what moves it. Work that may be cut short, such as
 * the walk, a request's wait or an alarm, runs in a scope that is ended or renewed.
 */
#include "game/ui/framework/stack/Overlays.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/world/SceneView.h"
#include "game/core/AssetPool.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UITransitionModel.h"

namespace {
// A download takes as long as the line wants: then the player rather reads how far it is.
std::string WordsOfDownload() {
    const auto& assets = Service<Assets>();
    if (!assets.IsDownloading()) return "";
    // The share is cut, not rounded: 0.999 reads as 99%.
    return Format("{0} {1}%", TextTable::Get("UI_Start_Download"), int(assets.DownloadShare() * 100));
}
}  // namespace

void SoundButtons(Scope& scope) {
    AudiblePart::WhenAnyPressed.Subscribe([](const AudiblePart* it) { SFX::Play(it->Sound); }, scope);
}

Task<> OpenOverlaysAsync(std::vector<std::string> addresses, AssetPool& assets, Scope& scope) {
    SceneObject& lasting = Stage::Current().Lasting();
    for (const std::string& address : addresses) {
        if (lasting.Find("Overlays/" + address)) continue;
        const Ref<SceneObject> view = co_await assets.RentObjectAsync(address, 10, scope);
        if (!view) throw std::runtime_error("no overlay came from " + address);
        // Looked up anew for each view, since the first one to arrive creates it.
        SceneObject* const root = lasting.Find("Overlays");
        view->SetParent(root ? root : &lasting.AddChild("Overlays"));
        // Find looks for this name on the next call. With another one the overlay would be opened
        // twice.
        view->SetName(address);
        view->SetActive(true);
    }
}

void UITransitionView::WhenStarted() {
    Get<Canvas>()->Order = UIController::CoverOrder;
    Service<UITransitionModel>().Alpha.Subscribe([this](float alpha) { Show(alpha); }, Life());
}

void UITransitionView::Show(float alpha) {
    ImageBack->Tint.A = alpha;
    Shown->Alpha = alpha;
    Get<Canvas>()->SetEnabled(alpha > 0);
    // Only at exactly 1 is nothing of the scene left to see; at 0.9 it still shines through.
    SceneView::Current().IsCovered = alpha == 1;
    if (alpha == 0) return _covered.End();
    // The alpha changes many times during a fade. Renewing the scope at each step would start the
    // walk over.
    if (_covered.Active()) return;
    Scope& covered = _covered.Renew(Life());
    covered.Start(WalkAsync(covered));
    EachFrame(Phase::Update, [this] { ShowTip(); }, covered);
}

void UITransitionView::ShowTip() {
    std::string tip = WordsOfDownload();
    // The words of a download go before the tip, which returns when the download is over.
    if (tip.empty()) tip = Service<UITransitionModel>().Tip.Value();
    Tip->SetActive(!tip.empty());
    TextTip->Set(tip);
}

Task<> UITransitionView::WalkAsync(Scope& covered) {
    const auto original = co_await Service<Assets>().LoadAsync<const Template>("CoverWalk", covered);
    if (!original) co_return;
    SceneObject& walk = original->Root().Copy(Walk.Get());
    // The copy may have gone with its parent already, hence the Ref and the check. Capturing the
    // original holds on to the template until the scope ends.
    covered.WhenEnds([walk = Ref(walk), original] {
        if (walk) walk->Destroy();
    });
    TweenTo(AlphaOf(*walk.Get<Group>()), 1, 0.2f).From(0).Play(Clock::Real, covered);
}

void UIBlackBoardView::WhenStarted() {
    ImageBoard->Tint = {0, 0, 0, 0};
    Get<Canvas>()->SetEnabled(false);
    Service<UIController>().BlackBoardSortOrder.Subscribe([this](std::optional<int> order) { Show(order); },
                                                          Life());
}

void UIBlackBoardView::Show(std::optional<int> order) {
    Canvas& canvas = *Get<Canvas>();
    canvas.TakesTaps = order.has_value();  // not on its way out
    if (order) {
        canvas.Order = *order;
        canvas.SetEnabled(true);
        _fade =
            TweenTo(AlphaOf(*ImageBoard), 0.8f, BoardOpenTweenTime).Ease(EaseBoardOpen).Play(Clock::Real, Life());
    } else {
        // The canvas stays enabled until the fade has finished, or the board would vanish at once.
        _fade = TweenTo(AlphaOf(*ImageBoard), 0, BoardCloseTweenTime)
                    .Ease(EaseBoardClose)
                    .WhenFinished([&canvas] { canvas.SetEnabled(false); })
                    .Play(Clock::Real, Life());
    }
}

void UIIndecatorView::WhenStarted() {
    Get<Canvas>()->Order = UIController::BusyOrder;
    Service<MainServerHandler>().IsReq().Subscribe([this](bool busy) { KeepOff(busy); }, Life());
    // Assigning an empty Guard gives up the hold of before.
    Service<UIController>().IsAwaited.Subscribe(
        [this](bool awaited) { _awaits = awaited ? _waits.Hold("screen") : Guard(); }, Life());
}

// Taps and the back key are off at once, the sign waits for patience. A request of 0.3 seconds
// brings up no sign; one of 0.8 brings it at 0.5, and IsFlash then keeps it until about 1.0.
void UIIndecatorView::KeepOff(bool busy) {
    constexpr double patience = 0.5;
    _busy.End();
    if (busy) {
        Scope& scope = _busy.Renew(Life());
        scope.Hold(Service<UIController>().BlockEscape(UIController::eBlock::Everybody));
        // The timer lives in the scope it refers to, so a request that ends early takes it along.
        After(patience, Clock::Real, [this, &scope] { scope.Hold(_waits.Hold("request")); }, scope);
    }
    Show();
}

void UIIndecatorView::Show() {
    // Asked first and not behind the ||, because it also moves _seenSince, which has to happen
    // while something waits too.
    const bool isFlash = IsFlash();
    const bool isShown = _waits.Any() || isFlash;
    if (isShown && !RectTRoot->ActiveSelf()) _appears.Happens();
    Canvas& canvas = *Get<Canvas>();
    canvas.TakesTaps = _busy.Active();
    canvas.SetEnabled(canvas.TakesTaps || isShown);
    RectTRoot->SetActive(isShown);

    const std::string words = _awaits ? WordsOfDownload() : "";
    Tip->SetActive(!words.empty());
    TextTip->Set(words);
}

// It would be, if it went now: the player has seen it, but not for long.
bool UIIndecatorView::IsFlash() {
    constexpr double shortest = 0.5;  // seconds
    const double now = FrameLoop::Current().Now(Clock::Real);
    const bool isSeen = RectTRoot->ActiveSelf() && !_appears;
    // Until it is seen the start moves along with the clock. Seen first at 10.0, it still stays at
    // 10.3 and may go at 10.5.
    if (!isSeen) _seenSince = now;
    return isSeen && now - _seenSince < shortest;
}

void UIMouseClickView::WhenStarted() {
    Get<Canvas>()->Order = UIController::TouchOrder;
    Service<App>().Input.WhenPointer.Subscribe(
        [this](const PointerEvent& event) {
            if (event.What != ePointer::Down) return;
            UIRect& sheet = Get<Canvas>()->Rectangle();
            // The pointer comes in pixels, while the burst is placed in the canvas's own measure.
            ParticleClick->Object().SetLocalPosition(sheet.FromPixels(event.Position));
            ParticleClick->Play();
        },
        Life());
}

void UIAlarmView::WhenStarted() {
    Get<Canvas>()->Order = UIController::AlarmOrder;
    Get<Canvas>()->SetEnabled(false);
    Service<PlayerDataManager>().WhenAlarm.Subscribe(
        [this](const AlarmInfo& alarm) {
            // An alarm that comes while this screen is open is dropped, not kept for later.
            if (Service<UIController>().IsOpen("UIEventOnBoarding")) return;
            Scope& scope = _shown.Renew(Life());
            scope.Start(ShowAsync(alarm.Text, scope));
        },
        Life());
}

// Takes the text by value, since it runs on after the callback with the alarm has returned.
Task<> UIAlarmView::ShowAsync(std::string text, Scope& scope) {
    TextMain->Set(text);
    // An alarm cut short while sliding out has left the line lowered, so each one starts from its
    // place.
    Bottom->At = {0, 0};
    Get<Canvas>()->SetEnabled(true);
    SFX::Play(SFX::BattleBonus);
    co_await Delay(2, Clock::Real, scope);
    co_await TweenTo(FieldOf(*Bottom, &UIRect::At), Vec2{0, -Bottom->LaidOutSize().Y}, 0.3f)
        .Play(Clock::Real, scope);
    Get<Canvas>()->SetEnabled(false);
}
