/*
 * Lends copies made outside the shared pool and keeps them in a list, oldest first, which never
 * grows past the count. A failed initialisation leaves the earlier state as it was, since clearing
 * comes after the load.
 */
#include "game/core/LimitedPool.h"

#include "game/core/AssetPool.h"

Task<bool> LimitedPool::InitializeAsync(std::string address, int count, Ref<SceneObject> parent, Scope& scope) {
    if (!co_await _assets.GetOrCreatePoolAsync(address, 0, scope)) co_return false;
    Clear();
    _original = _assets.TemplateOf(address);
    _count = size_t(std::max(count, 0));
    _parent = parent;
    co_return true;
}

SceneObject* LimitedPool::Rent() {
    if (_count == 0) return nullptr;
    if (_rented.size() >= _count) std::erase_if(_rented, [](const auto& copy) { return !copy; });
    if (_rented.size() >= _count) ReturnOldest();
    if (!_original) return nullptr;  // the end of the oldest may have cleared it
    SceneObject& copy = _assets.MakeInactive(*_original);
    copy.SetParent(_parent.Get());
    _rented.emplace_back(copy);
    return &copy;
}

void LimitedPool::ReturnOldest() {
    const Ref<SceneObject> oldest = _rented.front();
    _rented.pop_front();
    if (oldest) oldest->Destroy();
}

void LimitedPool::ReturnAll() {
    for (const auto& copy : std::exchange(_rented, {}))
        if (copy) copy->Destroy();
}

void LimitedPool::Clear() {
    // Goes first: whoever rents while the copies are being destroyed gets nothing, so no new copy
    // slips in.
    _count = 0;
    ReturnAll();
    _original = nullptr;
}
