/*
 * Measures two costs for a very large account: taking in the login reply, and asking for all red
 * dots after a change. LargeAccount writes the reply and the matching table rows together, then
 * provides the player that takes the reply. The login is compared with a plain JSON parse of the
 * same text, and the dots with a limit of one millisecond a round.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include <nlohmann/json.hpp>

#include "engine/base/BenchRatio.h"
#include "engine/base/Services.h"
#include "engine/base/fields/Json.h"
#include "engine/platform/App.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/Packets.h"
#include "game/player/ContentLocks.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"

namespace {

// All must be above 0, as the lists in the reply are closed by overwriting their last comma.
constexpr int Items = 1000, Equips = 240, Heroes = 60, Achievements = 3000;

// An account as large as they become, from the text of the login's reply on.
struct LargeAccount {
    // Runs after all members below are built, so Game can already take tables. Each index that the
    // reply uses for items, equipment and heroes gets a row here.
    LargeAccount() {
        std::string items = "Index\n", equips = "Index\n", actors = "Index\tGroup\n";
        Reply = R"({"Error":0,"NickName":"Mina","ServerTime":1700000000000,"ItemInfos":{)";
        for (int i = 1; i <= Items; i++) {
            items += Format("{0}\n", i);
            Reply += Format("\"{0}\":{{\"Count\":{1}}},", i, i * 37);
        }
        // Turns the comma after the last item into the brace that closes the list.
        Reply.back() = '}';
        Reply += R"(,"EquipInfos":{)";
        for (int i = 1; i <= Equips; i++) {
            equips += Format("{0}\n", i);
            // The key is the number of the single piece, from 100001 on, and DataIndex its row in
            // the table, from 1 on.
            Reply +=
                Format(R"("{0}":{{"DataIndex":{1},"Level":{2},"Gems":[0,0,0],"Lock":false,"RandomSkillGroup":{3},)"
                       R"("EquipActorGroup":0}},)",
                       100000 + i, i, i % 100, 4000 + i);
        }
        Reply.back() = '}';
        Reply += R"(,"CharacterInfos":{)";
        for (int i = 1; i <= Heroes; i++) {
            actors += Format("{0}\t{0}\n", i);
            Reply += Format(R"("{0}":{{"Exp":{1},"DataIndex":{0},"EquipInfos":[0,0,0,0,0,0],"Cards":[0,0,0],)"
                            R"("CardOpen":0,"Title":1,"BattleCount":50,"Count":0,"Skin":0,"Pass1Geted":1,)"
                            R"("Pass2Geted":0,"Story":3,"Cos1":0,"Cos2":0,"StartSkill":0}},)",
                            i, i * 1000);
        }
        Reply.back() = '}';
        Reply += '}';
        // Most of them belong to one hero.
        std::string achievements = "Index\tGroup\tMissionType\tTypeValue\tGoalValue\tResetType\n";
        // Spreads the achievements evenly over the heroes, 3000 / 60 = 50 for each: number 59 goes
        // to hero 60, and number 60 to hero 1 again.
        for (int i = 1; i <= Achievements; i++)
            achievements += Format("{0}\t{0}\tCharacterLevel\t{1}\t99\tNormal\n", i, i % Heroes + 1);
        // Every table is added, but only the four with a text of their own are given rows here.
        for (const TableEntry& entry : AllTables()) {
            entry.AddTo(Game);
            const auto* source = entry.Name == "Item"          ? &items
                                 : entry.Name == "Equip"       ? &equips
                                 : entry.Name == "Actor"       ? &actors
                                 : entry.Name == "Achievement" ? &achievements
                                                               : nullptr;
            if (source) entry.In(Game).LoadSource(entry.Name, *source);
        }
    }

    std::string Reply;
    // The order of the members matters: App needs the device, the store needs both, the settings
    // need the store, and the player needs the device and the settings.
    Services Game;
    FrameLoop Loop;
    std::unique_ptr<Device> Phone = Device::Make(std::filesystem::temp_directory_path() / "player-bench");
    App Program{*Phone};
    SettingsStore Store{Phone->DataFolder / "settings.json", Program};
    LocalSettingsController Settings{Store};
    PlayerDataManager Player{*Phone, Settings};
};

// From the text as it arrives, in which the reply is itself a text. The floor is what a JSON library needs to
// parse the reply alone.
void LoginToAccount(benchmark::State& state) {
    LargeAccount account;
    Json envelope(Json::Kind::Object);
    // Written as a text within a text, the reply has its quotes escaped, and login has to undo
    // that before it can read the account.
    envelope.Add("param1", Json(Json::Kind::Text, account.Reply));
    const std::string arrived = envelope.Write();
    std::string fault;
    const auto login = [&] {
        const auto opened = Json::Parse(arrived);
        account.Player.Take(ePacketType::Login, opened->Find("param1")->Text(), 0, fault);
    };
    CompareToFloor(state, login, [&] { benchmark::DoNotOptimize(nlohmann::json::parse(account.Reply)); }, 3);
    const PlayerData& data = account.Player.Data;
    // A login that fails or stops halfway would look fast. The sizes also have to hold after many
    // logins to one player, so each must replace the lists and not add to them.
    if (data.ItemInfos.size() != Items || data.EquipInfos.size() != Equips || data.CharacterInfos.size() != Heroes)
        state.SkipWithError(("the account is not whole: " + fault).c_str());
}
BENCHMARK(LoginToAccount)->UseManualTime()->Unit(benchmark::kMicrosecond);

// What a reply costs the frame in which it comes, were every dot of the game on the screen.
void AllRedDotsAfterAChange(benchmark::State& state) {
    LargeAccount account;
    std::string fault;
    // The login stands outside the loop and isn't measured.
    account.Player.Take(ePacketType::Login, account.Reply, 0, fault);
    struct : IConfirmBox {
        Task<> OpenConfirm(std::string, std::string) override { co_return; }
        Task<> OpenConfirmOverlay(std::string, std::string) override { co_return; }
    } box;
    ContentLocks locks(account.Player, box);
    Marks marks(account.Player, locks, account.Settings);
    const std::clock_t began = std::clock();
    for (auto _ : state) {
        // Without a change in every round, the dots would hand out their kept answers for the rest
        // of the second, and the loop would measure only that.
        account.Player.Progress->SetupNickName("Mina");
        // Starts behind None, which is 0, and stops before Last, which is the size of the array of
        // answers.
        for (int type = 1; type < int(eReddotType::Last); type++)
            benchmark::DoNotOptimize(marks.IsOn(eReddotType(type)));
    }
    // Processor time over the whole loop, divided by the rounds below to give the mean for one
    // change and all dots.
    const double milliseconds = 1000.0 * double(std::clock() - began) / CLOCKS_PER_SEC;
    state.SetLabel(Verdict(milliseconds / double(state.iterations()), 1, " ms"));
}
BENCHMARK(AllRedDotsAfterAChange)->Unit(benchmark::kMicrosecond);

}  // namespace
