#pragma once

#include <vector>

#include "engine/graphics/Painter.h"

class Camera;
class SceneObject;

// One walk through the tree for one camera, or for the canvases that lie above all cameras.
class DrawPass {
public:
    DrawPass(Painter& painter, const Camera* camera, uint32_t layers)
        : Draws(painter),
          Through(camera),
          Layers(layers) {}

    void Show(SceneObject& object);  // and all below

    Painter& Draws;
    const Camera* Through;  // none: above all cameras, where one unit is one pixel
    uint32_t Layers;        // one bit each; components may change it for what is below them
    bool AsItIs = false;    // with what still waits for a part of it

    // Holds for the object that is entered at this moment, and all below.
    void Hold(Painter::Inside inside) { _inside.push_back(std::move(inside)); }

private:
    static inline std::vector<Painter::Inside> _inside;  // empty between passes; shared for its memory
};
