/*
 * Ties the strikes of an attack to its animation: PlayStrikes runs the clip in a scope of its own,
 * and a firing can wait in UntilStruckAsync for the flag that the first hit sets.
 */
#include "game/battle/monsters/MonsterLauncher.h"

void MonsterLauncher::PlayStrikes(const SkillContext& it, std::function<void()> strike) {
    Scope& clip = _clip.Renew(Life());
    // Cleared before the new clip starts, or UntilStruckAsync would take the strike of the last
    // use for one of this.
    _hasStruck = false;
    clip.Start(PlayStrikesAsync(it, std::move(strike), clip));
}

Task<> MonsterLauncher::PlayStrikesAsync(SkillContext it, std::function<void()> strike, Scope& clip) {
    const auto hit = [this, &strike] {
        _hasStruck = true;
        strike();
    };
    co_await AnmPlayUnit.PlayAsync(it, hit, clip);
    // This also releases a firing that waits for the strike of a clip without hits.
    if (!_hasStruck) hit();
}

Task<> MonsterLauncher::UntilStruckAsync(Scope& firing) {
    if (!_hasStruck) co_await Until([this] { return _hasStruck; }, firing);
}
