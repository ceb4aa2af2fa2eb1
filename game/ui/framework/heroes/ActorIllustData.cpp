/*
 * Looks up the position and scale that an illustration keeps for a screen, and loads illustrations
 * by address. The loaded result points into its template and shares the template's ownership, so
 * its places and pictures can be read for as long as someone holds it.
 */
#include "game/ui/framework/heroes/ActorIllustData.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"

ActorIllustData::Place ActorIllustData::PlaceOf(eActorIllustPositionType type) const {
    using enum eActorIllustPositionType;
    switch (type) {
    case ActorLobby: return {ActorLobbyPosition, ActorLobbyScale};
    case ActorCharacterInfoNormal: return {ActorCharacterInfoNormalPosition, ActorCharacterInfoNormalScale};
    case ActorCharacterInfoNormal2: return {ActorCharacterInfoNormal2Position, ActorCharacterInfoNormal2Scale};
    case ActorCharacterInfoEquip: return {ActorCharacterInfoEquipPosition, ActorCharacterInfoEquipScale};
    case ActorAttendance7: return {ActorAttendance7Position, ActorAttendance7Scale};
    case ActorLevelUpResult: return {LevelUpResultPosition, LevelUpResultScale};
    case ActorTalk: return {ActorTalkPosition, ActorTalkScale};
    case ActorTalkHalf: return {ActorTalkHalfPosition, ActorTalkHalfScale};
    case ActorSkin: return {ActorSkinPosition, ActorSkinScale};
    case ActorCutScene: return {ActorCutScenePosition, ActorCutSceneScale};
    case ActorDummyStage: return {ActorDummyStagePosition, ActorDummyStageScale};
    case ActorBattleFinish: return {ActorBattleFinishPosition, ActorBattleFinishScale};
    }
    // Reached by a value outside the enum: a default place with scale 1.
    return {};
}

// A type other than BgCutScene gets the lobby's place, even one outside the enum.
ActorIllustData::Place ActorIllustData::PlaceOf(eBgIllustPositionType type) const {
    if (type == eBgIllustPositionType::BgCutScene) return {BackgroundCutScenePosition, BackgroundCutSceneScale};
    return {BackgroundLobbyPosition, BackgroundLobbyScale};
}

Task<IllustRef> LoadIllustAsync(std::string address, Scope& scope) {
    if (address.empty()) co_return nullptr;
    const auto file = co_await Service<Assets>().LoadAsync<const Template>(std::move(address), scope);
    const auto* data = file ? file->Root().Get<ActorIllustData>() : nullptr;
    // The pointer leads to the component, but the ownership is that of the file, so holding it
    // keeps the whole template. A template without this component gives null, just like a failed
    // load.
    co_return data ? IllustRef(file, data) : nullptr;
}
