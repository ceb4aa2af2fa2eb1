#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/academy/classes/ClassSkills.h"

struct TeacherData;

// The teacher of a class, and what the class gives in battle: one skill always, the others among the picks.
class UIClassTeacherModel final : public GameScreen<UIClassTeacherModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIClassTeacher", .Dim = true, .Repeat = eRepeat::Single};

    // Its arrows, "Left" and "Right", turn to the other levels of the skill.
    struct SkillCellInfo {
        ClassSkillInfo Skill;
        bool IsLock = false, IsVisibleButtonLeft = false, IsVisibleButtonRight = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(const ClassData* attended) : Data(*attended) {}
        const ClassData& Data;
        const TeacherData* MainTeacherData = nullptr;
        ClassSkillInfo MainSkillInfo;
        Rows<SkillCellInfo> SkillCellInfos;
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
};
