/*
 * Loads a hero's illustration and plays the cut scene over it. The model fetches the picture into
 * IllustData, and the view, which listens to that property, starts the animation once it is there.
 * Each path ends in Close: after the animation, when no picture could be had, or at the time
 * limit.
 */
#include "game/ui/screens/battle/hud/UIBattleHeroCutSceneModel.h"

#include "engine/animation/Motions.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"

// Actor is kept as a reference and must outlive the screen, while the name of the skill is copied.
UIBattleHeroCutSceneModel::Showing::Showing(const ActorData* actor, const SkillData* skill)
    : Actor(*actor),
      SkillName(skill->Name) {}

void UIBattleHeroCutSceneModel::WhenOpenView(Showing& it) {
    constexpr double longest = 5;
    // Real time, since game time may stand still behind the cut scene. The limit covers loading
    // and animation together.
    After(longest, Clock::Real, [&it] { it.Close(); }, it.Life);
    it.Life.Start(LoadAsync(it));
}

Task<> UIBattleHeroCutSceneModel::LoadAsync(Showing& it) {
    const Guard coming = it.View->Await();
    if (const ActorSkinData* skin = _player.Heroes->GetActorSkinData(it.Actor))
        it.IllustData = co_await LoadIllustAsync(skin->IllustDataAddress, it.Life);
    else
        LogError(Format("UIBattleHeroCutSceneModel No Skin Data. ActorIndex: {0}", it.Actor.Index));
    if (!it.IllustData.Value()) it.Close();
}

void UIBattleHeroCutSceneView::Initialize(UIBattleHeroCutSceneModel::Showing& it) {
    TextSkillName->Set(TextTable::Get(it.SkillName));
    const auto show = [this, &it](const IllustRef& illust) {
        if (illust) it.Life.Start(PlayAsync(it, illust));
    };
    it.IllustData.Subscribe(show, it.Life);
}

Task<> UIBattleHeroCutSceneView::PlayAsync(UIBattleHeroCutSceneModel::Showing& it, IllustRef illust) {
    // Closes however the coroutine ends, also when it is cut short.
    const Guard closes([&it] { it.Close(); });
    SetIllustData->SetupActor(illust);
    SetIllustData->SetupBg(illust);
    // Takes the illustration's colour but keeps the alpha set in the scene.
    ImageGlow->Tint = illust->BackgroundLobbyColor1.WithAlpha(ImageGlow->Tint.A);
    ImageWash->Tint = illust->BackgroundLobbyColor2.WithAlpha(ImageWash->Tint.A);

    TweenSlot shake;
    const auto hear = [&](const std::string& event) {
        if (event != "SHAKE") return;
        // Starts from rest, so a second SHAKE during the first does not push the picture off its
        // place.
        shake = Shake(FieldOf(*RectTShakeRoot, &UIRect::At), 14, 0.3f, {.Swings = 30})
                    .From({})
                    .Play(Clock::Real, it.Life);
    };
    SFX::Play(SFX::SpecialSkill);
    co_await Play("Play", it.Life, {.Hear = hear});
}
