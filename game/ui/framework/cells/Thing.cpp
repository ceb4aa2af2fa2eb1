/*
 * Reduces items, rewards and records of the player to one table row, then finds the picture and
 * the frame by the type of that row. A reward is tried against the known record classes, and an
 * item may hand over the row of what it stands for. Icons and frames depend on the row alone, so
 * callers need not know where a thing came from.
 */
#include "game/ui/framework/cells/Thing.h"

#include "engine/ui/UIImage.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"

// Item stays the item's own row even where Row is replaced below by what the item stands for.
Thing::Thing(const ItemInfo& item) : Item(item.Data) {
    if (item.Data) Row = item.Data;
    std::visit(
        [this]<class T>(const T& extra) {
            if constexpr (std::is_same_v<T, std::shared_ptr<IRewardInfo>>) {
                // The inner reward is unwrapped by the other constructor, which may come back here
                // for an item within an item. Its Item is dropped, so the outer one stays.
                if (extra) Row = Thing(*extra).Row;
            } else if constexpr (std::is_pointer_v<T>) {
                // A null pointer stored here would count as a row: IsNothing would be false and Of
                // would read through it.
                if (extra) Row = extra;
            }
        },
        item.ExtraData);
}

namespace {

// For records that the player owns: each knows its row.
template <class Record>
void TakeRow(Thing& thing, const IRewardInfo& reward) {
    // Gives null for a record of another class, so the calls that don't match leave the thing as
    // it is.
    const auto* record = dynamic_cast<const Record*>(&reward);
    if (record && record->Data) thing.Row = record->Data;
}

}  // namespace

Thing::Thing(const IRewardInfo& reward) {
    // Comes first because it replaces the whole thing, Item included.
    if (const auto* item = dynamic_cast<const ItemInfo*>(&reward)) *this = Thing(*item);
    TakeRow<EquipInfo>(*this, reward);
    TakeRow<GemInfo>(*this, reward);
    TakeRow<CardInfo>(*this, reward);
    TakeRow<CostumeInfo>(*this, reward);
    TakeRow<CharacterInfo>(*this, reward);
}

namespace {

Icon Of(std::monostate) { return {}; }
Icon Of(const ItemData* row) { return {"ItemIconAtlas", row->IconSprite}; }
Icon Of(const EquipData* row) { return {"EquipIconAtlas", row->IconSprite}; }
Icon Of(const GemData* row) { return {"GemIconAtlas", row->IconSprite}; }
Icon Of(const CardData* row) { return {"Card_Atlas", row->IconSprite}; }
Icon Of(const ActorData* row) { return {"ActorPortraitAtlas", row->Portrait}; }
Icon Of(const ActorPortraitData* row) { return {"ActorPortraitAtlas", row->IconSprite}; }
// A skin has no picture of its own and borrows that of its portrait row, if it has one.
Icon Of(const ActorSkinData* row) { return row->PortraitData ? Of(row->PortraitData) : Icon{}; }
Icon Of(const DormitoryItemData* row) { return {"DormitoryItemIconAtlas", row->IconSprite}; }
Icon Of(const CostumeData* row) { return {"CostumeIconAtlas", row->IconSprite}; }
Icon Of(const TeacherData* row) { return {"TeacherPortraitAtlas", row->Portrait}; }
Icon Of(const SkillOfKind& skill) { return {"SkillIconAtlas", skill.Data->IconSprite}; }

}  // namespace

Icon IconOf(const Thing& thing) {
    return std::visit([](const auto& row) { return Of(row); }, thing.Row);
}

void ShowIconOf(const Thing& thing, UIImage& image) {
    const Icon icon = IconOf(thing);
    image.ShowIcon(icon.Atlas, icon.Sprite);
}

int FrameOf(const Thing& thing) {
    // Grade 2 gives frame 3; grade 4 and those above it share frame 5.
    if (const auto* equip = thing.As<EquipData>()) return std::min(int(equip->Grade) + 1, 5);
    // Costumes take every other frame: grade 1 gives 1, grade 2 gives 3, grade 3 gives 5. Grade 0
    // would give -1 and is raised to 1.
    if (const auto* costume = thing.As<CostumeData>()) return std::max(int(costume->Grade) * 2 - 1, 1);
    return 1;
}
