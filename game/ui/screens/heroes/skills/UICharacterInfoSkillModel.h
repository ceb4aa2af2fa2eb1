#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/ShownHero.h"

struct SkillData;

using UICharacterInfoSkillHelpModel = PlainScreenModel<"UICharacterInfoSkillHelp">;

// The tab with a hero's skills. A tap on one offers to raise it.
class UICharacterInfoSkillModel final : public GameScreen<UICharacterInfoSkillModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICharacterInfoSkill", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Help)

    struct CellInfo {
        const SkillData* Data = nullptr;  // at the hero's level of it
        std::string HeaderText;           // what kind it is
        bool IsStartSkill = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(ShownHero hero) : Hero(std::move(hero)) {}

        const ShownHero Hero;
        ShownHero::Record Portrayed;
        Rows<CellInfo> CellInfos;   // those that battles offer
        Rows<CellInfo> CellInfo2s;  // those that the hero always has
        ReactiveProperty<int32_t> MaterialCount{0};
        std::function<Task<>(int32_t skillGroup)> PlayLevelUp;  // the view's
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);

private:
    std::vector<CellInfo> ListSkills(const Showing& it, const std::vector<int32_t>& groups) const;
    Task<> OfferAsync(Showing& it, CellInfo skill);
};
