/*
 * Carries out the steps that tie a script to its tutorial: showing what is playing, clearing it
 * and handing over to another. While the run lives its type stands in the family's property, and
 * the end of Life sets that back to None. A script usually closes with Finish, which sends the
 * clear, collects the rewards and shows them; rewards still in Rewards afterwards are left to the
 * controller.
 */
#include "game/tutorial/TutorialRun.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ProgressTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/talk/UITalkModel.h"

TutorialRun::TutorialRun(TutorialController& controller, ReactiveProperty<eTutorialType>& playing,
                         eTutorialType type, std::any context)
    : Context(std::move(context)),
      _controller(controller),
      _playing(playing),
      _type(type) {
    _playing = type;
    Life.WhenEnds([this] { _playing = eTutorialType::None; });
}

Task<> TutorialRun::OpenTalk(int32_t talkGroup) {
    CloseMent();  // the box lies below it
    return UITalkHalfModel::OpenAsync(talkGroup, true, Life);
}

Task<> TutorialRun::WaitForScene() {
    return WaitUntil([] { return !Service<UITransitionModel>().IsCovered(); });
}

Task<> TutorialRun::LetPlayerFind(ScreenId screen) {
    // An ended run must not touch _playing, which may by now hold the tutorial that took its
    // place.
    if (Life.Ended()) throw Cancelled();
    _playing = eTutorialType::None;
    co_await WaitForPlayerToOpen(screen);
    _playing = _type;
}

// --- Ending ---

Task<> TutorialRun::SendTutorialClear() {
    if (Life.Ended()) throw Cancelled();
    if (const auto* row = Service<TutorialTable>().Find(int32_t(_type)); row && row->IsKeptOnDevice()) {
        Service<LocalSettingsController>().Save({eLocalSettingType::ClientTutorial, int32_t(_type)}, true);
        co_return co_await NextFrame(Life);
    }
    CloseMent();
    auto& server = Service<MainServerHandler>();
    // Isn't bound to Life, so the answer is taken in even when the run ends meanwhile.
    const auto reply = co_await server.Send(CS_TutorialClear{.DataIndex = int32_t(_type)});
    if (reply.Error) co_await server.ErrorHandling(reply.Error);
    co_await server.SettleDoubtAsync();
    if (reply.Error) throw Stopped{eTutorialEnd::Failed};
    // Stored before the wait on Life below, where a stopped run ends, so that the controller still
    // finds them.
    std::ranges::move(Service<PlayerDataManager>().Items->ToRewardInfos(reply.RewardInfos),
                      std::back_inserter(Rewards));
    co_await NextFrame(Life);
}

Task<> TutorialRun::OpenRewardUI() {
    if (!Rewards.empty()) CloseMent();  // the popup lies below it
    // Empties Rewards before the popup opens, or the controller would show them a second time.
    return ShowRewardsAsync(_ui, std::exchange(Rewards, {}), Life, UICommonRewardModel::eReason::Quest);
}

Task<> TutorialRun::Finish() {
    if (!_controller.IsCleared(_type)) {
        co_await SendTutorialClear();
        co_await OpenRewardUI();
    }
    ChecksOffers = true;
}

Task<> TutorialRun::ClearAndGoOnAs(eTutorialType next) {
    co_await SendTutorialClear();
    // What is left in here would be shown after the run.
    Rewards.clear();
    co_await GoOnAs(next);
}

Task<> TutorialRun::GoOnAs(eTutorialType next) {
    if (Life.Ended()) throw Cancelled();
    // Asked only after the opener's clear, on which the next script may depend.
    const TutorialScript* script = _controller.DueScript(next);
    if (!script) throw Stopped{eTutorialEnd::Refused};
    // From here on a clear counts for the next tutorial.
    _type = next;
    _playing = next;
    co_await script->Play(*this);
}
