/*
 * Splits the reveal between two coroutines that meet at WhenRevealed. The view plays the opening
 * animation and sets the signal; the model waits for it, then opens the following screens one at a
 * time, each awaited before the next.
 */
#include "game/ui/screens/gacha/result/UIGachaResult2Model.h"

#include "engine/animation/ObjectTweens.h"
#include "game/data/ActorTables.h"
#include "game/ui/screens/gacha/result/UIGachaResultFinalModel.h"
#include "game/ui/screens/shop/packages/UISkinPreviewModel.h"

Task<> UIGachaResult2Model::WhenOpenView(Showing& it) {
    _sound.StopBgm(1);
    co_await it.WhenRevealed.Wait(it.Life);
    // An own weapon makes the show special but gets no preview here, and neither does a hero
    // without DefaultSkinData.
    for (const DrawnReward& reward : it.Rewards)
        if (const ActorData* hero = reward.Hero(); hero && hero->DefaultSkinData)
            co_await _ui.OpenAsync<UISkinPreviewModel>(it.Life, hero->DefaultSkinData, /*isWithFx=*/true);
    co_await _ui.OpenAsync<UIGachaResultFinalModel>(it.Life, it.Rewards);
    it.Close();
}

void UIGachaResult2Model::WhenCloseView(Showing&) {
    _sound.PlayBgm("BGM_Lobby", MusicTransition::LinearFade, 0.3f);
}

Task<> UIGachaResult2View::PlayAsync(UIGachaResult2Model::Showing& it) {
    const bool isSpecial = std::ranges::any_of(it.Rewards, &DrawnReward::IsSpecial);
    const auto hear = [this, isSpecial](const std::string& event) {
        if (event == "SFX_FLY") SFX::Play(SFX::GachaDragonFly);
        if (event == "SFX_IMPACT") SFX::Play(isSpecial ? SFX::Gacha1 : SFX::GachaDragonImpact);
        if (event != "SHAKE") return;
        // Back to rest first, or a shake that interrupts another would start from its offset.
        RectTShakeRoot->SetLocalPosition({});
        _shake = Shake(LocalPositionOf(*RectTShakeRoot), ShakeStrength, ShakeDuration).Play(Clock::Real, Life());
    };
    co_await Play(isSpecial ? "Special" : "Normal", it.Life, {.Hear = hear, .SkippedBy = "ButtonSkip"});
    ButtonSkip->SetActive(false);
    // WhenOpenView is waiting for this; until it is set, neither the previews nor the grid open.
    it.WhenRevealed.Set();
}
