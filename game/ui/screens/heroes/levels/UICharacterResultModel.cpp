/*
 * Compares the hero as it is now with the snapshot from before, turns the differences into texts
 * and rows, and then keeps the screen busy for a moment.
 */
#include "game/ui/screens/heroes/levels/UICharacterResultModel.h"

#include "engine/base/Text.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/popups/ResultPopup.h"

namespace {

constexpr double RevealSeconds = 0.6;  // in which no tap closes it

std::string GainText(int32_t gain) { return Format("<color=#f7186c>({0})</color>", WithSign(GetCommaText(gain))); }

}  // namespace

Task<> UICharacterResultModel::WhenOpenView(Showing& it) {
    const HeroSnapshot now = TakeSnapshot(_heroes, it.Hero);
    // Going from level 10 to 12 gives Lv.12 followed by the coloured gain of 2.
    it.TextLevel = Format("Lv.{0}", now.Level) + GainText(now.Level - it.Before.Level);
    it.TextBattlePoint = Format("{0} {1:N0}", TextTable::Get("UI_CharacterView_Power"), now.BattlePoint) +
                         GainText(now.BattlePoint - it.Before.BattlePoint);
    it.AbilityCellInfos = GainRowsOf(it.Before, now);

    PlayAsResult(it);
    // Lives until the coroutine ends, and so covers the whole delay.
    const Guard busy = it.Busy("Open");
    co_await Delay(RevealSeconds, Clock::Real, it.Life);
}
