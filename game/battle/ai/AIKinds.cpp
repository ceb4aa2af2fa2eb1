#include "game/battle/ai/AIKinds.h"

#include "game/battle/ai/AILauncherV2EnemyNormal.h"
#include "game/battle/core/bases/LauncherKind.h"

void AddAIKinds() {
    static constexpr LauncherKind kinds[] = {
        Bare<AILauncherV2EnemyNormal>("AILauncherV2EnemyNormal"),
    };
    AddLauncherKinds(kinds);
}
