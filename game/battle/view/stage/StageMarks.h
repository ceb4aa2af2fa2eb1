#pragma once

#include "engine/scene/SceneObject.h"

// The line that shuts a boss in, with the place where the boss comes.
class BossBlockLineView final : public Component {
public:
    Ref<SceneObject> BossRegenPosition;
    FIELDS(BossRegenPosition)

    void Setup() { Object().SetActive(true); }
};

// Marks a place where enemies come: there while it is seen, else at the edge of the screen that lies towards it.
class EnemyRegenView final : public Component {
public:
    Ref<SceneObject> MainRoot, SubRoot;
    FIELDS(MainRoot, SubRoot)

    void Point(const Rect& seen);

protected:
    void WhenStarted() override;
    void Update() override;
};
