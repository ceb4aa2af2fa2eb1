/*
 * Declares the model behind the result screen. The caller hands over the hero, its numbers from
 * before and the kind of growth; opening works out the texts and rows from them for the view to
 * show.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/screens/heroes/HeroAbilities.h"
#include "game/ui/screens/heroes/ShownHero.h"

enum class eGrowth { Level, Grade };

// Celebrates a new level or grade: the hero's numbers against those from before the request.
class UICharacterResultModel final : public ScreenModel<UICharacterResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterResult", .Dim = true, .Repeat = eRepeat::Single};

    struct Showing : CallUIEvent {
        Showing(ShownHero::Record hero, const HeroSnapshot& before, eGrowth growth)
            : Hero(std::move(hero)),
              Before(before),
              Growth(growth) {}

        const ShownHero::Record Hero;
        // A copy, so the caller's snapshot may go out of scope while the screen is open.
        const HeroSnapshot Before;
        // Picks in the view between the parts for a grade and those for a level.
        const eGrowth Growth;
        // Empty until WhenOpenView has compared the two snapshots.
        std::string TextLevel, TextBattlePoint;
        Rows<AbilityRow> AbilityCellInfos;
    };

    UICharacterResultModel(UIController& ui, LobbyBattleController& heroes) : ScreenModel(ui), _heroes(heroes) {}

    Task<> WhenOpenView(Showing& it);

private:
    LobbyBattleController& _heroes;
};
