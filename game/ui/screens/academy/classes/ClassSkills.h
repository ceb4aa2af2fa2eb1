#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

struct ClassData;
struct SkillData;

// What the screens of a class say of one of its skills.
struct ClassSkillInfo {
    const SkillData* Data = nullptr;  // none: the table lacks it
    std::string LevelText, Explain;
    std::string TipText;  // a key of the text table; may be empty
};

// A support skill that the class has to grow for, by its place among the `SupportGroups`.
struct LateSupportSkill {
    size_t Place;
    int32_t ClassLevel;
    const char* Tip;
};
constexpr LateSupportSkill LateSupportSkills[] = {{5, 5, "UI_TeacherSkill_Guide_Release_01"},
                                                  {6, 10, "UI_TeacherSkill_Guide_Release_02"}};

ClassSkillInfo BaseSkillOf(const ClassData& attended, int32_t level, std::string levelText);

// The template "ClassSkill" is one.
struct UIClassSkillCard final : Component {
    Ref<UIImage> ImageSkillIcon;
    Ref<UIText> TextLevel, TextName, TextExplain, TextTip;
    FIELDS(ImageSkillIcon, TextLevel, TextName, TextExplain, TextTip)
    bool NeedsItsParts() const override { return true; }

    void Setup(const ClassSkillInfo& skill);  // hidden without one
};
