// For battles. Without the account, so that a change of a record or reply leaves the skills alone.
#include "tools/preludes/Standard.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/SkillTables.h"
