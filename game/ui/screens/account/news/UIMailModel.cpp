/*
 * Lists the mail that can still be claimed, and claims it in one go or mail by mail. The rows are
 * built anew from the player's data whenever the account is shown. A tap gives the letter to the
 * inner screen, which keeps its own copy and uses the index to see whether the mail still exists.
 */
#include "game/ui/screens/account/news/UIMailModel.h"

#include "game/data/ExplainGetter.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

// The moment of expiry itself already counts as expired.
bool HasExpired(const Letter& mail, const PlayerDataManager& player) {
    return player.GetCurrentServerUTCTime() >= mail.ExpireTime;
}

}  // namespace

// --- The box ---

void UIMailModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this](const Letter& mail) { _ui.Open<UIMailInnerModel>(mail); };
}

void UIMailModel::ShowAccount(Showing& it) {
    it.CellInfos.Replace(List());
    // The end only ever moves forward to the earliest expiry: with mails that end at 12:00 and
    // 15:00 it is 12:00 at the latest.
    for (const Letter& mail : it.CellInfos) it.ShowsUntil = std::min(it.ShowsUntil, mail.ExpireTime);
}

std::vector<Letter> UIMailModel::List() const {
    std::vector<Letter> rows;
    for (const auto& [index, info] : _player.Data.MailInfos) {
        Letter mail{
            index, ExplainGetter::GetMailMessage(info.Message), {int64_t(info.ExpireTime)}, info.ItemInfos};
        if (!HasExpired(mail, _player)) rows.push_back(std::move(mail));
    }
    return rows;
}

Task<> UIMailModel::On(Showing& it, eEventType) {
    CS_MailOpens all;
    // The indexes come from the rows on show, not from the player's data, so the request names
    // what the list holds. With no rows nothing is sent.
    for (const Letter& mail : it.CellInfos) all.MailIndexs.push_back(mail.Index);
    if (!all.MailIndexs.empty()) co_await ClaimAsync(it, _server, all);
}

// --- One mail ---

// It closes when another answer than that to its own request has taken the mail away.
void UIMailInnerModel::ShowAccount(Showing& it) {
    if (!_player.Data.MailInfos.contains(it.MainInfo.Index)) it.Close();
}

void UIMailInnerModel::WhenOpenView(Showing& it) {
    it.CellInfos = it.MainInfo.ItemInfos;
    it.CellInfos.WhenTapped = [this](const GiftRow& gift) { _ui.Open<UITooltipModel>(*gift); };
}

Task<> UIMailInnerModel::On(Showing& it, eEventType) {
    // Tested again at the press, since the mail may have run out while it was open. Then no claim
    // is sent: the player is told, and the screen closes.
    if (!HasExpired(it.MainInfo, _player))
        co_return co_await ClaimAndCloseAsync(it, _server, CS_MailOpen{.MailIndex = it.MainInfo.Index});
    co_await _boxes.AskAsync({TextTable::Get("UI_Mail_End_Title"), TextTable::Get("UI_Mail_End_Guide")}, it.Life);
    it.Close();
}
