#include "game/ui/screens/shop/packages/UISkinPreviewView.h"

#include "engine/base/Services.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"

namespace {

void PlaySoundCue(const std::string& event) {
    constexpr std::string_view cue = "SFX:";
    if (event.starts_with(cue) && event != cue) Service<SoundController>().PlaySfx(event.substr(cue.size()));
}

}  // namespace

void UISkinPreviewView::Initialize(UISkinPreviewModel::Showing& it) {
    it.IllustData.Subscribe(
        [this, &it](const IllustRef& illust) {
            if (illust) it.Life.Start(ShowAsync(it, illust));
        },
        it.Life);
}

Task<> UISkinPreviewView::ShowAsync(UISkinPreviewModel::Showing& it, IllustRef illust) {
    SetIllustData->SetupActor(illust);
    SetIllustData->SetupBg(illust);
    HeroViewRoot->Show(it.Skin->AddressUI, it.Life);
    TextName->SetKey(it.Skin->Name);
    TextExplain->SetKey(it.Skin->Explain);
    const ActorData* hero = it.IsWithFx ? Service<ActorTable>().FirstOfGroup(it.Skin->Group) : nullptr;
    HeroRibbon->SetActive(hero);
    if (hero) TextHero->SetKey(hero->Name);
    const Guard busy = it.Busy("Show");
    co_await Play(it.IsWithFx ? "ShowWithFx" : "Show", it.Life, {.Hear = PlaySoundCue});
}
