/*
 * Drives the life of components through the frame. The constructor hangs four tasks on _life:
 * starts with updates, late updates, freeing, and starts once more before drawing. Components wait
 * in the ring _starts and move on to _updates and _lateUpdates. Destroyed objects are owned by
 * _buried until they are idle and can be freed.
 */
#include "engine/scene/Stage.h"

#include <cassert>

namespace {
Stage* current = nullptr;
}

Stage::Stage() {
    assert(!current && "one stage at a time");
    current = this;
    _lasting.reset(new SceneObject("Lasting", SceneObject::Kind::Living));
    _lasting->_activeInTree = true;
    NewScene("Scene");
    EachFrame(
        Phase::Components,
        [this] {
            Start(eNext::Update);
            RunUpdates(_updates, &Component::Update);
        },
        _life);
    EachFrame(Phase::LateUpdate, [this] { RunUpdates(_lateUpdates, &Component::LateUpdate); }, _life);
    EachFrame(Phase::End, [this] { FreeIdle(); }, _life);
    EachFrame(Phase::Draw, [this] { RunStarts(); }, _life);
}

Stage::~Stage() {
    _life.End();
    _scene.release()->Destroy();
    _lasting.release()->Destroy();
    FrameLoop::Current().RunTasks();  // lets cancelled tasks leave before their memory goes
    _buried.clear();
    current = nullptr;
}

Stage& Stage::Current() {
    assert(current && "no stage");
    return *current;
}

SceneObject& Stage::NewScene(std::string_view name) {
    std::unique_ptr<SceneObject> old = std::move(_scene);
    _scene.reset(new SceneObject(name, SceneObject::Kind::Living));
    _scene->_activeInTree = true;
    // The new scene stands by now, so code that runs during the destruction finds a valid Scene().
    // Released, because Bury makes _buried the owner.
    if (old) old.release()->Destroy();
    return *_scene;
}

SceneObject* Stage::Find(std::string_view name) const {
    SceneObject* found = _scene->Find(name);
    return found ? found : _lasting->Find(name);
}

void Stage::Start(eNext next) {
    while (_starts.Linked()) {
        Component& component = LinkOf<Component>::In(_starts.Next);
        component._starts.Unlink();
        component._started = true;
        // Linked before WhenStarted is told, so a component that switches itself off there can
        // leave both rings, and the check below sees it.
        _updates.Append(component._updates);
        _lateUpdates.Append(component._lateUpdates);
        component.Tell(&Component::WhenStarted);
        if (next == eNext::Picture && component._lateUpdates.Linked()) component.Tell(&Component::LateUpdate);
    }
}

void Stage::RunUpdates(Link& ring, void (Component::*update)()) {
    // The ring's content is set aside, so components may come and go during the round. What is
    // appended to the ring meanwhile waits for the next round, behind the old ones, which are put
    // back in front.
    Link coming, done;
    coming.Prepend(ring);
    while (coming.Linked()) {
        Link* next = coming.Next;
        done.Append(*next);
        LinkOf<Component>::In(next).Tell(update);
    }
    ring.Prepend(done);
}

void Stage::Bury(SceneObject& object) { _buried.emplace_back(&object); }

void Stage::FreeIdle() {
    // By number: what goes may bury others.
    for (size_t i = 0; i < _buried.size(); i++)
        if (_buried[i]->Idle()) delete _buried[i].release();
    std::erase(_buried, nullptr);
}
