#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Task.h"
#include "engine/base/fields/Enum.h"

class BattleController;
class BattleUnitInfo;
struct ActorData;
struct CharacterStoryStageData;
struct CombineTeacherSkillInfo;
struct IRewardInfo;
struct SkillData;
struct StageData;

ENUM(eBattleRebirthType, int32_t, StudentID = 0, BattleRebirthItem, Ad)

// What the result screen shows.
struct BattleResult {
    bool IsBattleResult = false;         // won
    bool IsBattleFinish = false;         // it is over, and neither won nor lost
    std::optional<int32_t> BattleScore;  // some modes have none
    std::vector<std::shared_ptr<IRewardInfo>> Rewards;
    std::string_view PrizesWaitKey = {};  // says where, when this battle has earned some that are taken elsewhere
    std::vector<std::string> Missions;    // the names of those that this battle has won
    bool IsEnableRetry = false;
    const CharacterStoryStageData* Story = nullptr;
};

// The screens of a battle. What a call opens closes, at the latest, when the scope that it was given ends. Screens
// read and call the battle, and keep it with shared_from_this. By itself it has no screens and answers at once.
class IBattleScreens {
public:
    virtual ~IBattleScreens() = default;

    // Until the HUD can be seen, with all loaded that its popups need. False when it will never come.
    virtual Task<bool> OpenHudAsync(BattleController&, Scope& /*shown*/) { co_return true; }

    // A notice that nobody waits for; it replaces the last one. Layout 1 warns, 2 gives the all-clear.
    virtual void ShowMonsterLimiter(std::string /*textKey*/, int32_t /*layout*/, Scope&) {}

    // These end when their popup has closed.
    virtual Task<> ShowWaveEndAsync(int32_t /*comingWave*/, Scope&) { co_return; }  // from 1
    virtual Task<> ShowPauseAsync(BattleController&, Scope&) { co_return; }
    virtual Task<> ShowHeroCutSceneAsync(const ActorData&, const SkillData&, Scope&) { co_return; }
    virtual Task<> ShowBossCutSceneAsync(BattleUnitInfo& /*boss*/, Scope&) { co_return; }
    virtual Task<> ShowDefenseStartAsync(const StageData&, Scope&) { co_return; }
    virtual Task<> ShowNewTalkAsync(int32_t /*talkGroup*/, Scope&) { co_return; }  // not one that was seen
    virtual Task<> ShowTalkHalfAsync(int32_t /*talkGroup*/, Scope&) { co_return; }
    virtual Task<> ShowSceneAsync(int32_t /*talkGroup*/, Scope&) { co_return; }
    virtual Task<> ShowSkillPickAsync(BattleController&, Scope&) { co_return; }
    virtual Task<> ShowBonusSkillAsync(BattleController&, int32_t /*heroCount*/, Scope&) { co_return; }
    virtual Task<> ShowCombineTeacherAsync(BattleController&, const CombineTeacherSkillInfo&, Scope&) {
        co_return;
    }
    // True when it is granted and paid for.
    virtual Task<bool> OfferRebirthAsync(eBattleRebirthType, Scope&) { co_return false; }

    // Ends when the player wants to leave. The popup stays until the scope ends, behind the talk and the cover.
    virtual Task<> ShowResultAsync(BattleController&, BattleResult, Scope&) { co_return; }
};
