/*
 * Checks the lobby's heroes against a real battle and against replies from the server. The fixture
 * logs in with one owned hero, lets the lobby build all, and then gathers in Told each hero that a
 * rebuild announces. The tests send further replies and compare the hero now kept with the earlier
 * one, or with its old numbers.
 */
#include "game/battle/modes/lobby/LobbyBattleController.h"

#include "game/data/StageTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestBattle.h"

namespace {

// Zozovu, some levels up and with her own staff.
constexpr auto Account = R"({"PID":5,"ServerTime":1000000,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Exp":5000,"EquipInfos":[7]}},
    "EquipInfos":{"7":{"DataIndex":28027,"Level":9,"EquipActorGroup":10001}}})";

struct LobbyBattle : testing::Test {
    LobbyBattle() {
        Test.Game.Reply(ePacketType::Login, Account);
        // Before the subscription, so that Told holds only what is rebuilt afterwards.
        Lobby.CreateAllHero();
        Lobby.WhenChangeCharacterInfo.Subscribe([this](auto hero) { Told.push_back(hero); }, Test.Game.Life);
    }
    std::shared_ptr<CharacterInfo> Owned(int32_t group) {
        return Test.Game.Player().Heroes->GetCharacterInfoByGroup(group);
    }

    TestBattle Test;
    LobbyBattleController& Lobby = Service<LobbyBattleController>();
    std::vector<LobbyBattleController::Hero> Told;
};

}  // namespace

TEST_F(LobbyBattle, AHeroHasThePowerThatItFightsWith) {
    const auto zozovu = Owned(10001);
    const int32_t shown = Lobby.GetBattlePoint(*zozovu);
    // Has the same 5000 Exp as the account's hero but not her staff, so the staff has to make the
    // difference.
    const auto bare = Lobby.CreateHeroExternal(PlayerHeroes::CreateDummyCharacterInfo(*zozovu->Data, 5000));
    EXPECT_GT(shown, bare->GetBattlePoint());
    EXPECT_EQ(Lobby.GetBattlePoint(*zozovu), shown) << "a preview is in no set";

    const auto deck = std::make_shared<DeckDummyInfo>(*Test.Game.Player().Heroes);
    deck->AddDummyCharacterInfo(0, zozovu);
    Test.Start(Services::Current().Make<BattleController>(), {Service<StageTable>().Find(1), deck});
    BattleHeroInfo& fighter = *Test->HeroInfo.Value();
    fighter.RemoveUpkeepEffectsOfGroup(fighter.Data->PartyPassiveSkillGroup);  // which depends on who comes along
    EXPECT_EQ(fighter.GetBattlePoint(), shown);
    // Build sets Hp last, from the finished MaxHp. A hero filled up too early would show here.
    EXPECT_EQ(fighter.MaxHp.Value(), Lobby.GetHero(zozovu.get())->Hp.Value());
}

TEST_F(LobbyBattle, OneThatIsWonIsBuiltFromItsRecordAndTheOldOneStaysReadable) {
    // Not owned at login, so it is a dummy of level 1. Holding the pointer keeps the object
    // readable after it has been disposed.
    const auto before = Lobby.BattleHeroInfos().at(12501);
    EXPECT_EQ(before->CharacterLevel, 1);
    Test.Game.Reply(ePacketType::AccountGet, R"({"PID":6,"ServerTime":1000000,
        "CharacterInfos":{"10001":{"DataIndex":10001},"12501":{"DataIndex":12501,"Exp":5000}}})");
    Test.Run(0.1);

    const auto now = Lobby.GetHero(Owned(12501).get());
    EXPECT_EQ(now->Info, Owned(12501));
    EXPECT_GT(now->GetBattlePoint(), before->GetBattlePoint());
    // Exactly one: a single reply must not build the same hero twice.
    EXPECT_EQ(std::ranges::count(Told, now), 1);
    EXPECT_TRUE(before->IsDisposed());
}

// Screens that show it may be open already, and are drawn with the reply.
TEST_F(LobbyBattle, WhateverIsRaisedCountsAtOnce) {
    // The cases build on each other within one account: PIDs rise from 6 to 10, and the
    // curriculum's level 2 follows its level 1. Each has to add strength to what the one before
    // left.
    const struct {
        ePacketType Raised;
        const char* Reply;
    } cases[] = {
        {ePacketType::CurriculumOpen, R"("PID":6,"CurriculumInfos":{"73002":{"Level":1}})"},
        {ePacketType::CurriculumLevelUp, R"("PID":7,"CurriculumInfos":{"73002":{"Level":2}})"},
        {ePacketType::ClassLevelUp, R"("PID":8,"ClassInfos":{"1":{"Level":5}})"},
        {ePacketType::IntensiveMajorEnchant, R"("PID":9,"Weapon":5,"Try":[1],"Success":[9,9,9,9,9,9,9,9])"},
        {ePacketType::SkillLevelUp, R"("PID":10,"SkillLevels":{"10431":5})"},
    };
    // Fetches the hero anew at each call, because a rebuild replaces it. The qualified name takes
    // the figure of the base class, even where BattleHeroInfo has its own.
    const auto strength = [this] { return Lobby.GetHero(Owned(10001).get())->BattleUnitInfo::GetBattlePoint(); };
    for (const auto& it : cases) {
        const int32_t before = strength();
        // No Test.Run comes between the reply and the check, so the rebuild has to happen within
        // the reply itself.
        Test.Game.Reply(it.Raised, "{" + std::string(it.Reply) + "}");
        EXPECT_GT(strength(), before) << EnumName(it.Raised);
    }
}

TEST_F(LobbyBattle, RebuildsLeaveNothingBehind) {
    const auto objects = [this] { return std::ranges::distance(Lobby.Root().Children()); };
    const auto count = objects();
    const int32_t power = Lobby.GetBattlePoint(*Owned(10001));
    for (int i = 0; i < 3; i++) {
        Lobby.ForceCreateHero(Owned(10001));
        // Nobody holds the result, so the preview is released at the end of this statement.
        Lobby.CreateHeroExternal(Owned(10001));
        Lobby.CreateAllHero();
    }
    Test.Run(0.1);
    EXPECT_EQ(objects(), count);
    // Effects for the party that a released hero left behind would raise this number with each
    // round.
    EXPECT_EQ(Lobby.GetBattlePoint(*Owned(10001)), power);
    // Three rounds with one ForceCreateHero each. Neither CreateHeroExternal nor CreateAllHero
    // tells anybody.
    EXPECT_EQ(Told.size(), 3u);
}
