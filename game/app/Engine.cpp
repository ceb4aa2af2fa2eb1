/*
 * Brings the engine's parts to life and joins them. The constructor builds them, offers some as
 * services, teaches the asset store its kinds of content and registers the components.
 * PrepareAsync then loads font, style and collision layers through that store, and has to finish
 * before anything is shown.
 */
#include "game/app/Engine.h"

#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/physics/Layers.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/UIComponents.h"
#include "engine/ui/UIStyle.h"
#include "engine/world/WorldComponents.h"
#include "game/app/Families.h"
#include "game/battle/ai/AIKinds.h"
#include "game/battle/core/hits/InstantEffects.h"
#include "game/battle/flow/FlowKinds.h"
#include "game/battle/heroes/HeroKinds.h"
#include "game/battle/launcher/LauncherKinds.h"
#include "game/battle/missile/MissileKinds.h"
#include "game/battle/modes/DefenseBattleController.h"
#include "game/battle/monsters/MonsterKinds.h"
#include "game/battle/upkeep/UpkeepKinds.h"
#include "game/battle/view/ViewKinds.h"
#include "game/ui/framework/FrameworkComponents.h"

namespace {
constexpr const char* StyleAddress = "style";
constexpr const char* LayersAddress = "layers";
constexpr const char* FontAddress = "BuiltIn";

// Looks the store up only when a clip is wanted, so the mixer can be built with this function
// before the store is among the services.
Task<std::shared_ptr<const SoundClip>> LoadClipAsync(std::string address, Scope& scope) {
    return Service<Assets>().LoadAsync<const SoundClip>(std::move(address), scope);
}
}  // namespace

void AddAllComponents() {
    AddWorldComponents();
    AddPhysicsComponents();
    AddAnimationComponents();
    AddUIComponents();
    AddFrameworkComponents();
    AddInstantKinds();
    AddViewKinds();
    AddFlowKinds();
    AddUpkeepKinds();
    AddLauncherKinds();
    AddMissileKinds();
    AddAIKinds();
    AddMonsterKinds();
    AddHeroKinds();
    AddDefenseModeKinds();
    // A family without components of its own leaves the function null.
    for (const ScreenFamily& family : AllFamilies())
        if (family.AddComponents) family.AddComponents();
}

// Members come alive in the order of their declaration, whatever the order here: the device has to
// precede the app and the store, which read from it. _life is declared last and so destroyed
// first, before the parts its callbacks use.
Engine::Engine(const Options& options, std::unique_ptr<::Device> device)
    : Device(std::move(device)),
      App(*Device),
      Window(App, "Galvorne", int(options.Size.X), int(options.Size.Y), options.Show),
      Assets(Device->PackageFolder, Device->CacheFolder / "content", options.Content),
      View(App),
      Canvases(View),
      Fingers(App, Canvases),
      Mixer(&LoadClipAsync,
            options.Show == Window::Show::OnScreen ? Mixer::Output::Device : Mixer::Output::Silent) {
    View.WidestShape = 3.f / 4;
    Fingers.SettlingSeconds = 0.25;
    Services.AddExisting(*Device);
    Services.AddExisting(App);
    Services.AddExisting(Assets);
    Services.AddExisting(Mixer);
    const bool isWatched = options.Show != Window::Show::Unwatched;
    View.FeedsDriver = isWatched;
    // The window opens when a picture is about to be drawn, not during construction.
    View.BeforePicture.Subscribe([this] { Window.Open(); }, _life);
    TeachGraphicAssets(Assets, isWatched ? eUnpack::BeforeDrawn : eUnpack::WhenDrawn);
    TeachTemplates(Assets);
    TeachAnimations(Assets);
    TeachSounds(Assets);
    AddAllComponents();
    App.WhenPaused.Subscribe([this] { Mixer.Pause(); }, _life);
    App.WhenResumed.Subscribe([this](double) { Mixer.Resume(); }, _life);
}

Task<> Engine::PrepareAsync(Scope& scope) {
    UIStyle& style = UIStyle::Current();
    style.Font = co_await Assets.LoadAsync<const Font>(FontAddress, scope);
    const auto file = co_await Assets.LoadAsync<const AssetFile>(StyleAddress, scope);
    const auto layers = co_await Assets.LoadAsync<const AssetFile>(LayersAddress, scope);
    if (!style.Font || !file || !layers) throw AssetError("the package of the program is incomplete");
    std::vector<std::string> faults;
    const auto table = LayerTable::Read(LayersAddress, layers->Text(), faults);
    // The table is checked first, and if it failed the style isn't read. front() needs an entry,
    // so either reader has to add a fault whenever it fails.
    if (!table || !style.Read(StyleAddress, file->Text(), faults)) throw AssetError(faults.front());
    // Reached only when both texts were read without failure, so a broken package leaves the
    // meetings as they were.
    Physics.SetMeetings(*table);
    View.Sides = *FindColor("Night");
}
