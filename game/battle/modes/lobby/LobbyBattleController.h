#pragma once

#include "game/battle/core/CommonBattleController.h"

struct CharacterInfo;

// The battle outside all battles. It keeps one hero for each that can be played, built with what the player has
// given it, so that screens show the numbers that it will fight with. One that isn't owned is built bare.
//
// A hero is replaced whenever it changes. Who holds the old one can still read it.
class LobbyBattleController final : public CommonBattleController {
public:
    using Hero = std::shared_ptr<BattleHeroInfo>;
    using Character = std::shared_ptr<const CharacterInfo>;

    using CommonBattleController::CommonBattleController;

    // All anew. From then on they follow all that makes them strong by themselves.
    void CreateAllHero();
    void ForceCreateHero(const Character& character);
    ReactiveCommand<Hero> WhenChangeCharacterInfo;  // with the new hero
    // For a preview: it is in no set, and goes with its last holder.
    Hero CreateHeroExternal(const Character& character);

    Hero GetHero(const CharacterInfo* character) const;  // of its group; nothing when there is none
    int32_t GetBattlePoint(const CharacterInfo& character) const;
    const std::map<int32_t, Hero>& BattleHeroInfos() const { return _battleHeroInfos; }  // by group

    // Loads the figures that screens show of the player's heroes. The pool lets them go when it has been idle.
    Task<> CreateAllUIHeroViewAsync(Scope& scope);

private:
    Character CharacterOf(int32_t group) const;
    Hero Build(const Character& character);
    void CreateTempHeroView(BattleHeroInfo& hero);
    void Release(BattleHeroInfo& hero);
    void FollowAccount();
    void FollowGear(Scope& scope);

    std::map<int32_t, Hero> _battleHeroInfos;
    ScopeSlot _following;
};
