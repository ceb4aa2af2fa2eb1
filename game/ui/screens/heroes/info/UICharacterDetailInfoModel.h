/*
 * Declares the state and the events of the hero's detail screen. The model fills Showing in
 * WhenOpenView, and the view copies the texts from it into its widgets.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/HeroAbilities.h"
#include "game/ui/screens/heroes/ShownHero.h"

using UICharacterInfoHelpModel = PlainScreenModel<"UICharacterInfoHelp">;

// Who a hero is, and the numbers with which they fight.
class UICharacterDetailInfoModel final : public GameScreen<UICharacterDetailInfoModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterDetailInfo", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ChangePortrait, Button_InfoHelp)

    struct Showing : CallUIEvent {
        explicit Showing(ShownHero hero) : Hero(std::move(hero)) {}

        // Const, since this screen stays with the hero it was opened for.
        const ShownHero Hero;
        ReactiveProperty<ShownHero::Record> BasicInfo;  // told again when the portrait may be another
        // Plain strings without notices: a change made after the view has read them would not
        // show.
        std::string Element, Level, Belong, Major, Role;
        int32_t BattlePoint = 0;
        Rows<AbilityRow> AbilityInfos;
    };

    UICharacterDetailInfoModel(ScreenServices& services, LobbyBattleController& heroes)
        : GameScreen(services),
          _heroes(heroes) {}

    void WhenOpenView(Showing& it);
    // A task, because the portrait event waits for another screen to close.
    Task<> On(Showing& it, eEventType event);

private:
    LobbyBattleController& _heroes;
};
