/*
 * Starts tutorials and sees each one through to its end. StartAsync does the refusing, PlayAsync
 * gives the run a scope of its family and awaits the script, and the ending of that scope is how a
 * tutorial is stopped from outside. What a run leaves behind, unshown rewards and a look for
 * offers, is dealt with after the family is free.
 */
#include "game/tutorial/TutorialController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/battle/flow/Battles.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/tutorial/TutorialRun.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

// Turns each way out of a script, exceptions included, into a value, so that PlayAsync always gets
// to the steps after it.
Task<eTutorialEnd> EndOfScriptAsync(TutorialScript script, TutorialRun& run) {
    try {
        co_await script.Play(run);
        co_return eTutorialEnd::Completed;
    } catch (const TutorialRun::Stopped& stopped) {
        co_return stopped.How;
    } catch (const GuideSteps::Failed& failed) {
        Log(Format("The tutorial {0} ends: {1}", EnumName(run.Type()), failed.what()));
        co_return eTutorialEnd::Failed;
    } catch (const Cancelled&) {
        co_return eTutorialEnd::Cancelled;
    } catch (...) {
        ReportError(std::current_exception());
        co_return eTutorialEnd::Failed;
    }
}

}  // namespace

// The pointer leads into Scripts and holds only until that vector changes, which is why PlayAsync
// takes a copy.
const TutorialScript* TutorialController::DueScript(eTutorialType type) const {
    const auto script = std::ranges::find(Scripts, type, &TutorialScript::Type);
    return script != Scripts.end() && (!script->IsDue || script->IsDue()) ? &*script : nullptr;
}

Task<eTutorialEnd> TutorialController::StartAsync(eTutorialType type, bool isForce, std::any context) {
    co_await Until([this] { return !_showsLeftRewards; }, _life);  // it would speak over them
    // Looked up after the wait, as what is due, cleared or playing may have changed meanwhile.
    const TutorialScript* script = DueScript(type);
    const TutorialData* row = script ? Service<TutorialTable>().Find(int32_t(type)) : nullptr;
    // Force overrules only the clear, not a missing row or a script that isn't due.
    if (!row || (IsCleared(type) && !isForce)) co_return eTutorialEnd::Refused;
    const bool isOnDevice = row->IsKeptOnDevice();
    if (isOnDevice ? IsPlayingClientTutorial() : IsPlaying()) co_return eTutorialEnd::Refused;
    co_return co_await PlayAsync(*script, isOnDevice, std::move(context));
}

Task<eTutorialEnd> TutorialController::PlayAsync(TutorialScript script, bool isOnDevice, std::any context) {
    Scope& life = (isOnDevice ? _clientRun : _serverRun).Renew(_life);
    TutorialRun run(*this, isOnDevice ? CurrentOnDevice : Current, script.Type, std::move(context));
    run.Life.EndWith(life);
    const eTutorialEnd end = co_await EndOfScriptAsync(script, run);
    // Sets the family's property back to None before the rewards and offers are dealt with.
    run.Life.End();

    // What a clear has granted is shown, whatever became of the script after it.
    if (!run.Rewards.empty() && !_life.Ended()) _life.Start(ShowLeftRewardsAsync(std::move(run.Rewards)));
    if (run.ChecksOffers) co_await Settle(CheckOffersAsync());
    co_return end;
}

// A battle would go on beneath them, out of the player's hands.
Task<> TutorialController::ShowLeftRewardsAsync(RewardInfos rewards) {
    const auto isFighting = [this] { return _battles.Current() || _battles.IsChanging() || _cover.IsCovered(); };
    co_await Until([&isFighting] { return !isFighting(); }, _life);
    _showsLeftRewards = true;
    // Lowers the flag also when showing them is cut short, or StartAsync would wait on it for
    // good.
    const Guard seen([this] { _showsLeftRewards = false; });
    co_await ShowRewardsAsync(_ui, std::move(rewards), _life, UICommonRewardModel::eReason::Quest);
}

// One at a time: what is due besides comes with the end of the next tutorial.
Task<> TutorialController::CheckOffersAsync() {
    if (co_await _shop.CheckShopPackageTrigger(ePackageTrigger::ClearQuest)) co_return;
    co_await _offers.CheckTrigger({eRollingOfferTrigger::ClearQuest});
}

// The guides after a defeat play in the lobby, and the account's tutorials lead through whole battles.
void TutorialController::EndBattleTutorial() {
    // Goes by the order of the enum: a guide from BattleFailGuide_LevelUp on is left playing.
    if (CurrentOnDevice < eTutorialType::BattleFailGuide_LevelUp) ResetClientTutorial();
}

void TutorialController::ResetCurrentTutorial() {
    _serverRun.End();
    ResetClientTutorial();
}
