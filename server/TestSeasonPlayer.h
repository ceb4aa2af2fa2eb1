#pragma once

#include "engine/base/Text.h"
#include "game/core/CRandom.h"
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/TestServedSeason.h"

// A new account in the season that people play. It does everything by requests, and wins every battle.
struct TestSeasonPlayer : TestServedSeason {
    int64_t Now = DateTime::Of(2026, 6, 8).Milliseconds;  // a Monday morning, in the first seasons
    Account Mine;

    void SetUp() override {
        TestServedSeason::SetUp();
        CRandom.Seed(1);
        Mine = NewAccount(Now);
        Ask("Account/Get");
    }

    // The fields of the body, as for Format. False when the server refuses.
    bool Ask(const char* path, const std::string& fields = "", const auto&... values) {
        Change change(Mine, Now);
        return Carry(path, *Json::Parse("{" + Format(fields, values...) + "}"), change).Error == eErrorCode::None;
    }
    PlayerView Seen() const { return PlayerView(Mine, Now); }
    int32_t Count(int32_t item) { return Change(Mine, Now).CountOf(item); }
    void Give(int32_t item, int32_t count, int32_t value = 0) { Change(Mine, Now).Grant(item, count, value); }
    void Sleep() {
        Now += OneDay;
        Ask("Account/Get");
    }

    // One go at a mission. False when the server refuses, or no player could do it.
    bool WorkOn(const AchievementData& mission);
    // False when it leads nowhere, or asks for more goes than a player has patience for.
    bool WorkUntil(const AchievementData& mission, const std::function<bool()>& isDone, int patience = 300);
    bool TakeMissions();  // all that wait, of those that no event or pass hands out
    bool WinLesson(int32_t lesson);

    bool IsRich = false;  // never short of what growing costs

private:
    void TakeBreath();
    void FillPurse();
    bool RaiseHero(int32_t group);
    bool RaiseSkill(int32_t group);
    bool RaiseWeapon(int32_t ownOf);
    bool TakeCourse(bool isBattle, bool opens);
    bool BuyAtPointShop();
    int32_t NextLesson() const;
};
