#pragma once

#include <functional>

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"
#include "game/net/PacketTypes.h"
#include "server/Account.h"

enum class eAchievementMissionType : int32_t;
enum class eCostumeGrade : int32_t;
struct CostumeData;
struct TutorialData;

// Ends a request that may not be done. Nothing that it had done until then stays.
struct Refused {
    eErrorCode Code = eErrorCode::None;  // none: the general one of the request
};

// What one request does to an account, in the words that requests share. Whoever uses it doesn't have to report
// anything: the reply is made from what is different afterwards.
class Change {
public:
    Change(::Account& account, int64_t now) : Account(account), Now(now) {}

    ::Account& Account;
    const int64_t Now;                        // milliseconds since 1970
    std::vector<ItemServerFullInfo> Rewards;  // in the order to show
    bool IsDeveloper = false;
    bool IsOvertaken = false;  // others were carried out since the game has sent it
    bool DeletesAccount = false;

    using Squad = std::map<int32_t, OlympiadDeckCharacterServerInfo>;  // by slot
    struct Score {
        int32_t Board = 0;  // the stage
        uint32_t Value = 0;
        Squad MadeBy = {};
    };
    std::vector<Score> Scores;  // for the rankings, when the request succeeds
    using Ranked = LeaderboardOlympiadServerInfo;
    std::function<std::vector<Ranked>(int32_t board)> Leaderboard;  // of the players, the best first
    std::function<std::optional<Ranked>(int32_t board)> OwnEntry;   // also from below its last place

    static void Require(bool allowed, eErrorCode code = eErrorCode::None) {
        if (!allowed) throw Refused{code};
    }
    // The row, which has to exist.
    template <class Row>
    static const Row& Need(const Row* row) {
        Require(row);
        return *row;
    }

    // What has days on which it runs, as rows write them. Without them it always does.
    bool IsRunning(std::string_view startDay, std::string_view endDay) const;

    // What the account has to own.
    EquipServerInfo& Equip(uint32_t uniqueIndex);
    GemServerInfo& Gem(int32_t dataIndex);
    CardServerInfo& Card(int32_t group);
    CostumeServerInfo& Costume(uint32_t uniqueIndex);
    CharacterServerInfo& Character(int32_t group);

    int32_t CountOf(int32_t item) const;
    // Takes it, or refuses the request when there is too little.
    void Spend(int32_t item, int64_t count);
    void Spend(const ItemInfo& price, int32_t times = 1);
    // Gives it and adds it to the rewards, as whatever its kind becomes in an account.
    void Grant(const ItemInfo& reward, int32_t times = 1);
    void Grant(int32_t item, int32_t count, const Decimal& value1 = {});
    void Grant(const std::vector<ItemInfo>& rewards) {
        for (const ItemInfo& reward : rewards) Grant(reward);
    }

    // The message is plain words, or "M:1" to "M:4" for a usual one that the game writes in the player's language.
    void SendMail(std::string message, int64_t lasts, std::vector<ItemServerFullInfo> gifts);

    // By their chances, among those that fit; nothing when none does.
    static const CostumeData* DrawCostume(const std::function<bool(const CostumeData&)>& fits);
    // The effect row of a random option, another one than `present` where there is any.
    static int32_t DrawCostumeOption(eCostumeGrade grade, int32_t present = 0);

    // Marks it, without its reward. False when it was cleared before.
    bool ClearTutorial(const TutorialData& row);
    // Counts an action for the missions of the day, the week, the account and the running events.
    void Count(eAchievementMissionType mission, int64_t amount = 1);
    // Stamina that has come back since the last request.
    void RecoverStamina();
    // The next midnight of the game's clock, in the time of the server.
    int64_t NextDay() const;

private:
    void GrantActor(ItemServerFullInfo& reward);
    void GrantCard(ItemServerFullInfo& reward);
    void GrantEquip(int32_t dataIndex);
    void GrantGem(ItemServerFullInfo& reward);
    void GrantCostume(const CostumeData* row);
};

// What a player starts with.
Account NewAccount(int64_t now);
