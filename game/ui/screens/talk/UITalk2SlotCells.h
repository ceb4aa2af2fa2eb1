#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/data/TalkTables.h"
#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/heroes/FigureSlot.h"

// What stands on the stage of a story. Each element has one tween of a kind: the next one stops it where it is.

// An empty name, or one that the atlas lacks, leaves no picture.
Task<> ShowStorySpriteAsync(UIImage& image, std::string atlas, std::string sprite, Scope& scope);
// Letter by letter, until all are shown. A newer text leaves the older wait to its scope.
Task<> WriteStoryTextAsync(UIText& text, std::string line, float seconds, Scope& scope);
// Ends at 0, 0, wherever an earlier shake has left the rectangle.
Task<> ShakeOnStageAsync(TweenSlot& slot, UIRect& rect, float strength, float seconds, int vibrato, Clock clock,
                         Scope& scope);

// One style of speech bubble. Its root and tail stay above the speaker, its box keeps inside the screen.
struct UITalk2Bubble final : Component, Beside<UIRect> {
    Ref<UIRect> Box;
    Ref<UIText> TextMent;
    FIELDS(Box, TextMent)
    bool NeedsItsParts() const override { return true; }

private:
    void LateUpdate() override;
};

// An actor. All of it moves on real time.
struct UITalk2ActorSlotCell final : Component, Beside<UIRect> {
    static constexpr const char* EmoticonAtlas = "StoryEmojiAtlas";

    Ref<Group> CanvasGroupRoot;
    Ref<UIRect> Root;        // is shaken, mirrored and turned
    Ref<SceneObject> Scale;  // holds the figure
    Ref<FigureSlot> Figure;
    Ref<UITalk2Bubble> Ment, Ment2, Ment3;  // said, shouted, thought
    Ref<SceneObject> NamePlate;             // goes to the bubble that is shown
    Ref<UIText> TextMentName;
    Ref<UIImage> ImageEmoticon;
    FIELDS(CanvasGroupRoot, Root, Scale, Figure, Ment, Ment2, Ment3, NamePlate, TextMentName, ImageEmoticon)
    bool NeedsItsParts() const override { return true; }

    // Transparent, in front of the other actors.
    Task<> SetupAsync(const Talk2ExSetActor& data, Scope& scope);
    void FlipX(bool isFlip);
    void SetAnimation(const std::string& anmName);
    Task<> TweenAlphaAsync(const Talk2ExTweenAlphaActor& data, Scope& scope);
    Task<> TweenMoveAsync(const Talk2ExTweenMoveActor& data, Scope& scope);
    Task<> TweenScaleAsync(const Talk2ExTweenScaleActor& data, Scope& scope);
    Task<> TweenRotateAsync(const Talk2ExTweenRotateActor& data, Scope& scope);
    Task<> ShakeAsync(const Talk2ExShakeActor& data, Scope& scope);
    Task<> MentAsync(const Talk2ExMentActor& data, Scope& scope);
    void CloseMent();
    Task<> SetEmoticonAsync(const Talk2ExEmoticonActor& data, Scope& scope);

private:
    TweenSlot _tweenAlpha, _tweenMove, _tweenScale, _tweenRotate, _tweenShake;
    int _emoticons = 0;  // shown so far: only the newest one hides the picture
};

// A picture from an atlas, or a hero's illustration.
struct UITalk2SubImageSlotCell final : Component, Beside<UIRect> {
    Ref<Group> CanvasGroupMain;
    Ref<UIImage> ImageSubImage;
    FIELDS(CanvasGroupMain, ImageSubImage)
    bool NeedsItsParts() const override { return true; }

    // Opaque, in front of the other pictures.
    Task<> SetupAsync(const Talk2ExSetSubImage& data, Scope& scope);
    Task<> SetupAsync(const Talk2ExSetSubIllustImage& data, Scope& scope);
    Task<> TweenAlphaAsync(const Talk2ExTweenSubImage& data, Scope& scope);  // on game time

private:
    void Show(Vec2 at, Vec2 size);

    TweenSlot _tweenAlpha;
};
