#pragma once

#include <string>
#include <vector>

struct CharacterStoryStageData;

// A hero's progress is one number: the highest node that is cleared.

struct StoryNode {
    const CharacterStoryStageData* Data = nullptr;
    const CharacterStoryStageData* Next = nullptr;
    bool IsLock = false;  // by the order: the one before isn't cleared
    bool IsGeted = false;
    bool IsSelect = false;
};

// In the order in which they are played.
std::vector<StoryNode> StoryNodesOf(int32_t heroGroup, int32_t progress);
// The last one that isn't locked, or else the first. There must be one.
const StoryNode& NewestNode(const std::vector<StoryNode>& nodes);

// Halves go to the even neighbour.
int32_t StoryPercent(int32_t progress, int32_t lastNode);

// What the node asks of the hero; empty where it asks nothing.
std::string UnlockConditionText(const CharacterStoryStageData& node);
