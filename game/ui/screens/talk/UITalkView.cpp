/*
 * Follows a TalkShowing: each new line redraws name, text and picture, and the shake commands move
 * the picture's frame. The subscriptions end with the showing's Life.
 */
#include "game/ui/screens/talk/UITalkView.h"

#include "engine/ui/UITweens.h"

void UITalkView::Initialize(TalkShowing& it) {
    ButtonSkip->SetActive(it.IsVisibleSkip);
    // Clears what the template holds, so no sample text shows before the first line.
    ShowLine({});
    it.Current.Subscribe([this](const TalkShowing::Line& line) { ShowLine(line); }, it.Life);
    it.WhenShake.Subscribe([this](float seconds, float strength) { StartShake(seconds, strength); }, it.Life);
    it.WhenShakeRelease.Subscribe([this] { StopShake(); }, it.Life);
}

void UITalkView::ShowLine(const TalkShowing::Line& line) {
    NamePlate->SetActive(!line.TalkerName.empty());
    TextTalkerName->Set(line.TalkerName);
    TextMent->Set(line.Ment);
    if (line.IllustData)
        ShowSpeaker(*line.IllustData);
    else
        Illust->Sprite = nullptr;
    // Without a sprite the image is switched off, so no blank area is drawn.
    Illust->SetEnabled(bool(Illust->Sprite));
}

void UITalkView::ShowSpeaker(const ActorIllustData& speaker) {
    constexpr float revealSeconds = 0.3f;
    // The same speaker in the next line isn't revealed again: the tween then takes 0 seconds and
    // jumps to 1.
    const bool isNew = Illust->Sprite != speaker.Actor;
    const ActorIllustData::Place place = speaker.PlaceOf(Place);
    Illust->Sprite = speaker.Actor;
    Illust->Rectangle().At = place.Position.XY();
    Illust->Object().SetLocalScale(place.Scale);
    _reveal->Stop();
    _reveal = TweenTo(FieldOf(*Illust, &UIImage::Reveal), 1, isNew ? revealSeconds : 0)
                  .From(0)
                  .Play(Clock::Real, Life());
}

void UITalkView::StartShake(float seconds, float strength) {
    StopShake();
    _shake =
        Shake(FieldOf(*RectTIllust, &UIRect::At), strength, seconds, {.Swings = 30}).Play(Clock::Real, Life());
}

void UITalkView::StopShake() {
    _shake->Stop();
    // Back to zero, so a shake that was cut short leaves no offset for the next one.
    RectTIllust->At = {};
}
