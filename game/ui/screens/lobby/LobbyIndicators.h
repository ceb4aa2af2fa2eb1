#pragma once

#include <cstdint>
#include <optional>
#include <string>

class ContentLocks;
class Marks;
class Notices;
class PlayerDataManager;
class ShopHelper;
struct AchievementData;

// What is open, new or waiting in the lobby at one moment.
struct LobbyStatus {
    bool HasAttendance28 = false, HasAttendance7 = false, IsLockAttendance7 = false;

    bool IsEnableEventDavudu = false, IsEnableEventVavi = false, IsEnableEventZozovu = false,
         IsEnableEventSevenMission = false, IsEnableEventFarmingBonus = false, IsEnableEventRoullet = false,
         IsEnableEventGachaBoard = false, IsEnableEventMarble = false, IsEnableEventSkin = false;
    bool HasEvents() const;

    bool IsEnableStoryStagePass = false;
    std::string BattlePassSeasonName;              // empty between the seasons
    std::optional<int64_t> SpecialPackageSeconds;  // until the first of them ends
    bool IsActiveStudentIDPackage = false, IsEnableFirstPurchase = false, IsEnableRollingOffer = false;

    // The newcomer's next step.
    struct QuestCellInfo {
        std::string TextIndex, Name;
        const AchievementData* Mission = nullptr;  // none before the first day
        bool IsGetable = false;
    };
    std::optional<QuestCellInfo> QuestInfo;

    bool IsRedDotAttendance28 = false, IsRedDotAttendance7 = false, IsRedDotPointShop = false,
         IsRedDotIntensiveMajor = false, IsRedDotDormitory = false, IsRedDotFacilities = false,
         IsRedDotRudevavev = false, IsRedDotMail = false, IsRedDotDiscord = false;
};

// Reads it from the account. It changes with the account, the server's clock and the language.
class LobbyIndicators {
public:
    LobbyIndicators(PlayerDataManager& player, ContentLocks& locks, Marks& marks, ShopHelper& shop,
                    Notices& notices)
        : _player(player),
          _locks(locks),
          _marks(marks),
          _shop(shop),
          _notices(notices) {}

    LobbyStatus Now() const;

private:
    void AddAttendance(LobbyStatus& status) const;
    void AddEvents(LobbyStatus& status) const;
    void AddOffers(LobbyStatus& status) const;
    void AddRedDots(LobbyStatus& status) const;
    std::optional<LobbyStatus::QuestCellInfo> Quest() const;

    PlayerDataManager& _player;
    ContentLocks& _locks;
    Marks& _marks;
    ShopHelper& _shop;
    Notices& _notices;
};
