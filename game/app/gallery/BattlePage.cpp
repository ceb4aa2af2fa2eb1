/*
 * Two gallery pages play in a copy of the battle world: one shows effects in sheets of twelve
 * under a chosen palette and ground, the other lines up the units with their weapons and lets them
 * run and attack. Each page loads its originals by the beginning of their addresses and keeps its
 * state in a struct local to its coroutine. Buttons and timer refer to that struct, which is why
 * both pages wait in UntilTurned instead of returning.
 */
#include "game/app/gallery/BattlePage.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/scene/Stage.h"
#include "engine/world/TextMesh.h"
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/view/fx/FxLook.h"
#include "game/battle/view/units/UnitSpriteSimpleView.h"

namespace {

struct Original {
    std::string Address;
    std::shared_ptr<const Template> Loaded;
};
using Originals = std::vector<Original>;

// Loads one after another and leaves out what comes back empty, so the result may be shorter than
// the list of addresses, or empty.
Task<Originals> LoadAllAsync(std::string beginning, Scope& scope) {
    Originals all;
    for (const std::string& address : Service<Assets>().Beginning(beginning))
        if (auto loaded = co_await Service<Assets>().LoadAsync<const Template>(address, scope))
            all.push_back({address, loaded});
    co_return all;
}

struct EffectShow {
    static constexpr size_t Columns = 3, OnSheet = 12;
    static constexpr float RoundSeconds = 3;

    SceneObject& World;
    Originals Effects, Palettes, Grounds;
    // These count up without limit and are brought into range where they are used, so a button
    // need not know how many there are.
    size_t Sheet = 0, Palette = 0, Ground = 0;  // palette 0: each effect's own
    Ref<SceneObject> Shown;
    ScopeSlot Rounds;

    void Begin(Scope& scope) {
        // Renewing the slot ends the timer before it. A press thus shows its choice at once and
        // starts a fresh three seconds, rather than leaving two timers at work.
        Every(RoundSeconds, Clock::Game, [this](int) { PlayRound(); }, Rounds.Renew(scope), FirstTick::AtOnce);
    }

    // Ground, captions and effects of a round all lie under Shown, so destroying that one object
    // clears the round. At least one effect and one ground must be loaded, as both counts serve as
    // divisors.
    void PlayRound() {
        if (Shown) Shown->Destroy();
        Shown = World.AddChild("Shown");
        Grounds[Ground % Grounds.size()].Loaded->Root().Copy(Shown.Get());
        // The division rounds up to count a last sheet that is not full: 30 effects give (30 + 11)
        // / 12 = 3 sheets, so Sheet 4 becomes 1 and first becomes 12.
        const size_t first = Sheet % ((Effects.size() + OnSheet - 1) / OnSheet) * OnSheet;
        // Three columns around the middle, filled from the top: i = 4 is column 1 and row 1, at x
        // = 0 and y = 4.8 - 2.9 = 1.9.
        for (size_t i = 0; i < OnSheet && first + i < Effects.size(); i++)
            Play(Effects[first + i], {2.9f * (float(i % Columns) - 1), 4.8f - 2.9f * float(i / Columns)});
    }

    void Play(const Original& effect, Vec2 at) {
        SceneObject& caption = World.Find("Caption")->Copy(Shown.Get());
        // Cuts off the "FX_" by which the effects were found.
        caption.Get<TextMesh>()->Text = effect.Address.substr(3);
        caption.SetPosition(at - Vec2{0, 1.25f});
        caption.SetActive(true);
        SceneObject& copy = effect.Loaded->Root().Copy(Shown.Get());
        copy.SetPosition(at);
        // One more choice than there are palettes: with four, the remainder runs from 0 to 4,
        // where 0 paints nothing and 1 to 4 take Palettes[0] to Palettes[3]. Effects without an
        // FxLook keep their own colours.
        const size_t palette = Palette % (Palettes.size() + 1);
        if (auto* look = copy.Get<FxLook>(); look && palette > 0) look->Paint(Palettes[palette - 1].Loaded);
        copy.Get<FXPlayer>()->Play(Clock::Game);
    }
};

// All who fight, side by side and as large as in a battle.
struct UnitShow {
    static constexpr size_t Columns = 4;
    static constexpr const char* Attacks[] = {"Attack", "Slam", "Shoot", "Skill"};

    SceneObject& World;
    Originals Grounds;
    Ref<SceneObject> Ground;
    size_t Units = 0, NextGround = 0, NextAttack = 0;

    SceneObject& Add(const Template& original) {
        SceneObject& unit = original.Root().Copy(&World);
        // Four to a row: the sixth unit, with Units = 5, is in column 1 and row 1, at x = 2.15 *
        // -0.5 = -1.075 and y = 4.4 - 2.7 = 1.7.
        unit.SetPosition(Vec2{2.15f * (float(Units % Columns) - 1.5f), 4.4f - 2.7f * float(Units / Columns)});
        Units++;
        if (auto* flipBook = unit.Get<UnitSpriteSimpleView>()) flipBook->UpdateSR();
        return unit;
    }
    void ChangeGround() {
        if (Ground) Ground->Destroy();
        // The index moves on after use, so the first call shows the first ground and the one after
        // the last begins anew.
        Ground = Grounds[NextGround++ % Grounds.size()].Loaded->Root().Copy(&World);
    }
    void Run(bool isRun) const {
        // The animators are looked up at each call, so units added since then take part without
        // being registered.
        for (Animator* figure : World.GetAllBelow<Animator>()) figure->Set("IsRun", isRun);
    }
    void Attack() {
        const char* clip = Attacks[NextAttack++ % std::size(Attacks)];
        for (Animator* figure : World.GetAllBelow<Animator>()) figure->Play(clip);
    }
};

}  // namespace

Task<> ShowBattleAsync(SceneObject& page, Scope& scope) {
    EffectShow show{*co_await CopyAsync("GalleryBattleWorld", Stage::Current().Scene(), scope)};
    show.Effects = co_await LoadAllAsync("FX_", scope);
    // Play uses the FXPlayer without asking whether there is one, so templates that lack it must
    // go before the first round.
    std::erase_if(show.Effects, [](const Original& it) { return !it.Loaded->Root().Get<FXPlayer>(); });
    show.Palettes = co_await LoadAllAsync("Palette", scope);
    show.Grounds = co_await LoadAllAsync("Stage_", scope);
    show.Begin(scope);
    // choice refers to a field of show, not to a local of steps, so the button may still count it
    // up after steps has returned.
    const auto steps = [&](std::string_view button, size_t& choice) {
        const auto next = [&show, &choice, &scope] {
            choice++;
            show.Begin(scope);
        };
        WhenPressed(page, button, next, scope);
    };
    steps("ButtonEffect", show.Sheet);
    steps("ButtonPalette", show.Palette);
    steps("ButtonGround", show.Ground);
    co_await UntilTurned(scope);
}

Task<> ShowUnitsAsync(SceneObject& page, Scope& scope) {
    UnitShow show{*co_await CopyAsync("GalleryBattleWorld", Stage::Current().Scene(), scope)};
    show.Grounds = co_await LoadAllAsync("Stage_", scope);
    show.ChangeGround();
    const auto weapons = co_await LoadAllAsync("Weapon_", scope);
    for (const std::string family : {"Hero_", "Teacher_", "Monster_", "Boss_"})
        for (const auto& original : co_await LoadAllAsync(family, scope)) {
            SceneObject* hand = show.Add(*original.Loaded).Find("Weapon");
            // A skin's name begins with its hero's.
            const std::string own = "Weapon_" + original.Address.substr(family.size());
            // Takes the first weapon whose whole address begins the unit's own: "Hero_AbcRed"
            // looks for "Weapon_AbcRed", and "Weapon_Abc" fits. Without a match, or without a
            // "Weapon" object to hold it, the unit stays as it is.
            const auto held =
                std::ranges::find_if(weapons, [&](const auto& it) { return own.starts_with(it.Address); });
            if (hand && held != weapons.end()) co_await CopyAsync(held->Address, *hand, scope);
        }
    for (const auto& weapon : weapons)
        if (weapon.Loaded->Root().Get<SortingGroup>()) show.Add(*weapon.Loaded);  // those that nobody holds
    WhenSwitched(page, "ButtonRun", [&show](bool on) { show.Run(on); }, scope);
    WhenPressed(page, "ButtonAttack", [&show] { show.Attack(); }, scope);
    WhenPressed(page, "ButtonGround", [&show] { show.ChangeGround(); }, scope);
    co_await UntilTurned(scope);
}
