#pragma once

#include "game/ui/screens/stages/squad/Squads.h"

class Battles;
class ITutorial;
struct CommonStageData;
struct ItemInfo;

// The last screen before a battle of any mode: which squad goes in, and is it strong enough?
class UIDeckSelectModel final : public GameScreen<UIDeckSelectModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIDeckSelect", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Deck1, Button_Deck2, Button_Deck3, Button_Edit,
                  Button_BattleStart, Button_EndEdit)

    struct Showing : SquadShowing {
        explicit Showing(const CommonStageData* stage, const ItemInfo* cost = nullptr)
            : Stage(*stage),
              Cost(cost) {}
        const CommonStageData& Stage;
        const ItemInfo* const Cost;  // of a victory
        int32_t RecommendBattlePoint = 0;
        bool IsLack() const { return BattlePoint < RecommendBattlePoint; }
    };

    UIDeckSelectModel(ScreenServices& services, Squads& squads, ITutorial& tutorial, Battles& battles)
        : GameScreen(services),
          _squads(squads),
          _tutorial(tutorial),
          _battles(battles) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { _squads.Refresh(it, eRows::Refreshed); }
    void WhenCloseView(Showing& it) { _currentDeckIndex = it.Decks.Key(); }
    Task<> On(Showing& it, eEventType event);
    Task<bool> OnReqClose(Showing& it);

private:
    std::shared_ptr<DeckDummyInfo> GivenDeckOf(const CommonStageData& stage) const;
    Task<bool> IsReadyAsync(Showing& it);
    Task<> StartBattleAsync(Showing& it);

    Squads& _squads;
    ITutorial& _tutorial;
    Battles& _battles;
    int32_t _currentDeckIndex = 0;  // from one opening to the next
};

// What the start button of every mode does, and the one for another try: on to the squad, or to more stamina when
// the player can't pay. A full wardrobe has no room for what the dressing room gives.
void ChooseSquadFor(const CommonStageData& stage, const ItemInfo* cost);
