/*
 * Answers a battle's requests for screens by opening the matching model and tying the opening to a
 * scope. OpenHudAsync comes first: it loads the templates and pictures ahead, then opens the HUD.
 * Most later requests go through ShowAsync, which opens a popup, waits for its end and drops it.
 * Those that need an answer, or that finish before the popup closes, call Open themselves and keep
 * the opening. Talks are left to their own models.
 */
#include "game/ui/screens/battle/BattlePopups.h"

#include "game/data/TextTable.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/screens/battle/HeroPictures.h"
#include "game/ui/screens/battle/hud/UIBattleBossCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"
#include "game/ui/screens/battle/hud/UIBattleDefenseStartModel.h"
#include "game/ui/screens/battle/hud/UIBattleHeroCutSceneModel.h"
#include "game/ui/screens/battle/hud/UIBattleMonsterLimiterModel.h"
#include "game/ui/screens/battle/hud/UIBattleWaveEndModel.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"
#include "game/ui/screens/battle/result/UIBattleFinishModel.h"
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"
#include "game/ui/screens/battle/result/UIBattleRebirthModel.h"
#include "game/ui/screens/talk/UITalk2Model.h"
#include "game/ui/screens/talk/UITalkModel.h"

namespace {

// Those that may open at any moment of a battle.
constexpr ScreenId LoadedAhead[] = {"UIBattleWaveEnd",
                                    "UIBattleBossCutScene",
                                    "UIBattleHeroCutScene",
                                    "UIBattleMonsterLimiter",
                                    "UIBattlePause",
                                    "UIBattleOption",
                                    "UIBattleRebirth",
                                    "UIBattleFinish",
                                    "UIBattleAttachSkill",
                                    "UIBattleBonusSkill",
                                    "UIBattleBonusSkillResult",
                                    "UIBattleCombineTeacherSkillResult"};

Task<> HoldViewAsync(BattleController& battle, ScreenId screen, Scope& scope) {
    // The template is named after the screen's view: "UIBattlePause" asks for "UIBattlePauseView".
    co_await battle.HoldTemplateAsync(screen.Name() + "View", scope);
}

}  // namespace

template <class Model, class... Args>
std::shared_ptr<typename Model::Showing> BattlePopups::Open(Scope& scope, Args&&... args) {
    // The opening is shared, so a caller may go on reading its fields after the screen has closed.
    const auto it = _ui.Open<Model>(std::forward<Args>(args)...);
    CloseWith(*it, scope);
    return it;
}

// The arguments are taken by value, because the coroutine may be suspended after the caller's
// temporaries are gone. What is passed as a pointer is not copied and must outlive the popup.
template <class Model, class... Args>
Task<> BattlePopups::ShowAsync(Scope& scope, Args... args) {
    // This scope ends with the coroutine, so the popup never stays open longer than the wait for
    // it, even if the outer scope goes on.
    Scope shown(scope);
    co_await Open<Model>(shown, std::move(args)...)->WhenEnded(scope);
}

Task<bool> BattlePopups::OpenHudAsync(BattleController& battle, Scope& shown) {
    std::vector<Task<>> loads;
    for (const ScreenId screen : LoadedAhead) loads.push_back(HoldViewAsync(battle, screen, shown));
    // The battle must have its deck by now, since it is dereferenced here.
    loads.push_back(HoldPicturesAsync(*battle.GetDeckInfo(), shown));
    // The HUD opens only after every load is done, so that a popup in the middle of the battle
    // finds its template and pictures there.
    co_await AllOf(std::move(loads));
    const auto hud = Open<UIBattleControlModel>(shown, battle.shared_from_this());
    co_await Until([&hud] { return !hud->IsComing(); }, shown);
    // The HUD can also stop coming by being closed; the result is then false, and true only if it
    // is still open.
    co_return !hud->Closed();
}

Task<> BattlePopups::ShowWaveEndAsync(int32_t comingWave, Scope& scope) {
    return ShowAsync<UIBattleWaveEndModel>(scope, comingWave);
}

Task<> BattlePopups::ShowBossCutSceneAsync(BattleUnitInfo& boss, Scope& scope) {
    return ShowAsync<UIBattleBossCutSceneModel>(scope, boss.Data);
}

Task<> BattlePopups::ShowDefenseStartAsync(const StageData& stage, Scope& scope) {
    return ShowAsync<UIBattleDefenseStartModel>(scope, &stage);
}

Task<> BattlePopups::ShowNewTalkAsync(int32_t talkGroup, Scope& scope) {
    co_await UITalkModel::OpenNewTalkAsync(talkGroup, scope);
}

Task<> BattlePopups::ShowTalkHalfAsync(int32_t talkGroup, Scope& scope) {
    return UITalkHalfModel::OpenAsync(talkGroup, true, scope);
}

Task<> BattlePopups::ShowSceneAsync(int32_t talkGroup, Scope& scope) {
    return UITalk2Model::OpenAsync(talkGroup, scope);
}

Task<> BattlePopups::ShowPauseAsync(BattleController& battle, Scope& scope) {
    // The popup receives shared ownership of the battle, which must itself be held by a
    // shared_ptr, or shared_from_this throws.
    return ShowAsync<UIBattlePauseModel>(scope, battle.shared_from_this());
}

// Returns at once instead of waiting. The notice therefore belongs to the caller's scope and not
// to an inner one, which would end on return and close it.
void BattlePopups::ShowMonsterLimiter(std::string textKey, int32_t layout, Scope& scope) {
    Open<UIBattleMonsterLimiterModel>(scope, layout, TextTable::Get(textKey));
}

Task<bool> BattlePopups::OfferRebirthAsync(eBattleRebirthType type, Scope& scope) {
    // ShowAsync would drop the opening, but the answer is read from it after it has ended.
    const auto it = Open<UIBattleRebirthModel>(scope, type);
    co_await it->WhenEnded(scope);
    co_return it->IsConfirmed;
}

Task<> BattlePopups::ShowSkillPickAsync(BattleController& battle, Scope& scope) {
    return ShowAsync<UIBattleAttachSkillModel>(scope, battle.shared_from_this());
}

Task<> BattlePopups::ShowBonusSkillAsync(BattleController& battle, int32_t heroCount, Scope& scope) {
    return ShowAsync<UIBattleBonusSkillModel>(scope, battle.shared_from_this(), heroCount);
}

Task<> BattlePopups::ShowCombineTeacherAsync(BattleController& battle, const CombineTeacherSkillInfo& teacher,
                                             Scope& scope) {
    // The teacher's record is copied into the coroutine, and whether the battle plays by itself is
    // asked now, not when the popup ends.
    return ShowAsync<UIBattleCombineTeacherSkillResultModel>(scope, teacher, IsPlayingByItself(battle));
}

Task<> BattlePopups::ShowHeroCutSceneAsync(const ActorData& hero, const SkillData& skill, Scope& scope) {
    // Only the two addresses are kept, so the hero's and the skill's data must last until the cut
    // scene is over.
    return ShowAsync<UIBattleHeroCutSceneModel>(scope, &hero, &skill);
}

Task<> BattlePopups::ShowResultAsync(BattleController& battle, BattleResult result, Scope& scope) {
    const auto it = Open<UIBattleFinishModel>(scope, battle.shared_from_this(), std::move(result));
    // The wait is over as soon as the player is leaving, which may be before the screen has
    // closed. It then stays up until it closes or the caller's scope ends.
    co_await Until([&it] { return it->IsLeaving || it->Closed(); }, scope);
}
