#include "game/core/AssetPool.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"

// Sits on every copy and tells the pool when it goes.
class AssetPool::Copy final : public Component {
public:
    std::weak_ptr<Pool> Of;
    AssetPool* Owner = nullptr;

private:
    void WhenDestroyed() override {
        if (const auto pool = Of.lock()) Owner->Replace(*pool, *this);
    }
};

AssetPool::AssetPool(Assets& assets) : _assets(assets) {
    SceneObject& root = Stage::Current().Lasting().AddChild("ObjectPool");
    root.SetActive(false);  // what waits below it never wakes
    _root = root;
}

AssetPool::~AssetPool() {
    _pools.clear();
    if (_root) _root->Destroy();
}

Task<bool> AssetPool::GetOrCreatePoolAsync(std::string address, int count, Scope& scope) {
    auto& entry = _pools[address];
    if (!entry) {
        entry = std::make_shared<Pool>(address);
        if (!_notes.empty()) _notes.back()->push_back(address);
    }
    const auto pool = entry;
    if (!pool->Original) {
        auto original = co_await _assets.LoadAsync<const Template>(address, scope);
        const auto now = _pools.find(address);
        if (now == _pools.end() || now->second != pool) co_return false;  // released meanwhile
        if (!original) {
            _pools.erase(now);
            co_return false;
        }
        pool->Original = std::move(original);
    }
    if (count > 0 && (pool->Free.empty() || pool->Made < count)) Make(*pool, count);
    co_return true;
}

void AssetPool::IncreasePoolCount(const std::string& address, int count) {
    const auto it = _pools.find(address);
    if (it != _pools.end() && it->second->Original) Make(*it->second, count);
}

void AssetPool::Make(Pool& pool, int count) {
    pool.Made += count;
    for (; count > 0; count--) {
        SceneObject& object = pool.Original->Root().Copy(_root.Get());
        object.SetActive(false);
        Copy& copy = object.Add<Copy>();
        copy.Of = _pools[pool.Address];
        copy.Owner = this;
        pool.Free.push_back(&copy);
    }
}

void AssetPool::Replace(Pool& pool, Copy& gone) {
    if (std::erase(pool.Free, &gone) + std::erase(pool.Rented, &gone) == 0 || !_root) return;
    pool.Made--;
    Make(pool, 1);
}

bool AssetPool::IsEnoughPool(const std::string& address) const {
    const auto it = _pools.find(address);
    return it != _pools.end() && !it->second->Free.empty();
}

SceneObject* AssetPool::Rent(const std::string& address) {
    if (!IsEnoughPool(address)) return nullptr;
    Pool& pool = *_pools[address];
    Copy* copy = pool.Free.front();
    pool.Free.pop_front();
    pool.Rented.push_back(copy);
    copy->Object().SetParent(nullptr);
    return &copy->Object();
}

Task<Ref<SceneObject>> AssetPool::RentObjectAsync(std::string address, double seconds, Scope& scope) {
    const double end = FrameLoop::Current().Now(Clock::Real) + seconds;
    while (true) {
        if (SceneObject* object = Rent(address)) co_return object;
        if (!co_await GetOrCreatePoolAsync(address, 1, scope)) co_return nullptr;
        if (SceneObject* object = Rent(address)) co_return object;
        if (FrameLoop::Current().Now(Clock::Real) >= end) co_return nullptr;
        co_await NextFrame(scope);
    }
}

void AssetPool::ReturnAll(const std::string& address) {
    const auto it = _pools.find(address);
    if (it == _pools.end()) return;
    const auto rented = it->second->Rented;
    for (Copy* copy : rented) copy->Object().Destroy();
}

void AssetPool::Release(const std::string& address) {
    const auto it = _pools.find(address);
    if (it == _pools.end()) return;
    const auto pool = std::move(it->second);
    _pools.erase(it);
    std::vector<Copy*> all(pool->Free.begin(), pool->Free.end());
    all.insert(all.end(), pool->Rented.begin(), pool->Rented.end());
    pool->Free.clear(), pool->Rented.clear();
    for (Copy* copy : all) copy->Object().Destroy();
}

void AssetPool::ReleaseWith(Scope& scope) {
    const auto note = std::make_shared<std::vector<std::string>>();
    _notes.push_back(note);
    scope.WhenEnds([this, note] {
        std::erase(_notes, note);
        for (const std::string& address : *note) Release(address);
    });
}
