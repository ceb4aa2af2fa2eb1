/*
 * Everything is hooked up once, in the constructor: server replies become reward popups or a log
 * entry, failing screens become a message box, and the service window and the log hold back the
 * back key while they are open. All subscriptions and the reward tasks hang on _life. The lambdas
 * keep references to the constructor's arguments, so these have to outlive that scope.
 */
#include "game/app/ScreenLinks.h"

#include "game/core/LogCatcher.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/GearRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/services/ServiceCommon.h"
#include "game/services/local/ServiceWindow.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UITransitionModel.h"

ScreenLinks::ScreenLinks(MainServerHandler& server, PlayerDataManager& player, ServiceCommon& common,
                         ServiceWindow& window, LogCatcher& log, UIController& ui, UIMessageBoxModel& boxes,
                         UITransitionModel& transition) {
    const auto show = [this, &player, &ui](const WithRewards& gift) {
        _life.Start(ShowRewardsAsync(ui, player.Items->ToRewardInfos(gift.RewardInfos), _life));
    };
    server.WhenReply.Subscribe(
        [show, &common](const ISC_Common& reply) {
            // Replies arrive as their base type; the casts pick out the three kinds handled here
            // and let others pass.
            if (const auto* it = dynamic_cast<const SC_TutorialClear*>(&reply))
                common.LogTutorialClear(it->Tutorial);
            // A developer's gifts, for which no screen has asked.
            if (const auto* it = dynamic_cast<const SC_ItemAdd*>(&reply)) show(*it);
            if (const auto* it = dynamic_cast<const SC_GemAdd*>(&reply)) show(*it);
        },
        _life);
    // One box at a time: a second failure while the box is open adds nothing.
    const auto tell = [&ui, &boxes, &transition] {
        // Whoever leads to another scene under the cover tells it in their own words.
        if (!transition.IsCovered() && !ui.IsOpen("UIMessageBox"))
            boxes.Tell("UI_Error_Title", "UI_Error_Content");
    };
    ui.WhenFail.Subscribe(tell, _life);
    const auto keepBackKey = [this, &ui](ReactiveProperty<bool>& isOver, Guard& block) {
        const auto keep = [&ui, &block](bool isOpen) {
            // Assigning an empty Guard gives up the block. Window and log have a guard each, so
            // closing one does not free the key while the other is still open.
            block = isOpen ? ui.BlockEscape(UIController::eBlock::Everybody) : Guard();
        };
        isOver.Subscribe(keep, _life);
    };
    keepBackKey(window.IsOpen, _blockOfWindow);
    keepBackKey(log.IsShown, _blockOfLog);
}
