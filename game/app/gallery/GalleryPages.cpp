#include "game/app/gallery/GalleryPages.h"

#include "engine/ui/Button.h"
#include "game/app/gallery/CanvasPages.h"
#include "game/app/gallery/PopupsPage.h"
#include "game/app/gallery/ServicesPage.h"

std::span<const GalleryPage> GalleryPages() {
    static constexpr GalleryPage pages[] = {
        // The look.
        {"Kit", "The pieces that screens are made of"},

        // On canvases.
        {"Text", "Four languages, tags and fallbacks"},
        {"List", "A thousand rows on a dozen cells", &ShowListAsync},
        {"Carousel", "Snaps to a cell and goes round", &ShowCarouselAsync},

        // The game's widgets.

        // The game's popups.
        {"Popups", "What every screen can open", &ShowPopupsAsync},

        // What stands in for the world outside.
        {"Services", "Sign-in, store, ads and reminders", &ShowServicesAsync},
    };
    return pages;
}

void WhenPressed(const SceneObject& page, std::string_view button, std::function<void()> call, Scope& scope) {
    PartOf<Button>(page, button).WhenClicked.Subscribe(std::move(call), scope);
}
