/*
 * Turns the account and the data tables into the numbers and texts that the screens of the
 * intensive major show. Nothing is stored or changed here, so the functions can be called as often
 * as a screen likes. A missing teacher or effect row leads to a fallback value and not to an
 * error.
 */
#include "game/ui/screens/collections/major/Study.h"

#include <cmath>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/EffectTable.h"
#include "game/data/ExplainGetter.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/widgets/Countdown.h"

StudyTime StudyTimeOf(int64_t milliseconds, int32_t maxHours) {
    const int32_t longest = maxHours * 3600;
    // Clamped while still 64 bits wide, so a long absence can't overflow the cast. With 2 hours
    // the limit is 7200 seconds: 5400 give a rate of 0.75, and 9000 count as 7200 and give 1.
    const auto seconds = int32_t(std::clamp<int64_t>(milliseconds / OneSecond, 0, longest));
    // The reward goes by the unclamped time, so the teacher's hours have no say in it.
    return {Format(TextTable::Get("UI_Major_Time"), CountdownText(seconds, eCountdownForm::Clock)),
            longest > 0 ? float(seconds) / float(longest) : 1, milliseconds >= GatheringPeriod};
}

StudyTime StudyTimeOf(const PlayerDataManager& player) {
    const IntensiveMajorInfo& study = player.Data.IntensiveMajor;
    const TeacherData* teacher = Service<TeacherTable>().Find(study.Teacher);
    // A start ahead of the server's clock gives a negative time, which shows as zero.
    return StudyTimeOf(player.GetCurrentServerUTCTimeMilliseconds() - int64_t(study.StartTime),
                       teacher ? teacher->MaxIntensiveMajorTime : 0);
}

std::string MaxTimeText(const TeacherData& teacher) {
    return Format(TextTable::Get("UI_Major_MaxTime"), teacher.MaxIntensiveMajorTime);
}

std::string RewardRateText(const TeacherData& teacher) {
    // A rate of 0.25 reads as 125, and 0.155 is rounded down to 115.
    const float percent = (teacher.IncreaseIntensiveMajorRewardRate + 1) * 100;
    return Format(TextTable::Get("UI_Major_RewardRate"), int32_t(std::floor(percent)));
}

// Cost is computed from Tries, so Tries must stay declared before it. If a try cost 10 and the
// limit were 5, holding 37 would give 3 tries for 30, and holding 4 would give one try for 10 that
// isn't affordable.
Research::Research(int32_t held)
    : Tries(std::clamp(held / ResearchCost, 1, MostResearchTries)),
      Cost(Tries * ResearchCost),
      IsAffordable(held >= ResearchCost) {}

std::string ExplainSlot(const IntensiveMajorData& slot, int32_t level, int32_t gain) {
    const EffectData* effect = Service<EffectTable>().Find(slot.Effect);
    if (!effect) return {};
    const EffectData now = EffectData::ToBuildEffectData(*effect, slot, level);
    const auto& explain = Service<ExplainGetter>();
    // At level 7 after a gain of 2, it compares level 5 with level 7.
    return gain == 0 ? explain.Get(now)
                     : explain.GetDiff(EffectData::ToBuildEffectData(*effect, slot, level - gain), now);
}
