#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"

// Fills the list beside it with made-up rows: the gallery shows lists and carousels with it. A cell's "TextName",
// "TextNumber" and "ImageIcon" get the next of each.
class SampleRows final : public Component {
public:
    int Count = 1000;
    std::vector<std::string> Names;
    std::vector<SpriteRef> Icons;
    FIELDS(Count, Names, Icons)

protected:
    void WhenStarted() override;

private:
    void Show(SceneObject& cell, int row) const;
};
