#include "game/ui/screens/account/news/UIMailModel.h"

#include "game/data/ExplainGetter.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

bool HasExpired(const Letter& mail, const PlayerDataManager& player) {
    return player.GetCurrentServerUTCTime() >= mail.ExpireTime;
}

Task<eAnswer> TellExpiredAsync(UIMessageBoxModel& boxes, Scope& scope) {
    return boxes.AskAsync({TextTable::Get("UI_Mail_End_Title"), TextTable::Get("UI_Mail_End_Guide")}, scope);
}

}  // namespace

// --- The box ---

void UIMailModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this, &it](const Letter& mail) { it.Life.Start(ReadAsync(it, mail)); };
}

void UIMailModel::ShowAccount(Showing& it) {
    it.CellInfos.Replace(List());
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

Task<> UIMailModel::ReadAsync(Showing& it, Letter mail) {
    if (HasExpired(mail, _player))
        co_await TellExpiredAsync(_boxes, it.Life);
    else
        _ui.Open<UIMailInnerModel>(mail);
}

Task<> UIMailModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_GetAll) co_await ProcessButton_GetAll(it);
}

Task<> UIMailModel::ProcessButton_GetAll(Showing& it) {
    if (it.CellInfos.empty()) co_return;
    if (List().empty()) {  // they have expired before the player's eyes
        co_await TellExpiredAsync(_boxes, it.Life);
        co_return;
    }
    std::vector<int> mails;
    for (const Letter& mail : it.CellInfos) mails.push_back(mail.Index);
    co_await ClaimAsync(it, _server, CS_MailOpens{.MailIndexs = std::move(mails)});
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

Task<> UIMailInnerModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonGet) co_await ProcessButtonGet(it);
}

Task<> UIMailInnerModel::ProcessButtonGet(Showing& it) {
    if (HasExpired(it.MainInfo, _player)) {
        co_await TellExpiredAsync(_boxes, it.Life);
        it.Close();
    } else {
        co_await ClaimAndCloseAsync(it, _server, CS_MailOpen{.MailIndex = it.MainInfo.Index});
    }
}
