/*
 * Picks the notices whose time window holds the server's present Korean time and tells which of
 * them are new. IsUnread is the one test for that: MarkRead and IsRedDot both go through it, so
 * the dot goes out once each active notice counts as read.
 */
#include "game/ui/screens/account/news/Notices.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/NoticeTable.h"
#include "game/data/base/DateWindow.h"
#include "game/player/PlayerDataManager.h"

std::vector<const NoticeData*> Notices::Active() const {
    const DateTime now = _player.GetCurrentServerKrTime();
    // The pointers lead into the notice table, which keeps the notices; the caller owns just the
    // list.
    std::vector<const NoticeData*> active;
    for (const NoticeData& notice : Service<NoticeTable>())
        if (DateWindow{notice.StartTime, notice.EndTime}.Contains(now)) active.push_back(&notice);
    StableSort(active, &NoticeData::SortOrder);
    return active;
}

bool Notices::IsUnread(const NoticeData& notice) const {
    const auto opened = _settings.GetValue({eLocalSettingType::Notice, notice.SaveSlot}, std::string());
    // A slot with nothing saved is unread. Otherwise the start must be later than the saved day:
    // opened on 20240510, a notice that starts on 20240510 is read and one from 20240511 is new.
    return opened.empty() || GetDateFromyyyyMMdd(opened) < GetDateFromyyyyMMdd(notice.StartTime);
}

void Notices::MarkRead(const NoticeData& notice) {
    // A notice that is already read keeps its saved day, and nothing is written.
    if (!IsUnread(notice)) return;
    _settings.Save({eLocalSettingType::Notice, notice.SaveSlot},
                   _player.GetCurrentServerKrTime().Text("yyyyMMdd"));
}

bool Notices::IsRedDot() const {
    return std::ranges::any_of(Active(), [this](const NoticeData* notice) { return IsUnread(*notice); });
}
