/*
 * Fills a ring of cells with random choices for some heroes of the party, picks one cell as the
 * prize of each hero that has choices, and gives the prizes at once. The cells are drawn hero by
 * hero and shuffled afterwards, so a prize is first noted by its place before the shuffle and then
 * looked up again.
 */
#include "game/battle/flow/growth/BonusBoard.h"

#include <numeric>

#include "game/battle/flow/BattleController.h"
#include "game/core/CRandom.h"

namespace {

// 16, or 8 and 8, or 6, 5 and 5.
size_t CellsOfWinner(size_t winner, size_t winners) {
    return BonusBoard::CellCount / winners + (winner < BonusBoard::CellCount % winners);
}

// A prize that can't be had becomes one that always can.
void GivePrize(BattleController& battle, SkillChoice& prize) {
    if (battle.Choices.AttachNewAbility(prize)) return;
    const SkillChoices defaults = battle.Choices.GetDefaultAbilitys(*prize.Target);
    if (defaults.empty()) return;
    prize = defaults.front();
    battle.Choices.AttachNewAbility(prize);
}

}  // namespace

BonusBoard BonusBoard::Grant(BattleController& battle, int32_t heroCount) {
    const auto heroes = CRandom.GetRandom(battle.HeroInfos.Copy(), heroCount == 0 ? 3 : heroCount);
    SkillChoices cells;
    std::vector<size_t> prizes;
    for (size_t winner = 0; winner < heroes.size(); winner++) {
        BattleHeroInfo& hero = *heroes[winner]->AsHero();
        SkillChoices choices = battle.Choices.GetNewAbilitys(hero);
        if (choices.empty()) choices = battle.Choices.GetDefaultAbilitys(hero);
        // Such a hero gets neither cells nor a prize, and the ring stays shorter than CellCount.
        if (choices.empty()) continue;

        const size_t first = cells.size(), count = CellsOfWinner(winner, heroes.size());
        for (size_t i = 0; i < count; i++) cells.push_back(CRandom.GetRandom(choices));
        prizes.push_back(first + size_t(CRandom.Range(0, int32_t(count))));
    }

    BonusBoard board;
    std::vector<size_t> order(cells.size());
    std::iota(order.begin(), order.end(), 0);
    order = CRandom.Shuffle(order);
    for (const size_t cell : order) board.Cells.push_back(cells[cell]);
    for (const size_t prize : prizes) {
        // The order lists old places: if it is {2, 0, 1}, the prize from old place 0 now lies in
        // cell 1.
        const auto target = size_t(std::ranges::find(order, prize) - order.begin());
        board.Winners.push_back({.Start = board.Winners.size(), .Target = target});
        // Works on the cell itself, so a prize swapped for a default shows on the board and in
        // Prizes.
        GivePrize(battle, board.Cells[target]);
    }
    return board;
}

SkillChoices BonusBoard::Prizes() const {
    SkillChoices prizes;
    for (const Winner& winner : Winners) prizes.push_back(Cells[winner.Target]);
    return prizes;
}
