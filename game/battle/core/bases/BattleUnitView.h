#pragma once

#include "engine/base/Reactive.h"
#include "engine/physics/Collider.h"

class Animator;
class BattleUnitInfo;
struct CostumeData;

// A named point of a figure or a weapon: "Attacked", "HeadUp", "Fire", "Weapon".
struct ExtraObjectInfo {
    std::string Name;
    Ref<SceneObject> ExtraObject;
    FIELDS(Name, ExtraObject)
};
// What the list lacks is looked for by its name below the root.
SceneObject* FindExtraObject(std::span<const ExtraObjectInfo> infos, const SceneObject& root,
                             std::string_view name);

// A part of a figure that moves by itself, such as a bow that aims.
class ExtraControlView : public Component {
public:
    virtual void Setup(BattleUnitInfo&) {}
};

// The body of a unit on the field. The unit decides, the view shows: all requests come through the unit. This base
// only stands there.
class BattleUnitView : public Component, public IContactListener {
public:
    std::vector<ExtraObjectInfo> ExtraObjectInfos;
    std::vector<Ref<ExtraControlView>> ExtraControlViews;  // left out: all below it
    FIELDS(ExtraObjectInfos, ExtraControlViews)

    BattleUnitInfo* UnitInfo = nullptr;  // nothing in a screen
    // Whose body that is; nothing for walls and missiles.
    static BattleUnitInfo* UnitOf(const Collider& collider);
    // Whom it meets, for the launchers of its unit.
    ReactiveCommand<Contact> WhenTouches;

    // Puts it on its unit's layer and place, and switches it on.
    void Setup(BattleUnitInfo& unit);

    SceneObject* GetExtraObject(std::string_view name) const {
        return FindExtraObject(ExtraObjectInfos, Object(), name);
    }
    template <class T>
    T* GetExtraControlView() const {
        for (const auto& view : ExtraControlViews)
            if (T* found = dynamic_cast<T*>(view.Get())) return found;
        return nullptr;
    }
    virtual Collider* GetMainCollider() const { return nullptr; }
    virtual Animator* GetAnimator() const { return nullptr; }  // of one that plays the clips of skills

    virtual void MovePosition(Vec2 /*direction*/, float /*seconds*/) {}
    virtual void MovePositionOther(Vec2 /*direction*/, float /*power*/) {}
    virtual void MoveStop() {}
    virtual void WhenTeleport(Vec2 position) { Object().SetPosition(position); }
    virtual void LookAt(Vec2 /*target*/) {}  // its unit has turned already
    virtual void Attacked() {}
    virtual void Shake(Clock) {}
    virtual void Hide(bool /*isHide*/) {}
    // Above all else on the field, for an entrance.
    virtual Guard LiftToTop() { return {}; }
    // A hero's: hangs a copy of the costume's template on the figure.
    virtual void Wear(const CostumeData&) {}
    // A drop's: flies to who picks it up.
    virtual void FlyTo(BattleUnitInfo& /*getter*/, std::function<void()> arrived) { arrived(); }

protected:
    virtual void SetupInner() {}  // in its place, still switched off
    virtual void WhenChangeCantMove(bool /*holding*/) {}

private:
    void WhenContact(const Contact& contact) final { WhenTouches.Execute(contact); }
};
