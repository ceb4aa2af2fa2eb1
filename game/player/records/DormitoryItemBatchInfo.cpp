/*
 * Packs a dormitory item into one number and unpacks it again. Encode does all the packing, and
 * the constructor uses it to check what it has just unpacked, so Data is set only for numbers that
 * survive the round trip.
 */
#include "game/player/records/DormitoryItemBatchInfo.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/data/DormitoryTables.h"

namespace {

constexpr int32_t Middle = 500, Last = 999, RowUnit = 1'000'000;

int32_t Encode(int32_t row, Vec2 position) {
    if (row < 0 || row > Last) return 0;  // it would come back as another row
    // Moves -500 to 499 onto 0 to 999; places further out are clamped, or they would spill into
    // the neighbouring digits.
    const auto digits = [](float place) {
        return std::clamp(ToWhole(RoundEven(double(place + float(Middle)))), 0, Last);
    };
    return row * RowUnit + digits(position.X) * (Last + 1) + digits(position.Y);
}

}  // namespace

// 12500000 gives row 12, x 500 - 500 = 0 and y 0 - 500 = -500. 1012500000 also unpacks to row 12
// but packs back to 12500000, so its Data stays null.
DormitoryItemBatchInfo::DormitoryItemBatchInfo(int32_t serverData)
    : DataIndex(serverData / RowUnit % (Last + 1)),
      AnchoredPosition{float(serverData / (Last + 1) % (Last + 1) - Middle),
                       float(serverData % (Last + 1) - Middle)} {
    // What has more digits than a layout knows must not be taken for another row.
    if (GetServerData() == serverData) Data = Service<DormitoryItemTable>().Find(DataIndex);
}

int32_t DormitoryItemBatchInfo::GetServerData() const { return Encode(DataIndex, AnchoredPosition); }

int32_t DormitoryItemBatchInfo::ToServerData(const DormitoryItemData* row) {
    const auto type = row ? row->DormitoryItemType : eDormitoryItemType::None;
    // These kinds are stored at the lowest corner, which makes both places 0: row 7 becomes
    // 7000000.
    const bool placeless = type == eDormitoryItemType::Bottom || type == eDormitoryItemType::Wall ||
                           type == eDormitoryItemType::Actor;
    return placeless ? Encode(row->Index, {-Middle, -Middle}) : 0;
}

int32_t DormitoryItemBatchInfo::ToServerData(const DormitoryItemData* row, Vec2 position) {
    return row && row->DormitoryItemType == eDormitoryItemType::Item ? Encode(row->Index, position) : 0;
}
