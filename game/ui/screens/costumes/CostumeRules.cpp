/*
 * Answers questions about costumes from the static tables and from what the player owns, and
 * changes neither. The rows returned are pointers into the costume table, so they are good only
 * while that table stands. The merge screen takes its materials and previews from here, and the
 * grade-up screen finds its next row through CostumeOf.
 */
#include "game/ui/screens/costumes/CostumeRules.h"

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/EffectTable.h"
#include "game/data/ExplainGetter.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"

const CostumeData* CostumeOf(int32_t group, eCostumeGrade grade) {
    for (const CostumeData* row : Service<CostumeTable>().OfGroup(group))
        if (row->Grade == grade) return row;
    // Callers count on null here: it is how grade-up learns that a line has ended.
    return nullptr;
}

CostumeRows ObtainableCostumes(eCostumePos position, eCostumeGrade grade) {
    CostumeRows rows;
    for (const CostumeData& row : Service<CostumeTable>())
        if (row.Position == position && row.Grade == grade && row.Chance > 0) rows.push_back(&row);
    return rows;
}

std::string OptionText(const CostumeInfo& costume) {
    const EffectData* effect = Service<EffectTable>().Find(costume.Option);
    return effect ? Service<ExplainGetter>().Get(*effect) : "";
}

bool IsSetActive(const PlayerDataManager& player, const CharacterInfo& hero, const CostumeData& costume) {
    if (costume.Position == eCostumePos::None) return false;
    // The partner sits in the other place: Cos1 holds the head and Cos2 the back, so a Back
    // costume is checked against Cos1.
    const auto partner =
        player.Items->GetCostumeInfo(costume.Position == eCostumePos::Back ? hero.Cos1 : hero.Cos2);
    const CostumeSetData* set = PlayerItems::GetCostumeSetData(costume);
    // The costume must have a set of its own, or two costumes without one would compare equal as
    // null.
    return set && partner && set == PlayerItems::GetCostumeSetData(costume, *partner->Data);
}

std::vector<OwnedCostume> MergeMaterials(const PlayerDataManager& player, const CostumeInfo& base) {
    std::vector<OwnedCostume> materials;
    for (const auto& [uniqueIndex, other] : player.Items->GetAllCostumeInfos()) {
        const bool isAlike =
            other->Data->Position == base.Data->Position && other->Data->Grade == base.Data->Grade;
        if (isAlike && uniqueIndex != base.UniqueIndex && !player.Heroes->WearerOf(*other))
            materials.push_back(other);
    }
    return materials;
}

CostumeRows MergePreviews(const CostumeData& base) {
    CostumeRows rows;
    // Counting works because the grades are consecutive and end with Epic. A Rare base gives two
    // rounds, so at most four rows.
    for (auto grade = int32_t(base.Grade); grade <= int32_t(eCostumeGrade::Epic); grade++)
        for (const CostumeData* row :
             CRandom.GetRandom(ObtainableCostumes(base.Position, eCostumeGrade(grade)), 2))
            rows.push_back(row);
    // Shuffled so that the rows don't stand in rising order of grade.
    return CRandom.Shuffle(rows);
}
