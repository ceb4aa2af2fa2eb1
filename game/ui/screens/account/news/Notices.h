#pragma once

#include <vector>

class LocalSettingsController;
class PlayerDataManager;
struct NoticeData;

// What hangs on the notice board today, and what of it is new. The device keeps the day on which a notice of each
// slot was last opened, so a later notice in the same slot is new again.
class Notices {
public:
    Notices(PlayerDataManager& player, LocalSettingsController& settings) : _player(player), _settings(settings) {}

    std::vector<const NoticeData*> Active() const;  // from top to bottom
    bool IsUnread(const NoticeData& notice) const;
    void MarkRead(const NoticeData& notice);
    bool IsRedDot() const;

private:
    PlayerDataManager& _player;
    LocalSettingsController& _settings;
};
