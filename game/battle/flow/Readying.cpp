/*
 * Brings a battle from its order to the moment before play. ReadyAsync first has LoadAsync gather
 * and hold the templates that the battle can need, then seeds chance, builds stage, heroes and
 * mode in a fixed order, and opens the HUD near the end. Game time stands still from before the
 * loading. What can't be played throws, which ends the readying and reaches whoever awaits it.
 */
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/physics/PhysicsWorld.h"
#include "game/battle/flow/BattleController.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/battle/view/labels/WUIHPView.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/AssetPool.h"
#include "game/core/CRandom.h"
#include "game/core/SoundController.h"
#include "game/core/TimeController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

// How a BattleController gets ready.

namespace {

// What the code of every battle names.
constexpr const char* CommonTemplates[] = {"WUIHpView",      "FX_EnemyRegen",          "FX_Teleport",
                                           "FX_Teleport2",   "FX_Lord_Revival",        "FX_Boss_Appearance",
                                           "FX_BossDie",     "FX_Minion_Summon",       "FX_Minion_Disappear",
                                           "FX_SuperArmor",  "FX_CrowdControl_Freeze", "IndicatorRect",
                                           "IndicatorCircle"};
constexpr int32_t CommonSkills[] = {MonsterLimiter::PenaltySkill, BattleController::AutoPlaySkill};

Task<> HoldTemplateOrFailAsync(BattleController& battle, std::string address) {
    if (!co_await battle.HoldTemplateAsync(address, battle.Life))
        throw std::runtime_error("the battle lacks the template " + address);
}

}  // namespace

Task<> BattleController::ReadyAsync(BattleOrder order, uint64_t seed) {
    if (!order.Stage || !order.Deck) throw std::runtime_error("a battle needs a stage and a deck");
    // Stored before the loading, since NameNeeds reads the deck and the stage from it.
    _order = std::move(order);
    BeginReadying();
    _readying.Hold(Game.Time.AddScale(0));
    Game.Pool.ReleaseWith(Life);
    Camera.Begin();
    co_await LoadAsync();

    Log(Format("Battle on stage {0}, seed {1}", GetStageIndex(), std::to_string(seed)));
    // Seeded after the loading, whose length can differ from run to run, and before the first unit
    // is made. What is drawn ahead of this line doesn't follow from the seed.
    CRandom.Seed(seed);
    // Anything left in the physics world by the last battle could make the same seed run
    // differently.
    PhysicsWorld::Current().BeginAnew();
    LevelControl = BuildLevelControlDatas();
    CreateStage();
    Party.CreateBattleFieldOwner();
    CreateDefaultCharacters();
    Party.AttachPartyPassiveSkills();
    Party.ApplySupportCurriculumSkill();
    LevelUps.Begin();
    // Comes after the passive skills, which can raise MaxHp: a hero raised from 100 to 120 would
    // otherwise begin with 100.
    for (BattleUnitInfo* hero : HeroInfos) hero->Hp = hero->MaxHp.Value();
    Drops.SetStageStartDropItems();
    ReadyMode();
    Missions.SetMissionInfos();
    Waves.MaxWave = int32_t(GetBattleWaves().size());
    if (!co_await Screens.OpenHudAsync(*this, _hud)) throw std::runtime_error("the battle's HUD never came");

    PlayBgm();
    // Set before the event goes out, so that its subscribers find the battle ready.
    IsBattleReady = true;
    PublishBattleEvent({.Kind = eBattleEvent::BattleReadyFlag});
}

void BattleController::NameNeeds(BattleNeeds& needs) const {
    needs.Address(GetAddress(), BattleNeeds::eNeed::Vital);
    NameOthers(needs);
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++)
        if (const auto hero = _order.Deck->GetCharacterInfo(slot)) needs.Hero(*hero);
    needs.Academy();
    needs.Skills(StageSkills());
    needs.Skills(Choices::DefaultSkills);
    needs.Skills(CommonSkills);
    const CommonStageData& stage = *_order.Stage;
    for (const int32_t box : {stage.DropBoxGroupStart, stage.DropBoxGroupNormal, stage.DropBoxGroupElite})
        needs.Box(box);
}

void BattleController::NameOthers(BattleNeeds& needs) const {
    const std::vector<int32_t> waves = GetBattleWaves();
    // Thrown while the needs are still being named, before the first load has begun.
    if (waves.empty()) throw std::runtime_error(Format("stage {0} has no waves", GetStageIndex()));
    for (const int32_t wave : waves) needs.Wave(wave);
    needs.Teachers();
}

Task<> BattleController::LoadAsync() {
    BattleNeeds needs;
    for (const char* address : CommonTemplates) needs.Address(address);
    NameNeeds(needs);

    std::vector<Task<>> loads;
    loads.push_back(ReadyDisplayAsync(Life));
    // What FindTemplate already finds isn't loaded again. A vital template is tried even when the
    // content has none, so that the load fails and the error names it; one for looks is then left
    // out. A missing stage thus ends the readying, while a missing effect only isn't seen.
    for (const auto& [address, need] : needs.Templates())
        if (!FindTemplate(address) && (need == BattleNeeds::eNeed::Vital || Game.Content.Has(address)))
            loads.push_back(HoldTemplateOrFailAsync(*this, address));
    co_await AllOf(std::move(loads));
}

void BattleController::CreateStage() {
    _stageView = Make<StageView>(GetAddress());
    // The template has loaded by now but can be of another sort: a hero's address gets through the
    // loading and fails here.
    if (!_stageView) throw std::runtime_error("'" + GetAddress() + "' is no stage");
    _stageView->Object().SetPosition({});
    _stageView->Setup(Camera.Object());
}

// --- Steps that modes replace ---

std::string BattleController::GetAddress() const { return GetStageData() ? GetStageData()->Address : ""; }

// Empty without stage data, which NameOthers refuses.
std::vector<int32_t> BattleController::GetBattleWaves() const {
    return GetStageData() ? GetStageData()->BattleWaves : std::vector<int32_t>();
}

LevelControl BattleController::BuildLevelControlDatas() const {
    const StageData* stage = GetStageData();
    if (!stage) return {};
    // Before the first win, or when the saved choice is for another stage, the levels are empty
    // and the control changes nothing.
    return {*stage, LevelControl::SavedLevels(*stage, Game.Player, Game.Settings),
            Service<StageLevelControlTable>()};
}

bool BattleController::OffersAutoMode() const {
    return Game.Player.Progress->IsClearTutorial(eTutorialType::UnlockFarming) &&
           Game.Player.Progress->IsClearStage(GetStageIndex());
}

eLocalSettingType BattleController::AutoModeSetting() const { return eLocalSettingType::BattleAutoStory; }

void BattleController::AttachHPView(BattleUnitInfo& unit) {
    const Template* original = FindTemplate("WUIHpView");
    // Without the template or a view there is no bar, and the unit does without one.
    auto* bar = original && unit.View ? Make<WUIHPView>(*original, &unit.View->Object()) : nullptr;
    if (!bar) return;
    bar->Object().SetPosition(unit.GetExtraPosition("HeadUp"));
    bar->Setup(unit);
}

BattleHudProfile BattleController::HudProfile() const {
    return {.HasWaveTrack = !GetStageData() || !GetStageData()->IsCharacterStory};
}

void BattleController::PlayBgm() {
    // Music that the content lacks is passed over and doesn't stop the readying.
    if (Game.Content.Has(_order.Stage->BGM)) Game.Sound.PlayBgm(_order.Stage->BGM);
}
