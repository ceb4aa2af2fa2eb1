/*
 * Loads a figure's template, copies it below the slot and dresses it, with three scopes deciding
 * how long things last. _loads covers the request under way, _shown the figure together with its
 * template, and _worn the costumes, inside _shown. Renewing or ending a scope cancels its loads
 * and destroys what hangs on it, which is how a newer request displaces an older one. Running,
 * mirroring and costumes are remembered in the slot and applied when a figure arrives.
 */
#include "game/ui/framework/heroes/FigureSlot.h"

#include <utility>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/scene/Template.h"
#include "game/data/CostumeTables.h"
#include "game/ui/framework/heroes/Costume.h"
#include "game/ui/framework/heroes/UIHeroView.h"

void FigureSlot::WhenCreated() {
    if (_figure) _figure->Destroy();
}

void FigureSlot::Show(std::string address, Scope& scope) { scope.Start(ShowAsync(std::move(address), scope)); }

void FigureSlot::Clear() {
    _loads.End();
    _shown.End();
}

Task<bool> FigureSlot::ShowAsync(std::string address, Scope& scope) {
    const bool isSameScope = &scope == std::exchange(_scope, &scope);
    // With A shown and B still loading, asking for A again in the same scope drops B and leaves A
    // untouched.
    if (_figure && _shown.Active() && address == _address && isSameScope) {
        _loads.End();
        co_return true;
    }
    if (address.empty() || !isSameScope) Clear();
    if (address.empty()) co_return false;
    const Guard coming = Await();
    Scope& loads = _loads.Renew(scope);
    loads.EndWith(Life());
    // Settle hands a cancellation back as a result, so that its causes can be told apart below:
    // the end of the caller's scope is passed on as Cancelled, while a newer request or Clear
    // gives false.
    const auto loaded = co_await ::Settle(Service<Assets>().LoadAsync<const Template>(address, loads));
    if (scope.Ended()) throw Cancelled();
    if (loaded.WasCancelled) co_return false;
    // The old figure stays up to this point, and goes even if the new template couldn't be loaded.
    Clear();
    if (!loaded || !*loaded.Value) co_return false;

    _address = std::move(address);
    const std::shared_ptr<const Template> original = *loaded.Value;
    Scope& shown = _shown.Renew(scope);
    shown.EndWith(Life());
    _figure = original->Root().Copy(&Object());
    // Capturing the template keeps it loaded until the figure is gone. The figure may have been
    // destroyed earlier, hence the check.
    shown.WhenEnds([figure = _figure, original] {
        if (figure) figure->Destroy();
    });
    _figure->SetLayerBelow(Object().Layer);
    for (Animator* moves : _figure->GetAllBelow<Animator>()) moves->RealTime = true;
    Pose();
    Dress();
    co_return true;
}

UIHeroView* FigureSlot::Hero() const { return _figure ? _figure->Get<UIHeroView>() : nullptr; }

void FigureSlot::SetRun(bool run) {
    _runs = run;
    Pose();
}

void FigureSlot::SetMirrored(bool mirrored) {
    _mirrored = mirrored;
    Pose();
}

void FigureSlot::Pose() {
    if (!_figure) return;
    _figure->SetMirrored(_mirrored);
    if (UIHeroView* hero = Hero()) hero->SetRun(_runs);
}

void FigureSlot::Wear(std::vector<const CostumeData*> costumes) {
    if (costumes == _costumes) return;
    _costumes = std::move(costumes);
    if (!_loads.Busy()) Dress();  // or the next one wears them
}

void FigureSlot::Dress() {
    if (!Hero()) return;
    // Renewing takes off what was worn. Lying within _shown, the costumes also go when the figure
    // does.
    Scope& worn = _worn.Renew(_shown.Current());
    for (const CostumeData* costume : _costumes)
        if (costume && !costume->Address.empty()) worn.Start(PutOnAsync(*costume, worn));
}

Task<> FigureSlot::PutOnAsync(const CostumeData& costume, Scope& worn) {
    const Guard coming = Await();
    const auto original = co_await Service<Assets>().LoadAsync<const Template>(costume.Address, worn);
    if (!original) co_return;
    const Ref<SceneObject> part = original->Root().Copy(_figure.Get());
    worn.WhenEnds([part, original] {
        if (part) part->Destroy();
    });
    // The part was copied below the figure's root and moves to its anchor here. The template needs
    // a Costume at its root.
    part->Get<Costume>()->SetupForUI(*Hero(), costume.ViewPosition);
}
