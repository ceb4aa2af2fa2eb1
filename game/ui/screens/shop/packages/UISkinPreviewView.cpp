/*
 * Waits for the illustration, fills the screen with it and the outfit's texts, then plays the
 * opening animation while the showing counts as busy. The effect flag picks the animation and also
 * whether a hero is looked up to be introduced in place of the figure.
 */
#include "game/ui/screens/shop/packages/UISkinPreviewView.h"

#include "engine/base/Services.h"
#include "game/core/SoundController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"

namespace {

// Animation events share one channel, so only those with the prefix are sounds: "SFX:Open" plays
// "Open", while a bare "SFX:" names nothing and is ignored.
void PlaySoundCue(const std::string& event) {
    constexpr std::string_view cue = "SFX:";
    if (event.starts_with(cue) && event != cue) SFX::Play(event.substr(cue.size()));
}

}  // namespace

void UISkinPreviewView::Initialize(UISkinPreviewModel::Showing& it) {
    it.IllustData.Subscribe(
        [this, &it](const IllustRef& illust) {
            // The property is none until loading ends, and none must not start the animation.
            if (illust) it.Life.Start(ShowAsync(it, illust));
        },
        it.Life);
}

Task<> UISkinPreviewView::ShowAsync(UISkinPreviewModel::Showing& it, IllustRef illust) {
    SetIllustData->SetupActor(illust);
    SetIllustData->SetupBg(illust);
    TextName->SetKey(it.Skin->Name);
    TextExplain->SetKey(it.Skin->Explain);
    // Null without the effect, or when the group gives no hero; both cases fall back to the
    // figure.
    const ActorData* newcomer = it.IsWithFx ? Service<ActorTable>().FirstOfGroup(it.Skin->Group) : nullptr;
    Newcomer->SetActive(newcomer);
    Signs->SetActive(newcomer);
    if (newcomer)
        Introduce(*newcomer);
    else
        HeroViewRoot->Show(it.Skin->AddressUI, it.Life);
    const Guard busy = it.Busy("Show");
    co_await Play(it.IsWithFx ? "ShowWithFx" : "Show", it.Life, {.Hear = PlaySoundCue});
}

void UISkinPreviewView::Introduce(const ActorData& hero) {
    TextHero->SetKey(hero.Name);
    TextMent->SetKey(hero.BattleJoinMent);
    ElementSlotCell->Setup(hero.Element);
    const ClassData* attended = Service<ClassTable>().Find(hero.ClassIndex);
    TextClass->SetKey(attended ? attended->Name : "");
    ImageClass->ShowIcon("ClassIconAtlas", attended ? attended->IconSprite : "");
}
