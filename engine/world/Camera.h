#pragma once

#include "engine/base/fields/Enum.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"

// World: every layer but UI. UI: only that one.
ENUM(eCameraLayers, int32_t, World = 0, UI)

// Looks at the stage from where its object stands, straight ahead. Cameras with a higher order draw above the
// others; of equal ones that of the canvases does.
class Camera : public Component {
public:
    float Size = 5;  // half the height of what it sees; the width follows the screen
    eCameraLayers Layers = eCameraLayers::World;
    int32_t Order = 0;             // counts from the moment when it is enabled
    Color Background{0, 0, 0, 1};  // of the lowest one
    FIELDS(Size, Layers, Order, Background)

    View Seen() const;
    Vec2 ToScreen(Vec3 world) const { return Seen().ToPixels(world.XY()); }
    Vec3 ToWorld(Vec2 pixels) const { return Seen().ToWorld(pixels); }  // at depth 0

    // Its picture is blurred while anyone asks for it, canvases in front of it included.
    Guard Blur();
    bool Blurred() const { return _blurs > 0; }

    // Those that are active, the lowest first.
    static const std::vector<Camera*>& All();
    static Camera* Find(eCameraLayers layers);  // none before a scene has brought one

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    int _blurs = 0;
};
