/*
 * Collects what was earned by attendance, achievements, the collection and the tutorial. The
 * replies pair WithRewards with the part that holds the progress, so a reward and the mark that it
 * was taken arrive together; choosing the attendance of 5 is the exception, as it pays nothing
 * out.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_Attendance28Get
    : Reply<ePacketType::Attendance28Get, WithPID, WithCards, WithAttendance28, WithRewards> {};
/* Empty on purpose of its use: no day is sent, so the caller cannot pick one. The new state comes
   back in WithAttendance28. */
struct CS_Attendance28Get : Request<"Attendance/Attendance28Get", SC_Attendance28Get> {};

struct SC_Attendance7Get : Reply<ePacketType::Attendance7Get, WithPID, WithCards, WithAttendance7, WithRewards> {};
struct CS_Attendance7Get : Request<"Attendance/Attendance7Get", SC_Attendance7Get> {};

struct SC_Attendance5Select : Reply<ePacketType::Attendance5Select, WithPID, WithAttendance5> {};
/* The choice is sent here and not with CS_Attendance5Get, which has no fields, so the get relies
   on a choice made before it. */
struct CS_Attendance5Select : Request<"Attendance/Attendance5Select", SC_Attendance5Select> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_Attendance5Get : Reply<ePacketType::Attendance5Get, WithPID, WithItems, WithGems, WithCards,
                                 WithCostumes, WithAttendance5, WithRewards> {};
struct CS_Attendance5Get : Request<"Attendance/Attendance5Get", SC_Attendance5Get> {};

/* Has the same parts as SC_AchievementGet, so both replies bring the same kinds of records; the
   requests differ in sending a list of groups or a single one. */
struct SC_AchievementGetAll : Reply<ePacketType::AchievementGetAll, WithPID, WithAchievements, WithEquips,
                                    WithCards, WithCostumes, WithRewards> {};
struct CS_AchievementGetAll : Request<"Achievement/GetAll", SC_AchievementGetAll> {
    std::vector<int32_t> Groups;
    FIELDS(Groups)
};

struct SC_AchievementGet : Reply<ePacketType::AchievementGet, WithPID, WithAchievements, WithEquips, WithCards,
                                 WithCostumes, WithRewards> {};
struct CS_AchievementGet : Request<"Achievement/Get", SC_AchievementGet> {
    int32_t Group = 0;
    FIELDS(Group)
};

struct SC_CollectionGet : Reply<ePacketType::CollectionGet, WithPID, WithCollections, WithRewards> {};
struct CS_CollectionGet : Request<"Collection/Get", SC_CollectionGet> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};

struct SC_TutorialClear : Reply<ePacketType::TutorialClear, WithPID, WithTutorial, WithItems, WithEquips, WithGems,
                                WithCards, WithRewards> {};
struct CS_TutorialClear : Request<"Tutorial/Clear", SC_TutorialClear> {
    int32_t DataIndex = 0;
    FIELDS(DataIndex)
};
