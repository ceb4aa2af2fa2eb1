#pragma once

#include <cassert>
#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/assets/AssetField.h"
#include "engine/assets/Catalogue.h"
#include "engine/base/Frame.h"

struct HttpReply;

// The catalogue or a download didn't come, or came damaged.
struct AssetError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One file of the content, as it is stored.
struct AssetFile {
    std::string Address;
    std::vector<uint8_t> Bytes;
    std::vector<std::string> Needs;  // other assets, which are loaded already

    std::string_view Text() const { return {reinterpret_cast<const char*>(Bytes.data()), Bytes.size()}; }
};

// Downloads what labels stand for, and loads assets by address:
//
//     auto atlas = co_await assets.LoadAsync<const Atlas>("UI", scope);
//
// Whoever uses an asset holds its share. What nobody holds any more goes at the end of the frame.
class Assets : public AssetFinder {
public:
    // The package came with the program and is there before any download; without it an AssetError. The catalogue
    // of the last time serves until a newer one comes. The remote address ends with a slash.
    Assets(std::filesystem::path package, std::filesystem::path cache, std::string remote);
    ~Assets() override;

    // Asked for the address of every catalogue and bundle at the moment of its use.
    std::function<std::string(const std::string& address)> Redirect;

    // --- Catalogue and downloads: on failure an AssetError, or a WriteError where the device has no room ---

    // Asks for a newer catalogue and takes it. False: the present one is the newest.
    Task<bool> UpdateAsync(Scope& scope);

    // Drops the bundles of these labels that have been damaged on the device, so that they are fetched again. Each
    // is read once in a run.
    Task<> DropDamagedAsync(std::vector<std::string> labels, Scope& scope);

    int64_t SizeToLoad(const std::vector<std::string>& labels) const;
    // Fetches all that these labels lack and goes on where an earlier download broke. Who comes while one is
    // running joins it.
    Task<> DownloadAsync(std::vector<std::string> labels, Scope& scope);
    bool IsDownloading() const { return _download != nullptr; }
    float DownloadShare() const;  // of the running download, 0 to 1

    void ClearCache(const std::string& label);

    // --- Loading ---

    // How bytes become an asset of a kind, in steps that may use other threads. Whatever the file names is loaded.
    template <class T>
    using Decoder = Task<std::shared_ptr<T>> (*)(AssetFile file, Scope& scope);
    template <class T>
    void Teach(std::string kind, Decoder<T> decode);

    // Nothing, and one report, when it fails; the next call tries again. Calls at the same time share one load.
    template <class T>
    Task<std::shared_ptr<T>> LoadAsync(std::string address, Scope& scope);

    // Only if it is loaded at this moment.
    template <class T>
    std::shared_ptr<T> Get(const std::string& address) const;

    bool Has(const std::string& address) const { return Locate(address).Asset; }
    // Another one as soon as anything in the same bundle has changed; empty when it isn't here.
    std::string VersionOf(const std::string& address) const;
    // Those that are here, in order.
    std::set<std::string> Beginning(const std::string& with) const;

    // By how many seconds of real time the loading of an address is drawn out: tours and tests make a slow device
    // of a quick one.
    std::function<double(const std::string& address)> SlowedBy;

    // Whatever is loaded for the first time from now on stays until the scope ends, except what is noted for a
    // newer one of these meanwhile.
    void KeepFor(Scope& scope);

private:
    using Decode = std::function<Task<std::shared_ptr<void>>(AssetFile file, Scope& scope)>;
    struct Kind {
        std::string Name;
        std::type_index Type;
        bool Const;
        ::Assets::Decode Decode;
    };
    // A catalogue with the folder where its bundles lie.
    struct Shelf {
        std::filesystem::path Folder;
        AssetCatalogue Catalogue;
        std::set<std::string> Here;   // files of the bundles that have been there in this run
        std::set<std::string> Sound;  // those whose hash was right in this run
        std::map<std::string, std::pair<const AssetCatalogue::Bundle*, const AssetCatalogue::Asset*>> Addresses;

        // Its assets may need those of the shelf below.
        void Read(const std::string& text, const Shelf* below = nullptr);
        // Whole, at this moment: the system may empty the cache at any time.
        bool Has(const AssetCatalogue::Bundle& bundle) const;
    };
    struct Place {
        const Shelf* On = nullptr;
        const AssetCatalogue::Bundle* Bundle = nullptr;
        const AssetCatalogue::Asset* Asset = nullptr;
    };
    struct Loaded {
        std::shared_ptr<void> Asset;
        std::vector<std::shared_ptr<void>> Needs;
    };
    struct Loading;
    struct Download;
    using Key = std::pair<std::string, const Kind*>;
    using KeyView = std::pair<std::string_view, const Kind*>;  // cells ask at each bind: that must not allocate
    struct KeyOrder {
        using is_transparent = void;
        bool operator()(KeyView a, KeyView b) const { return a < b; }
    };

    template <class T>
    const Kind& KindOf() const;
    const Kind* FindKind(std::string_view name) const;
    Place Locate(const std::string& address) const;
    std::shared_ptr<void> FindNamed(std::type_index type, const std::string& address,
                                    FieldReader& reader) override;
    Task<std::shared_ptr<void>> LoadAsync(std::string address, const Kind& kind, Scope& scope);
    Task<> LoadNowAsync(std::string address, const Kind& kind, std::shared_ptr<Loading> loading);
    Task<Loaded> DecodeAsync(std::string address, const Kind& kind);
    Task<std::vector<uint8_t>> ReadAsync(std::filesystem::path file, std::string label, int64_t offset,
                                         int64_t size);
    void FreeUnused();

    void ReadCatalogues();
    void RemoveOutdated();
    void Drop(const std::string& file);
    std::string Where(const std::string& file) const;
    Task<std::string> FetchTextAsync(std::string file, Scope& scope);
    std::vector<const AssetCatalogue::Bundle*> Missing(const std::vector<std::string>& labels) const;
    Task<> RunDownloadAsync(std::shared_ptr<Download> download, int64_t size);
    Task<> FetchBundleAsync(AssetCatalogue::Bundle bundle, std::shared_ptr<Download> download);
    Task<HttpReply> FetchRestAsync(std::string file, int64_t from, int64_t size,
                                   std::shared_ptr<Download> download);

    Shelf _package, _cache;
    std::string _remote, _catalogueHash;
    std::vector<std::unique_ptr<Kind>> _kinds;
    std::map<Key, Loaded, KeyOrder> _loaded;
    std::map<Key, std::shared_ptr<Loading>> _loading;
    std::vector<std::pair<int, std::vector<std::shared_ptr<void>>>> _kept;  // by number, the newest last
    int _lastKept = 0;
    std::shared_ptr<Download> _download;
    Scope _life;
};

// Loads something before it is needed, and holds it until the scope ends.
template <class T>
Task<> HoldAsync(Task<std::shared_ptr<T>> load, Scope& scope) {
    scope.WhenEnds([held = co_await std::move(load)] {});
}

template <class T>
void Assets::Teach(std::string kind, Decoder<T> decode) {
    // Not a lambda: its captures would die at the first wait.
    struct Erase {
        static Task<std::shared_ptr<void>> Call(Decoder<T> decode, AssetFile file, Scope& scope) {
            co_return std::const_pointer_cast<std::remove_const_t<T>>(co_await decode(std::move(file), scope));
        }
    };
    _kinds.push_back(std::make_unique<Kind>(
        std::move(kind), typeid(T), std::is_const_v<T>,
        [decode](AssetFile file, Scope& scope) { return Erase::Call(decode, std::move(file), scope); }));
}

template <class T>
const Assets::Kind& Assets::KindOf() const {
    for (const auto& kind : _kinds)
        if (kind->Type == typeid(T)) {
            assert((std::is_const_v<T> || !kind->Const) && "this kind of asset is shared as const");
            return *kind;
        }
    assert(!"nobody taught the assets this kind");
    std::abort();
}

template <class T>
Task<std::shared_ptr<T>> Assets::LoadAsync(std::string address, Scope& scope) {
    co_return std::static_pointer_cast<T>(co_await LoadAsync(std::move(address), KindOf<T>(), scope));
}

template <class T>
std::shared_ptr<T> Assets::Get(const std::string& address) const {
    const auto found = _loaded.find(KeyView(address, &KindOf<T>()));
    return found == _loaded.end() ? nullptr : std::static_pointer_cast<T>(found->second.Asset);
}
