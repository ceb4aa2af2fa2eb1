/*
 * Runs battles without a player or a picture. A test picks a squad by power or by lesson, hands it
 * to Begin in a battle order, and then lets time pass with PlayWhile or PlayOut. LendAHand is for
 * use between frames, on top of the auto mode that Begin switches on. The constructor's login
 * comes before all of this, since the dummy heroes need an account for their skills.
 */
#include "game/testing/AutoPlay.h"

#include "engine/base/TestPaths.h"
#include "engine/world/SceneView.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/modes/BattleModes.h"
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/data/base/TableSheets.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"

AutoPlay::AutoPlay() {
    Game.Reply(ePacketType::Login, R"({"PID":0})");  // without an account no class teaches its skills
    IsNoting = false;
    SceneView::Current().Paints = false;
}

std::shared_ptr<DeckInfo> AutoPlay::SquadOfPower(int32_t power, std::vector<int32_t> heroes) {
    const auto deck = Game.Player().Heroes->CreateDummyDeckInfo();
    auto& lobby = Service<LobbyBattleController>();
    const auto count = int32_t(heroes.size()), maxLevel = CharacterInfo::GetMaxLevel();
    const auto grades = int32_t(Service<ActorTable>().OfGroup(heroes.front()).size());
    int32_t sum = 0;
    // Each step makes the squad a little stronger until its power is enough. First all heroes rise
    // by one level together. Past the last level one hero is promoted at a time: with three
    // heroes, step maxLevel + 1 promotes slot 0, + 2 slot 1, + 3 slot 2, and + 4 slot 0 again. The
    // list must not be empty, and its first hero sets how many grades there are.
    for (int32_t step = 1; sum < power && step <= maxLevel + count * (grades - 1); step++) {
        sum = 0;
        for (int32_t slot = 0; const int32_t group : heroes) {
            const int32_t promotions = std::max(0, step - maxLevel - slot + count - 1) / count;
            const auto hero =
                PlayerHeroes::CreateDummyCharacterInfo(group, 1 + promotions, std::min(step, maxLevel));
            sum +=
                lobby.CreateHeroExternal(hero)->GetBattlePoint() + BattlePointOfSkills(Game.Player(), *hero->Data);
            deck->AddDummyCharacterInfo(slot++, hero);
        }
    }
    EXPECT_GE(sum, power) << "is the most that these heroes have";
    return deck;
}

std::shared_ptr<DeckInfo> AutoPlay::SquadFor(const StageData& lesson, double times) {
    if (lesson.FixActorDatas.empty()) return SquadOfPower(int32_t(lesson.RecommendBattlePoint * times));
    const auto deck = Game.Player().Heroes->CreateDummyDeckInfo();
    for (int32_t slot = 0; const StageFixActorData& it : lesson.FixActorDatas)
        deck->AddDummyCharacterInfo(slot++, PlayerHeroes::CreateDummyCharacterInfo(it.Group, it.Grade, it.Level));
    return deck;
}

void AutoPlay::Begin(const BattleOrder& order, uint64_t seed) {
    Service<Battles>().Seed = seed;
    Start(MakeBattleFor(order.Stage), order);
    Attach(*Battle().FieldOwner, *Service<SkillTable>().Find(BattleController::AutoPlaySkill));
    Battle().Control.SetAutoMode(true);
}

void AutoPlay::PlayWhile(const std::function<bool()>& goesOn) {
    constexpr double frameSeconds = 0.06, mostSeconds = 600;
    // At 0.06 seconds a frame the limit is about 10,000 frames. The condition is asked before the
    // state is looked at, so the callback of PlayOut also sees the finished battle once.
    for (double seconds = 0; seconds < mostSeconds && goesOn(); seconds += frameSeconds) {
        if (Battle().State == eBattleState::Finished) break;
        Run(frameSeconds, frameSeconds);
    }
}

bool AutoPlay::PlayOut(const std::function<void()>& eachFrame) {
    PlayWhile([&] {
        eachFrame();
        return true;
    });
    return Battle().Result.IsBattleResult;
}

void AutoPlay::LendAHand(bool isChangeWanted) {
    Battle().Control.UseSpecialSkill(*Battle().HeroInfo.Value());
    for (BattleUnitInfo* unit : Battle().HeroInfos)
        if (BattleHeroInfo& hero = *unit->AsHero(); isChangeWanted || hero.IsQTEOpen())
            Battle().Control.ChangeMainHero(hero);
}

// From the source, as test programs ask for it before they load any table.
std::vector<int32_t> LessonsOfTheSeason() {
    std::vector<int32_t> lessons;
    // Counts up from 1 in the order of the rows and passes over those that don't carry the next
    // number: 1, 2, 900, 3 gives 1, 2, 3, while 1, 2, 4 ends at 2.
    for (const auto& row : TableSheet(SourceDir() / "content/tables/Stage.tsv").Rows)
        if (const int32_t next = int32_t(lessons.size()) + 1; row.Cells[0] == std::to_string(next))
            lessons.push_back(next);
    return lessons;
}
