#pragma once

#include "game/net/PacketTypes.h"
#include "server/Requests.h"
#include "server/TestSeason.h"

// One account, on a clock that the test sets.
struct TestAccount : testing::Test {
    Services Tables;
    int64_t Now = 0;
    Account Mine;

    void SetUp() override {
        LoadTestSeason(Tables);
        Mine = NewAccount(At(4, 12));
        ComeOn(4, 12);
    }
    // By the game's clock, in a March whose 4th is a Wednesday.
    static int64_t At(int day, int hour, int minute = 0) {
        return DateTime::Of(2026, 3, day, hour, minute).Milliseconds - 9 * OneHour;
    }
    void ComeOn(int day, int hour, int minute = 0) {
        Now = At(day, hour, minute);
        ASSERT_TRUE(May("Account/Get"));
    }
    bool May(const char* path, const char* body = "{}") {
        Change change(Mine, Now);
        return Carry(path, *Json::Parse(body), change).Error == eErrorCode::None;
    }
    void ClearLessons(int32_t last) {
        for (int32_t lesson = 1; lesson <= last; lesson++) Mine.StageInfos[lesson].ClearCount = 1;
    }
    int32_t Count(int32_t item) { return Change(Mine, Now).CountOf(item); }
};
