#pragma once

#include <string>

#include "game/data/ActorTypes.h"

class PlayerDataManager;
struct IntensiveMajorData;
struct TeacherData;

// The rules that the screens of the intensive major share. The server decides what a study and a research bring.

// How far a study has come.
struct StudyTime {
    std::string Text;
    float Rate = 0;  // of the teacher's hours
    bool IsCanGetReward = false;
    using EqualByValue = void;  // told once a second, though looked at in each frame
    bool operator==(const StudyTime&) const = default;
};
StudyTime StudyTimeOf(int64_t milliseconds, int32_t maxHours);
// Of the player's own. Without its teacher's row it is full at once.
StudyTime StudyTimeOf(const PlayerDataManager& player);

std::string MaxTimeText(const TeacherData& teacher);
std::string RewardRateText(const TeacherData& teacher);

// The next research, with so much material: as many tries as it pays for, and one at least.
struct Research {
    explicit Research(int32_t held);
    int32_t Tries, Cost;
    bool IsAffordable;
};

// What a slot does at a level; after a gain, what it did before and does now.
std::string ExplainSlot(const IntensiveMajorData& slot, int32_t level, int32_t gain = 0);
