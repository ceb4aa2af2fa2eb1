/*
 * Stores the spawn settings of a spawner only when it spawns, and words a stage mission for the
 * player. Reading and writing ask the same IsSpawning; if they differed, the following rows would
 * be read from the wrong place.
 */
#include "game/data/StageTables.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"

void EnemyRegenData::ReadTail(ByteReader& from) {
    // EnemyRegenType must have been read by now, as it decides whether a tail follows. Without one
    // no byte is taken and the defaults stay.
    if (IsSpawning()) ReadBytes<SpotRegenData>(*this, from);
}

void EnemyRegenData::WriteTail(ByteWriter& to) const {
    if (IsSpawning()) WriteBytes<SpotRegenData>(*this, to);
}

std::string StageMissionData::GetName(const ActorTable& actors, const ClassTable& classes) const {
    const auto text = [](const std::string& key) { return TextTable::Get(key); };
    // A missing row puts ERROR in the name's place; the rest of the sentence stays.
    const auto nameOf = [&](const auto* row) { return row ? text(row->Name) : "ERROR"; };
    // SquadLevel with Value1 5 looks up UI_Stage_Mission_SquadLevel and fills in 5.
    const std::string pattern = text("UI_Stage_Mission_" + EnumName(MissionType));
    switch (MissionType) {
    case eStageMissionType::None: return "ERROR";
    case eStageMissionType::JoinBattleHero: return Format(pattern, nameOf(actors.FirstOfGroup(Value1)));
    case eStageMissionType::JoinBattleHeroElementCount:
        return Format(pattern, text(GetTextKey(eActorElement(Value1))), Value2);
    case eStageMissionType::JoinBattleHeroWeaponTypeCount:
        return Format(pattern, text(GetTextKey(eWeaponType(Value1))), Value2);
    case eStageMissionType::JoinBattleHeroClassCount: return Format(pattern, nameOf(classes.Find(Value1)), Value2);
    // A number that the enum doesn't list gives ERROR.
    default: return EnumOf<eStageMissionType>().Find(int64_t(MissionType)) ? Format(pattern, Value1) : "ERROR";
    }
}
