#include "server/EventGames.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/EventTables.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/ZozovuActions.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// The game's view of the event, which has to run in the season that the request names.
template <class View>
View GameOfSeason(const std::optional<View>& view, int32_t season) {
    Change::Require(view && view->MainData->Index == season);
    return *view;
}

// --- Zozovu's thesis ---

constexpr size_t ThesisPoints = 14, ThesisMonsterHp = 15, ThesisCommands = 16;
constexpr int32_t FirstMonsterReward = 6, DamageOfPoint = 20;

// Spending more at once is worth a fifth more.
int32_t PointsFor(int32_t cost) { return cost + cost / 5; }

// The cheapest is always there; beside it two of the other three, in order.
int32_t ThesisCommandsWith(int32_t second, int32_t third) { return second << 2 | third << 4; }
int32_t DrawThesisCommands() {
    auto others = CRandom.GetRandom(std::array{1, 2, 3}, 2);
    std::ranges::sort(others);
    return ThesisCommandsWith(others[0], others[1]);
}

void GrantListed(Change& change, const std::vector<ItemInfo>& rewards, int32_t index) {
    if (size_t(index) < rewards.size()) change.Grant(rewards[size_t(index)]);
}

// What is left of a blow goes on to the next monster.
void StrikeMonsters(Change& change, const EventZozovuData& row, int32_t damage) {
    auto& slots = change.Account.EventZozovu.Params;
    Change::Require(row.MonsterHp > 0 && row.KillExp > 0);
    slots[ThesisMonsterHp] -= damage;
    while (slots[ThesisMonsterHp] <= 0 && slots[ThesisPoints] < row.RewardGoals.back()) {
        slots[ThesisMonsterHp] += row.MonsterHp;
        slots[ThesisPoints] += row.KillExp;
        GrantListed(change, row.Rewards, CRandom.Range(FirstMonsterReward, ZozovuActions::FirstLevelReward));
    }
    slots[ThesisCommands] = DrawThesisCommands();
}

int32_t ThesisLevel(const Change& change) {
    return PlayerView(change.Account, change.Now).GetEventZozovuInfo()->GetZozovuStep3Level();
}

void ZozovuAddMaterial(Change& change, const CS_EventZozovuAddMaterial& request, SC_EventZozovuAddMaterial&) {
    const PlayerView player(change.Account, change.Now);
    const auto before = GameOfSeason(player.GetEventZozovuInfo(), request.Season);
    const EventZozovuData& row = before.EventData;
    const auto action = ZozovuActions::OfSlot(before, request.Slot);
    Change::Require(action.has_value());
    const int32_t cost = row.MaterialCounts[size_t(*action)];
    change.Spend(row.StageReward.DataIndex, cost);

    if (before.GetCurrentStep() == ZozovuActions::FightStep) {
        StrikeMonsters(change, row, PointsFor(cost) * DamageOfPoint);
    } else {
        change.Account.EventZozovu.Params[ThesisPoints] += PointsFor(cost);
        GrantListed(change, row.Rewards, *action);
    }
    const int32_t reached = ThesisLevel(change);
    for (int32_t level = before.GetZozovuStep3Level(); level < reached; level++)
        GrantListed(change, row.Rewards, ZozovuActions::FirstLevelReward + level);
}

// --- The blackboard ---

using eBoardSpecial = eEventGachaBoardSpecialType;
constexpr int32_t BoardSlots = EventGachaBoardData::MAX_ITEM_COUNT, BoardWidth = 5;

bool IsMainPrize(const ItemInfo* prize) {
    return prize && prize->Data && prize->Data->ItemRarity == eItemRarity::Rare;
}

bool PickReaches(eBoardSpecial kind, int32_t picked, int32_t slot) {
    const int32_t across = std::abs(slot % BoardWidth - picked % BoardWidth);
    const int32_t down = std::abs(slot / BoardWidth - picked / BoardWidth);
    switch (kind) {
    case eBoardSpecial::WLine: return down == 0;
    case eBoardSpecial::HLine: return across == 0;
    case eBoardSpecial::WHLine: return down == 0 || across == 0;
    case eBoardSpecial::AroundLine: return down <= 1 && across <= 1;
    default: return slot == picked;
    }
}

std::vector<int32_t> UncoveredBy(const EventGachaBoardInfo& board, int32_t picked) {
    std::vector<int32_t> covered, reached;
    for (int32_t slot = 0; slot < BoardSlots; slot++) {
        if (board.IsGeted(slot)) continue;
        covered.push_back(slot);
        if (PickReaches(board.GetSpecialType(picked), picked, slot)) reached.push_back(slot);
    }
    const auto isMainPrize = [&](int32_t slot) { return IsMainPrize(board.GetSlotItemInfo(slot)); };
    return std::ranges::any_of(reached, isMainPrize) ? covered : reached;
}

int32_t TimesOfSlot(eBoardSpecial kind) {
    if (kind == eBoardSpecial::Triple) return 3;
    return kind == eBoardSpecial::Double ? 2 : 1;
}

void GachaBoard(Change& change, const CS_EventGachaBoard& request, SC_EventGachaBoard&) {
    const PlayerView player(change.Account, change.Now);
    const auto board = GameOfSeason(player.GetEventGachaBoardInfo(), request.Season);
    Change::Require(board.GetSlotItemInfo(request.Slot) && !board.IsGeted(request.Slot));
    change.Spend(ItemTable::EVENT_GACHABOARDITEM_DEFINE_INDEX, 1);

    EventGachaBoardServerInfo& record = change.Account.EventGachaBoard;
    for (const int32_t slot : UncoveredBy(board, request.Slot)) {
        record.Geted.push_back(slot);
        if (const ItemInfo* prize = board.GetSlotItemInfo(slot))
            change.Grant(*prize, TimesOfSlot(board.GetSpecialType(slot)));
    }
    if (record.Geted.size() < size_t(BoardSlots)) return;
    record = NewGachaBoard(record.Round + 1);
    record.Season = board.MainData->Index;
}

// --- The walk around the academy ---

using eLapBonus = eEventMarbleBonusType;
constexpr int32_t HighestThrow = 3;

// How often a square that the piece steps on pays.
int32_t TimesOfSquare(eLapBonus bonus, bool isHome, bool isLast) {
    if (isHome && bonus == eLapBonus::HomeReward1) return 2;
    if (isHome && bonus == eLapBonus::HomeReward2) return 3;
    if (!isHome && !isLast && bonus != eLapBonus::AllReward) return 0;
    return bonus == eLapBonus::Double ? 2 : 1;
}

// Another one than before, so that the player is told of each.
eLapBonus DrawLapBonus(eLapBonus before) {
    std::vector bonuses{eLapBonus::Double, eLapBonus::NoConsumeMaterial, eLapBonus::AllReward,
                        eLapBonus::Plus1,  eLapBonus::HomeReward1,       eLapBonus::HomeReward2};
    std::erase(bonuses, before);
    return CRandom.GetRandom(bonuses);
}

void MarbleRoll(Change& change, const CS_EventMarbleRoll& request, SC_EventMarbleRoll&) {
    const PlayerView player(change.Account, change.Now);
    const auto walk = GameOfSeason(player.GetEventMarbleInfo(), request.Season);
    const auto& squares = walk.EventData.ItemInfos;
    const eLapBonus bonus = walk.GetBonus();
    Change::Require(!squares.empty() && walk.GetRemainCount() > 0);
    if (bonus != eLapBonus::NoConsumeMaterial) change.Spend(ItemTable::EVENTMARBLEITEM_DEFINE_INDEX, 1);

    EventMarbleServerInfo& record = change.Account.EventMarble;
    const int32_t goal = record.Current + CRandom.Range(1, HighestThrow + 1) + (bonus == eLapBonus::Plus1);
    while (record.Current < goal) {
        const size_t square = size_t(++record.Current) % squares.size();
        if (const int32_t times = TimesOfSquare(bonus, square == 0, record.Current == goal))
            change.Grant(squares[square], times);
        if (square == 0) record.Bonus = int32_t(DrawLapBonus(bonus));
    }
}

}  // namespace

EventServerInfo NewZozovuRecord() {
    std::vector<int32_t> slots(ThesisCommands + 1);
    if (const auto* row = Service<EventZozovuTable>().Find(1)) slots[ThesisMonsterHp] = row->MonsterHp;
    slots[ThesisCommands] = ThesisCommandsWith(1, 2);
    return {.Params = slots};
}

// The first prizes of a set lie on special slots, one of each kind. After the last round the board is empty.
EventGachaBoardServerInfo NewGachaBoard(int32_t round) {
    const auto* row = Service<EventGachaBoardTable>().Find(1);
    if (!row || size_t(round) >= row->RoundItemSetIndexs.size()) return {.Round = round};
    constexpr eBoardSpecial specials[] = {eBoardSpecial::Triple, eBoardSpecial::Double, eBoardSpecial::WLine,
                                          eBoardSpecial::HLine,  eBoardSpecial::WHLine, eBoardSpecial::AroundLine};
    std::vector<int32_t> codes(BoardSlots);
    std::iota(codes.begin(), codes.end(), 0);
    for (size_t i = 0; i < std::size(specials); i++) codes[i] += int32_t(specials[i]);
    return {.Round = round, .Slots = CRandom.Shuffle(codes)};
}

const RequestTable& EventGameRequests() {
    static const RequestTable table = {
        On<ZozovuAddMaterial>(),
        On<GachaBoard>(),
        On<MarbleRoll>(),
    };
    return table;
}
