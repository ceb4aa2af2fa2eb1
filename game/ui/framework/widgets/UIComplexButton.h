#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/widgets/Widgets.h"

// A lock over something, and the small feast when it opens.
class IUnlockFxPlayer {
public:
    virtual void Setup(bool isLock) = 0;
    virtual Task<> Play(Scope& scope) = 0;

protected:
    ~IUnlockFxPlayer() = default;
};

// The template "UnlockFxPlayer" is one.
class UIUnlockFxPlayer final : public Component, public IUnlockFxPlayer {
public:
    Ref<Group> CanvasGroupBg;  // the cover
    Ref<SceneObject> Particle;
    float ParticleDuration = 1;  // seconds of real time; the cover fades in the first half
    FIELDS(CanvasGroupBg, Particle, ParticleDuration)

    void Setup(bool isLock) override;
    Task<> Play(Scope& scope) override;

private:
    TweenSlot _fades;
};

// A button with what screens put on buttons. Using a part that the template lacks is an error.
class UIComplexButton final : public Component {
public:
    Ref<UIUnlockFxPlayer> UnlockFxPlayer;
    Ref<SceneObject> RedDot;
    FIELDS(UnlockFxPlayer, RedDot)

    void SetRedDot(bool isRedDot);
    void SetLock(bool isLock);
};
