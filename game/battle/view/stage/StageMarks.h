#pragma once

#include "engine/scene/SceneObject.h"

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
