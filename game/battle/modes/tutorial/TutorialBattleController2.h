#pragma once

#include "game/battle/modes/tutorial/TutorialBattleController.h"

// The squad's first battle. Rezuzedor joins Zozovu, leads for a while, shows a special skill and is relieved; then
// Vavi comes, and with her the boss.
class TutorialBattleController2 final : public TutorialBattleController {
public:
    static constexpr int32_t Over = 19;  // the step behind the last: it is won, and has closed

    using TutorialBattleController::TutorialBattleController;

    void ReadyMode() override;
    std::vector<int32_t> SpawnerGroups() const override;
    int32_t StartSkillGroup(int32_t actorGroup) const override;
    Task<> PlayScriptAsync() override;

    bool ChangeMainHero(BattleHeroInfo& next) override;
    bool IsPickGuided() const override { return _isPickingHero; }
    bool IsValidQTE() const override;
    bool OffersSkillsOfAll() const override { return true; }
    int32_t JoiningHero() const override;

private:
    Task<> BringInRezuzedorAsync();
    Task<> LearnToLeadAsync();
    Task<> LearnSpecialSkillAsync();
    Task<> LearnToAnswerAsync();
    Task<> BringInVaviAsync();
    Task<> BeatTheBossAsync();

    // So many rings of each of these spawners, so many seconds apart, and as long again after the last.
    Task<> SpawnRingsAsync(std::vector<int32_t> enemyRegenIndices, int rings, double seconds);
    // Grants a pick, and has the player take the card with which a hero joins.
    Task<> PickHeroAsync(int line);
    // The hero in this slot calls, and takes the lead at the tap.
    Task<> AnswerCallAsync(size_t slot);

    bool _mayChangeMainHero = false, _isPickingHero = false;
};
