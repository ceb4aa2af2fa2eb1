#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/heroes/ShownHero.h"
#include "game/ui/screens/heroes/levels/ExpMaterials.h"

class LobbyBattleController;

// Raises a hero's level for materials and gold.
class UICharacterLevelUpModel final : public GameScreen<UICharacterLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp, Button_Goto)

    struct Progress {
        int32_t Level = 0;
        float ExpRate = 0;  // of the way to the next one
    };
    // What the choice would bring and cost.
    struct CellInfo {
        Progress Current, Result;
        int32_t RequireGoldCount = 0, CurrentGoldCount = 0;
        bool CanLevelUp = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup) : Hero(actorGroup) {}

        const ShownHero Hero;
        ShownHero::Record Portrayed;
        Rows<StudyMaterial> MaterialCellInfos;
        CountChoice Count;  // of the selected material
        ReactiveProperty<CellInfo> Preview;
        ReactiveCommand<size_t> WhenPlaySelectFx;  // with the row
    };

    UICharacterLevelUpModel(ScreenServices& services, LobbyBattleController& heroes)
        : GameScreen(services),
          _heroes(heroes) {}

    // For the tutorial, while it is open: counts up to ten of the selected material, and says whether they and the
    // gold will do.
    Task<bool> ProcessTutorial(float duration);
    // Raises without asking. False when nothing came of it, which the player has been told.
    Task<bool> ProcessTutorial2();

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    int32_t UsableCount(Showing& it, const StudyMaterial& material) const;
    void Choose(Showing& it, StudyMaterial& material, int32_t count);
    void ShowPreview(Showing& it);
    Task<bool> LevelUpAsync(Showing& it, bool isConfirm);

    LobbyBattleController& _heroes;
};
