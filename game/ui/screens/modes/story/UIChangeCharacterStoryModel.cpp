/*
 * Builds the list of heroes whose story can be chosen and stores the choice. WhenOpenView makes
 * one row for each level 1 actor, and RowOf works out ownership, progress and the text that
 * explains them. Tapping shows a row's text and selects it if it is enabled, but only confirming
 * changes the hero whose story is current.
 */
#include "game/ui/screens/modes/story/UIChangeCharacterStoryModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/modes/story/HeroStories.h"

void UIChangeCharacterStoryModel::WhenOpenView(Showing& it) {
    std::vector<CellInfo> rows;
    // The classes form the outer loop so that the rows come out grouped in the order of the class
    // table.
    for (const ClassData& heroClass : Service<ClassTable>())
        for (const ActorData& actor : Service<ActorTable>())
            if (actor.ClassIndex == heroClass.Index && actor.Level == 1) rows.push_back(RowOf(actor));
    it.CellInfos = std::move(rows);
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) {
        // Set before the check, so tapping a disabled hero explains why she can't be chosen while
        // the former selection stays.
        it.Progress = row.Progress;
        if (row.IsEnable) it.CellInfos.Select(row);
    };
    if (const CellInfo* chosen = it.CellInfos.Selected()) it.Progress = chosen->Progress;
}

UIChangeCharacterStoryModel::CellInfo UIChangeCharacterStoryModel::RowOf(const ActorData& actor) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(actor.Group);
    // A progress of 0 will do, as only the number of nodes and the last index are used, not their
    // lock flags.
    const std::vector<StoryNode> nodes = StoryNodesOf(actor.Group, 0);
    const bool isEnable = hero && !nodes.empty();
    // The nodes are sorted, so the last has the highest index: a story at 4 of 10 gives 40.
    // isEnable keeps back() away from an empty vector.
    const int32_t percent = isEnable ? StoryPercent(hero->Story, nodes.back().Data->NodeIndex) : 0;
    // A missing story is reported ahead of a missing hero.
    const char* progress = nodes.empty() ? "UI_StoryMode_Change_NoStory"  // nobody should recruit her for one
                           : hero        ? "UI_StoryMode_CharacterStory_Process"
                                         : "UI_StoryMode_Change_NotOwned";
    return {.Data = &actor,
            .SubIllustName = hero ? hero->GetSubIllustName() : actor.GetSubIllustName(),
            .Progress = Format(TextTable::Get(progress), TextTable::Get(actor.Name), percent),
            .IsEnable = isEnable,
            .IsComplete = percent > 99,
            .IsSelect = actor.Group == _player.Heroes->GetCurrentCharacterStoryGroup()};
}

void UIChangeCharacterStoryModel::On(Showing& it, eEventType event) {
    const CellInfo* chosen = it.CellInfos.Selected();
    if (event != eEventType::Button_Confirm || !chosen) return;
    _player.Heroes->SetCurrentCharacterStoryGroup(chosen->Data->Group);
    it.Close();
}
