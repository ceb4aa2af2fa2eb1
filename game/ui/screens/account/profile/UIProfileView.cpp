/*
 * Shows the player's card and its collection cells. Creation time and user ID are set once; name,
 * portrait, rank and progress follow their properties for as long as it.Life lasts.
 */
#include "game/ui/screens/account/profile/UIProfileView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"

void UIProfileSlotCell::Show(UIProfileModel::CollectionRow& row) {
    TextName->Set(row.Name);
    TextInfo->Set(row.Info);
    size_t index = 0;
    // Lights the one icon at the row's index. Locked rows have the default index 0, so without the
    // IsLock test they would show the first icon.
    for (SceneObject& icon : ImageIcons->Children()) icon.SetActive(index++ == row.IconIndex && !row.IsLock);
    Lock->SetActive(row.IsLock);
}

void UIProfileView::Initialize(UIProfileModel::Showing& it) {
    TextCreateTime->Set(it.CreateTime);
    TextUserId->Set(it.UserId);
    it.NickName.Subscribe(
        [this](const PlayerName& name) {
            TextNickName->Set(name.Shown);
            ButtonChangeNickName->SetActive(name.IsEnableChange);
        },
        it.Life);
    it.Portrait.Subscribe([this](const std::string& sprite) { ShowPortrait(*ImagePortrait, sprite); }, it.Life);
    it.Rank.Subscribe([this](const std::string& rank) { TextAcademyRank->Set(rank); }, it.Life);
    it.RankExpRate.Subscribe([this, &it](float rate) { ShowRankRate(rate, it.Life); }, it.Life);
    ShowRows(it.CellInfos, *Container, it.Life, Appearing());
}

void UIProfileView::ShowRankRate(float rate, Scope& scope) {
    constexpr float seconds = 0.6f;
    // The cast cuts off decimals: 0.456 gives 45%, and 0.999 gives 99%, so 100% appears only when
    // the bar is really full.
    TextSliderExpValue->Set(Format("{0}%", int(rate * 100)));
    // The number changes at once, while the bar takes 0.6 seconds to reach the rate.
    _fills =
        TweenTo(FieldOf(*SliderExp, &UIImage::Fill), rate, seconds).Ease(eEase::OutCubic).Play(Clock::Real, scope);
}
