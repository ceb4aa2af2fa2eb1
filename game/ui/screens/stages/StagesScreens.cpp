#include "game/ui/screens/stages/StagesScreens.h"

#include "game/battle/flow/Battles.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

// While there are no screens to choose a stage on, the way to them starts the first lesson that isn't cleared.
class NextLesson {
public:
    NextLesson(LobbyNavigation& navigation, Battles& battles, PlayerDataManager& player, StageTable& stages,
               UIMessageBoxModel& boxes) {
        navigation.OpenWith(ScreenId::UIStageMain,
                            [&](ContentLink) { return StartAsync(battles, player, stages, boxes); });
    }

private:
    // The server asks for the stamina only when the lesson is won.
    static Task<bool> StartAsync(Battles& battles, PlayerDataManager& player, const StageTable& stages,
                                 UIMessageBoxModel& boxes) {
        int32_t lesson = 1;
        while (player.IsClearStage(lesson) && stages.ContainsKey(lesson + 1)) lesson++;
        const StageData* stage = stages.Find(lesson);
        if (stage && !player.IsEnough(stage->ReqItemInfo))
            co_await boxes.OpenConfirm(TextTable::Get("Item_Stamina"), TextTable::Get("UI_Stage_LackStamina"));
        else
            battles.Start({.Stage = stage, .Deck = player.GetDeckInfo(player.LastPlayDeckIndex)});
        co_return false;
    }
};

}  // namespace

ScreenFamily StagesScreens() {
    return {.AddModels = [](Services& services) { services.Add<NextLesson>(); }};
}
