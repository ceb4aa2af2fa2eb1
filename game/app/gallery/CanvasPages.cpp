/*
 * Fills the gallery's canvas pages: typed text, layouts that follow a slider, long lists, a
 * carousel and a masked figure. List and carousel share ShowClub, which fills a cell from a small
 * constant table. The functions set up their subscriptions and return; what they set up goes on
 * until the page's scope ends, so the lambdas hold on to parts of the page and not to locals of
 * the coroutine.
 */
#include "game/app/gallery/CanvasPages.h"

#include "engine/base/Text.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

namespace {

struct Club {
    std::string_view Name, Icon;
};
constexpr Club clubs[] = {{"Bat Care", "IconRanking"},   {"Bell Tower", "IconAttendance"},
                          {"Embers", "IconGift"},        {"Night Garden", "IconEvent"},
                          {"Broom Racing", "IconQuest"}, {"Library", "IconStory"}};

// As much of it as the cell has places for.
void ShowClub(SceneObject& cell, int row) {
    // Rows beyond the table start it again: row 7 of the six clubs is 7 % 6 = 1, "Bell Tower".
    const Club& club = clubs[size_t(row) % std::size(clubs)];
    PartOf<UIImage>(cell, "ImageIcon").ShowIcon("UI", club.Icon);
    // PartOf throws when a part is missing, hence the question first. The icon is not asked for,
    // so every cell must have one.
    if (cell.Find("TextName")) PartOf<UIText>(cell, "TextName").Set(club.Name);
    if (cell.Find("TextNumber")) PartOf<UIText>(cell, "TextNumber").Set(GetCommaText(row + 1));
}

}  // namespace

Task<> ShowTextAsync(SceneObject& page, Scope& scope) {
    auto& speech = PartOf<UIText>(page, "TextSpeech");
    const auto speak = [&speech](int) {
        speech.Type("You look sad. That's a <color=Ember>two-cookie</color> face. Pebble thinks so, too.", 40);
    };
    Every(4, Clock::Real, speak, scope, FirstTick::AtOnce);
    co_return;
}

Task<> ShowLayoutsAsync(SceneObject& page, Scope& scope) {
    auto& samples = PartOf<UIRect>(page, "Samples");
    PartOf<Slider>(page, "SliderWidth")
        .WhenMoved.Subscribe([&samples](float width) { samples.Size.X = width; }, scope);
    // Each object has a switch of its own on the same button. Both begin alike, so they vanish and
    // return together; the first press hides them.
    for (const char* name : {"Hidden1", "Hidden2"})
        WhenSwitched(page, "ButtonHide", [hidden = page.Find(name)](bool on) { hidden->SetActive(!on); }, scope);
    co_return;
}

Task<> ShowListAsync(SceneObject& page, Scope& scope) {
    constexpr int rows = 1000;
    // Both lists listen to the same three buttons and so move at the same time.
    for (const char* name : {"List", "Grid"}) {
        auto& list = PartOf<ScrollList>(page, name);
        list.Bind = &ShowClub;
        list.SetRows(rows);
        WhenPressed(page, "ButtonFirst", [&list] { list.JumpTo(0); }, scope);
        // Rows count from 0, so 499 is the one that ShowClub numbers 500.
        WhenPressed(
            page, "ButtonMiddle", [&list] { list.ScrollTo(499, 1, eEase::InOutCubic, eEdge::Middle); }, scope);
        WhenPressed(page, "ButtonLast", [&list] { list.JumpTo(rows - 1); }, scope);
    }
    co_return;
}

Task<> ShowCarouselAsync(SceneObject& page, Scope& scope) {
    auto& carousel = PartOf<Carousel>(page, "Clubs");
    auto& chosen = PartOf<UIText>(page, "TextChosen");
    carousel.Bind = &ShowClub;
    carousel.Show(int(std::size(clubs)));
    carousel.Selected.Subscribe(
        [&chosen](int row) { chosen.Set(Format("{0} of {1}", row + 1, std::size(clubs))); }, scope);
    // The remainder leads from the last club to the first: (5 + 1) % 6 = 0.
    WhenPressed(
        page, "ButtonOn", [&carousel] { carousel.SelectCell((carousel.Selected + 1) % carousel.Rows(), 0.4f); },
        scope);
    co_return;
}

Task<> ShowMasksAsync(SceneObject& page, Scope& scope) {
    SceneObject& figure = *co_await CopyAsync("UIHero_Davudu", *page.Find("Figure"), scope);
    // Multiplies the template's own scale, so a figure that is mirrored or stretched stays so.
    figure.SetLocalScale(figure.LocalScale() * 0.6f);
}
