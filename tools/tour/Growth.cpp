/*
 * Spends a player's stock on the heroes of deck 0 by sending requests to the server. SpendAsync
 * sets the order: stamina, draws, gear, then levels. Levels are bought in rounds: BuyAsync gathers
 * offers from the player's data, drops those that can't be paid for, sorts the rest by rank and
 * buys the first that is granted, until a round buys nothing. The rounds share _offers, so one
 * must end before the next begins.
 */
#include "tools/tour/Growth.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/AcademyTables.h"
#include "game/data/GachaTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/net/requests/GachaRequests.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "tools/tour/Ask.h"

namespace {

// The best of those that fit; nothing when none does.
template <class Records>
auto BestOf(const Records& records, auto fits, auto worth) {
    // Stays empty until a record fits, so callers test the result. Only a greater worth replaces
    // it: of equals, the first in the map's order wins.
    typename Records::mapped_type best;
    for (const auto& [key, it] : records)
        if (fits(*it) && (!best || worth(*it) > worth(*best))) best = it;
    return best;
}

}  // namespace

Growth::Growth() : _player(Service<PlayerDataManager>()), _server(Service<MainServerHandler>()) {}

// Empty slots are left out, so a place in the result isn't a slot of the deck: with heroes in
// slots 0 and 2, the second entry is slot 2's.
std::vector<std::shared_ptr<CharacterInfo>> Growth::Team() const {
    std::vector<std::shared_ptr<CharacterInfo>> team;
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++)
        if (const auto hero = _player.Heroes->GetDeckInfo(0)->GetCharacterInfo(slot)) team.push_back(hero);
    return team;
}

int32_t Growth::Power() const {
    const auto& heroes = Service<LobbyBattleController>();
    int32_t power = 0;
    for (const auto& hero : Team()) power += heroes.GetBattlePoint(*hero);
    return power;
}

// True when a draw or a purchase went through. Stamina and worn gear don't count.
Task<bool> Growth::SpendAsync() {
    constexpr int32_t little = 20;
    // Without the break, a refused charge would be asked for again forever.
    while (_player.Data.Stamina < little)
        if (!co_await Ask(_server.Send(CS_Item2Stamina{.DataIndex = ItemTable::CHARGESTAMINA_INDEX}))) break;
    bool any = co_await DrawAsync();
    // Weapons come before gems, as gems go into the weapon that is worn by then. All gear comes
    // before BuyAsync, which offers levels for what is worn.
    co_await WearWeaponsAsync();
    co_await WearCardsAsync();
    co_await WearGemsAsync();
    while (co_await BuyAsync()) any = true;
    for (const auto& hero : Team()) Service<LobbyBattleController>().ForceCreateHero(hero);
    co_return any;
}

// Diamonds go into draws of ten heroes.
Task<bool> Growth::DrawAsync() {
    constexpr int32_t heroes = 10001, weapons = 20001, many = 10;
    const int32_t ticket = ItemTable::NORMALCHARACTERTICKET_INDEX;
    // Only what one draw of ten lacks is bought: with 7 tickets 3 are missing, and the diamonds
    // must cover three times the price.
    const int32_t missing = std::max(many - _player.Items->GetItemCount(ticket), 0);
    if (missing > 0 &&
        _player.Items->GetItemCount(ItemTable::DIA_INDEX) >= missing * Service<GachaMainTable>().PriceOf(ticket))
        co_await _server.Send(CS_GachaBuyTicket{.Index = ticket, .Count = missing});
    // A refusal is what ends each of these loops, so it is no failure of the tour's step.
    bool any = false;
    while (co_await Ask(_server.Send(CS_Gacha{.Index = heroes, .Count = many}))) any = true;
    while (co_await Ask(_server.Send(CS_Gacha{.Index = weapons, .Count = 1}))) any = true;
    // The |= evaluates its right side even when any is true already, so both banners are asked for
    // their bonus.
    for (const int32_t banner : {heroes, weapons})
        any |= co_await Ask(_server.Send(CS_GachaBonusReward{.Index = banner}));
    co_return any;
}

// --- Gear: the best weapon; cards and gems where a place is empty, as what was raised stays ---

Task<> Growth::WearWeaponsAsync() {
    for (const auto& hero : Team()) {
        const int32_t group = hero->Data->Group;
        // Free weapons and the hero's own compete. One that another hero wears is left to him, so
        // heroes don't take weapons from each other.
        const auto fits = [&](const EquipInfo& it) {
            return (it.EquipActorGroup == 0 || it.EquipActorGroup == group) && Fits(*it.Data, *hero->Data);
        };
        // Compared from left to right: grade 4 at level 1 beats grade 3 at level 50, and a weapon
        // special to the hero's group wins only within its grade.
        const auto worth = [group](const EquipInfo& it) {
            return std::tuple(it.Data->Grade, it.Data->SpecialActorGroup == group, it.Level);
        };
        const auto best = BestOf(_player.Items->GetAllEquipInfos(), fits, worth);
        if (best && best->EquipActorGroup != group)
            co_await _server.Send(CS_Equip{.Group = group, .Uid = best->UniqueIndex});
    }
}

// Slots are the outer loop, so that cards spread over the team: with two heroes, empty slots and
// three free cards, the best two go into slot 0 of each and the third into slot 1 of the first
// hero. The best is searched anew for each place, as a worn card is no longer free.
Task<> Growth::WearCardsAsync() {
    const auto isFree = [this](const CardInfo& it) { return !_player.Heroes->GetCardEquipCharacterInfo(it); };
    const auto worth = [](const CardInfo& it) { return std::tuple(it.Data->Grade, it.Count); };
    for (int32_t slot = 0; slot < std::ssize(CharacterInfo().Cards); slot++)
        for (const auto& hero : Team()) {
            const auto best = BestOf(_player.Items->GetAllCardInfos(), isFree, worth);
            if (best && hero->Cards[size_t(slot)] == 0)
                co_await _server.Send(CS_CardEquip{
                    .CardGroup = best->Data->Group, .ActorGroup = hero->Data->Group, .SlotIndex = slot});
        }
}

// Unlike cards, gems go hero by hero: the first weapon's places are filled before the next hero's
// turn. Slots are opened until the server refuses, and only then are the places gone through.
Task<> Growth::WearGemsAsync() {
    const auto isFree = [](const GemInfo& it) { return it.EquipUniqueIndex == 0; };
    for (const auto& hero : Team()) {
        const auto weapon = _player.Items->GetEquipInfo(hero->Data->Group, eEquipPart::Weapon);
        if (!weapon) continue;
        while (co_await Ask(_server.Send(CS_EquipGemSlotOpen{.UId = weapon->UniqueIndex}))) continue;
        for (int32_t slot = 0; slot < std::ssize(weapon->Gems); slot++) {
            const auto best =
                BestOf(_player.Items->GetAllGemInfos(), isFree, [](const GemInfo& it) { return it.Level; });
            if (best && weapon->Gems[size_t(slot)] == 0)
                co_await _server.Send(
                    CS_EquipGem{.UId = weapon->UniqueIndex, .GemDataIndex = best->Data->Index, .Slot = slot});
        }
    }
}

// --- Levels ---

Task<bool> Growth::BuyAsync() {
    // One call buys one thing at most. A purchase changes stocks and levels, which makes the other
    // offers' prices and ranks stale, so the next call builds them again.
    _offers.clear();
    for (const auto& hero : Team()) {
        OfferLevels(*hero);
        OfferSkills(*hero);
        OfferWeapon(*hero);
        OfferCards(*hero);
        OfferClass(*hero);
    }
    OfferCourses();
    std::erase_if(_offers, [this](const Offer& it) { return !CanPay(it); });
    // Stable, so offers of equal rank keep the order they were made in: hero by hero, courses
    // last.
    StableSort(_offers, &Offer::Rank);
    // After a refusal the next in rank is tried. The loop keeps a reference into _offers while it
    // waits, so nothing may change the list meanwhile.
    for (const Offer& it : _offers)
        if (co_await it.Buy()) co_return true;
    co_return false;
}

// An offer without material has Count 0 and passes the second check without a lookup. Rank only
// orders and isn't a price.
bool Growth::CanPay(const Offer& offer) const {
    return _player.Items->GetItemCount(ItemTable::GOLD_INDEX) >= offer.Gold &&
           (offer.Count == 0 || _player.Items->GetItemCount(offer.Material) >= offer.Count);
}

void Growth::OfferLevels(const CharacterInfo& hero) {
    const int32_t group = hero.Data->Group, level = hero.GetLevel();
    // Names neither gold nor material, so it ranks at 0, ahead of whatever costs gold.
    if (hero.Count > 0 && Service<ActorTable>().OfLevel(group, hero.Data->Level + 1))
        _offers.push_back({.Buy = [=, this] { return Ask(_server.Send(CS_CharacterGradeUp{.Group = group})); }});
    for (const int32_t book : ActorExpItems) {
        const auto read = [=, this] {
            // Turns one book into three counts: for the second of ActorExpItems they are 0, 1 and
            // 0.
            const auto count = [book](size_t item) { return int32_t(ActorExpItems[item] == book); };
            return Ask(_server.Send(CS_CharacterExpUp{
                .Group = group, .ItemCount1 = count(0), .ItemCount2 = count(1), .ItemCount3 = count(2)}));
        };
        const auto gold = int32_t(Service<ItemTable>().Find(book)->Value1);
        // Ranks by the hero's level and not by the book's gold: level 5 gives 250 and goes before
        // level 12 with 600, which keeps the team even. A hero's books tie, so their order in
        // ActorExpItems decides.
        const int32_t goldOfLevel = 50 * level;
        if (level < CharacterInfo::GetMaxLevel()) _offers.push_back({gold, book, 1, read, goldOfLevel});
    }
}

void Growth::OfferSkills(const CharacterInfo& hero) {
    for (const int32_t group : PlayerHeroes::GetSkillGroups(*hero.Data)) {
        const SkillData* skill = Service<SkillTable>().OfLevel(group, _player.Heroes->GetSkillLevel(group));
        // No gold is asked, so the material count serves as rank: a skill that takes 5 goes before
        // a weapon level for 500 gold.
        if (skill && skill->LevelUpMaterialCount > 0)
            _offers.push_back(
                {0, ItemTable::SKILLLEVELUP_INDEX, skill->LevelUpMaterialCount,
                 [=, this] { return Ask(_server.Send(CS_SkillLevelUp{.Group = group, .Count = 1})); },
                 skill->LevelUpMaterialCount});
    }
}

void Growth::OfferWeapon(const CharacterInfo& hero) {
    const auto weapon = _player.Items->GetEquipInfo(hero.Data->Group, eEquipPart::Weapon);
    if (!weapon) return;
    const uint32_t index = weapon->UniqueIndex;
    const LevelUpCost cost = weapon->GetLevelUpRequirements(1);
    _offers.push_back({cost.Gold, ItemTable::EQUIP_EXPUP_INDEX, cost.Material,
                       [=, this] { return Ask(_server.Send(CS_EquipLevelUp{.UId = index, .Count = 1})); }});

    std::vector<uint32_t> doubles;
    for (const Weapon& it : GradeUpMaterials(_player, *weapon, {})) doubles.push_back(it->UniqueIndex);
    // Exactly the needed number is sent: of five doubles with three needed, the first three go and
    // two stay. With too few there is no offer.
    if (const size_t needed = GradeUpMaterialCount(*weapon->Data); doubles.size() >= needed) {
        doubles.resize(needed);
        _offers.push_back({.Gold = weapon->Data->GradeUpGoldCount, .Buy = [=, this] {
                               return Ask(_server.Send(CS_EquipGradeUp{.UId = index, .Materials = doubles}));
                           }});
    }

    for (const int32_t socket : weapon->Gems)
        if (const auto gem = _player.Items->GetGemInfo(socket))
            _offers.push_back({gem->GetLevelUpGoldCount(gem->Level + 1), ItemTable::GEMLEVELUP_INDEX,
                               GemInfo::GetLevelUpMaterialCount(), [=, this] {
                                   return Ask(_server.Send(CS_GemLevelUp{.DataIndex = socket, .Count = 1}));
                               }});
}

void Growth::OfferCards(const CharacterInfo& hero) {
    for (const int32_t group : hero.Cards) {
        const auto card = _player.Items->GetCardInfo(group);
        if (!card) continue;
        const LevelUpCost cost = card->GetLevelUpRequirements(1);
        _offers.push_back({cost.Gold, ItemTable::MAGICSTONE_INDEX, cost.Material, [=, this] {
                               return Ask(_server.Send(CS_CardLevelUp{.CardGroup = group, .Count = 1}));
                           }});
        // A grade needs copies of the card too. CanPay knows only gold and one material, so the
        // copies are checked here.
        if (card->Count >= card->GetGradeUpReqCount())
            _offers.push_back({.Gold = card->Data->GradeUpGold, .Buy = [=, this] {
                                   return Ask(_server.Send(CS_CardGradeUp{.CardGroup = group}));
                               }});
    }
}

void Growth::OfferClass(const CharacterInfo& hero) {
    const auto attended = _player.Progress->GetClassInfo(hero.Data->ClassIndex);
    const LevelUpCost cost = attended->GetLevelUpRequirements();
    // Heroes with the same ClassIndex offer the same level twice, but a round ends with its first
    // success and so buys it once at most.
    _offers.push_back({cost.Gold, attended->Data->LevelUpItemIndex, cost.Material,
                       [=, this] { return Ask(_server.Send(CS_ClassLevelUp{.Index = attended->Index})); }});
}

void Growth::OfferCourses() {
    for (const CurriculumData& course : Service<CurriculumTable>()) {
        const int32_t index = course.Index, level = _player.Progress->GetCurriculumLevel(index);
        const ItemInfo& price = course.ReqLevelUpItem;
        // The rank grows with the level while the price stays: a course for 3 items ranks at 12 on
        // level 4, so lower courses come first. One still to be opened ranks at 0.
        if (level > 0)
            _offers.push_back({0, price.DataIndex, price.Count,
                               [=, this] { return Ask(_server.Send(CS_CurriculumLevelUp{.DataIndex = index})); },
                               price.Count * level});
        else if (_player.Progress->IsOpenCurriculum(course.ReqUnlockCurriculumIndex))
            _offers.push_back({0, course.ReqOpenItem.DataIndex, 1,
                               [=, this] { return Ask(_server.Send(CS_CurriculumOpen{.DataIndex = index})); }});
    }
}
