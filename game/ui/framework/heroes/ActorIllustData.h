#pragma once

#include "engine/base/Task.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/TemplateAssets.h"

ENUM(eActorIllustPositionType, int32_t, ActorLobby = 0, ActorCharacterInfoNormal, ActorCharacterInfoNormal2,
     ActorCharacterInfoEquip, ActorAttendance7, ActorLevelUpResult, ActorTalk, ActorTalkHalf, ActorSkin,
     ActorCutScene, ActorDummyStage, ActorBattleFinish)
ENUM(eBgIllustPositionType, int32_t, BgLobby = 0, BgCutScene)

// A skin's large pictures, and where each screen puts their middle. It is written as a template that holds nothing
// else (content/templates/illustrations), so that all of them share one set of places.
struct ActorIllustData final : Component {
    SpriteRef Actor, Background;
    std::vector<SpriteRef> BackgroundLayers;        // over the background, back to front
    std::shared_ptr<const Template> SkeletonActor;  // the moving figure; none: there is only the flat picture
    Vec3 SkeletonActorPosition, SkeletonActorScale{1, 1, 1};  // with which it covers the flat picture

    Vec3 ActorLobbyPosition, ActorLobbyScale{1, 1, 1};
    Vec3 ActorCharacterInfoNormalPosition, ActorCharacterInfoNormalScale{1, 1, 1};
    Vec3 ActorCharacterInfoNormal2Position, ActorCharacterInfoNormal2Scale{1, 1, 1};
    float ActorCharacterInfoNormal2Alpha = 0.5f;
    Vec3 ActorCharacterInfoEquipPosition, ActorCharacterInfoEquipScale{1, 1, 1};
    Vec3 ActorAttendance7Position, ActorAttendance7Scale{1, 1, 1};
    Vec3 LevelUpResultPosition, LevelUpResultScale{1, 1, 1};
    Vec3 ActorTalkPosition, ActorTalkScale{1, 1, 1};
    Vec3 ActorTalkHalfPosition, ActorTalkHalfScale{1, 1, 1};
    Vec3 ActorSkinPosition, ActorSkinScale{1, 1, 1};
    Vec3 ActorCutScenePosition, ActorCutSceneScale{1, 1, 1};
    Vec3 ActorDummyStagePosition, ActorDummyStageScale{1, 1, 1};
    Vec3 ActorBattleFinishPosition, ActorBattleFinishScale{1, 1, 1};
    Vec3 BackgroundLobbyPosition, BackgroundLobbyScale{1, 1, 1};
    Vec3 BackgroundCutScenePosition, BackgroundCutSceneScale{1, 1, 1};

    Vec3 ActorLobbySpeechBoxPosition;  // just above the head, seen from the illustration's root
    Color BackgroundLobbyColor1{0.18f, 0.03f, 0.12f, 1}, BackgroundLobbyColor2{0.13f, 0.11f, 0.19f, 1};

    FIELDS(Actor, Background, BackgroundLayers, SkeletonActor, SkeletonActorPosition, SkeletonActorScale,
           ActorLobbyPosition, ActorLobbyScale, ActorCharacterInfoNormalPosition, ActorCharacterInfoNormalScale,
           ActorCharacterInfoNormal2Position, ActorCharacterInfoNormal2Scale, ActorCharacterInfoNormal2Alpha,
           ActorCharacterInfoEquipPosition, ActorCharacterInfoEquipScale, ActorAttendance7Position,
           ActorAttendance7Scale, LevelUpResultPosition, LevelUpResultScale, ActorTalkPosition, ActorTalkScale,
           ActorTalkHalfPosition, ActorTalkHalfScale, ActorSkinPosition, ActorSkinScale, ActorCutScenePosition,
           ActorCutSceneScale, ActorDummyStagePosition, ActorDummyStageScale, ActorBattleFinishPosition,
           ActorBattleFinishScale, BackgroundLobbyPosition, BackgroundLobbyScale, BackgroundCutScenePosition,
           BackgroundCutSceneScale, ActorLobbySpeechBoxPosition, BackgroundLobbyColor1, BackgroundLobbyColor2)

    struct Place {
        Vec3 Position, Scale{1, 1, 1};
    };
    Place PlaceOf(eActorIllustPositionType type) const;
    Place PlaceOf(eBgIllustPositionType type) const;
};

// Whoever holds it keeps its pictures loaded.
using IllustRef = std::shared_ptr<const ActorIllustData>;

// Nothing when the address is empty or can't be loaded.
Task<IllustRef> LoadIllustAsync(std::string address, Scope& scope);
