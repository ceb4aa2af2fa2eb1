/*
 * Takes a purchase from the tap to the message about its outcome. BuyAsync checks the offer, has
 * AgreesAsync put the questions, calls the store and passes the result to Grant or Refuse.
 * IsOffered is asked before and after the questions, because an offer can end while the player
 * reads. Popups for the outcome hang on this object's own _life or on the box service, not on the
 * screen, which may have closed by then. The rest answers what is sold out or ended, runs ads and
 * writes price labels.
 */
#include "game/ui/framework/popups/Purchases.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/player/records/ShopRecords.h"
#include "game/services/AdMediationController.h"
#include "game/ui/framework/popups/AskWhile.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

namespace {

using Reason = eCustomPurchaseFailureReason;

// Not about the purchase, but about the connection, the sign-in or the server: each of these has its own box.
bool IsGeneral(int32_t error) {
    // The order of eErrorCode matters here: codes strictly between these two get the purchase
    // message in Refuse, so the place of a new code decides how it is told.
    return error <= int32_t(eErrorCode::FailLogin) || error >= int32_t(eErrorCode::FailDUID_Different);
}

// Null both without a reply and for a reply that carries no rewards; BuyAsync then fetches the
// account, and Grant shows the row's own items.
const WithRewards* RewardsOf(const ISC_Common* reply) {
    return reply ? dynamic_cast<const WithRewards*>(reply) : nullptr;
}

// As a reply shows them: the bought share of gold and diamonds is in these already.
RewardInfos ItemsOf(const ShopData& row) {
    RewardInfos items;
    for (const ItemInfo& item : row.ItemInfos)
        if (item.DataIndex != ItemTable::GOLDEX_DEFINE_INDEX && item.DataIndex != ItemTable::DIAEX_DEFINE_INDEX)
            items.push_back(std::make_shared<ItemInfo>(item));
    return items;
}

// No limit of the row says that a pass is sold once.
bool IsOpenPass(const PlayerDataManager& player, const ItemInfo& item) {
    const auto which = item.Value1.To<int32_t>();
    // An item without data counts as None and so is never an open pass.
    switch (item.Data ? item.Data->ItemType : eItemType::None) {
    case eItemType::BuyActorPassDefine: {
        const auto hero = player.Heroes->GetCharacterInfoByGroup(which);
        return hero && hero->Pass2Geted > 0;
    }
    case eItemType::BuyStoryStagePassDefine: return player.Missions->GetStoryStagePassInfo(which).IsOpen2();
    case eItemType::BuyAcademyPassDefine: return player.Missions->GetAcademyPassInfo(which).IsOpen2();
    case eItemType::BuyBattlePass2: return player.Data.BattlePass && player.Data.BattlePass->IsOpen3;
    default: return false;
    }
}

}  // namespace

MessageBox ArrivedLate(const ShopData& row) {
    return {.Title = TextTable::Get("UI_Purchase_Complete_Delay_Title"),
            .Text = TextTable::Get("UI_Purchase_Complete_Delay_Conent") + "\n\n" + TextTable::Get(row.Name)};
}

Task<eBought> Purchases::BuyAsync(CallUIEvent& it, const ShopData* row, Buying how) {
    if (!MaySend(it, {}) || !row || !IsOffered(*row, how)) co_return eBought::NotTried;
    // Keeps the event alive through the waits below, even if the screen closes meanwhile.
    const auto kept = it.shared_from_this();
    // Taken before the first wait, so that a second tap during it already finds the screen busy.
    const Guard busy = it.Busy("BuyItem");
    if (!co_await KnowsAccountAsync(_server)) co_return eBought::NotTried;
    if (!co_await AgreesAsync(it, *row, how)) co_return eBought::NotTried;

    const auto result = co_await _store.BuyItem(*row, how.Extra);
    // AlreadyExistsReceipts arrives as a failure but means that the server knows this payment, so
    // it is treated as a grant.
    const bool isGranted = !result.Failure || result.Failure == Reason::AlreadyExistsReceipts;
    // The server may have granted it earlier, in a reply that never came.
    if (isGranted && !RewardsOf(result.Reply.get())) co_await _server.Send(CS_AccountGet());
    co_await _server.SettleDoubtAsync();
    const eBought bought =
        isGranted ? Grant(*row, result.Reply.get(), how) : Refuse(*result.Failure, result.Error);
    // Must stay below Grant and Refuse: thrown earlier, it would leave a player who closed the
    // screen without word of what was paid for.
    if (it.Closed()) throw Cancelled();
    it.ShowsUntil = DateTime::Smallest();  // the store may hold a payment that the account doesn't know of
    co_return bought;
}

// --- What is on offer ---

bool Purchases::IsSoldOut(const ShopData& row) const {
    // A limit of 0 means none. With a limit of 3, two purchases leave the row on sale and the
    // third ends it.
    const bool isUsedUp =
        row.LimitCount > 0 && _player.Shop->GetIAPShopPurchaseCount(row.ShopIndex) >= row.LimitCount;
    return isUsedUp ||
           std::ranges::any_of(row.ItemInfos, [this](const ItemInfo& it) { return IsOpenPass(_player, it); });
}

std::optional<DateTime> Purchases::EndOf(const ShopData& row) const {
    if (const auto end = _player.Shop->TryGetSpecialPackageExpireTime(row)) return end;
    if (row.EndTime.empty()) return std::nullopt;
    const DateTime now = _player.GetCurrentServerUTCTime();
    // The row's date is in game clock time, so the clock's lead over UTC is taken off. With a lead
    // of 9 hours, midnight becomes 15:00 UTC of the day before.
    return GetDateFromyyyyMMdd(row.EndTime) - (now.ToGameClock() - now);
}

bool Purchases::HasEnded(const ShopData& row) const {
    const auto end = EndOf(row);
    // A row without an end never ends, and one with an end is over at that very instant.
    return end && *end <= _player.GetCurrentServerUTCTime();
}

// The server grants whatever was paid for, so money must not be taken for what has ended. A payment that the store
// still holds is handed in all the same.
bool Purchases::IsOffered(const ShopData& row, const Buying& how) const {
    if (how.Stands && !how.Stands()) return false;
    if (_store.HoldsPaymentFor(row)) return true;
    if (IsSoldOut(row) || HasEnded(row)) return false;
    const auto& step = how.Extra.RollingOffer;
    // Only the next step can be bought: with 2 already taken, just RewardIndex 3 fits. It reads
    // step unchecked, so the test for a missing step has to come first below.
    const auto isNext = [&step](const RollingOfferInfo& offer) {
        return offer.Index == step->RollingOfferDataIndex && offer.Geted + 1 == step->RewardIndex;
    };
    return !step || std::ranges::any_of(_player.Shop->GetValidRollingOfferInfos(), isNext);
}

// The law of two countries wants the question asked before money is taken.
Task<bool> Purchases::AgreesAsync(CallUIEvent& it, const ShopData& row, const Buying& how) {
    const bool isJP = _store.IsCountryJP(), costsMoney = row.CurrencyType == eCurrencyType::RealCash;
    if (isJP && costsMoney && !co_await TellsBirthdayAsync(it)) co_return false;
    const auto stands = [this, &row, how] { return IsOffered(row, how); };
    // A payment that is held already takes no new money, so it skips the question unless
    // AsksAlways is set.
    const bool takesMoney = costsMoney && !_store.HoldsPaymentFor(row);
    const bool asks = (how.AsksAlways || takesMoney) && (isJP || _store.IsCountryKOR());
    // Checked again even without a question, as entering the birthday may have taken long enough
    // for the offer to end.
    if (!asks) co_return stands();
    co_return co_await AskWhileAsync<UIIAPPurchaseConfirmModel>(_boxes.UI(), it.Life, stands, &row, isJP);
}

// Without it the server keeps to the limit of a child, and the store would have the money by then.
Task<bool> Purchases::TellsBirthdayAsync(CallUIEvent& it) {
    if (_player.Data.BirthDay.empty()) co_await WhileOpenAsync(_boxes.UI().Open("UIConfirmAge"), it.Life);
    // Read anew after the popup: closing it without an entry leaves the field empty, and the
    // purchase stops.
    co_return !_player.Data.BirthDay.empty();
}

// --- Outcomes ---

eBought Purchases::Grant(const ShopData& row, const ISC_Common* reply, const Buying& how) {
    const WithRewards* rewards = RewardsOf(reply);
    if (rewards && !reply->IsOutdated && row.CurrencyType == eCurrencyType::Ad) CountAd();
    RewardInfos shown = rewards ? _player.Items->ToRewardInfos(rewards->RewardInfos) : ItemsOf(row);
    // The screen's own way comes first, then the text, then the reward popup. The popup runs on
    // _life, so it outlasts the screen.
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
    // These two open no box: a deferred payment is still under way, and a player who cancelled
    // knows it.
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
    // The card counts as a watched ad, so RequestForAdAsync still adds a view once its request
    // succeeds.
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
    // "FREE" and "ERROR" are the store's markers, not texts to show: the first is translated, the
    // second means that there is no price.
    std::string price = _store.HoldsPaymentFor(*row) ? "FREE" : _store.GetPriceFullText(*row);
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
    // Japan gets a phrase without the number: 499 gives the first text, 500 the second. Elsewhere
    // the rate itself is put into the text.
    return TextTable::Get(row->EfficiencyRate < best ? "UI_Japan_Package_Recommend_01"
                                                     : "UI_Japan_Package_Recommend_02");
}
