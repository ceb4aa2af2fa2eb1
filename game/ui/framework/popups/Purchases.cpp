#include "game/ui/framework/popups/Purchases.h"

#include "engine/base/Text.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerShop.h"
#include "game/services/AdMediationController.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

namespace {

using Reason = eCustomPurchaseFailureReason;

// Not about the purchase, but about the connection, the sign-in or the server: each of these has its own box.
bool IsGeneral(int32_t error) {
    return error <= int32_t(eErrorCode::FailLogin) || error >= int32_t(eErrorCode::FailDUID_Different);
}

const WithRewards* RewardsOf(const ISC_Common* reply) {
    return reply ? dynamic_cast<const WithRewards*>(reply) : nullptr;
}

RewardInfos ItemsOf(const ShopData& row) {
    RewardInfos items;
    for (const ItemInfo& item : row.ItemInfos) items.push_back(std::make_shared<ItemInfo>(item));
    return items;
}

}  // namespace

MessageBox ArrivedLate(const ShopData& row) {
    return {.Title = TextTable::Get("UI_Purchase_Complete_Delay_Title"),
            .Text = TextTable::Get("UI_Purchase_Complete_Delay_Conent") + "\n\n" + TextTable::Get(row.Name)};
}

Task<eBought> Purchases::BuyAsync(CallUIEvent& it, const ShopData* row, Buying how) {
    // A payment that the store still holds is handed in, though the account may have got what it was for.
    const auto isOffered = [this, row] { return row && (!IsSoldOut(*row) || _store.IsPaidFor(*row)); };
    if (!MaySend(it, {}) || !isOffered()) co_return eBought::NotTried;
    const auto kept = it.shared_from_this();
    const Guard busy = it.Busy("BuyItem");
    if (!co_await KnowsAccountAsync(_server, true) || !isOffered()) co_return eBought::NotTried;
    if (!co_await AgreesAsync(it, *row, how.AsksAlways)) co_return eBought::NotTried;

    const auto result = co_await _store.BuyItem(*row, how.Extra);
    const bool isGranted = !result.Failure || result.Failure == Reason::AlreadyExistsReceipts;
    // The server may have granted it earlier, in a reply that never came.
    if (isGranted && !RewardsOf(result.Reply.get())) co_await _server.Send(CS_AccountGet());
    co_await _server.SettleDoubtAsync();
    const eBought bought =
        isGranted ? Grant(*row, result.Reply.get(), how) : Refuse(*result.Failure, result.Error);
    if (it.Closed()) throw Cancelled();
    co_return bought;
}

bool Purchases::IsSoldOut(const ShopData& row) const {
    return row.LimitCount > 0 && _player.Shop->GetIAPShopPurchaseCount(row.ShopIndex) >= row.LimitCount;
}

// The law of two countries wants the question asked.
Task<bool> Purchases::AgreesAsync(CallUIEvent& it, const ShopData& row, bool asksAlways) {
    const bool asks = asksAlways || row.CurrencyType == eCurrencyType::RealCash;
    if (!asks || !(_store.IsCountryKOR() || _store.IsCountryJP())) co_return true;
    co_return co_await _boxes.UI().OpenAsync<UIIAPPurchaseConfirmModel>(it.Life, &row, _store.IsCountryJP()) ==
        eAnswer::Ok;
}

eBought Purchases::Grant(const ShopData& row, const ISC_Common* reply, const Buying& how) {
    const WithRewards* rewards = RewardsOf(reply);
    if (rewards && !reply->IsOutdated && row.CurrencyType == eCurrencyType::Ad) CountAd();
    RewardInfos shown = rewards ? _player.Items->ToRewardInfos(rewards->RewardInfos) : ItemsOf(row);
    if (how.WhenGranted)
        how.WhenGranted(std::move(shown));
    else if (!how.SuccessText.empty())
        _boxes.Tell("UI_Purchase_Title", how.SuccessText);
    else
        _life.Start(ShowRewardsAsync(_boxes.UI(), std::move(shown), _life));
    return eBought::Granted;
}

eBought Purchases::Refuse(Reason reason, int32_t error) {
    const auto say = [this](std::string text) {
        _life.Start(_boxes.OpenConfirm(TextTable::Get("UI_Shop_Purchase_Fail"), std::move(text)));
    };
    if (reason == Reason::Deferred) return eBought::Pending;
    if (reason == Reason::UserCancelled) return eBought::Failed;

    if (reason == Reason::OverPurchaseMonth)
        _boxes.Tell("UI_ConfirmAge_Purchase_Limit_Title", "UI_ConfirmAge_Purchase_Limit_Content");
    else if (reason == Reason::FailAdRewarded)
        TellAdFailed();
    else if (reason == Reason::ServerError && error == int32_t(eErrorCode::FailPacketIsNull))
        say("-1");
    else if (reason == Reason::ServerError && IsGeneral(error))
        _life.Start(_server.ErrorHandling(error));
    else
        say(Format("{0}({1})", TextTable::Get("UI_Shop_Purchase_Fail_Content"), int32_t(reason)));
    return eBought::Failed;
}

// --- Ads ---

Task<bool> Purchases::WatchAdAsync() {
    if (_player.Shop->IsActiveStudentIDPackage()) co_return true;
    const bool watched = co_await _ads.ShowRewardedAsync() == eAdShowResult::Success;
    if (!watched) TellAdFailed();
    co_return watched;
}

void Purchases::TellAdFailed() { _boxes.Tell("Ad_Title", "Ad_Fail_Content"); }

void Purchases::CountAd() {
    _player.Missions->AddAchievementValueByClientSide(eAchievementMissionType::AdViewCount, 1);
}

// --- Labels ---

std::optional<std::string> Purchases::PriceText(const ShopData* row) const {
    if (!row) return std::nullopt;
    std::string price = _store.GetPriceFullText(*row);
    if (price == "ERROR") return std::nullopt;
    return price == "FREE" ? TextTable::Get("UI_Shop_Free") : price;
}

std::string Purchases::PriceLabel(const ShopData& row) const {
    return PriceText(&row).value_or(TextTable::Get("UI_Shop_NotForSale"));
}

std::string Purchases::ValueText(const ShopData* row, std::string_view key) const {
    constexpr int32_t best = 500;
    if (!row || row->EfficiencyRate <= 0) return {};
    if (!_store.IsCountryJP()) return Format(TextTable::Get(key), row->EfficiencyRate);
    return TextTable::Get(row->EfficiencyRate < best ? "UI_Japan_Package_Recommend_01"
                                                     : "UI_Japan_Package_Recommend_02");
}
