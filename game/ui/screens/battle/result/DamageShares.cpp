/*
 * Turns each hero's damage and kills into whole percents of the party's total and shows them as
 * rows with growing bars. The shares are worked out once, when they are constructed, so a screen
 * that is open keeps the numbers it started with.
 */
#include "game/ui/screens/battle/result/DamageShares.h"

#include <numeric>
#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/battle/HeroPictures.h"

namespace {

int64_t SumOf(std::span<const int64_t> amounts) {
    return std::accumulate(amounts.begin(), amounts.end(), int64_t(0));
}

}  // namespace

std::vector<int32_t> PercentsOf(std::span<const int64_t> amounts) {
    const int64_t total = SumOf(amounts);
    std::vector<int32_t> percents(amounts.size());
    // This also keeps the division below from meeting a zero total.
    if (total <= 0) return percents;
    std::ranges::transform(amounts, percents.begin(), [total](int64_t it) { return int32_t(it * 100 / total); });
    // A positive total needs at least one positive amount, so the search always finds one.
    const auto first = std::ranges::find_if(amounts, [](int64_t it) { return it > 0; }) - amounts.begin();
    // Amounts 0, 1 and 2 give 0, 33 and 66, which is 99. The missing 1 goes to the second, for 0,
    // 34 and 66.
    percents[size_t(first)] += 100 - std::accumulate(percents.begin(), percents.end(), 0);
    return percents;
}

DamageShares::DamageShares(const CommonBattleController& battle) {
    std::vector<DamageShare> rows;
    std::vector<int64_t> damages, kills;
    for (const BattleUnitInfo* unit : battle.HeroInfos) {
        rows.push_back({unit->AsHero()});
        damages.push_back(unit->AsHero()->Damage);
        kills.push_back(unit->AsHero()->KillCount);
    }
    const auto damagePercents = PercentsOf(damages), killPercents = PercentsOf(kills);
    // Rows, damages and kills were filled in the same loop, so one index means the same hero in
    // all of them.
    for (size_t i = 0; i < rows.size(); i++) rows[i] = {rows[i].Owner, damagePercents[i], killPercents[i]};
    TotalDamage = SumOf(damages);
    TotalKillCount = SumOf(kills);
    Heroes = std::move(rows);
}

void UIBattlePauseDamageSlotCell::Show(DamageShare& row) {
    Figure->SetRun();
    ShowFigure(*Figure, *ImageDotIllust, *row.Owner, Shown());
    ShowSubIllust(*ImageSubIllust, *row.Owner);
    TextName->Set(TextTable::Get(row.Owner->Data->Name));
    const auto fill = [this](UIImage& gauge, UIText& text, int32_t percent) {
        text.Set(Format("{0}%", percent));
        // For 34 percent the bar grows from 0 to 0.34 in 0.3 seconds, on the real clock.
        TweenTo(FieldOf(gauge, &UIImage::Fill), float(percent) / 100, 0.3f).From(0).Play(Clock::Real, Shown());
    };
    fill(*SliderDamage, *TextSliderDamage, row.DamagePercent);
    fill(*SliderKillCount, *TextSliderKillCount, row.KillPercent);
}

void UIDamageShares::Setup(DamageShares& shares, Scope& scope) {
    TextTotalDamage->Set(Format("{0:N0}", shares.TotalDamage));
    TextTotalKill->Set(Format("{0:N0}", shares.TotalKillCount));
    ShowRows(shares.Heroes, *ContainerDamages, scope);
}
