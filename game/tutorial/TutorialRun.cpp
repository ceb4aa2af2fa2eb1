#include "game/tutorial/TutorialRun.h"

#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/talk/UITalkModel.h"

TutorialRun::TutorialRun(TutorialController& controller, ReactiveProperty<eTutorialType>& playing,
                         eTutorialType type, std::any context)
    : Context(std::move(context)),
      _controller(controller),
      _ui(Service<UIController>()),
      _guide(Service<UIGuideModel>()),
      _playing(playing),
      _type(type) {
    _playing = type;
    Life.WhenEnds([this] {
        CloseMent();
        _playing = eTutorialType::None;
    });
}

// --- The guide ---

void TutorialRun::Show(GuideRequest request) {
    if (Life.Ended()) throw Cancelled();
    _step = _guide.Show(std::move(request));
}

Task<> TutorialRun::StepAsync(GuideRequest request) {
    Show(std::move(request));
    co_await _step->FinishedAsync(Life);
}

void TutorialRun::ClearGuide() {
    if (_guide.Shows(_step.get())) Show(GuideMent{});
}

void TutorialRun::CloseMent() {
    if (_guide.Shows(_step.get())) _ui.Close(ScreenId::UIGuide);
}

Task<> TutorialRun::OpenMent(std::string key) {
    co_await StepAsync(GuideMent{TextTable::Get(key)});
    co_await NextFrame(Life);
}

Task<> TutorialRun::OpenMent(std::string family, std::vector<int> numbers) {
    for (const int number : numbers) co_await OpenMent(Format("{0}_{1:00}", family, number));
}

Task<> TutorialRun::OpenTalk(int32_t talkGroup) {
    ClearGuide();  // the box lies below it
    return UITalkHalfModel::OpenAsync(talkGroup, true, Life);
}

// --- Pointing ---

Task<bool> TutorialRun::IsThereAsync(const GuideTarget& target) {
    if (target.Screen() != ScreenId::None) co_await WaitForOpenUI(target.Screen());
    const SceneObject* object = target.Find();
    co_return object && object->Get<UIRect>();
}

Task<> TutorialRun::PointAsync(GuideTarget target, GuideRequest request, bool clearsGuide) {
    if (!co_await IsThereAsync(target)) co_return;
    co_await StepAsync(std::move(request));
    if (clearsGuide) ClearGuide();
    co_await Frames(clearsGuide ? 2 : 1, Life);
}

Task<> TutorialRun::OpenCircle(GuideTarget target, float radius, eClick click) {
    if (!co_await IsThereAsync(target)) co_return;
    co_await StepAsync(GuideCircle{target, radius});
    const SceneObject* tapped = target.Find();
    if (Button* button = tapped && click == Click ? tapped->GetBelow<Button>() : nullptr) {
        ClearGuide();
        button->Press();
    }
    co_await NextFrame(Life);
}

Task<> TutorialRun::OpenCircleFullScreenRaycast(GuideTarget target, float radius) {
    return PointAsync(target, GuideCircle{.Target = target, .Radius = radius, .RaycastTime = 0}, false);
}

// In a battle the finger is still busy with something else, so for a moment only the circle counts.
Task<> TutorialRun::OpenCircleFullScreenRaycast(Vec2 screenPosition, float radius) {
    co_await StepAsync(GuideCircle{.Target = screenPosition, .Radius = radius, .RaycastTime = 0.3f});
    co_await NextFrame(Life);
}

Task<> TutorialRun::OpenBox(GuideTarget target, eClick click) {
    co_await PointAsync(target, GuideBox{target}, true);
    if (click == Click) Press(target);
}

Task<> TutorialRun::OpenBoxFullScreenRaycast(GuideTarget target) {
    return PointAsync(target, GuideBox{.Target = target, .RaycastTime = 0}, true);
}

void TutorialRun::Press(GuideTarget target) {
    const SceneObject* object = target.Find();
    Button* button = object ? object->GetBelow<Button>() : nullptr;
    if (!button) throw Stopped{eTutorialEnd::Failed};
    button->Press();
}

void TutorialRun::Mark(GuideTarget target, float radius) { Show(GuideCircle{std::move(target), radius}); }

// --- Waiting ---

Task<> TutorialRun::WaitAsync(std::function<bool()> test, bool isPatient) {
    constexpr double patience = 15;  // seconds, not counting those of a change of scene or of a message box
    if (Life.Ended()) throw Cancelled();
    for (double waited = 0; !test();) {
        if (waited == 0) ClearGuide();
        co_await NextFrame(Life);
        if (!_ui.IsOpen(ScreenId::UIMessageBox) && !Service<UITransitionModel>().IsCovered())
            waited += FrameLoop::Current().Delta(Clock::Real);
        if (isPatient || waited < patience) continue;
        Log("The tutorial " + EnumName(_type) + " has waited in vain");
        throw Stopped{eTutorialEnd::Failed};
    }
}

Task<> TutorialRun::WaitUntil(std::function<bool()> test) { return WaitAsync(std::move(test), false); }

// A view that has just come gets a frame to fill its lists, in which it may also go again.
Task<Ref<UIView>> TutorialRun::WaitForViewAsync(ScreenId screen, bool isPatient) {
    const auto isShown = [this, screen] {
        const UIView* view = _ui.GetView<UIView>(screen);
        return view && view->Active();
    };
    if (Life.Ended()) throw Cancelled();
    while (!isShown()) {
        co_await WaitAsync(isShown, isPatient);
        co_await NextFrame(Life);
    }
    co_return _ui.GetView<UIView>(screen);
}

Task<Ref<UIView>> TutorialRun::WaitForOpenUI(ScreenId screen) { return WaitForViewAsync(screen, false); }
Task<Ref<UIView>> TutorialRun::WaitForPlayerToOpen(ScreenId screen) { return WaitForViewAsync(screen, true); }

Task<> TutorialRun::WaitForCloseUI(ScreenId screen) {
    const bool wasOpen = _ui.IsOpen(screen);
    co_await WaitAsync([this, screen] { return !_ui.IsOpen(screen); }, true);
    if (wasOpen) co_await NextFrame(Life);
}

Task<> TutorialRun::WaitForScene() {
    return WaitUntil([] { return !Service<UITransitionModel>().IsCovered(); });
}

// --- Ending ---

Task<> TutorialRun::SendTutorialClear() {
    if (Life.Ended()) throw Cancelled();
    if (_type >= eTutorialType::BattleAutoMode) {
        Service<LocalSettingsController>().Save({eLocalSettingType::ClientTutorial, int32_t(_type)}, true);
        co_return co_await NextFrame(Life);
    }
    CloseMent();
    auto& server = Service<MainServerHandler>();
    const auto reply = co_await server.Send_CS_TutorialClear(int32_t(_type));
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
    co_await server.SettleDoubtAsync();
    if (reply.Error) throw Stopped{eTutorialEnd::Failed};
    std::ranges::move(Service<PlayerDataManager>().ToRewardInfos(reply.RewardInfos), std::back_inserter(Rewards));
    co_await NextFrame(Life);
}

Task<> TutorialRun::OpenRewardUI() {
    if (!Rewards.empty()) CloseMent();  // the popup lies below it
    return ShowRewardsAsync(_ui, std::exchange(Rewards, {}), Life, UICommonRewardModel::eReason::Quest);
}

Task<> TutorialRun::Finish() {
    co_await SendTutorialClear();
    co_await OpenRewardUI();
    ChecksOffers = true;
}

Task<> TutorialRun::ClearAndGoOnAs(eTutorialType next) {
    co_await SendTutorialClear();
    Rewards.clear();
    co_await GoOnAs(next);
}

Task<> TutorialRun::GoOnAs(eTutorialType next) {
    if (Life.Ended()) throw Cancelled();
    const TutorialScript* script = _controller.DueScript(next);
    if (!script) throw Stopped{eTutorialEnd::Refused};
    _type = next;
    _playing = next;
    co_await script->Play(*this);
}
