/*
 * Declares the options screen of a battle with its showing, model and view. The showing carries
 * the edited values between opening and closing, and the view follows the damage switch by
 * subscription.
 */
#pragma once

#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/PlayOptions.h"

class CommonBattleController;

// The options over a battle, which stands meanwhile. What it shows changes when they close.
class UIBattleOptionModel final : public ScreenModel<UIBattleOptionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleOption", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Damage)
    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<CommonBattleController> battle) : Battle(std::move(battle)) {}
        // Shared, because closing still writes to the battle.
        const std::shared_ptr<CommonBattleController> Battle;
        PlayOptions Options;
        // A working copy. Opening replaces the default with the battle's value, and the Damage
        // event flips only this one.
        ReactiveProperty<bool> IsShowDamage{true};
    };
    UIBattleOptionModel(UIController& ui, OptionController& options) : ScreenModel(ui), _options(options) {}

    void WhenOpenView(Showing& it);
    void WhenCloseView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    OptionController& _options;
};

struct UIBattleOptionView final : UIViewOf<UIBattleOptionModel::Showing> {
    Ref<UIPlayOptions> PlayOptions;
    Ref<Toggle> StateDamage;
    FIELDS_OF(UIView, PlayOptions, StateDamage)

private:
    void Initialize(UIBattleOptionModel::Showing& it) override;
};
