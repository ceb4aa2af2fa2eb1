#pragma once

#include "game/data/ActorTypes.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// One weapon, and all that can be done to it.
class UIEquipItemModel final : public GameScreen<UIEquipItemModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEquipItem", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Equip, Button_UnEquip, Button_LevelUp, Button_GradeUp,
                  Button_Lock, Button_UnLock, Button_GradeLeft, Button_GradeRight)

    struct EquipGemCellInfo {
        int32_t SlotIndex = 0;
        const EquipData* Weapon = nullptr;
        std::shared_ptr<GemInfo> Gem;
        bool IsLocked = false;
    };
    struct Showing : CallUIEvent {
        Showing(int32_t actorGroup, Weapon weapon) : ActorGroup(actorGroup), Info(std::move(weapon)) {}
        explicit Showing(const EquipData& preview);  // at its last level, and only to be looked at

        const int32_t ActorGroup = 0;  // the hero who might wear it
        const Weapon Info;
        const bool IsDummy = false;
        bool IsCanEquip = false, IsEquipedSelf = false;
        const EquipData* Grade = nullptr;  // the weapon's own row
        // The weapon's own row, unless the player browses its grades. It also tells when the weapon has changed.
        ReactiveProperty<const EquipData*> ShowGrade{nullptr};
        Rows<EquipGemCellInfo> EquipGemCellInfos;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    Task<> TapSocketAsync(Showing& it, EquipGemCellInfo socket);
    Task<> EquipAsync(Showing& it);
    static void Browse(Showing& it, int32_t steps);
};
