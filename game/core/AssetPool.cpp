/*
 * Keeps copies of templates ready by address, so that renting one costs no load.
 * GetOrCreatePoolAsync loads the original and fills a pool, Rent moves a copy from Free to Rented,
 * and a copy comes back by being destroyed: its Copy component reports to Replace, which makes a
 * fresh one. Pools go by Release, by idleness, or with a scope given to ReleaseWith. The lists
 * hold plain pointers, so a destroyed copy has to leave them at once.
 */
#include "game/core/AssetPool.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"

// Sits on every copy and tells the pool when it goes.
class AssetPool::Copy final : public Component {
public:
    // Weak, so that a copy which outlives its pool finds nothing to report to; Owner is touched
    // only while the pool still exists.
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
    const auto count = [this] {
        if (!IsDownloading()) _withoutDownload += FrameLoop::Current().Delta(Clock::Real);
    };
    EachFrame(Phase::Update, count, _life);
}

AssetPool::~AssetPool() {
    // Ending the life first runs the notes of ReleaseWith while pools and notes still exist. The
    // pools go before the root, so that copies destroyed with it are not replaced.
    _life.End();
    _pools.clear();
    if (_root) _root->Destroy();
}

bool AssetPool::IsDownloading() const { return _assets.IsDownloading(); }

Task<bool> AssetPool::GetOrCreatePoolAsync(std::string address, int count, Scope& scope) {
    if (scope.Ended()) throw Cancelled();
    auto& entry = _pools[address];
    if (!entry) {
        entry = std::make_shared<Pool>(address);
        if (!_notes.empty()) _notes.back()->push_back(address);
    }
    // Held by a pointer of its own, because the entry in the map may be erased during the load.
    const auto pool = entry;
    const bool isNew = !pool->Original;
    if (isNew) {
        auto original = co_await _assets.LoadAsync<const Template>(address, scope);
        // Comparing the pool and not just the address also catches one that was released and
        // created again meanwhile.
        const auto now = _pools.find(address);
        if (now == _pools.end() || now->second != pool) co_return false;  // released meanwhile
        if (!original) {
            _pools.erase(now);
            co_return false;
        }
        pool->Original = std::move(original);
    }
    // The count is what gets added, not a total: a pool that made 2 and is asked for 5 ends with
    // 7.
    if (isNew || pool->Free.empty() || pool->Made < count) Make(*pool, count);
    co_return true;
}

std::shared_ptr<const Template> AssetPool::TemplateOf(const std::string& address) const {
    const auto it = _pools.find(address);
    return it == _pools.end() ? nullptr : it->second->Original;
}

SceneObject& AssetPool::MakeInactive(const Template& original) {
    SceneObject& object = original.Root().Copy(_root.Get());
    // Inactive by itself and not only through the root, so a rented copy stays asleep after it
    // leaves the root, until its renter wakes it.
    object.SetActive(false);
    return object;
}

void AssetPool::Make(Pool& pool, int count) {
    pool.LastUse = FrameLoop::Current().Now(Clock::Real);
    pool.Made += count;
    for (; count > 0; count--) {
        Copy& copy = MakeInactive(*pool.Original).Add<Copy>();
        // The pool must still be in the map under its address, since this is where the copy gets
        // its weak pointer.
        copy.Of = _pools[pool.Address];
        copy.Owner = this;
        pool.Free.push_back(&copy);
    }
}

void AssetPool::Replace(Pool& pool, Copy& gone) {
    // Release empties both lists before it destroys the copies, so those are unknown here and are
    // not made again.
    const bool known = std::erase(pool.Rented, &gone) > 0 || std::erase(pool.Free, &gone) > 0;
    if (!known) return;
    // Make counts the new copy, so the total stays: 5 falls to 4 and returns to 5.
    pool.Made--;
    if (_root) Make(pool, 1);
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
    if (scope.Ended()) throw Cancelled();
    if (SceneObject* object = Rent(address)) co_return object;
    Scope loading(scope);
    // The time limit ends only the inner scope, so the caller's own goes on when loading takes too
    // long.
    After(seconds, Clock::Real, [&loading] { loading.End(); }, loading);
    const auto loaded = co_await Settle(GetOrCreatePoolAsync(address, 1, loading));
    // Asked before the result, so that a caller who has ended gets Cancelled whatever the loading
    // answered.
    if (scope.Ended()) throw Cancelled();
    if (loaded.Error) std::rethrow_exception(loaded.Error);
    // Null if the load brought no copy.
    co_return Rent(address);
}

void AssetPool::ReturnAll(const std::string& address) {
    const auto it = _pools.find(address);
    if (it == _pools.end()) return;
    // A copy of the list, because each destroyed object erases itself from Rented through Replace.
    const auto rented = it->second->Rented;
    for (Copy* copy : rented) copy->Object().Destroy();
}

void AssetPool::Release(const std::string& address) {
    const auto it = _pools.find(address);
    if (it == _pools.end()) return;
    // Keeps the pool alive until its copies are gone, though the map no longer knows it.
    const auto pool = std::move(it->second);
    _pools.erase(it);
    std::vector<Copy*> all(pool->Free.begin(), pool->Free.end());
    all.insert(all.end(), pool->Rented.begin(), pool->Rented.end());
    pool->Free.clear();
    pool->Rented.clear();
    for (Copy* copy : all) copy->Object().Destroy();
}

void AssetPool::ReleaseIdle(double seconds, std::span<const std::string_view> except) {
    const double last = FrameLoop::Current().Now(Clock::Real) - seconds;
    const auto isIdle = [&](const Pool& pool) {
        // A pool that a living scope has noted is left to that scope, however long it has been
        // idle.
        const auto names = [&pool](const auto& note) { return std::ranges::count(*note, pool.Address) > 0; };
        return pool.Original && pool.Rented.empty() && pool.LastUse <= last &&
               std::ranges::none_of(_notes, names) && !std::ranges::count(except, pool.Address);
    };
    // Gathered first, because Release erases from the map that the loop walks through.
    std::vector<std::string> idle;
    for (const auto& [address, pool] : _pools)
        if (isIdle(*pool)) idle.push_back(address);
    for (const std::string& address : idle) Release(address);
}

void AssetPool::ReleaseWith(Scope& scope) {
    const auto note = std::make_shared<std::vector<std::string>>();
    // Only the newest note takes down addresses, and only when their pool is created, so a pool
    // that was there before does not go with this scope.
    _notes.push_back(note);
    _assets.KeepFor(scope);
    // Ends with the pool too, so that a scope which outlives it finds nothing left to do.
    const auto noting = std::make_shared<Scope>(_life);
    // Runs once, with whichever ends first, the given scope or the pool's own life.
    noting->WhenEnds([this, note] {
        std::erase(_notes, note);
        for (const std::string& address : *note) Release(address);
    });
    scope.WhenEnds([noting] { noting->End(); });
}
