#include "engine/base/BenchRatio.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestGame.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipModel.h"

namespace {

constexpr int32_t Zozovu = 10001, Staff = 28506;

void OwnWeapons(PlayerDataManager& player, uint32_t count) {
    std::map<uint32_t, EquipServerInfo> weapons;
    for (uint32_t index = 1; index <= count; index++)
        weapons[index] = {Staff + int32_t(index % 5), 1 + int32_t(index % 90), {0, -1, -1}};
    player.Data.EquipInfos.clear();
    player.Items->SetupEquipInfo(weapons);
}

// A list of 240 may cost half as much again as one of 20: from the tap to the first frame that shows it.
void OpeningAFullInventory(benchmark::State& state) {
    TestGame game;
    game.Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    PlayerDataManager& player = game.Player();
    OwnWeapons(player, 20);
    auto few = player.Data.EquipInfos;
    OwnWeapons(player, 240);
    auto many = player.Data.EquipInfos;

    const auto openWith = [&](auto& weapons) {
        std::swap(player.Data.EquipInfos, weapons);
        const auto it = game.Ui().Open<UICharacterInfoEquipModel>(Zozovu);
        game.WaitUntil([&it] { return bool(it->View); });
        game.Run();
        it->Close();
        std::swap(player.Data.EquipInfos, weapons);
    };
    // One stays open, so that nothing has to be loaded again.
    game.Seen(*game.Ui().Open<UICharacterInfoEquipModel>(Zozovu));
    CompareToFloor(state, [&] { openWith(many); }, [&] { openWith(few); }, 1.5);
}
BENCHMARK(OpeningAFullInventory)->UseManualTime()->Iterations(21)->Unit(benchmark::kMillisecond);

}  // namespace
