/*
 * Holds the state behind two screens: the one where a class's levels are browsed and bought, and
 * the result for one level. Each Showing keeps the reactive values and rows of one opening. The
 * view subscribes to them and writes SelectedLevel back, while SelectInfo carries all that the
 * panel needs for the chosen level.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/academy/classes/ClassSkills.h"

struct ItemData;

// The ten levels of a class, with what each brings and costs. Only the next one can be bought.
class UIClassLevelUpModel final : public GameScreen<UIClassLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIClassLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ClassLevelUp)

    struct MainCellInfo {
        std::string TeacherName, LevelText;
    };
    struct CellInfo {
        int32_t Level = 0;
        bool IsReached = false;
    };
    struct Cost {
        // While this is null the view skips the matching cost cell and leaves its content as it
        // was.
        const ItemData* Item = nullptr;
        int32_t CurrentCount = 0, ReqCount = 0;
    };
    struct SelectCellInfo {
        ClassSkillInfo Passive, New;
        Cost Gold, LevelUpMaterial;
        // The second flag matters only while the first is false, since the view hides the button
        // for a reached level.
        bool IsReached = false, IsEnableButtonLevelUp = false;
    };
    struct Showing : CallUIEvent {
        // Dereferences at once, so attended must not be null, and the row it points to has to
        // outlive this object.
        explicit Showing(const ClassData* attended) : Data(*attended) {}
        const ClassData& Data;
        int32_t Level = 0;  // that the class has reached
        ReactiveProperty<MainCellInfo> MainInfo;
        Rows<CellInfo> CellInfos;
        // Levels count from 1 and carousel rows from 0, so level 1 is row 0.
        ReactiveProperty<int32_t> SelectedLevel{1};  // a tap sets it, and so does the carousel
        ReactiveProperty<SelectCellInfo> SelectInfo;
    };
    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    int32_t LevelOf(const ClassData& attended) const;
    void ShowLevels(Showing& it);
    SelectCellInfo PanelOf(const ClassData& attended, int32_t level) const;
};

class UIClassLevelUpResultModel final : public ScreenModel<UIClassLevelUpResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIClassLevelUpResult"};
    struct Showing : CallUIEvent {
        Showing(const ClassData* attended, int32_t level) : Data(*attended), Level(level) {}
        const ClassData& Data;
        const int32_t Level;
    };
    explicit UIClassLevelUpResultModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};
