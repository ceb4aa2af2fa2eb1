/*
 * Registers four upkeep kinds that touch mana. Three only fill in a field of an AbilityBuild,
 * while the fourth is an object that compares the leader's mana from frame to frame and passes a
 * share of each rise to its bearer.
 */
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// Effects on how mana comes and goes.
namespace {

// While its hero follows, that gets a share of what the main hero has gained in each frame.
class OnFieldGetManaToOffFieldUpkeepEffect final : public UpkeepEffect {
    float UpkeepTime() const override { return Data().UpkeepTime == 0 ? UntilNextFrame : Data().UpkeepTime; }

    void WhenApplied(const SkillContext& it, Scope& application) override {
        if (!Bearer().AsHero() || !it.Battle->IsReal()) return;
        const auto watch = [this](BattleHeroInfo* leader) {
            _leader = leader;
            // The new leader's own mana becomes the baseline, or the difference between two heroes
            // would count as a gain.
            if (leader) _seen = leader->Mana.Value();
        };
        it.Battle->HeroInfo.Subscribe(watch, application);
        EachFrame(Phase::Update, [this] { Share(); }, application);
    }

    void Share() {
        if (!_leader || _leader == &Bearer()) return;
        // The baseline moves on a fall too: from 50 to 20 and then to 30, the last step counts as
        // 10.
        const int32_t gained = _leader->Mana.Value() - std::exchange(_seen, _leader->Mana.Value());
        // A gain is dropped, not saved up, while the bearer is missing from HeroInfos.
        if (gained > 0 && Context.Battle->HeroInfos.Contains(&Bearer()))
            Bearer().AsHero()->GainMana(gained * Data().EffectFactor);
    }

    const BattleHeroInfo* _leader = nullptr;
    int32_t _seen = 0;
};

}  // namespace

void AddManaKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "AttackerGetManaBonusRateUpkeepEfffect", .Gives = Adds<&To::AttackerGetManaBonusRate>},
        {.Name = "BlockGetManaUpkeepEffect", .Gives = Sets<&To::IsBlockGetMana>},
        {.Name = "MinManaByMaxUpkeepEffect", .Gives = Largest<&To::MinManaByMax>},
        {.Name = "OnFieldGetManaToOffFieldUpkeepEffect", .Make = New<OnFieldGetManaToOffFieldUpkeepEffect>}};
    AddUpkeepKinds(kinds);
}
