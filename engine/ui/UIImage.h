#pragma once

#include <functional>
#include <optional>

#include "engine/base/Task.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/graphics/Painter.h"
#include "engine/ui/AwaitedPart.h"
#include "engine/ui/UIRect.h"

// How a picture of another shape than its rectangle is shown: all over it, whole inside it, or covering it.
ENUM(eFit, int32_t, Stretch = 0, Inside, Cover)
// What became of a request for a picture.
ENUM(eIcon, int32_t, Found = 0, Missing, Overtaken)

// A picture, or without one a plain area. Also what fingers meet, however transparent it is.
class UIImage final : public Widget, public AwaitedPart {
public:
    SpriteRef Sprite;
    Color Tint;
    eFit Fit = eFit::Stretch;
    eSpriteMode Mode = eSpriteMode::Sliced;  // without slices: simple
    eFillFrom FillFrom = eFillFrom::Left;
    float Fill = 1;  // of a filled one
    bool FlipX = false, FlipY = false;
    float Grey = 0, Light = 0, Reveal = 1;  // see Look
    std::optional<Gradient> Colors;         // multiplied with the tint
    bool Masked = true;
    bool TakesTaps = true;
    Edges TapMargin;  // above 0 the finger has to come closer, below 0 it may miss by as much
    // With both it is a plain layer with a hole of this shape, which follows the other rectangle.
    SpriteRef Hole;
    Ref<UIRect> HoleAt;
    FIELDS(Sprite, Tint, Fit, Mode, FillFrom, Fill, FlipX, FlipY, Grey, Light, Reveal, Colors, Masked, TakesTaps,
           TapMargin, Hole, HoleAt)

    // A sprite that may have to be loaded first. The image is off while its atlas is being loaded, and on only if
    // the sprite was found; of an atlas that is there, the last sprite stays until the next can be drawn. The
    // latest call wins, and each is answered once. An empty name switches it off. Any other switches its object on
    // at once, and off if there turns out to be no such sprite.
    using Answer = std::function<void(eIcon)>;
    void ShowIcon(std::string_view atlas, std::string_view sprite, Answer answer = {});
    // The same, leaving the object as it is.
    void ShowIconIgnoreActive(std::string_view atlas, std::string_view sprite, Answer answer = {});

    void Paint(Painter& painter, const Rect& area) override;
    Vec2 WantedSize(float width) override;
    bool Touched(Vec2 point, const Rect& area) const override;

protected:
    size_t Content() const override { return std::hash<std::string>()(_atlas + "/" + _name) | 1; }
    void WhenDestroyed() override;

private:
    static Task<> LoadAsync(Ref<UIImage> image, std::string atlas, std::string sprite, int request, Scope& scope);
    void Ask(std::string_view atlas, std::string_view sprite, Answer answer);
    void Take(SpriteRef sprite);
    void Tell(eIcon result);

    std::string _atlas, _name;  // asked for last
    int _request = 0;
    bool _switchesObject = false;
    Guard _coming;  // while it is being loaded
    std::vector<Answer> _answers;
};
