/*
 * Defines steps of a tween graph and the table that finds them by name. When the graph is built,
 * each step adds itself to the sequence: timed ones create a tween that is placed by AddType,
 * while the switching of an object is a plain call.
 */
#include "engine/animation/TweenNodes.h"

#include "engine/world/SpriteRenderer.h"

namespace {

struct TweenRotate final : TweenTimedNode {
    Ref<SceneObject> Target;
    bool IsSetStartValue = false;
    Vec3 From, To;  // degrees, in the world
    eTurn RotateMode = eTurn::Shortest;
    FIELDS_OF(TweenTimedNode, Target, IsSetStartValue, From, To, RotateMode)

    Tween Create() const override {
        if (!Target) return {};
        auto tween = Turn(RotationOf(*Target), To, Duration, RotateMode);
        // As a part of a sequence it is not played itself, so this start shows when its turn comes
        // and not before.
        if (IsSetStartValue) tween.From(Quat::Euler(From));
        return tween.Ease(TweenEase);
    }
};

struct TweenAppendInterval final : TweenTimedNode {
    // A sequence of its own with nothing but length, so AddType works on a gap too: prepended, 0.5
    // s moves everything back by 0.5.
    Tween Create() const override { return Duration > 0 ? Sequence().Interval(Duration) : Tween(); }
};

// Switches its target when all steps before it are over.
struct TweenObjectActive final : TweenNode {
    Ref<SceneObject> Target;
    bool IsSetInitializeValue = false;  // a rewind puts it back as it was when the graph was built
    bool To = false;
    FIELDS_OF(TweenNode, Target, IsSetInitializeValue, To)

    void AddTo(Sequence& sequence) override {
        if (!Target) return;
        _was = Target->ActiveSelf();
        // Fires in both directions of a back-and-forth loop and sets To each time; only a rewind
        // brings _was back. It holds a bare this, so the node must outlive the sequence.
        sequence.Call([this] { Switch(To); });
    }
    void WhenRewound() override {
        if (IsSetInitializeValue) Switch(_was);
    }

private:
    void Switch(bool on) const {
        if (Target) Target->SetActive(on);
    }
    bool _was = false;
};

}  // namespace

NameTable<TweenNode>& TweenNode::Kinds() {
    static NameTable<TweenNode> kinds{
        ValueNodeEntry<SpriteRenderer, float, AlphaOf>("TweenSpriteFade"),
        ValueNodeEntry<SpriteRenderer, Color, ColorOf>("TweenSpriteColor"),
        ValueNodeEntry<SceneObject, Vec3, LocalPositionOf>("TweenLocalMove"),
        ValueNodeEntry<SceneObject, Vec3, ScaleOf>("TweenScale"),
        ValueNodeEntry<SceneObject, Vec3, ScaleOf>("TweenRectScale"),
        Entry<TweenRotate, TweenNode>("TweenRotate"),
        Entry<TweenRotate, TweenNode>("TweenRectRotate"),
        Entry<TweenAppendInterval, TweenNode>("TweenAppendInterval"),
        Entry<TweenObjectActive, TweenNode>("TweenObjectActive"),
    };
    return kinds;
}

// Places depend on the steps added before. Append 0.3 s, Join 0.2 s, Append again: they start at
// 0, 0 and 0.3. An empty tween changes nothing.
void TweenTimedNode::AddTo(Sequence& sequence) {
    const Tween tween = Create();
    switch (AddType) {
    case eSequenceAddType::Append: sequence.Append(tween); break;
    case eSequenceAddType::Insert: sequence.Insert(InsertValue, tween); break;
    case eSequenceAddType::Join: sequence.Join(tween); break;
    case eSequenceAddType::Prepend: sequence.Prepend(tween); break;
    }
}
