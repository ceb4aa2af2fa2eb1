#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/modes/Goals.h"

class UIRanking2Model;
struct ActorData;
struct OlympiadData;
struct SkillData;

// The hub's tab of the olympiad: the season's boss in this week's phase, one win a day, and what wins earn.
class UIOlympiadModel final : public GameScreen<UIOlympiadModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIOlympiad", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Rank, Button_StartBattle)

    struct BossCellInfo {
        const ActorData* Data = nullptr;
        int32_t Phase = 1;
        std::string TextRemainTime, TextPhase, TextPhaseBattlePoint;
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<const OlympiadData*> Season{nullptr};  // none: it has ended this very moment
        ReactiveProperty<bool> IsDailyClearCompleted{false};
        ReactiveProperty<BossCellInfo> OlympiadBossCellInfo;
        Rows<const SkillData*> StageSkillCellInfos;
        Rows<GoalRow> DailyMissionCellInfos, WeeklyMissionCellInfos;
    };
    UIOlympiadModel(ScreenServices& services, UIRanking2Model& rankings)
        : GameScreen(services),
          _rankings(rankings) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    UIRanking2Model& _rankings;
};
