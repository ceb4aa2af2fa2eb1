/*
 * Registers the launchers that steer units under the names by which they are asked for, then has
 * the AI groups add their kinds.
 */
#include "game/battle/ai/AIKinds.h"

#include "game/battle/ai/AILauncherV2EnemyNormal.h"
#include "game/battle/ai/PlayerAutoAILauncher.h"
#include "game/battle/ai/groups/AILauncherV2.h"
#include "game/battle/ai/tree/AILauncherV3.h"
#include "game/battle/core/bases/LauncherKind.h"

void AddAIKinds() {
    // Static, so the table stays in place after the call for whoever keeps a pointer into it.
    static constexpr LauncherKind kinds[] = {
        Bare<AILauncherV2EnemyNormal>("AILauncherV2EnemyNormal"),
        Bare<AILauncherV2DefenseEnemyNormal>("AILauncherV2DefenseEnemyNormal"),
        OnBody<AILauncherV2>("AILauncherV2"),
        OnBody<AILauncherV3>("AILauncherV3"),
        Bare<PlayerAutoAILauncher>("PlayerAutoAILauncher"),
    };
    AddLauncherKinds(kinds);
    AddAIGroupKinds();
}
