/*
 * Declares the first tutorial battle, whose script awaits its private lessons in turn while helper
 * tasks run beside them. The overrides adapt the common steps of a battle to how far that script
 * has come.
 */
#pragma once

#include "game/battle/modes/tutorial/TutorialBattleController.h"

class StageColliderTrigger;
class StageLookAt;
class StageTalkTrigger;

// The first battle of a new account, in which Zozovu alone walks, fights, grows and strikes.
class TutorialBattleController1 final : public TutorialBattleController {
public:
    static void Start(::Battles& battles);

    using TutorialBattleController::TutorialBattleController;

    std::string GetAddress() const override { return "Tutorial_Stage_Zozovu"; }
    std::vector<int32_t> SpawnerGroups() const override;
    void NameNeeds(BattleNeeds& needs) const override;
    void CreateDefaultCharacters() override;
    // The same group for whoever asks, taken from the list that also limits the guided picks.
    int32_t StartSkillGroup(int32_t) const override { return Choices::GuidedGroups[0]; }
    void AttachHPView(BattleUnitInfo& unit) override;
    void ReadyMode() override;

    bool IsPickGuided() const override;
    bool OffersSkill(const SkillData& skill) const override;
    void DropItemByDie(BattleUnitInfo& unit) override;

    Task<> PlayScriptAsync() override;

private:
    // Its lessons, one after the other.
    Task<> WalkToTheGateAsync();
    Task<> MeetEnemiesAsync();
    Task<> FindExpAsync();
    Task<> LearnSkillAsync();
    Task<> StrikeAsync();
    Task<> BeatBossAsync();
    Task<> ReportAsync();

    // What goes on beside them.
    Task<> TalkOnTheWayAsync(Scope& way);
    Task<> SurroundAsync(int rings);
    Task<> WatchHpAsync();
    Task<> GiveManaAsync();
    void LeadToDrops(Scope& scope);  // by the arrow
    SceneObject* NearestDrop() const;

    Vec2 BeyondReach(const BattleUnitInfo& unit) const;
    // Valid only once HeroInfo is set, as nothing is checked here.
    BattleHeroInfo& Hero() const { return *HeroInfo.Value(); }

    // These three are filled by ReadyMode, which throws when one is missing, so the script uses
    // them without asking.
    Ref<StageLookAt> _arrow;
    Ref<StageTalkTrigger> _talk;
    Ref<StageColliderTrigger> _goal;
    // Counts on through the whole battle; each fourth death brings a drop.
    int _deaths = 0;
};
