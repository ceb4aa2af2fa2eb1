#pragma once

#include "engine/base/Reasons.h"
#include "game/battle/flow/BattleController.h"
#include "game/ui/framework/guide/GuideSteps.h"

// A battle that a script leads, in place of waves. Nobody of the party falls, no teacher joins, and the server
// hears nothing of it. When the script has ended, the battle leads back to the lobby.
class TutorialBattleController : public BattleController {
public:
    explicit TutorialBattleController(Services& services);

    // --- What each of them replaces, beside the steps of every battle ---

    virtual Task<> PlayScriptAsync() = 0;                    // the stick rests until it calls Control.Begin()
    virtual std::vector<int32_t> SpawnerGroups() const = 0;  // whom it brings in
    virtual int32_t StartSkillGroup(int32_t actorGroup) const = 0;
    // What picks offer: skills of the main hero or of all, and a hero of the deck who joins now.
    virtual bool OffersSkill(const SkillData& skill) const;
    virtual bool OffersSkillsOfAll() const { return false; }
    virtual int32_t JoiningHero() const { return 0; }  // an actor group

    // --- What their scripts are made of, with the steps of the guide ---

    GuideSteps Guide{Life};
    // How far the script has come. The HUD grows with it, from 0 on; see UIBattleControlModel.
    ReactiveProperty<int32_t>& Step;

    // Time stands until the guard goes. When a pick, a show or somebody else's words hold it, they come first.
    Task<Guard> StopTimeAsync(float seconds = 0);
    Guard BlockLevelUps() { return _levelUpBlocks.Hold("Script"); }
    // Around the main hero. Nothing when there is no such row.
    void SpawnRing(int32_t enemyRegenIndex);
    Task<> FillManaAsync(BattleHeroInfo& hero);  // within a second of real time
    GuideTarget HeroCell(size_t slot) const;     // its button on the HUD
    // The player taps the main hero's cell. Ends when the skill is over.
    Task<> UseSpecialSkillAsync(Guard stopped);

    // --- Steps of every battle, as these have them ---

    void BeginReadying() override { Step = 0; }
    void NameOthers(BattleNeeds& needs) const override;
    ::LevelControl BuildLevelControlDatas() const override { return {}; }
    bool OffersAutoMode() const override { return false; }
    std::vector<int32_t> StageSkills() const override { return {}; }
    BattleHudProfile HudProfile() const override { return {.ScriptStep = &Step}; }
    void AttachStartSkill(BattleHeroInfo& hero) override;

    Task<> PlayBattle() final;
    void CheckTaskWork() override;
    int64_t LeastHp(const BattleUnitInfo& unit) const override;

    SkillChoices GetNewAbilitys() override;
    SkillChoices GetAddHeroAbilitys() override;
    const TeacherData* GetBattleLevelUpSkillTeacher() override { return nullptr; }

    Task<std::optional<BattleResult>> SendResultAsync() override;

private:
    Reasons _levelUpBlocks;
};
