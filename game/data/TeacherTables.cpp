/*
 * Picks one of a teacher's three portraits by number; a number without an entry gives an empty
 * text.
 */
#include "game/data/TeacherTables.h"

#include "game/data/base/EntryOf.h"

std::string TeacherData::GetPortrait(int which) const {
    const std::string* const portraits[] = {&Portrait, &PortraitEnd, &PortraitFail};
    const auto* portrait = EntryOf(portraits, which);
    return portrait ? *portrait : "";
}
