#pragma once

#include <vector>

#include "engine/scene/Beside.h"
#include "engine/ui/Draggable.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/dormitory/DormitoryRoom.h"

// A student, who strolls along the rectangle above, says something now and then, and can be picked up. Students
// keep apart, and speak one at a time.
class UIDormitoryActorSlotCell final : public Component, public Beside<UIRect, Draggable> {
public:
    Ref<FigureSlot> Figure;
    Ref<SceneObject> Body;  // turns around the figure's middle
    Ref<UIRect> RectTSpeechBoxRoot, Bubble;
    Ref<UIText> TextSpeech;
    FIELDS(Figure, Body, RectTSpeechBoxRoot, Bubble, TextSpeech)

    DormitoryRoom::Actor CellInfo;

    void Setup(DormitoryRoom::Actor student);
    void ShowSpeechBox(const std::string& key);

private:
    void WhenEnabled() override;
    void LateUpdate() override;
    Task<> AppearAsync();
    Task<> RunAIOnUIAsync(Scope& doing);
    Task<> WalkAsync(Scope& doing);
    void ShowWalking(bool walks);
    void PickUp();
    void LetGo();
    Task<> FallDownAsync(Scope& doing);
    void Dangle(bool dangles);
    void HideSpeechBox();
    std::vector<UIDormitoryActorSlotCell*> Others() const;
    float FreePlace() const;
    float PlaceToGo() const;  // between her neighbours, as nobody is to hide another
    float HalfWay() const { return Place().Above()->Size.X / 2; }
    UIRect& Place() const { return *Get<UIRect>(); }

    bool _isHeld = false;
    float _goal = 0;  // where this student stands, or walks to
    ScopeSlot _doing, _speaking;
};
