#include "game/data/StageTables.h"

void EnemyRegenData::ReadTail(ByteReader& from) {
    if (IsSpawning()) ReadBytes<SpotRegenData>(*this, from);
}

void EnemyRegenData::WriteTail(ByteWriter& to) const {
    if (IsSpawning()) WriteBytes<SpotRegenData>(*this, to);
}

std::string TutorialData::WhenColumnsRead() const {
    return SaveIndex > LastSaveIndex ? "SaveIndex is above " + std::to_string(LastSaveIndex) : "";
}
