/*
 * Runs the notice board: it lists the active notices, opens one on a tap and marks it as read.
 * SelectInfo carries the choice between the board and a single notice, and is cleared by the close
 * button or by escape. The rows are copies of the unread state, so they have to be listed again
 * after each reading.
 */
#include "game/ui/screens/account/news/UINoticeModel.h"

#include "engine/platform/Device.h"
#include "game/core/LocalSettingsController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/services/InAppPurchasingController.h"
#include "game/ui/screens/account/news/Notices.h"
#include "game/ui/screens/account/options/Community.h"

void UINoticeModel::WhenOpenView(Showing& it) {
    const bool isKorea = _store.IsCountryKOR();
    // The store's country decides between the two links, so at most one button is visible, and
    // none if the fitting address is empty.
    it.IsVisibleButtonNaverLounge = isKorea && !_community.KoreanLounge.empty();
    it.IsVisibleButtonDiscord = !isKorea && !_community.ChatLink().empty();
    it.CellInfos = List();
    it.CellInfos.WhenTapped = [this, &it](const NoticeRow& row) { Read(it, *row.Data); };
    _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeOpenNoticeView);
}

std::vector<UINoticeModel::NoticeRow> UINoticeModel::List() const {
    std::vector<NoticeRow> rows;
    for (const NoticeData* notice : _notices.Active()) rows.push_back({notice, _notices.IsUnread(*notice)});
    return rows;
}

void UINoticeModel::Read(Showing& it, const NoticeData& notice) {
    it.SelectInfo = &notice;
    // Marking comes before List, which asks IsUnread again. The notice belongs to the table and
    // not to the tapped row, so it outlasts the replaced rows.
    _notices.MarkRead(notice);
    it.CellInfos.Replace(List());  // others may share its slot
}

void UINoticeModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: return;
    case Button_CloseSubView: return it.SelectInfo.Set(nullptr);
    case Button_Discord: return _device.OpenLink(_community.ChatLink());
    case Button_NaverLounge: return _device.OpenLink(_community.KoreanLounge);
    }
}

bool UINoticeModel::OnEscape(Showing& it) {
    // False when no notice is open: this model has then done nothing with the key.
    if (!it.SelectInfo.Value()) return false;
    it.SelectInfo = nullptr;
    return true;
}
