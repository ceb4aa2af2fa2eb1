#pragma once

#include <algorithm>
#include <optional>

#include "engine/scene/SceneObject.h"

struct VignetteEffect {
    float Intensity = 0;  // 0.3 is strong
    Color Tint{0, 0, 0, 1};
    FIELDS(Intensity, Tint)
};

// The world is flat, so all of it is equally sharp: fully from Sharp on, not at all at 1 or nearer.
struct DepthOfFieldEffect {
    static constexpr float Sharp = 3;
    float FocusDistance = Sharp;
    FIELDS(FocusDistance)

    float Blur() const { return std::clamp((Sharp - FocusDistance) / (Sharp - 1), 0.f, 1.f); }
};

struct LensDistortionEffect {
    float Intensity = 0;  // from -1, drawn in towards the middle, to 1, bulging
    FIELDS(Intensity)
};

// Effects over the picture of the world camera, while it is active. What it lacks does nothing.
class Volume : public Component {
public:
    std::optional<VignetteEffect> Vignette;
    std::optional<DepthOfFieldEffect> DepthOfField;
    std::optional<LensDistortionEffect> LensDistortion;
    FIELDS(Vignette, DepthOfField, LensDistortion)

    static const std::vector<Volume*>& All();

protected:
    void WhenEnabled() override;
    void WhenDisabled() override;
};
