/*
 * Finds assets by address in the download cache or the package, loads them together with what they
 * need, and shares the result. A request is answered from the loaded assets, joins a load under
 * way, or starts one that locates, reads and decodes the file and then wakes whoever waits. The
 * table of loaded assets keeps one share of each; at the end of a frame, those that nobody else
 * holds are dropped. Loads run in the life of the object, not in the scope of a caller.
 */
#include "engine/assets/Assets.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Worker.h"

// Shared by the calls that wait for the same address and kind. A null result tells them that the
// load failed.
struct Assets::Loading {
    Signal<std::shared_ptr<void>> Done;
};

namespace {
Task<std::shared_ptr<const AssetFile>> KeepBytesAsync(AssetFile file, Scope&) {
    co_return std::make_shared<const AssetFile>(std::move(file));
}
}  // namespace

Assets::Assets(std::filesystem::path package, std::filesystem::path cache, std::string remote)
    : _package{.Folder = std::move(package)},
      _cache{.Folder = std::move(cache)},
      _remote(std::move(remote)) {
    Teach<const AssetFile>("file", &KeepBytesAsync);
    EachFrame(Phase::End, [this] { FreeUnused(); }, _life);
    ReadCatalogues();
}

Assets::~Assets() = default;

const Assets::Kind* Assets::FindKind(std::string_view name) const {
    const auto found = std::ranges::find_if(_kinds, [&](const auto& kind) { return kind->Name == name; });
    return found == _kinds.end() ? nullptr : found->get();
}

// What was downloaded is newer than what came with the program.
Assets::Place Assets::Locate(const std::string& address) const {
    // The cache comes first, but a bundle that has not been downloaded is passed over, so the
    // older asset of the package serves until then.
    for (const Shelf* shelf : {&_cache, &_package}) {
        const auto found = shelf->Addresses.find(address);
        if (found == shelf->Addresses.end()) continue;
        const auto [bundle, asset] = found->second;
        if (shelf->Here.contains(bundle->File)) return {shelf, bundle, asset};
    }
    return {};
}

std::string Assets::VersionOf(const std::string& address) const {
    const Place place = Locate(address);
    return place.Bundle ? place.Bundle->Hash : "";
}

std::set<std::string> Assets::Beginning(const std::string& with) const {
    std::set<std::string> found;
    for (const Shelf* shelf : {&_cache, &_package})
        for (auto it = shelf->Addresses.lower_bound(with); it != shelf->Addresses.end(); ++it) {
            if (!it->first.starts_with(with)) break;
            if (shelf->Here.contains(it->second.first->File)) found.insert(it->first);
        }
    return found;
}

Task<std::shared_ptr<void>> Assets::LoadAsync(std::string address, const Kind& kind, Scope& scope) {
    // The kind is part of the key: the same address can be loaded decoded and as a plain file side
    // by side.
    const Key key{address, &kind};
    if (const auto found = _loaded.find(key); found != _loaded.end()) co_return found->second.Asset;
    auto loading = _loading[key];
    if (!loading) {
        loading = _loading[key] = std::make_shared<Loading>();
        // Runs in _life, so that a caller whose scope ends doesn't cancel the load for the others.
        _life.Start(LoadNowAsync(std::move(address), kind, loading));
    }
    co_return co_await loading->Done.Wait(scope);
}

Task<> Assets::LoadNowAsync(std::string address, const Kind& kind, std::shared_ptr<Loading> loading) {
    const Key key{address, &kind};
    // Noted before the wait: the asset belongs to the KeepFor that was newest when the load began.
    // Numbers start at 1, so 0 finds no entry below.
    const int keptFor = _kept.empty() ? 0 : _kept.back().first;
    const auto outcome = co_await Settle(DecodeAsync(address, kind));
    // Removed before anyone is woken and on failure too, so that a new call after a failure starts
    // a new load.
    _loading.erase(key);
    if (outcome.WasCancelled) throw Cancelled();
    if (!outcome) {
        LogError("the asset '" + address + "' can't be loaded: " + MessageOf(outcome.Error));
        loading->Done.Set(nullptr);
        co_return;
    }
    _loaded[key] = *outcome.Value;
    // The scope may have ended during the load; its entry is gone then and nothing more is held.
    const auto kept = std::ranges::find(_kept, keptFor, [](const auto& it) { return it.first; });
    if (kept != _kept.end()) kept->second.push_back(outcome.Value->Asset);
    loading->Done.Set(outcome.Value->Asset);
}

Task<Assets::Loaded> Assets::DecodeAsync(std::string address, const Kind& kind) {
    const Place place = Locate(address);
    if (!place.Asset) throw AssetError("it is unknown or not downloaded");
    // Copies: a new catalogue may come meanwhile.
    const AssetCatalogue::Asset asset = *place.Asset;
    const std::filesystem::path file = place.On->Folder / place.Bundle->File;
    const std::string label = place.Bundle->Label;
    // Any asset can be had as its stored bytes, whatever its kind; its needs are not loaded in
    // that case.
    const bool asStored = kind.Type == typeid(AssetFile);
    if (asset.Kind != kind.Name && !asStored) throw AssetError("it is no " + kind.Name + " but a " + asset.Kind);

    if (!place.On->Has(*place.Bundle))  // removed or cut short in play
        co_await DownloadAsync({label}, _life);
    auto bytes = ReadAsync(file, label, asset.Offset, asset.Size);  // begins while the needs are loaded
    Loaded loaded;
    std::vector<Task<std::shared_ptr<void>>> needs;  // side by side
    if (!asStored)
        for (const std::string& need : asset.Needs) {
            const Place needed = Locate(need);
            const Kind* needKind = needed.Asset ? FindKind(needed.Asset->Kind) : nullptr;
            if (!needKind) throw AssetError("it needs '" + need + "', which is unknown or not downloaded");
            // Two assets that need each other would wait here for ever, so the catalogue must not
            // contain rings.
            needs.push_back(LoadAsync(need, *needKind, _life));
        }
    for (size_t i = 0; i < needs.size(); i++) {
        // The asset's entry holds its needs, so they stay loaded at least as long as the entry
        // does.
        loaded.Needs.push_back(co_await std::move(needs[i]));
        if (!loaded.Needs.back()) throw AssetError("it needs '" + asset.Needs[i] + "'");
    }
    // Comes after the needs, because the decoder looks them up with FindNamed, which doesn't load
    // anything.
    loaded.Asset = co_await kind.Decode({address, co_await std::move(bytes), asset.Needs}, _life);
    if (!loaded.Asset) throw AssetError("its content is damaged");
    const double slowedBy = SlowedBy ? SlowedBy(address) : 0;
    if (slowedBy > 0) co_await Delay(slowedBy, Clock::Real, _life);
    co_return loaded;
}

// The system may take the file right before it is read.
Task<std::vector<uint8_t>> Assets::ReadAsync(std::filesystem::path file, std::string label, int64_t offset,
                                             int64_t size) {
    const auto read = [file, offset, size] { return ReadPart(file, offset, size); };
    auto bytes = co_await Settle(OnWorker(read, _life));
    if (bytes) co_return std::move(*bytes.Value);
    if (bytes.WasCancelled) throw Cancelled();
    // The file is there, so the failure has another reason and a download would not help.
    // Otherwise the bundle is fetched and read a second time, and a failure then goes to the
    // caller.
    if (exists(file)) std::rethrow_exception(bytes.Error);
    co_await DownloadAsync({label}, _life);
    co_return co_await OnWorker(read, _life);
}

std::shared_ptr<void> Assets::FindNamed(std::type_index type, const std::string& address, FieldReader& reader) {
    for (const auto& [key, loaded] : _loaded)
        if (key.first == address && key.second->Type == type) return loaded.Asset;
    reader.Fault("there is no asset '" + address + "'");
    return nullptr;
}

void Assets::KeepFor(Scope& scope) {
    _kept.push_back({++_lastKept, {}});
    // Goes by number, not by position, as scopes may end in any order. This object must still
    // exist when the scope ends.
    scope.WhenEnds([this, number = _lastKept] {
        std::erase_if(_kept, [number](const auto& it) { return it.first == number; });
    });
}

void Assets::FreeUnused() {
    // What goes may have been the last to hold another.
    while (std::erase_if(_loaded, [](const auto& it) { return it.second.Asset.use_count() == 1; })) {
    }
}
