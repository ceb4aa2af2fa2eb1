#include "game/ui/screens/gacha/result/FxGachaPlayer.h"

#include "engine/animation/ObjectTweens.h"
#include "game/data/GearTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ItemRecords.h"

void FxGachaPlayer::Setup() {
    Object().SetActive(true);
    ParticleDust->Clear();
}

Task<> FxGachaPlayer::Play(Scope& scope) {
    co_await MainAnimator->PlayAsync({.Clip = "PlayNormal", .UntilLeft = true}, scope);
    co_await NextFrame(scope);
}

void FxGachaPlayer::SetupRewardInfo(const IRewardInfo& reward) {
    MainAnimator->Play(IsSpecial(&reward) ? "PlayLoop" : "PlayNormalLoop");
    GachaResultWorldUI->Setup(reward);
    ParticleDust->Play();
    _shake = Shake(PositionOf(Object()), 0.3f, 0.3f, {.Swings = 30, .FadeOut = false})
                 .WhenFinished([this] { Object().SetPosition({}); })
                 .Play(Clock::Real, Life());
}

bool FxGachaPlayer::IsSpecial(const IRewardInfo* reward) {
    if (const auto* item = dynamic_cast<const ItemInfo*>(reward)) {
        const auto* linked = std::get_if<std::shared_ptr<IRewardInfo>>(&item->ExtraData);
        return linked && dynamic_cast<const CharacterInfo*>(linked->get());
    }
    if (const auto* equip = dynamic_cast<const EquipInfo*>(reward)) return equip->Data->SpecialActorGroup != 0;
    return dynamic_cast<const CharacterInfo*>(reward);
}
