#pragma once

#include "game/battle/flow/BattleController.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/cells/Thing.h"
#include "game/ui/framework/stack/GameScreen.h"

class App;

// What lies over the field for the whole battle: the stick, the party, the waves, the boss. What changes all the
// time, such as HP, the cells read from the battle themselves.
class UIBattleControlModel final : public GameScreen<UIBattleControlModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIBattleControl", .From = eOrderFrom::Fixed, .Order = 100, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonPause, ToggleAuto, ButtonOption)

    struct HeroRow {
        BattleHeroInfo* Hero = nullptr;
        bool IsDummy = false;  // lent by the lesson
    };
    struct WaveRow {
        std::string Name;
        bool IsBoss = false;  // the last one
        bool IsClear = false, IsRun = false;
    };
    // All bosses as one.
    struct BossRow {
        std::string Name;
        int64_t CurrentHp = 0, MaxHp = 0;
        int64_t HpStepAmount = 0;  // of one line of the bar
    };

    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<BattleController> battle) : Battle(std::move(battle)) {}
        const std::shared_ptr<BattleController> Battle;
        const BattleHudProfile Profile = Battle->HudProfile();
        bool IsTutorial() const { return Profile.ScriptStep; }
        // A script takes these away, and gives all but the first back.
        ReactiveProperty<bool> IsShowButtons{true}, IsShowStick{true}, IsShowLevel{!IsTutorial()},
            IsShowHeroes{!IsTutorial()};

        ReactiveProperty<Vec2> DragDir;
        ReactiveProperty<bool> IsTouch{false};
        ScopeSlot Steering;

        Rows<HeroRow> Heroes;
        ReactiveCommand<BattleHeroInfo*> WhenShake;  // a tap on its cell was refused
        Rows<WaveRow> Waves;
        Rows<Icon> ExtraBuffs;
        ReactiveProperty<std::string> Timer;
        ReactiveProperty<std::optional<BossRow>> Boss{std::nullopt};
        ReactiveProperty<bool> IsMainHeroHPAlert{false};
    };

    UIBattleControlModel(ScreenServices& services, App& app) : GameScreen(services), _app(app) {}
    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    void WhenChangeBattleControlUIStep(Showing& it, int32_t step);
    Task<> AskToExitAsync(Showing& it);
    std::vector<HeroRow> HeroesOf(const BattleController& battle, bool isOnlyMainHero = false) const;
    std::vector<Icon> ExtraBuffsOf(const BattleController& battle) const;

    App& _app;
};

// For a notice over the field: it makes way for a show together with the HUD.
void HideWithControls(CallUIEvent& notice);

// 02:05, without the hours; nothing when there is no time to count.
std::string WaveTimerText(float seconds);
