/*
 * Declares the view that shows a TalkShowing line by line, with the parts it fills in from each
 * line.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/talk/UITalkModel.h"

// Both talk boxes: they differ in their templates alone.
struct UITalkView final : UIViewOf<TalkShowing> {
    Ref<UIImage> Illust;
    Ref<UIRect> RectTIllust;  // is shaken
    Ref<UIText> TextTalkerName, TextMent;
    Ref<SceneObject> NamePlate, ButtonSkip;
    // Chooses which of an illustration's places ShowSpeaker uses; a template can set another.
    eActorIllustPositionType Place = eActorIllustPositionType::ActorTalk;
    FIELDS_OF(UIView, Illust, RectTIllust, TextTalkerName, TextMent, NamePlate, ButtonSkip, Place)

private:
    void Initialize(TalkShowing& it) override;
    void ShowLine(const TalkShowing::Line& line);
    void ShowSpeaker(const ActorIllustData& speaker);
    void StartShake(float seconds, float strength);
    void StopShake();

    // Kept apart, so a new speaker's reveal doesn't end a shake.
    TweenSlot _shake, _reveal;
};
