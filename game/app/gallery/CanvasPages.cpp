#include "game/app/gallery/CanvasPages.h"

#include "engine/base/Text.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

namespace {

struct Club {
    std::string_view Name, Icon;
};
constexpr Club clubs[] = {{"Bat Care", "IconRanking"},   {"Bell Tower", "IconAttendance"},
                          {"Embers", "IconGift"},        {"Night Garden", "IconEvent"},
                          {"Broom Racing", "IconQuest"}, {"Library", "IconPass"}};

void ShowClub(SceneObject& cell, int row) {
    const Club& club = clubs[size_t(row) % std::size(clubs)];
    PartOf<UIText>(cell, "TextName").Set(club.Name);
    PartOf<UIImage>(cell, "ImageIcon").ShowIcon("UI", club.Icon);
}

}  // namespace

Task<> ShowListAsync(SceneObject& page, Scope&) {
    auto& list = PartOf<ScrollList>(page, "List");
    list.Bind = [](SceneObject& cell, int row) {
        ShowClub(cell, row);
        PartOf<UIText>(cell, "TextNumber").Set(GetCommaText(row + 1));
    };
    list.SetRows(1000);
    co_return;
}

Task<> ShowCarouselAsync(SceneObject& page, Scope&) {
    auto& carousel = PartOf<Carousel>(page, "Clubs");
    carousel.Bind = &ShowClub;
    carousel.Pose = [](SceneObject& cell, float position) {
        const float aside = (position - 0.5f) * 2, size = 1 - 0.3f * std::abs(aside);
        cell.Get<UIRect>()->At = {aside * 300, 0};
        cell.SetLocalScale({size, size, 1});
    };
    carousel.SetRows(int(std::size(clubs)));
    co_return;
}
