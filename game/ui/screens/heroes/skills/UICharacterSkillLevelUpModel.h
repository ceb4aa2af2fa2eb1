#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"

class Battles;
class ExplainGetter;
struct SkillData;

struct SkillToShow {
    int32_t ActorGroup = 0, SkillGroup = 0;
    std::string Header;                      // what kind it is, as the player reads it
    std::optional<int32_t> DummyLevel = {};  // only a look at the skill, at this level
};

// Raises a skill by one level or several, and makes an attack the one that its hero starts battles with.
class UICharacterSkillLevelUpModel final : public GameScreen<UICharacterSkillLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterSkillLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp, Button_Goto, Button_StartSkill)

    struct CellInfo {
        const SkillData* Data = nullptr;  // at the level that is aimed at
        std::string SkillName, SkillExplain;
        int32_t Level = 0;  // the present one
        int32_t CurrentMaterialCount = 0, ReqMaterialCount = 0;
        bool CanLevelUp = false, IsMaxLevel = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(SkillToShow skill) : Skill(std::move(skill)) {}

        const SkillToShow Skill;
        CountChoice Levels;  // to add: one, and as many more as can be paid for
        ReactiveProperty<CellInfo> MainCellInfo;
        bool CanGoto = false, CanBeStartSkill = false;
        ReactiveProperty<bool> IsStartSkill{false};
        ReactiveCommand<> WhenRefreshStartSkill;
    };

    UICharacterSkillLevelUpModel(ScreenServices& services, ExplainGetter& explains, Battles& battles)
        : GameScreen(services),
          _explains(explains),
          _battles(battles) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    CellInfo Describe(const SkillToShow& shown, int32_t level, int32_t aimedAt) const;
    void ShowChoice(Showing& it);
    int32_t StartSkillOf(const Showing& it) const;
    Task<> LevelUpAsync(Showing& it);
    Task<> ToggleStartSkillAsync(Showing& it);

    ExplainGetter& _explains;
    Battles& _battles;
};
