#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

struct VignetteEffect {
    float Intensity = 0;  // 0.3 is strong
    Color Tint{0, 0, 0, 1};
    FIELDS(Intensity, Tint)
};

// Effects over the picture of the world camera, while it is active. What it lacks does nothing.
class Volume : public Component {
public:
    std::optional<VignetteEffect> Vignette;
    FIELDS(Vignette)

    static const std::vector<Volume*>& All();

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;
};
