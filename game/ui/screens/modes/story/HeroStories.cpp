/*
 * Turns a hero's story table and single progress number into ordered, linked nodes, and derives
 * the newest node, a percentage and the text of an unlock condition. These functions keep no
 * state, so their callers build the nodes anew when progress changes.
 */
#include "game/ui/screens/modes/story/HeroStories.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"

std::vector<StoryNode> StoryNodesOf(int32_t heroGroup, int32_t progress) {
    std::vector<StoryNode> nodes;
    // With a progress of 2, nodes 1 and 2 are cleared, node 3 is open because 2 < 2 fails, and
    // node 4 is locked.
    for (const CharacterStoryStageData* row : Service<CharacterStoryStageTable>().OfGroup(heroGroup))
        nodes.push_back(
            {.Data = row, .IsLock = progress < row->NodeIndex - 1, .IsGeted = progress >= row->NodeIndex});
    std::ranges::sort(nodes, {}, [](const StoryNode& node) { return node.Data->NodeIndex; });
    // Relies on the sort above, since each node is linked to its neighbour in the vector. The last
    // one keeps a null Next.
    for (size_t i = 1; i < nodes.size(); i++) nodes[i - 1].Next = nodes[i].Data;
    return nodes;
}

const StoryNode& NewestNode(const std::vector<StoryNode>& nodes) {
    // Searches from the end, so the first hit is the furthest open node. On an empty vector
    // front() would be undefined.
    const auto newest = std::ranges::find(nodes.rbegin(), nodes.rend(), false, &StoryNode::IsLock);
    return newest != nodes.rend() ? *newest : nodes.front();
}

int32_t StoryPercent(int32_t progress, int32_t lastNode) {
    // 1 of 8 is 12.5 and gives 12; 3 of 8 is 37.5 and gives 38. A last node of 0 gives 0 instead
    // of a division by zero.
    return lastNode > 0 ? int32_t(std::lrint(float(progress) / float(lastNode) * 100)) : 0;
}

std::string UnlockConditionText(const CharacterStoryStageData& node) {
    const int32_t value = node.UnlockConditionValue1;
    switch (node.UnlockConditionType) {
        using enum eCharacterStoryUnlockConditionType;
    case None: break;
    case CharacterLevel: return Format(TextTable::Get("UI_StoryMode_Unlock_Level"), value);
    case CharacterBattlePoint: return Format(TextTable::Get("UI_StoryMode_Unlock_Power"), value);
    case CharacterBattlePassLevel: return Format(TextTable::Get("UI_StoryMode_Unlock_Pass"), value);
    case IntensiveMajorLevel:
        return Format(TextTable::Get("UI_StoryMode_Unlock_Major"),
                      TextTable::Get(IntensiveMajorData::GetIntensiveMajorName(eWeaponType(value))),
                      node.UnlockConditionValue2);
    case ClearQuest:
        if (const TutorialData* quest = Service<TutorialTable>().Find(value))
            return Format(TextTable::Get("UI_StoryMode_Unlock_Quest"), TextTable::Get(quest->Name));
    }
    // Reached for None and for a quest that the table doesn't hold.
    return {};
}
