/*
 * Lets a table cell hold an item in the short form index:count:value1:value2, next to the form
 * that records have in general.
 */
#include "engine/base/Text.h"
#include "game/data/ItemInfo.h"

namespace {

class ItemField final : public RecordField {
public:
    ItemField() : RecordField(&ClassOf<ItemInfo>) {}

    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override {
        // A brace marks the general form, which may contain colons itself, so it goes to the base
        // class.
        if (!cell.contains(':') || cell.contains('{')) return RecordField::ReadCell(field, cell, reader);
        auto& item = *static_cast<ItemInfo*>(field);
        const auto pieces = SplitText(cell, ":");
        const auto index = ParseNumber<int32_t>(pieces[0]), count = ParseNumber<int32_t>(pieces[1]);
        // Values left out become a default Decimal: "5:10" sets only index and count.
        const auto value1 = pieces.size() > 2 ? Decimal::Parse(pieces[2]) : Decimal();
        const auto value2 = pieces.size() > 3 ? Decimal::Parse(pieces[3]) : Decimal();
        // Everything is checked before the first assignment, so a faulty cell leaves the item
        // unchanged.
        if (!index || !count || !value1 || !value2 || pieces.size() > 4)
            return reader.Fault("'" + std::string(cell) + "' is no item (index:count:value1:value2)");
        item.DataIndex = *index;
        item.Count = *count;
        item.Value1 = *value1;
        item.Value2 = *value2;
    }
};

}  // namespace

const FieldType& TypeOfField<ItemInfo>::Get() {
    static const ItemField type;
    return type;
}
