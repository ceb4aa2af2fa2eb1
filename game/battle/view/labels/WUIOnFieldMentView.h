#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

class BattleUnitInfo;
class WUIBattleWorldCanvas;
struct SkillData;

// A speech bubble over a unit. It destroys itself when its time is over, or its unit gone.
class WUIOnFieldMentView final : public Component {
public:
    Ref<SceneObject> Root;  // what pops in and out
    Ref<UIText> TextMent;
    FIELDS(Root, TextMent)

    void Setup(BattleUnitInfo& unit, std::string_view ment, const WUIBattleWorldCanvas& canvas, Clock clock,
               float duration);

private:
    void Follow(const BattleUnitInfo& unit);
};

// The icon and the name of a new skill, which rise over a unit for half a second.
class WUIGetSkillView final : public Component {
public:
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextName;
    FIELDS(ImageIcon, TextName)

    void Setup(const BattleUnitInfo& unit, const SkillData& skill);
};
