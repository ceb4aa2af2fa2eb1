#include "game/app/gallery/BattlePage.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/scene/Stage.h"
#include "engine/world/TextMesh.h"
#include "game/battle/core/bases/FXPlayer.h"
#include "game/battle/view/fx/FxLook.h"

namespace {

using Originals = std::vector<std::shared_ptr<const Template>>;

Task<Originals> LoadAllAsync(std::string beginning, Scope& scope) {
    Originals all;
    for (const std::string& address : Service<Assets>().Beginning(beginning))
        if (auto loaded = co_await Service<Assets>().LoadAsync<const Template>(address, scope))
            all.push_back(loaded);
    co_return all;
}

struct EffectShow {
    static constexpr size_t Columns = 3, OnSheet = 12;
    static constexpr float RoundSeconds = 3;

    SceneObject& World;
    Originals Effects, Palettes, Grounds;
    size_t Sheet = 0, Palette = 0, Ground = 0;  // palette 0: each effect's own
    Ref<SceneObject> Shown;
    ScopeSlot Rounds;

    void Begin(Scope& scope) {
        Every(RoundSeconds, Clock::Game, [this](int) { PlayRound(); }, Rounds.Renew(scope), FirstTick::AtOnce);
    }

    void PlayRound() {
        if (Shown) Shown->Destroy();
        Shown = World.AddChild("Shown");
        Grounds[Ground % Grounds.size()]->Root().Copy(Shown.Get());
        const size_t first = Sheet % ((Effects.size() + OnSheet - 1) / OnSheet) * OnSheet;
        for (size_t i = 0; i < OnSheet && first + i < Effects.size(); i++)
            Play(*Effects[first + i], {2.9f * (float(i % Columns) - 1), 4.8f - 2.9f * float(i / Columns)});
    }

    void Play(const Template& effect, Vec2 at) {
        SceneObject& caption = World.Find("Caption")->Copy(Shown.Get());
        caption.Get<TextMesh>()->Text = effect.Root().Name();
        caption.SetPosition(at - Vec2{0, 1.25f});
        caption.SetActive(true);
        SceneObject& copy = effect.Root().Copy(Shown.Get());
        copy.SetPosition(at);
        const size_t palette = Palette % (Palettes.size() + 1);
        if (auto* look = copy.Get<FxLook>(); look && palette > 0) look->Paint(Palettes[palette - 1]);
        copy.Get<FXPlayer>()->Play(Clock::Game);
    }
};

}  // namespace

Task<> ShowBattleAsync(SceneObject& page, Scope& scope) {
    EffectShow show{*co_await CopyAsync("GalleryBattleWorld", Stage::Current().Scene(), scope)};
    show.Effects = co_await LoadAllAsync("FX_", scope);
    std::erase_if(show.Effects, [](const auto& it) { return !it->Root().template Get<FXPlayer>(); });
    show.Palettes = co_await LoadAllAsync("Palette", scope);
    show.Grounds = co_await LoadAllAsync("Stage_", scope);
    show.Begin(scope);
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
    co_await Until([] { return false; }, scope);  // the show lives as long as the page
}
