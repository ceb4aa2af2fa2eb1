/*
 * Gives the list on the same object a function that fills its cells with sample texts and icons,
 * and then its number of rows.
 */
#include "engine/ui/SampleRows.h"

#include "engine/base/Text.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

void SampleRows::WhenStarted() {
    auto* list = Get<RecycledList>();
    if (!list) return;
    list->Bind = [this](SceneObject& cell, int row) { Show(cell, row); };
    if (auto* carousel = Get<Carousel>())
        carousel->Pose = [](SceneObject& cell, float position) {
            // In the middle, at 0.5, a cell has its full size; at 0 it stands 300 to the left at
            // 0.7 of it.
            const float aside = (position - 0.5f) * 2, size = 1 - 0.3f * std::abs(aside);
            cell.Get<UIRect>()->At = {aside * 300, 0};
            cell.SetLocalScale({size, size, 1});
        };
    // Comes last, because SetRows fills the cells at once and does so only when Bind is there.
    list->SetRows(Count);
}

void SampleRows::Show(SceneObject& cell, int row) const {
    const auto text = [&](std::string_view name) {
        SceneObject* object = cell.Find(name);
        return object ? object->Get<UIText>() : nullptr;
    };
    // Names begin anew when they run out: with 3 of them, row 4 gets the second. An empty list
    // would mean a division by zero, hence the check.
    if (UIText* name = text("TextName"); name && !Names.empty()) name->Set(Names[size_t(row) % Names.size()]);
    if (UIText* number = text("TextNumber")) number->Set(GetCommaText(row + 1));
    SceneObject* icon = cell.Find("ImageIcon");
    if (icon && !Icons.empty()) icon->Get<UIImage>()->Sprite = Icons[size_t(row) % Icons.size()];
}
