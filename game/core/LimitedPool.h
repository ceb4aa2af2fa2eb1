#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/base/Task.h"
#include "engine/scene/SceneObject.h"

class AssetPool;
class Template;

// At most so many copies of a template at a time, for what comes in bursts and may be cut short: damage numbers,
// hit effects. When all are out, the one that has been out longest ends and makes room. As with the AssetPool,
// whoever is done with a copy destroys it. The copies are its own: only the template comes from there.
class LimitedPool {
public:
    explicit LimitedPool(AssetPool& assets) : _assets(assets) {}
    ~LimitedPool() { Clear(); }
    LimitedPool(const LimitedPool&) = delete;

    // Rented copies will hang under the parent, or in the scene. False when there is no such template.
    Task<bool> InitializeAsync(std::string address, int count, Ref<SceneObject> parent, Scope& scope);
    bool IsInitialize() const { return bool(_original); }

    // Inactive, placed as its template. Nothing before the pool is initialised.
    SceneObject* Rent();
    template <class T>
    T* Rent() {
        SceneObject* object = Rent();
        return object ? object->Get<T>() : nullptr;
    }

    void ReturnAll();
    // Destroys all copies; it can be initialised anew.
    void Clear();

private:
    void ReturnOldest();

    AssetPool& _assets;
    std::shared_ptr<const Template> _original;
    size_t _count = 0;
    Ref<SceneObject> _parent;
    std::deque<Ref<SceneObject>> _rented;  // the oldest first; some may have ended by themselves
};
