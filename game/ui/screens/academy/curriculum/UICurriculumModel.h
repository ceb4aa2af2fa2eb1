#pragma once

#include "game/data/AcademyTables.h"
#include "game/data/ProgressTables.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class EventOnBoardingObserver;
class ExplainGetter;
class LobbyNavigation;
struct SkillData;

// The courses of one track on a ring. The selected one is opened with a seal, and raised with credits.
class UICurriculumModel final : public GameScreen<UICurriculumModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICurriculum", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle, .Repeat = eRepeat::Forward};
    ENUM_IN_CLASS(eEventType, int32_t, None, Study)  // opens the course, or raises it

    struct CellInfo {
        const CurriculumData* Data = nullptr;
        const SkillData* Skill = nullptr;
        int32_t Number = 0;  // among the courses of its track, from 1
        int32_t Level = 0;   // 0 while it is closed
        bool IsSelect = false, IsOpenable = false;
    };
    struct BottomCellInfo {
        const ItemData* ReqItemData = nullptr;
        int32_t CurrentItemCount = 0, ReqItemCount = 0;
        bool IsButtonEnable = false, IsOpened = false, IsPrevUnlocked = false, IsMaxLevel = false;
        bool IsNotUpdated = false;  // it comes with a later season
        std::string ButtonText, CurriculumTitleText, CurriculumExplainText;
    };
    struct Showing : CallUIEvent {
        explicit Showing(eCurriculumType track = eCurriculumType::Battle) : CurriculumType(track) {}
        ReactiveProperty<eCurriculumType> CurriculumType;
        Rows<CellInfo> CellInfos;  // clockwise from the top
        ReactiveProperty<BottomCellInfo> BottomInfo;
        std::function<Task<>(size_t cell)> PlayLevelUp;  // the view's
    };

    UICurriculumModel(ScreenServices& services, ExplainGetter& explain, LobbyNavigation& navigation,
                      EventOnBoardingObserver& onBoarding)
        : GameScreen(services),
          _explain(explain),
          _navigation(navigation),
          _onBoarding(onBoarding) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenForwarded(Showing& it, Showing& request) { it.CurriculumType = request.CurriculumType.Value(); }
    Task<> On(Showing& it, eEventType event);

private:
    void SetupCellInfos(Showing& it);
    BottomCellInfo PanelOf(const CellInfo& course) const;
    Task<bool> SendAsync(Showing& it, const CurriculumData& course, bool isOpened);

    ExplainGetter& _explain;
    LobbyNavigation& _navigation;
    EventOnBoardingObserver& _onBoarding;
};
