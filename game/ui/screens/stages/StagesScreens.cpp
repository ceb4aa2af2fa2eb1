#include "game/ui/screens/stages/StagesScreens.h"

#include "game/battle/flow/Battles.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

// While there are no screens to choose a stage on, the way to them starts the first lesson that isn't cleared.
struct NextLesson {
    NextLesson(LobbyNavigation& navigation, Battles& battles, PlayerDataManager& player, StageTable& stages) {
        navigation.OpenWith(ScreenId::UIStageMain,
                            [&](ContentLink) { return StartAsync(battles, player, stages); });
    }

    static Task<bool> StartAsync(Battles& battles, PlayerDataManager& player, const StageTable& stages) {
        int32_t lesson = 1;
        while (player.IsClearStage(lesson) && stages.ContainsKey(lesson + 1)) lesson++;
        if (const auto deck = player.GetDeckInfo(player.LastPlayDeckIndex))
            battles.Start({.Stage = stages.Find(lesson), .Deck = deck});
        co_return false;
    }
};

}  // namespace

ScreenFamily StagesScreens() {
    return {.AddModels = [](Services& services) { services.Add<NextLesson>(); }};
}
