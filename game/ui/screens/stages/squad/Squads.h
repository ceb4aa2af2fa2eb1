#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/heroes/roster/HeroOrder.h"
#include "game/ui/screens/stages/squad/DeckEditor.h"

class LobbyBattleController;
class LocalSettingsController;
struct CharacterInfo;
struct CostumeData;
struct SkillData;

// A hero in a slot or on the bench. Its buttons are heard as "Remove", "Info", "StartSkill" and "Favorite".
struct SquadRow {
    std::shared_ptr<CharacterInfo> Info;  // none: an empty slot
    int32_t BattlePoint = 0;
    std::vector<const CostumeData*> CostumeDatas = {};
    const SkillData* StartSkillData = nullptr;
    bool IsFavorite = false;
    bool IsDummy = false;  // lent by the stage
    bool IsRemovable = false;
};

// The order of the bench, behind the favourites. The device keeps its number.
ENUM(eSortType, int32_t, LevelUp = 0, LevelDown, BattlePointUp, BattlePointDown)
// By that number.
constexpr eHeroOrder BenchOrders[] = {eHeroOrder::Sort_LevelUp, eHeroOrder::Sort_LevelDown,
                                      eHeroOrder::Sort_BattlePointUp, eHeroOrder::Sort_BattlePointDown};
// Without an order, and where it leaves them equal, they stay as they are.
void SortBench(std::vector<SquadRow>& bench, std::optional<eSortType> order);

// What the openings of the deck chooser and the formation hold.
struct SquadShowing : CallUIEvent {
    DeckEditor Decks;
    std::shared_ptr<DeckDummyInfo> DummyInfo;  // in place of the decks: it can't be changed
    std::optional<eSortType> SortType;
    ReactiveProperty<bool> IsEditMode{false};

    // These follow from the above.
    ReactiveProperty<int32_t> CurrentDeckIndex{0}, BattlePoint{0};
    Rows<SquadRow> ActorCellInfos;  // the bench: all who aren't in the deck
    Rows<SquadRow> DeckCellInfos;   // the leader first

    ReactiveCommand<size_t, size_t> SwapSlotCell;  // one slot was dropped on another
};

// Puts squads together, for both screens. Nothing is sent before it is saved.
class Squads {
public:
    Squads(ScreenServices& services, LobbyBattleController& lobby, LocalSettingsController& settings)
        : _ui(services.UI),
          _player(services.Player),
          _server(services.Server),
          _boxes(services.Boxes),
          _lobby(lobby),
          _settings(settings) {}

    // Shows the deck of that key, and hears the taps on slots and bench.
    void Edit(SquadShowing& it, int32_t key);
    void ShowDeck(SquadShowing& it, int32_t key);
    // The bench begins at its top, unless it is only refreshed.
    void Refresh(SquadShowing& it, eRows how = eRows::New);
    // False when the server has not taken the changes; the player has been told.
    Task<bool> SaveAsync(SquadShowing& it);

private:
    SquadRow RowOf(std::shared_ptr<CharacterInfo> hero) const;
    std::vector<SquadRow> SlotsOf(const SquadShowing& it) const;
    std::vector<SquadRow> BenchOf(const SquadShowing& it) const;
    void Press(SquadShowing& it, SquadRow row, std::string_view button);
    Task<> ShowHeroAsync(SquadShowing& it, int32_t group);
    void ShowStartSkill(const SquadRow& row);

    UIController& _ui;
    PlayerDataManager& _player;
    MainServerHandler& _server;
    UIMessageBoxModel& _boxes;
    LobbyBattleController& _lobby;
    LocalSettingsController& _settings;
};
