/*
 * Holds the table of pages and the helpers that their code shares. The table's order is that of
 * turning and of the contents list, and each name also completes the address of the page's
 * template, so renaming an entry means renaming its template. Subscriptions and copies made
 * through the helpers are tied to the scope they are given, and thus go when the page is turned.
 */
#include "game/app/gallery/GalleryPages.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/app/gallery/BattlePage.h"
#include "game/app/gallery/CanvasPages.h"
#include "game/app/gallery/LookPages.h"
#include "game/app/gallery/MotionPages.h"
#include "game/app/gallery/PopupsPage.h"
#include "game/app/gallery/ServicesPage.h"
#include "game/app/gallery/WidgetPages.h"
#include "game/app/gallery/WorldPages.h"

std::span<const GalleryPage> GalleryPages() {
    // Static, because the span returned only points to the array and is used long after the call.
    static constexpr GalleryPage pages[] = {
        // The look.
        {"Kit", "The pieces that screens are made of"},
        {"Look", "Colours, text and spacing", &ShowLookAsync},
        {"Panels", "What is pressed and what holds things"},
        {"Icons", "Pictures that speak", &ShowIconsAsync},

        // On canvases.
        {"Text", "Four languages, tags and fallbacks", &ShowTextAsync},
        {"Layouts", "Pull the slider: all finds its place", &ShowLayoutsAsync},
        {"List", "A thousand rows on a few cells", &ShowListAsync},
        {"Carousel", "Snaps to a cell and goes round", &ShowCarouselAsync},
        {"Masks", "Only what lies inside is seen", &ShowMasksAsync},
        {"Effects", "What an image can do"},

        // In motion.
        {"Figures", "Parts that clips move", &ShowFiguresAsync},
        {"Particles", "Emitters, each a few numbers", &ShowParticlesAsync},
        {"Eases", "How a value goes from start to end", &ShowEasesAsync},
        {"Tweens", "Movements in a line of code", &ShowTweensAsync},

        // In the world.
        {"Bodies", "All want to stand in the middle", &ShowBodiesAsync},
        {"Cameras", "The rig, blur and vignette", &ShowCamerasAsync},
        {"Meshes", "Shapes, sprites and text in the world", &ShowMeshesAsync},
        {"Battle", "Any effect, palette and ground", &ShowBattleAsync},
        {"Units", "All who fight, running and attacking", &ShowUnitsAsync},

        // The game's widgets.
        {"Widgets", "Locks, counts, gauges and time", &ShowWidgetsAsync},
        {"Cells", "Things, heroes, rewards and missions", &ShowCellsAsync},
        {"Pass", "A full page, with the rows of a pass", &ShowPassAsync},
        {"Growth", "What has become better", &ShowGrowthAsync},
        {"Dragging", "Slots, stars and lines between them", &ShowDraggingAsync},
        {"Heroes", "Illustrations and figures", &ShowHeroesAsync},

        // The game's popups and screens.
        {"Popups", "What every screen can open", &ShowPopupsAsync},
        {"Screens", "Each family's, for a player who has all", &ShowScreensAsync},

        // What stands in for the world outside.
        {"Services", "Sign-in, store, ads and reminders", &ShowServicesAsync},
    };
    return pages;
}

void WhenPressed(const SceneObject& page, std::string_view button, std::function<void()> call, Scope& scope) {
    // A button that is missing makes PartOf throw, so a wrong name ends the page's task instead of
    // leaving a dead button.
    PartOf<Button>(page, button).WhenClicked.Subscribe(std::move(call), scope);
}

void WhenSwitched(const SceneObject& page, std::string_view button, std::function<void(bool)> call, Scope& scope) {
    // The state lives in the lambda, apart for each subscription, and is flipped before the call:
    // the first press passes true, the second false. It is not read from the page, so whatever is
    // switched should start out as off.
    WhenPressed(page, button, [call, on = false]() mutable { call(on = !on); }, scope);
}

// The condition never comes true; the wait ends only with the scope. Until then the locals of the
// waiting coroutine stay alive for the lambdas that refer to them.
Task<> UntilTurned(Scope& scope) { co_await Until([] { return false; }, scope); }

// The address is taken by value, as the coroutine may go on after the caller's string is gone. The
// parent comes by reference and has to last until the template is loaded.
Task<SceneObject*> CopyAsync(std::string address, SceneObject& under, Scope& scope) {
    const auto found = co_await Service<Assets>().LoadAsync<const Template>(address, scope);
    if (!found) throw AssetError("there is no template " + address);
    const Ref<SceneObject> copy = found->Root().Copy(&under);
    // The copy may have gone earlier, for instance along with its parent, so the Ref is asked
    // before destroying it.
    scope.WhenEnds([copy] {
        if (copy) copy->Destroy();
    });
    co_return copy.Get();
}

SceneObject& AddTile(const SceneObject& page, std::string_view pattern, std::string_view caption) {
    // The hidden tile stays untouched as the pattern for further copies. The new one gets no
    // scope: it lies beside its pattern and goes with the page. The pattern must contain a UIText
    // called "TextName".
    const SceneObject& hidden = PartOf<UIRect>(page, pattern).Object();
    SceneObject& tile = hidden.Copy(hidden.Parent());
    PartOf<UIText>(tile, "TextName").Set(caption);
    tile.SetActive(true);
    return tile;
}
