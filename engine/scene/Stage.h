#pragma once

#include "engine/base/Frame.h"
#include "engine/scene/SceneObject.h"

// Where things live and are seen: the present scene and what lasts beyond it. These two roots are never placed.
// One at a time.
class Stage {
public:
    Stage();
    ~Stage();
    static Stage& Current();

    SceneObject& Scene() { return *_scene; }      // goes when the next scene comes
    SceneObject& Lasting() { return *_lasting; }  // stays

    // Ends the present scene with all that is in it and begins an empty one.
    SceneObject& NewScene(std::string_view name);

    // The scene's before the lasting ones, inactive ones too.
    template <class T>
    T* Find() const {
        T* found = _scene->GetBelow<T>();
        return found ? found : _lasting->GetBelow<T>();
    }
    SceneObject* Find(std::string_view name) const;

    // What was switched on since the update starts before it is seen, and has its late update, which places it.
    void RunStarts() { Start(eNext::Picture); }

private:
    friend class Component;
    friend class SceneObject;
    enum class eNext { Update, Picture };
    void Start(eNext next);
    void RunUpdates(Link& ring, void (Component::*update)());
    void Bury(SceneObject& object);
    void FreeIdle();

    std::unique_ptr<SceneObject> _scene, _lasting;
    std::vector<std::unique_ptr<SceneObject>> _buried;
    Link _starts, _updates, _lateUpdates;
    Scope _life;
};
