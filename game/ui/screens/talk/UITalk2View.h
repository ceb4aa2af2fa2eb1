/*
 * Declares the stage on which the rows of a story scene are performed. The view puts itself into
 * the Showing as its Stage, and rows then come in through PerformAsync. The base cells are
 * patterns that get copied into the containers, and the private maps remember by ID what was put
 * up, so that later rows can reach it.
 */
#pragma once

#include <map>

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/talk/UITalk2Model.h"
#include "game/ui/screens/talk/UITalk2SlotCells.h"

class FxAnmEventPlayerAsync;

// The stage of a story scene. Actors, pictures, effects and objects each have their own IDs.
class UITalk2View final : public UIViewOf<UITalk2Model::Showing>, public ITalk2Stage {
public:
    Ref<UIImage> ImageBg;
    Ref<SceneObject> ContainerActor, ContainerSubImage, ContainerFx;
    Ref<UITalk2ActorSlotCell> BaseActorSlotCell;
    Ref<UITalk2SubImageSlotCell> BaseSubImageSlotCell;
    Ref<UIRect> ShakeRoot, Narration;
    Ref<UIText> TextNarration;
    FIELDS_OF(UIView, ImageBg, ContainerActor, ContainerSubImage, ContainerFx, BaseActorSlotCell,
              BaseSubImageSlotCell, ShakeRoot, Narration, TextNarration)

    Task<> PerformAsync(const Talk2Data& row, Scope& scope) override;

private:
    // A copy of an effect is gone when it has played, so each play has a fresh one.
    struct Effect {
        // Held on to after the first play, since the next copy is made from it.
        std::shared_ptr<const Template> Original;
        // Empty until the first play or move asks for a copy.
        Ref<FxAnmEventPlayerAsync> Copy;
    };

    void Initialize(UITalk2Model::Showing& it) override { it.Stage = this; }
    Task<> PerformOnActorAsync(const Talk2Data& row, Scope& scope);
    Task<> SetBgAsync(const Talk2ExSetBg& data, Scope& scope);
    Task<> TweenBgColorAsync(const Talk2ExTweenBgColor& data, Scope& scope);
    Task<> NarrateAsync(const Talk2ExNarration& data, Scope& scope);
    void CloseNarration();
    Task<> SetFxAsync(const Talk2ExSetFx& data, Scope& scope);
    Task<> PlayFxAsync(const Talk2ExPlayFx& data, Scope& scope);
    void StopFx(int32_t id);
    FxAnmEventPlayerAsync& CopyOfFx(int32_t id);
    Task<> SetObjectAsync(const Talk2ExSetObject& data, Scope& scope);
    SceneObject& PlaceHidden(const Template& original);

    // Nothing is taken out of these four maps, so an ID that was set up once stays known as long
    // as the view exists.
    std::map<int32_t, Ref<UITalk2ActorSlotCell>> _actorSlotCells;
    std::map<int32_t, Ref<UITalk2SubImageSlotCell>> _subImageSlotCells;
    std::map<int32_t, Effect> _fxSlotCells;
    std::map<int32_t, Ref<SceneObject>> _exObjects;
    // Two slots, so that a shake and a background tween can run side by side and stopping one
    // leaves the other alone.
    TweenSlot _tweenerShake, _tweenBgColor;
};
