/*
 * Decides which shop packages are due for the player, reports them to the server and passes them
 * to the popup through WhenOffered. IsValidTrigger judges a single row, and both ways of
 * collecting due rows rely on it: by kind in CheckShopPackageTrigger, by new groups in
 * GetValidDataCharacterOrEquip. The second overload of CheckShopPackageTrigger sends the request
 * and offers the rows after a good reply. The remaining methods list the special packages that are
 * still running, ordered by their end.
 */
#include "game/ui/screens/shop/ShopHelper.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"
#include "game/data/GearTables.h"
#include "game/data/ShopTables.h"
#include "game/data/base/DateWindow.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/ProgressRecords.h"

namespace {

// The gacha and the guide after a defeat show these themselves.
bool HasPlaceOfItsOwn(const ShopData* row) { return row->IsSpecialActorGacha || row->IsBattleFail; }

}  // namespace

bool ShopHelper::IsValidTrigger(const ShopData& row) const {
    // A package that has been shown before isn't due again, whatever its trigger says.
    if (_player.Shop->IsShowedSpecialPackageShopData(row)) return false;
    // The table stores the value as a float; ranks, stages, groups and days are compared as whole
    // numbers.
    const auto value = int32_t(row.TriggerValue1);
    const auto isBought = [this](int32_t shopIndex) {
        return _player.Shop->GetIAPShopPurchaseCount(shopIndex) > 0;
    };
    switch (row.PackageTrigger) {
        using enum ePackageTrigger;
    case None: return false;
    // A rank below 1 counts as 1, so a package for rank 1 is due for a newcomer too.
    case AcademyLevelUp: return std::max(_player.Progress->GetAcademyRank(), 1) >= value;
    case ClearStoryMode: {
        const auto stage = _player.Progress->GetLastClearStageInfo();
        return stage && stage->Index >= value;
    }
    case Date: {  // both values are days, yyMMdd
        // 260101 becomes "20260101". A start that is no real date ends the check before the window
        // is looked at.
        const std::string start = Format("20{0}", value), end = Format("20{0}", int32_t(row.TriggerValue2));
        return GetDateFromyyyyMMdd(start).IsReal() &&
               DateWindow{start, end, DateWindow::LastMoment::Included}.Contains(_player.GetCurrentServerKrTime());
    }
    case GetCharacter: return _player.Heroes->GetCharacterInfoByGroup(value) != nullptr;
    case GetEquip:
        return std::ranges::any_of(_player.Items->GetAllEquipInfos(), [value](const auto& it) {
            return it.second->Data && it.second->Data->Group == value;
        });
    // TriggerValue1 names another package that must have been bought, while this one must not have
    // been.
    case PackageBuy: return !isBought(row.ShopIndex) && isBought(value);
    case ClearQuest: return _player.Progress->IsClearTutorial(eTutorialType(value));
    case ClearOnBoarding: {
        const auto event = _player.GetEventOnBoardingInfo();
        return event && event->GetBaseIndex() >= value;
    }
    case BattleFail: return !isBought(row.ShopIndex);
    }
    return false;
}

Task<bool> ShopHelper::CheckShopPackageTrigger(ePackageTrigger trigger) {
    // For these two kinds it matters what is new, which the kind alone can't tell. This overload
    // is no coroutine, so the exception leaves the call itself and not the returned task.
    if (trigger == ePackageTrigger::GetCharacter || trigger == ePackageTrigger::GetEquip)
        throw std::logic_error("CheckShopPackageTrigger: Cannot available ePackageTrigger." + EnumName(trigger));
    std::vector<const ShopData*> due;
    for (const ShopData* row : _shop.GetValues())
        if (row->PackageTrigger == trigger && IsValidTrigger(*row)) due.push_back(row);
    return CheckShopPackageTrigger(std::move(due));
}

// The rows come by value because they must survive the wait for the server, and they are thinned
// out afterwards.
Task<bool> ShopHelper::CheckShopPackageTrigger(std::vector<const ShopData*> due) {
    if (due.empty()) co_return false;
    std::vector<int32_t> indexes;
    for (const ShopData* row : due) indexes.push_back(row->ShopIndex);
    const auto reply = co_await _server.Send(CS_IAPShowPackage{.Indexes = indexes});
    if (reply.Error) {
        co_await _server.ErrorHandling(reply.Error);
        co_return false;
    }
    // Only now, after the indexes were sent: the server has to hear of these packages too,
    // although the popup doesn't show them. If none is left, Offer stays silent and the result is
    // still true.
    std::erase_if(due, HasPlaceOfItsOwn);
    Offer(due);
    co_return true;
}

std::vector<const ShopData*> ShopHelper::GetValidDataCharacterOrEquip(std::span<const int32_t> heroes,
                                                                      std::span<const int32_t> equips) const {
    std::vector<const ShopData*> due;
    for (const ShopData* row : _shop.GetValues()) {
        const auto awaits = [row](ePackageTrigger trigger, std::span<const int32_t> groups) {
            return row->PackageTrigger == trigger && std::ranges::count(groups, int32_t(row->TriggerValue1)) > 0;
        };
        // The group has to be among the new ones first; IsValidTrigger then asks whether the
        // player owns it and hasn't been shown the package.
        const bool hasCome =
            awaits(ePackageTrigger::GetCharacter, heroes) || awaits(ePackageTrigger::GetEquip, equips);
        if (hasCome && IsValidTrigger(*row)) due.push_back(row);
    }
    return due;
}

void ShopHelper::ShowStudentIDPackagePopup() {
    if (const ShopData* row = _player.Shop->GetStudentIDPackageData()) Offer({row});
}

std::vector<const ShopData*> ShopHelper::GetHaveSpecialPackages() const {
    std::vector<const ShopData*> packages;
    for (const ShopData* row : _shop.GetValues())
        if (row->PackageType == ePackageType::Special && !HasPlaceOfItsOwn(row) &&
            _player.Shop->IsValidSpecialPackageShopData(*row))
            packages.push_back(row);
    // Rows stand one behind the other, so their places keep the order of the table.
    std::ranges::sort(packages, {}, [this](const ShopData* row) { return std::pair(EndOf(row), row); });
    return packages;
}

std::optional<int64_t> ShopHelper::GetMinValidSpecialPackageRemainTime() const {
    const auto packages = GetHaveSpecialPackages();
    if (packages.empty()) return std::nullopt;
    // The list is sorted by end, so the front one decides. Both times are UTC, and the division
    // drops the part of a second that is left over.
    return (EndOf(packages.front()) - _player.GetCurrentServerUTCTime()) / OneSecond;
}

DateTime ShopHelper::EndOf(const ShopData* package) const {
    // A package without an expiry gets the largest date, which sorts it behind those that run out.
    return _player.Shop->TryGetSpecialPackageExpireTime(*package).value_or(DateTime::Largest());
}

void ShopHelper::Offer(const std::vector<const ShopData*>& packages) {
    if (!packages.empty()) WhenOffered.Execute(packages);
}
