#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/ShownHero.h"

class LobbyBattleController;
struct ItemData;

// One of the grades above the first: reached, the next one, or locked.
struct ActorGradeCellInfo {
    const ActorData* Data = nullptr;
    bool IsActive = false, IsLock = false, IsSelect = false;
};
// The next grade is selected, or else the last. A preview has reached them all.
std::vector<ActorGradeCellInfo> GradesOf(const ActorData& present, bool isDummy);

constexpr int32_t CopiesOfAGrade = 1;  // the price of each

// The tab in which a spare copy of a hero buys the next grade. At the top, copies are converted instead.
class UICharacterInfoGradeUpModel final : public GameScreen<UICharacterInfoGradeUpModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UICharacterInfoGradeUp", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GradeUp, Button_Convert)

    // It depends on the hero, not on the selected grade.
    struct GradeOffer {
        const ItemData* Material = nullptr;  // what pictures a copy
        int32_t MaterialCount = 0;
        bool IsGradeUpAble = false, IsMaxGrade = false;
        bool IsInTrade = false;  // copies come from the shop, not from the banners
    };
    struct Showing : CallUIEvent {
        explicit Showing(ShownHero hero) : Hero(std::move(hero)) {}

        const ShownHero Hero;
        const ActorData* Grade = nullptr;  // that the hero has
        Rows<ActorGradeCellInfo> GradeCellInfos;
        GradeOffer Offer;                              // told with the rows
        std::function<Task<>(size_t row)> PlayUnlock;  // the view's
    };

    UICharacterInfoGradeUpModel(ScreenServices& services, LobbyBattleController& heroes)
        : GameScreen(services),
          _heroes(heroes) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    Task<> GradeUpAsync(Showing& it);

    LobbyBattleController& _heroes;
};
