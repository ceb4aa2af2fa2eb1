/*
 * Makes up battles that were never fought, so that the battle screens can be opened with something
 * to show. SampleBattle builds a controller and fills it with heroes of the account; the functions
 * above it add what a single screen reads, such as the wave numbers, and open that screen.
 * SamplesOverBattle wraps all this in callbacks, so battles and rewards are built when a sample is
 * opened, not when the list is made.
 */
#include "game/ui/screens/battle/SampleBattle.h"

#include "engine/base/Services.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillModel.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"
#include "game/ui/screens/battle/result/UIBattleFinishModel.h"
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

namespace {

// The slot is the number of heroes added before this one, so the first gets 0 and leads. It must
// be read before InsertUnitPool.
void AddSampleHero(BattleController& battle, std::shared_ptr<const CharacterInfo> character) {
    const auto slot = int32_t(battle.HeroInfos.size());
    auto& hero = battle.NewUnit<BattleHeroInfo>(eUnitType::Hero, character->Data);
    hero.Info = std::move(character);
    hero.IsMainHero = slot == 0;
    // The shares of HP and mana below are taken from the maxima as they stand after this call.
    hero.FirstBuild();
    hero.Hp = hero.MaxHp / (slot + 1);
    hero.Mana = hero.MaxMana() / (slot + 1);
    // Every hero gets different figures: damage falls from 12,345,678 to 6,172,839 and 4,115,226,
    // while kills rise from 400 to 800 and 1,200.
    hero.Damage = 12'345'678 / (slot + 1);
    hero.KillCount = 400 * (slot + 1);
    // A group for which ChooseSkill finds nothing is passed over. The launchers are keyed by the
    // address of what Keep returns, because the local skill is gone after its turn of the loop.
    for (const int32_t group : hero.Data->AllSkillGroups)
        if (const auto skill = ChooseSkill(battle.Game, battle.Game.Skills.FirstOfGroup(group), 1))
            hero.SkillLaunchers[&hero.Keep(skill->Data)] = {};
    battle.InsertUnitPool(hero);
}

// Gives at most count kinds of items, fewer if the table has fewer visible rows, and none for 0.
// The amounts are 3, 703, 1403 and so on, from short to long numbers.
RewardInfos SampleRewards(size_t count) {
    std::vector<ItemServerFullInfo> granted;
    for (const ItemData& row : Service<ItemTable>())
        if (row.VisibleInventory && granted.size() < count)
            granted.push_back({.DataIndex = row.Index, .Count = 3 + 700 * int32_t(granted.size())});
    return Service<PlayerDataManager>().Items->ToRewardInfos(granted);
}

void OpenSampleHud(UIController& ui) {
    const auto battle = SampleBattle();
    // With 5 waves and the current one at 2, counted from 0, a wave track has two cleared, the
    // third running and the boss last. The 125 seconds read 02:05.
    battle->Waves.MaxWave = 5;
    battle->Waves.CurrentWaveRx = 2;
    battle->Waves.BattleWaveLimitRemainTime = 125;
    battle->Control.Begin();
    ui.Open<UIBattleControlModel>(battle);
}

void OpenSamplePick(UIController& ui) {
    const auto battle = SampleBattle();
    battle->LevelUps.SkillAttachRerollCount = 2;
    ui.Open<UIBattleAttachSkillModel>(battle);
}

void OpenSampleBonus(UIController& ui) {
    const auto battle = SampleBattle();
    battle->Waves.CurrentBattleWaveData = &*Service<BattleWaveTable>().begin();  // for its teacher
    ui.Open<UIBattleBonusSkillModel>(battle, 3);
}

// Needs no battle, only a teacher and the first skill of the teacher's group. The teacher table
// must have a row, since its first one is dereferenced.
void OpenSampleTeacher(UIController& ui) {
    const TeacherData& teacher = *Service<TeacherTable>().begin();
    const SkillData* skill = Service<SkillTable>().FirstOfGroup(teacher.CombineSkillGroup);
    ui.Open<UIBattleCombineTeacherSkillResultModel>(CombineTeacherSkillInfo{&teacher, skill}, false);
}

}  // namespace

// Takes heroes in the order of the account's map until the deck is full. The limit works because
// each added hero makes HeroInfos longer; a small account gives a smaller party.
std::shared_ptr<BattleController> SampleBattle() {
    std::shared_ptr<BattleController> battle = Services::Current().Make<BattleController>();
    for (const auto& [group, character] : battle->Game.Player.Heroes->GetAllCharacterInfos())
        if (std::ssize(battle->HeroInfos) < DeckInfo::MAX_ACTOR) AddSampleHero(*battle, character);
    return battle;
}

std::vector<ScreenSample> SamplesOverBattle(UIController& ui) {
    // Each callback owns a copy of the result and writes the rewards into it, hence mutable. The
    // controller is held by reference and must outlive the list.
    const auto finish = [&ui](BattleResult result, size_t rewards) {
        return [&ui, result, rewards]() mutable {
            result.Rewards = SampleRewards(rewards);
            ui.Open<UIBattleFinishModel>(SampleBattle(), result);
        };
    };
    const CharacterStoryStageData* node = &*Service<CharacterStoryStageTable>().begin();
    return {
        {"Battle", "Hud", [&ui] { OpenSampleHud(ui); }},
        {"Battle", "Pause", [&ui] { ui.Open<UIBattlePauseModel>(SampleBattle()); }},
        {"Battle", "Pick", [&ui] { OpenSamplePick(ui); }},
        {"Battle", "Bonus", [&ui] { OpenSampleBonus(ui); }},
        {"Battle", "Teacher", [&ui] { OpenSampleTeacher(ui); }},
        {"Battle", "Won", finish({.IsBattleResult = true, .BattleScore = 123456, .IsEnableRetry = true}, 22)},
        {"Battle", "Lost", finish({.BattleScore = 0, .IsEnableRetry = true}, 0)},
        {"Battle", "Over", finish({.IsBattleFinish = true, .IsEnableRetry = true}, 7)},
        {"Battle", "Story", finish({.IsBattleResult = true, .BattleScore = 5400, .Story = node}, 2)},
    };
}
