/*
 * Brings up the gallery in a fixed order: engine, frame, game content, then buttons, contents list
 * and first page. From then on each change of page goes through Turn, which ends the scope of the
 * page before and starts ShowAsync in a new one. Frame and buttons belong to _life, while whatever
 * a page creates belongs to its own scope.
 */
#include "game/app/gallery/Gallery.h"

#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "engine/world/Camera.h"
#include "game/app/Engine.h"
#include "game/app/gallery/GalleryPages.h"
#include "game/core/AssetPool.h"
#include "game/core/GameContent.h"
#include "game/core/OptionController.h"
#include "game/data/TableExtension.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/UIController.h"

Task<> PrepareGameAsync(Scope& scope) {
    co_await DownloadContentAsync(Service<Assets>(), scope);
    const auto faults = co_await LoadTableAsync(Service<Assets>(), scope);
    // Faulty tables stop everything here, before data is built from them; only the first fault is
    // told.
    if (!faults.empty()) throw std::runtime_error(faults.front());
    BuildTableDatas();
    co_await Service<OptionController>().SetLanguageFontAsync(CurrentLanguage, scope);
    co_await OpenOverlaysAsync({"UITransitionView", "UIIndecatorView", "UIBlackBoardView", "UIAlarmView"},
                               Service<AssetPool>(), scope);
    SoundButtons(scope);
}

Gallery::Gallery() { _life.Start(OpenAsync()); }

Task<> Gallery::OpenAsync() {
    co_await Service<Engine>().PrepareAsync(_life);
    Camera::Find(eCameraLayers::UI)->Background = *FindColor("Paper");  // while a page is on its way
    // The frame comes before the content, so that there is a text to write on if the download or
    // the tables fail.
    _frame = co_await CopyAsync("Gallery", Stage::Current().Scene(), _life);
    try {
        co_await PrepareGameAsync(_life);
    } catch (const std::runtime_error& error) {
        PartOf<UIText>(*_frame, "TextAbout").Set(Format("The content did not come: {0}", error.what()));
        // Thrown on so that the task still fails and no buttons or pages follow.
        throw;
    }
    const size_t count = GalleryPages().size();
    SceneObject& contents = *_frame->Find("Contents");
    // Adding count first keeps the unsigned sum from falling below zero: with 28 pages, page 0
    // leads to (0 + 28 - 1) % 28 = 27.
    WhenPressed(*_frame, "ButtonPrevious", [this, count] { Turn((_page + count - 1) % count); }, _life);
    WhenPressed(*_frame, "ButtonNext", [this, count] { Turn((_page + 1) % count); }, _life);
    WhenPressed(*_frame, "ButtonContents", [&contents] { contents.SetActive(!contents.ActiveSelf()); }, _life);
    ListPages();
    Turn(0);
}

// Each entry is named as its page, so that tours find it.
void Gallery::ListPages() {
    const SceneObject& model = *_frame->Find("Entry");
    for (size_t page = 0; page < GalleryPages().size(); page++) {
        SceneObject& entry = model.Copy(model.Parent());
        entry.SetName(Format("Page{0}", GalleryPages()[page].Name));
        entry.GetBelow<UIText>()->Set(GalleryPages()[page].Name);
        // Takes page by value, since the loop's variable is gone by the time of the click.
        entry.Get<Button>()->WhenClicked.Subscribe([this, page] { Turn(page); }, _life);
        entry.SetActive(true);
    }
}

void Gallery::Turn(size_t page) {
    _page = page;
    // Ends the former page first, even one still loading, so that its late parts do not land in
    // the new one.
    Scope& scope = _shown.Renew();
    Service<UIController>().CloseAll();
    _frame->Find("Contents")->SetActive(false);
    scope.Start(ShowAsync(page, scope));
}

Task<> Gallery::ShowAsync(size_t number, Scope& scope) {
    const GalleryPage& page = GalleryPages()[number];
    // Title and description are set before the wait for the template, so they name the new page
    // while it loads.
    PartOf<UIText>(*_frame, "TextPage")
        .Set(Format("{0} <size=20>{1} of {2}</size>", page.Name, number + 1, GalleryPages().size()));
    PartOf<UIText>(*_frame, "TextAbout").Set(page.About);
    SceneObject& shown = *co_await CopyAsync(Format("Gallery{0}", page.Name), *_frame->Find("Page"), scope);
    if (page.ShowAsync) co_await page.ShowAsync(shown, scope);
}
