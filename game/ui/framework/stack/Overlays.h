#pragma once

#include "engine/animation/Tween.h"
#include "engine/base/Reasons.h"
#include "engine/scene/Beside.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/ui/Unseen.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/stack/ScreenId.h"

class AssetPool;
struct AlarmInfo;

// What lies above or behind the screens as long as the application lives. Each is one copy of the template named
// like its class, and does its work by itself.

// Opens them. Who is there already stays. Throws when one doesn't come.
Task<> OpenOverlaysAsync(std::vector<std::string> addresses, AssetPool& assets, Scope& scope);

// Lets every button be heard.
void SoundButtons(Scope& scope);

// The cover of UITransitionModel. Somebody walks on it, so that it never looks stuck: her pictures are large, and
// come and go with the cover.
struct UITransitionView final : Component, Beside<Canvas> {
    Ref<UIImage> ImageBack;
    Ref<Group> Shown;
    Ref<SceneObject> Walk, Tip;
    Ref<UIText> TextTip;
    FIELDS(ImageBack, Shown, Walk, Tip, TextTip)

private:
    void WhenStarted() override;
    void Show(float alpha);
    void ShowTip();
    Task<> WalkAsync(Scope& covered);
    ScopeSlot _covered;
};

// The dim layer behind popups, where UIController wants it.
struct UIBlackBoardView final : Component, Beside<Canvas> {
    Ref<UIImage> ImageBoard;
    eEase EaseBoardOpen = eEase::OutQuad, EaseBoardClose = eEase::OutQuad;
    float BoardOpenTweenTime = 0.1f, BoardCloseTweenTime = 0.1f;
    FIELDS(ImageBoard, EaseBoardOpen, EaseBoardClose, BoardOpenTweenTime, BoardCloseTweenTime)

private:
    void WhenStarted() override;
    void Show(std::optional<int> order);
    TweenSlot _fade;
};

// Keeps hands and the back key off while a request is on its way. Says so when that or a screen takes long, and
// how far the download is that a screen waits for.
struct UIIndecatorView final : Component, Beside<Canvas> {
    Ref<SceneObject> RectTRoot, Tip;
    Ref<UIText> TextTip;
    FIELDS(RectTRoot, Tip, TextTip)

private:
    void WhenStarted() override;
    void Update() override { Show(); }
    void KeepOff(bool busy);
    void Show();
    bool IsFlash();
    Reasons _waits;
    ScopeSlot _busy;
    Guard _awaits;
    Unseen _appears;
    double _seenSince = 0;  // real time
};

// A burst wherever a finger comes down.
struct UIMouseClickView final : Component, Beside<Canvas> {
    Ref<ParticlePlayer> ParticleClick;
    FIELDS(ParticleClick)

private:
    void WhenStarted() override;
};

// A line of news. The next one takes its place.
struct UIAlarmView final : Component, Beside<Canvas> {
    Ref<UIRect> Bottom;
    Ref<UIText> TextMain;
    FIELDS(Bottom, TextMain)

private:
    void WhenStarted() override;
    Task<> ShowAsync(std::string text, Scope& scope);
    ScopeSlot _shown;
};
