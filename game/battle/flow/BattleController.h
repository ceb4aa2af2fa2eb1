#pragma once

#include <any>

#include "game/battle/flow/BattleCamera.h"
#include "game/battle/flow/IBattleScreens.h"
#include "game/battle/flow/LevelControl.h"
#include "game/battle/flow/end/Deaths.h"
#include "game/battle/flow/end/Defeat.h"
#include "game/battle/flow/end/Result.h"
#include "game/battle/flow/growth/CombineTeachers.h"
#include "game/battle/flow/growth/Drops.h"
#include "game/battle/flow/growth/LevelUps.h"
#include "game/battle/flow/growth/Missions.h"
#include "game/battle/flow/growth/MonsterLimiter.h"
#include "game/battle/flow/party/HeroControl.h"
#include "game/battle/flow/party/Party.h"
#include "game/battle/flow/waves/Bosses.h"
#include "game/battle/flow/waves/Spawners.h"
#include "game/battle/flow/waves/Summons.h"
#include "game/battle/flow/waves/Waves.h"
#include "game/battle/view/VisibleBattleController.h"
#include "game/player/records/DeckInfo.h"

class App;
class BattleNeeds;
class Battles;
class ITutorial;
class StageView;
enum class eLocalSettingType : int32_t;
enum class eTutorialType : int32_t;

// What is to be played.
struct BattleOrder {
    const CommonStageData* Stage = nullptr;
    std::shared_ptr<const DeckInfo> Deck;
    const CharacterStoryStageData* Story = nullptr;  // the node of a hero's story that the stage belongs to
};

// Rebirth leads back to Playing; all else only goes on. Defeat and Victory are last scenes.
enum class eBattleState { Readying, Playing, Rebirth, Defeat, Victory, Finished, Closed };

// What the HUD shows of a battle.
struct BattleHudProfile {
    bool HasWaveTrack = true, HasBossRow = true;
    // Of a scripted battle: how far its script has come. The HUD then appears piece by piece.
    const ReactiveProperty<int32_t>* ScriptStep = nullptr;
};

// One real battle, from its readying to its close; `Battles` makes it. The work is done by its members, which
// screens read and call. A mode replaces single steps.
class BattleController : public VisibleBattleController, public std::enable_shared_from_this<BattleController> {
public:
    static constexpr int32_t AutoPlaySkill = 200201;

    explicit BattleController(Services& services);
    ~BattleController() override;

    IBattleScreens& Screens;
    ::Battles& Battles;

    // --- What is played ---

    const BattleOrder& Order() const { return _order; }
    // Nothing when the stage comes from another table.
    template <class Row = StageData>
    const Row* GetStageData() const {
        return dynamic_cast<const Row*>(_order.Stage);
    }
    int32_t GetStageIndex() const { return _order.Stage->Index; }
    const DeckInfo* GetDeckInfo() const override { return _order.Deck.get(); }
    StageView& GetStageView() const { return *_stageView; }

    // --- Its course ---

    // In its scene, which is still empty. Throws when it can't be played. Game time stands until Play.
    Task<> ReadyAsync(BattleOrder order, uint64_t seed);
    void Play();
    void PauseBattle();                 // for as long as the pause popup is open
    void CallFinishUI(bool isSuccess);  // only the first call counts
    void Close();                       // at once; who wants the lobby calls Battles::Leave
    // A task without which the battle can't go on: when it fails, the player is told and leaves.
    void Run(Task<> task, Scope& scope);
    // Starts it as soon as time runs and no boss is on its way, unless it is done or another one plays. The mode
    // hands itself in.
    void AskForTutorial(eTutorialType type, std::any mode);
    // For a last scene, until the scope ends: time, stick and the party's skills stand, and nothing is seen of an
    // ultimate. Warnings and numbers go for good.
    void FreezeForShow(Scope& show);
    void ClearTheAir();  // of warnings, numbers and trails, for good

    ReactiveProperty<eBattleState> State{eBattleState::Readying};
    bool IsPauseBattle() const { return _isPauseBattle; }
    // For what would come up over it: a pause may have begun in the middle of a pick, as the game went to the
    // background.
    auto WaitForPause(Scope& scope) {
        return Until([this] { return !_isPauseBattle; }, scope);
    }
    bool IsCloseBattle() const { return Life.Ended(); }
    // Playing, with no boss on its way in or out: clocks count, and picks may be offered.
    bool IsInPlay() const;
    double BattleStartTime = -1;  // of game time

    Scope Fight{Life};  // ends as soon as it is won or lost: for waves, picks and all that a defeat cuts short

    // --- Its members ---

    ::LevelControl LevelControl;
    BattleCamera Camera{*this};
    ::Party Party{*this};
    HeroControl Control{*this};
    ::Waves Waves{*this};
    ::Spawners Spawners{*this};
    ::Bosses Bosses{*this};
    ::Summons Summons{*this};
    ::Drops Drops{*this};
    ::LevelUps LevelUps{*this};
    ::Choices Choices{*this};
    ::CombineTeachers CombineTeachers{*this};
    ::MonsterLimiter MonsterLimiter{*this};
    ::Missions Missions{*this};
    ::Deaths Deaths{*this};
    ::Defeat Defeat{*this};
    ::Result Result;

    // Puts a unit into the list of its kind, from where it takes part.
    void InsertUnitPool(BattleUnitInfo& unit);
    void AttachSkills(BattleUnitInfo& unit, std::span<const int32_t> indices);  // those that have a row

    // --- Steps that modes replace: readying, in this order ---

    virtual void BeginReadying() {}
    virtual std::string GetAddress() const;  // of the stage's template
    virtual std::vector<int32_t> GetBattleWaves() const;
    virtual void NameNeeds(BattleNeeds& needs) const;
    virtual void NameOthers(BattleNeeds& needs) const;  // the enemies, and who joins from outside the squad
    virtual ::LevelControl BuildLevelControlDatas() const;
    virtual bool OffersAutoMode() const;
    virtual eLocalSettingType AutoModeSetting() const;
    virtual std::vector<int32_t> StageSkills() const { return _order.Stage->StageSkillGroups; }
    virtual void CreateDefaultCharacters() { Party.CreateLeaderAndReserve(); }
    virtual void AttachHPView(BattleUnitInfo& unit);
    virtual void ReadyMode() {}  // what else a mode puts on the field
    virtual BattleHudProfile HudProfile() const;
    virtual void PlayBgm();

    // --- In play ---

    virtual Task<> PlayBattle();
    virtual Task<> BeginWaveAsync();  // the one that Waves.CurrentWaveRx names
    // Nothing: the clock is the mode's own.
    virtual std::optional<float> WaveLimitTime(const BattleWaveData& wave) const { return wave.LimitTime; }
    virtual Task<> BetweenWavesAsync();
    virtual void CheckTaskWork();  // at the last point of each frame in play
    virtual void DropItemByDie(BattleUnitInfo& unit) { Drops.DropItemByDie(unit); }
    // What no blow takes from it. Who may die has none.
    virtual int64_t LeastHp(const BattleUnitInfo&) const { return std::numeric_limits<int64_t>::min(); }

    // --- A boss's entry, in this order, and its fall ---

    virtual Vec2 GetSpawnBossPosition(const EnemyRegenData&) { return Bosses.GetSpawnBossPosition(); }
    virtual Task<> ShowBossCutSceneUIAsync(BattleUnitInfo& boss, Scope& scope) {
        return Screens.ShowBossCutSceneAsync(boss, scope);
    }
    virtual Task<> PlaySpawnBossFxAsync(BattleUnitInfo& boss, Scope& scope) {
        return Bosses.PlaySpawnBossFxAsync(boss, scope);
    }
    virtual Task<> WaitForBossSpawnAsync(Scope&) { co_return; }  // it stands there, armed, but is not listed yet
    virtual Task<> LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill,
                                    Scope& scope) {
        return Bosses.LastBossDieAsync(attacker, boss, isOverKill, scope);
    }

    // --- Picks and missions ---

    virtual SkillChoices GetNewAbilitys() { return Choices.GetNewAbilitys(); }
    virtual SkillChoices GetAddHeroAbilitys() { return Choices.GetAddHeroAbilitys(); }
    virtual const TeacherData* GetBattleLevelUpSkillTeacher() { return CombineTeachers.Draw(); }
    // While a script points at them, the cards of a pick come in its order, below the main hero alone.
    virtual bool IsPickGuided() const { return false; }
    virtual void UpdateMissionInfos(bool isBattleClearUpdate) { Missions.UpdateMissionInfos(isBattleClearUpdate); }

    // --- At the end ---

    virtual int32_t CalcBattleScore() const { return Result.CalcBattleScore(); }
    // Nothing when the server has not taken it; the player has been told why, and may have it sent again.
    virtual Task<std::optional<BattleResult>> SendResultAsync() { return Result.SendAsync(); }

    // --- What skills see ---

    bool IsReal() const final { return true; }
    void RequestReposition(BattleUnitInfo& unit) override { Spawners.RequestReposition(unit); }
    void Attack(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo damage) override;
    void Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) override;
    bool IsMoveBlocked() const override { return Control.IsBlockMoveController; }
    Guard HideControls() override { return Control.HideControls(); }
    bool ChangeMainHero(BattleHeroInfo& next) override { return Control.ChangeMainHero(next); }
    bool IsValidQTE() const override;
    bool UseSpecialSkill(BattleHeroInfo& hero) override { return Control.UseSpecialSkill(hero); }

    std::optional<Rect> MapBounds() const override;
    Rect Seen() const override { return Camera.Seen(); }
    void ChangeCameraOrthoSize(float size, float seconds, Clock clock) override;
    void ShakeCamera(float seconds, float amplitude, float frequency) override;
    Guard LendCamera() override { return Camera.Lend(); }
    bool ShowsUltimates() const override;  // neither in a boss's last scene nor once the battle is decided
    float EffectAlphaAt(Vec2 place) const override;
    Task<> ShowCutInAsync(SkillContext it, Scope& scope) override;

protected:
    void WatchTaskWork();  // calls CheckTaskWork

private:
    Task<> LoadAsync();
    void CreateStage();
    Task<> GuardAsync(Task<> task);
    void PauseWhileNobodyLooks();
    Task<> PauseAsync();
    Task<> TeachAsync(eTutorialType type, std::any mode);

    App& _app;
    ITutorial& _tutorial;
    BattleOrder _order;
    Ref<StageView> _stageView;
    Scope _readying{Life};  // until it plays
    Scope _hud{Life};
    Reasons _lastScenes;
    bool _isPauseBattle = false;
};
