#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/roster/HeroOrder.h"

class LobbyBattleController;
class LocalSettingsController;
class Marks;
struct ActorData;
struct CharacterInfo;
struct ClassData;

// The roster: every hero of every class, owned or not. The hero screens turn their pages in its order.
class UIClassMainModel final : public GameScreen<UIClassMainModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIClassMain", .From = eOrderFrom::Fixed, .Back = eBackKey::Pass, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Filter, Button_Sort)

    struct ActorCellInfo {
        const ActorData* Data = nullptr;            // the first grade
        std::shared_ptr<const CharacterInfo> Info;  // none: not owned
        const ClassData* Class = nullptr;
        int32_t BattlePoint = 0;
        bool IsRedDot = false, IsFavorite = false;
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<std::string> HaveText;
        Rows<ActorCellInfo> ActorCellInfos;
        ReactiveProperty<eHeroOrder> SortOption{eHeroOrder::Sort_LevelUp};
        ReactiveProperty<bool> IsFiltered{false};
    };

    UIClassMainModel(ScreenServices& services, LocalSettingsController& settings, LobbyBattleController& heroes,
                     Marks& marks)
        : GameScreen(services),
          _settings(settings),
          _heroes(heroes),
          _marks(marks) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

    // For tutorials: past the player's filter and order, which stay as he has saved them.
    void ShowEverybody(Showing& it);

private:
    std::vector<ActorCellInfo> ListAll() const;
    void Rebuild(Showing& it);
    void ShowSorted(Showing& it, std::vector<ActorCellInfo> rows);
    Task<> SortAsync(Showing& it);
    Task<> VisitAsync(Showing& it, int32_t group);
    void ToggleFavorite(Showing& it, ActorCellInfo& row);

    LocalSettingsController& _settings;
    LobbyBattleController& _heroes;
    Marks& _marks;
};
