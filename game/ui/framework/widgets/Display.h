#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

// What fills itself or moves by itself, without a line of code in a screen. One whose parts are missing does
// nothing.

// Fills the image beside it from an atlas that the template does not wait for.
struct DImage final : Component {
    std::string Atlas, Sprite;
    FIELDS(Atlas, Sprite)

private:
    void WhenCreated() override;
};

// A picture with writing in it, for the image beside it. What is missing falls back on English, then on Korean.
struct SImage final : Component {
    SpriteRef Kr, En, Tc, Jp;
    FIELDS(Kr, En, Tc, Jp)

private:
    void WhenCreated() override;
};

// Keeps the text of the world beside it in the player's language. Texts on canvases have a key of their own.
struct SText final : Component {
    std::string Key;
    FIELDS(Key)

private:
    void LateUpdate() override;
    int _language = -1;
};

// One text says what another one says: for shadows and reflections.
struct LinkText final : Component {
    Ref<UIText> TextOrigin, TextTarget;
    FIELDS(TextOrigin, TextTarget)

private:
    void LateUpdate() override;
};

// A line that is too long for its window passes through it, and rests before each round. The text holds on to the
// left and does not wrap.
struct ScrollText final : Component {
    Ref<Mask> MaskText;
    Ref<UIText> Text;
    float ScrollDelay = 1;   // seconds of real time
    float ScrollSpeed = 10;  // units a second
    FIELDS(MaskText, Text, ScrollDelay, ScrollSpeed, _shift)

private:
    void WhenEnabled() override { _time = 0; }
    void LateUpdate() override;
    float _time = 0;   // of this round
    float _shift = 0;  // a field, so that a copy of a moving one knows its place
};

// A pattern that passes by without end: the target, with a copy at each side, moves by its own size and begins
// anew. It stands on another object than the target.
struct TweenUIMoveByClone final : Component {
    Ref<UIRect> Target;
    float Duration = 1;
    bool IsIgnoreTimeScale = true;
    bool IsUseWidthMove = true, IsToLeft = false;
    bool IsUseHeightMove = false, IsToUp = false;
    FIELDS(Target, Duration, IsIgnoreTimeScale, IsUseWidthMove, IsToLeft, IsUseHeightMove, IsToUp)

private:
    void WhenStarted() override;
    void WhenEnabled() override { _time = 0; }
    void Update() override;
    Vec2 _origin, _way;
    double _time = 0;
};

// Turns without end, on real time: evenly, or in so many steps a round.
struct TweenUIRotate final : Component {
    float Duration = 1;  // seconds a round
    Vec3 EndValue{0, 0, -360};
    int Steps = 0;
    FIELDS(Duration, EndValue, Steps)

private:
    void WhenEnabled() override;
    void Update() override;
    double _time = 0;
};

// Comes with a small bounce whenever it is shown, as soon as the player sees it.
struct PopIn final : Component {
    float Duration = 0.2f;
    float From = 0.85f;
    FIELDS(Duration, From)

private:
    void WhenEnabled() override;
    Task<> OpenAsync(Scope& shown);
    ScopeSlot _shown;
};
