#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/CallUIEvent.h"

// What the player sees of a screen: a rented copy of the template named like the class. Buttons name the events of
// the model ("OnClick": "Confirm").
class UIView : public Component {
public:
    Ref<Canvas> MainCanvas;    // left out: the one beside it
    Ref<SceneObject> Blocker;  // covers the view while the opening is busy
    FIELDS(MainCanvas, Blocker)

    CallUIEvent* Showing() const { return _showing; }
    // False while it is busy, and once it has been closed: then nothing that the player taps counts.
    bool TakesTaps() const;
    void OnClickEvent(std::string_view name);
    std::span<const Operation> Operations() const override;

    // A part by the name that its field or its object has in the template.
    SceneObject* Part(std::string_view name) const;

protected:
    // Shows the opening: fills in what never changes and subscribes to the rest, inside the opening's life.
    virtual void Initialize(CallUIEvent& showing) = 0;

private:
    friend class UIController;
    void Bind(CallUIEvent& showing);
    CallUIEvent* _showing = nullptr;
};

// The view of the screen whose openings are of class T.
template <class T>
class UIViewOf : public UIView {
protected:
    virtual void Initialize(T& showing) = 0;

private:
    void Initialize(CallUIEvent& showing) final { Initialize(static_cast<T&>(showing)); }
};
