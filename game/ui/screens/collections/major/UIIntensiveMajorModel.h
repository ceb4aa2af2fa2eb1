/*
 * Declares the state and the handlers of the intensive major's main screen. One Showing serves
 * both pages: the model writes its reactive fields and rows, and a view can follow them without
 * asking the model. The weapon None has a meaning of its own in each cell type, so test for it
 * before using a cell as a weapon.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/collections/major/Study.h"

class Marks;
class PushMessageService;
struct ItemData;

// The mastery of weapons: a study brings material as time passes, and research turns it into levels.
class UIIntensiveMajorModel final : public GameScreen<UIIntensiveMajorModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIIntensiveMajor", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_BackToMain, Button_SelectTeacher, Button_Enchant,
                  Button_GetReward)

    struct MainSlotCellInfo {
        eWeaponType WeaponType = eWeaponType::None;  // none: the locked one
        int32_t TotalLevel = 0;
        bool IsMaxLevel = false, IsRedDot = false;
    };
    struct MajorSlotCellInfo {
        eWeaponType WeaponType = eWeaponType::None;  // none: the weapon has no such slot
        std::string TextLevel, TextExplain;
    };
    struct MajorCellInfo {
        eWeaponType WeaponType = eWeaponType::None;  // none: the main page is shown
        int32_t TotalLevel = 0;
        const ItemData* Material = nullptr;
        // How much of Material the player had when the page was last filled.
        int32_t Held = 0;
        bool IsMaxLevel = false;
    };
    struct Showing : CallUIEvent {
        // Null until ShowAccount has looked the teacher up, and also when the table has no such
        // row.
        ReactiveProperty<const TeacherData*> Teacher{nullptr};
        ReactiveProperty<StudyTime> Time;
        Rows<MainSlotCellInfo> MainSlotCellInfos;
        ReactiveProperty<MajorCellInfo> MajorCell;
        // Set when a weapon's page is shown and not cleared on the way back, so ask Weapon, not
        // these rows, which page is open.
        Rows<MajorSlotCellInfo> MajorSlotCellInfos;

        // Read from MajorCell and not kept apart, so the page and its header can't disagree.
        eWeaponType Weapon() const { return MajorCell.Value().WeaponType; }
    };

    UIIntensiveMajorModel(ScreenServices& services, Marks& marks, PushMessageService& push)
        : GameScreen(services),
          _marks(marks),
          _push(push) {}
    Task<> WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    // The weapon None turns to the main page.
    void ShowPage(Showing& it, eWeaponType weapon, eRows how = eRows::New);
    std::vector<MainSlotCellInfo> MainCells() const;
    std::vector<MajorSlotCellInfo> SlotsOf(eWeaponType weapon) const;
    Task<> OnClickGetReward(Showing& it);
    Task<> EnchantAsync(Showing& it);

    Marks& _marks;
    PushMessageService& _push;
};
