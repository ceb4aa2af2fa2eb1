// For the folders that stand on the account and its tables, which take several times as long to read as a screen.
#include "tools/preludes/Standard.h"

#include "engine/scene/SceneObject.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
