#pragma once

#include <deque>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Frame.h"
#include "engine/scene/SceneObject.h"

class Assets;
class Template;

// Copies of templates that wait to be used, by address. Renting never loads, makes or waits, so it costs nothing
// in the middle of play. Whoever is done with a copy destroys it, or lets it go with its scene: a fresh one takes
// its place here.
class AssetPool {
public:
    explicit AssetPool(Assets& assets);
    ~AssetPool();
    AssetPool(const AssetPool&) = delete;

    // Loads the template if need be. Makes `count` copies when none is free or fewer than that were ever made.
    // What is asked for during the load adds up. False when there is no such template; the next call tries again.
    Task<bool> GetOrCreatePoolAsync(std::string address, int count, Scope& scope);

    // For who keeps copies of their own: a template if it is loaded, and an inactive copy that no pool knows.
    std::shared_ptr<const Template> TemplateOf(const std::string& address) const;
    SceneObject& MakeInactive(const Template& original);

    bool IsHave(const std::string& address) const { return _pools.contains(address); }
    bool IsEnoughPool(const std::string& address) const;

    // The copy that has waited longest, inactive, in the present scene; nothing when none is free. The renter
    // places it, then switches it on.
    SceneObject* Rent(const std::string& address);
    template <class T>
    T* Rent(const std::string& address) {
        SceneObject* object = Rent(address);
        return object ? object->Get<T>() : nullptr;
    }

    // Loads and makes one if need be. Nothing when there is no such template, or it takes longer than the seconds
    // of real time.
    template <class T>
    Task<Ref<T>> RentAsync(std::string address, double seconds, Scope& scope) {
        const Ref<SceneObject> object = co_await RentObjectAsync(std::move(address), seconds, scope);
        co_return object ? object->Get<T>() : nullptr;
    }
    Task<Ref<SceneObject>> RentObjectAsync(std::string address, double seconds, Scope& scope);

    // A clock for who waits for what the player has asked for. It stands still while content is downloaded: how
    // long that takes is up to the line, and a download that is of no use ends by itself.
    double SecondsWithoutDownload() const { return _withoutDownload; }
    bool IsDownloading() const;

    void Return(SceneObject& object) { object.Destroy(); }
    void ReturnAll(const std::string& address);

    // Destroys all copies, rented ones too, and lets the template go.
    void Release(const std::string& address);
    // The same for each of which no copy has been out for so many seconds of real time, but for those that are
    // noted for a battle or a story scene.
    void ReleaseIdle(double seconds, std::span<const std::string_view> except = {});
    // For a battle or a story scene: templates that are first asked for from now on are released when the scope
    // ends, and other assets stay loaded until then. What a newer one of these notes is not this one's.
    void ReleaseWith(Scope& scope);

private:
    class Copy;
    struct Pool {
        std::string Address;
        std::shared_ptr<const Template> Original;
        std::deque<Copy*> Free;
        std::vector<Copy*> Rented;
        int Made = 0;
        double LastUse = 0;
    };
    void Make(Pool& pool, int count);
    void Replace(Pool& pool, Copy& gone);

    Assets& _assets;
    Ref<SceneObject> _root;
    std::map<std::string, std::shared_ptr<Pool>> _pools;
    std::vector<std::shared_ptr<std::vector<std::string>>> _notes;  // newest last
    double _withoutDownload = 0;
    Scope _life;
};
