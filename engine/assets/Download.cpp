/*
 * Keeps the asset bundles on the device in step with a remote place. ReadCatalogues takes the
 * package's catalogue first and the cached one after it; UpdateAsync replaces the cached one when
 * the remote hash differs. DownloadAsync finds which bundles of some labels the cache lacks and
 * lets its callers share one running download, which fetches bundle after bundle into a part file,
 * compares the hash and only then gives the file its final name. Progress and the reason for the
 * end pass through the shared Download object. Lack of room ends it with a WriteError, a bundle
 * that doesn't come whole with an AssetError.
 */
#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <cstring>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/fields/Record.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/platform/Worker.h"

namespace {

constexpr double SilenceLimit = 20;  // seconds without data until a download counts as broken
// What SlowestTransfer makes of the silence limit, so 20 times its value. An attempt that adds at
// least this much sets the count of vain tries back to 0.
constexpr int64_t LeastProgress = int64_t(SilenceLimit) * SlowestTransfer;
constexpr int64_t Reserve = 8 << 20;  // bytes that a download leaves free, for the sign-in and the settings
constexpr int PartialContent = 206;
constexpr const char* PartEnding = ".part";
// The length is given because the last of the four signs is a zero, at which a plain C string
// would end.
constexpr std::string_view PathSigns("/\\:\0", 4);

// The file that a download grows in.
class PartFile {
public:
    explicit PartFile(const std::filesystem::path& path) : _path(path) {
        std::error_code ignored;
        std::filesystem::create_directories(path.parent_path(), ignored);  // the system may have taken it
        // Appending keeps what earlier attempts brought, so a Range request can go on at the end
        // of the file.
        Open("ab");
    }
    PartFile(const PartFile&) = delete;
    ~PartFile() { Close(); }
    void Close() {
        if (_file) std::fclose(_file);
        _file = nullptr;
    }
    bool Write(std::string_view piece) {
        if (!_file) return false;
        // Flushed piece by piece, so that a full disk shows here and SizeOf sees all that was
        // taken, even if the program is stopped in the middle.
        const bool isWritten =
            std::fwrite(piece.data(), 1, piece.size(), _file) == piece.size() && std::fflush(_file) == 0;
        if (!isWritten) _fault = std::strerror(errno);
        return isWritten;
    }
    // Opening with "wb" empties the file, for a server that sends everything again.
    void Restart() {
        Close();
        Open("wb");
    }
    // Why something could not be written, as a WriteError.
    void Check() const {
        if (!_fault.empty()) throw WriteError("cannot write " + _path.filename().string() + ": " + _fault);
    }

private:
    void Open(const char* how) {
        // When this fails the fault stays for Check, and Write returns false without touching it.
        _file = std::fopen(_path.c_str(), how);
        if (!_file) _fault = std::strerror(errno);
    }
    std::filesystem::path _path;
    std::FILE* _file = nullptr;
    std::string _fault;
};

// A file that isn't there counts as 0 bytes, so a bundle without a part file begins at the start.
int64_t SizeOf(const std::filesystem::path& file) {
    std::error_code missing;
    const auto size = std::filesystem::file_size(file, missing);
    return missing ? 0 : int64_t(size);
}

Task<HttpReply> AskAsync(HttpRequest request, Scope& scope) {
    const auto now = [] { return FrameLoop::Current().Now(Clock::Real); };
    const double begin = now();
    request.Limit = 0;
    request.SilenceLimit = SilenceLimit;
    HttpReply reply = co_await SendAsync(std::move(request), scope);
    // With a limit of 20 seconds, a timeout reported after less than 10 on the frame loop's clock
    // can't be a real silence. Clearing the flag lets MayTryAgainAsync treat it like a broken
    // connection.
    if (now() - begin < SilenceLimit / 2) reply.TimedOut = false;  // the game was in the background meanwhile
    co_return reply;
}

// Of a phone's connections many break, and the next one works; so does a server that had too much to do. A silent
// one has taken long enough already, and what the server refuses it would refuse again.
Task<bool> MayTryAgainAsync(const HttpReply& last, int triesInVain, Scope& scope) {
    // After good progress it goes on at once, whatever the reply was.
    if (triesInVain == 0) co_return true;
    // The first vain try is followed by 1 second of waiting, the second by 2, and the third gives
    // up.
    constexpr std::array pauses{1.0, 2.0};
    // A 404 is final, while a 503 is worth another try.
    const bool isRefused = last.Outcome == eHttp::ErrorStatus && last.Status < 500;
    if (last.TimedOut || isRefused || triesInVain > int(pauses.size())) co_return false;
    co_await Delay(pauses[size_t(triesInVain - 1)], Clock::Real, scope);
    co_return true;
}

// Reads pieces of 1 MiB, so that a large bundle never lies in memory as a whole: 2.5 MiB take
// three reads, the last of half a piece. It blocks while it reads, which is why callers hand it to
// a worker.
std::string HashOf(const std::filesystem::path& file) {
    constexpr int64_t Piece = 1 << 20;
    Sha256 hash;
    for (int64_t at = 0, size = SizeOf(file); at < size; at += Piece) {
        const auto bytes = ReadPart(file, at, std::min(Piece, size - at));
        hash.Add({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    return hash.Hex();
}

// Throws a WriteError when there is no room. The folder may have gone with all that was in it.
void CheckRoom(const std::filesystem::path& folder, int64_t size) {
    std::error_code fault;
    std::filesystem::create_directories(folder, fault);
    const int64_t needed = size + Reserve, present = int64_t(std::filesystem::space(folder, fault).available);
    const auto inMegabytes = [](int64_t bytes) { return std::to_string(bytes >> 20) + " MB"; };
    // If the free space can't be found out, the download goes ahead, and a full disk then shows as
    // a WriteError from PartFile. With 100 MB to load, 108 MB have to be free.
    if (!fault && present < needed)
        throw WriteError(inMegabytes(needed) + " are needed, " + inMegabytes(present) + " are free");
}

// What a catalogue says comes from outside: files are written and removed by it, and memory is taken.
void CheckBundle(const AssetCatalogue::Bundle& bundle) {
    constexpr int64_t Largest = INT32_MAX;
    // The name is appended to the cache folder, so a separator could lead out of it. The ending
    // keeps a bundle from taking the name of the catalogue or of a part file.
    if (!bundle.File.ends_with(".bundle") || bundle.File.find_first_of(PathSigns) != bundle.File.npos)
        throw AssetError("the catalogue names a bundle '" + bundle.File + "'");
    if (bundle.Size < 0 || bundle.Size > Largest) throw AssetError("the size of " + bundle.File + " can't be");
    // Subtracting the size instead of adding it to the offset can't overflow. In a bundle of 100
    // bytes an asset of 30 may begin at 70, but not at 71.
    for (const auto& asset : bundle.Assets)
        if (asset.Size < 0 || asset.Size > bundle.Size || asset.Offset < 0 ||
            asset.Offset > bundle.Size - asset.Size)
            throw AssetError("the catalogue puts '" + asset.Address + "' outside its bundle");
}

// Follows what assets need to its end. In a ring each would wait for the next for ever.
class NeedsCheck {
public:
    // Replaces what is known under the same addresses.
    void Add(const AssetCatalogue& catalogue) {
        // The map holds views of the addresses and pointers to the needs, so the catalogues have
        // to stay unchanged until Run is through.
        for (const auto& bundle : catalogue.Bundles)
            for (const auto& asset : bundle.Assets) _assets[asset.Address] = {&asset.Needs};
    }
    void Run() {
        for (const auto& [address, asset] : _assets) ChainBelow(address, 0);
    }

private:
    struct Asset {
        const std::vector<std::string>* Needs;
        std::optional<int> Chain;
    };
    // Gives the number of steps in the longest chain of needs below an address; above is how many
    // steps led here. If A needs B and B needs C, C gets 0, B 1 and A 2.
    int ChainBelow(std::string_view address, int above) {
        constexpr int LongestChain = 100;
        const auto found = _assets.find(address);
        if (found == _assets.end()) return 0;  // its load will say so
        Asset& asset = found->second;
        // In a ring no chain is ever finished, so above grows until it passes 100 and this throws.
        // Adding the known chain also finds one that is too long when its lower part was measured
        // earlier.
        if (above + asset.Chain.value_or(0) > LongestChain)
            throw AssetError("in the catalogue the needs of '" + std::string(address) + "' have no end");
        if (!asset.Chain) {
            int chain = 0;
            for (const std::string& need : *asset.Needs) chain = std::max(chain, 1 + ChainBelow(need, above + 1));
            // Remembered, so that assets which many others need are followed only once.
            asset.Chain = chain;
        }
        return *asset.Chain;
    }
    std::map<std::string_view, Asset> _assets;
};

}  // namespace

struct Assets::Download {
    int64_t Total = 0, Finished = 0;
    std::atomic<int64_t> Current = 0;  // of the bundle that is on its way
    // Copies, because an update may replace the cache's catalogue while the download runs.
    std::vector<AssetCatalogue::Bundle> Bundles;
    Signal<std::exception_ptr> Ended;  // with the reason, when it failed
};

// Parses and checks a local copy first, so a catalogue that is refused leaves the shelf as it was.
// The shelf below takes part in the check because assets here may need assets there.
void Assets::Shelf::Read(const std::string& text, const Shelf* below) {
    AssetCatalogue catalogue;
    try {
        catalogue = ParseRecord<AssetCatalogue>(text, "the catalogue", FieldReader::Unknown::Ignore);
    } catch (const BadData& error) {
        throw AssetError(error.what());
    }
    for (const auto& bundle : catalogue.Bundles) CheckBundle(bundle);
    NeedsCheck needs;
    if (below) needs.Add(below->Catalogue);
    needs.Add(catalogue);
    needs.Run();

    Catalogue = std::move(catalogue);
    // Addresses points into the bundles of the catalogue, so it has to be rebuilt after each move,
    // and those vectors must not change afterwards. When an address occurs twice, the later asset
    // wins.
    Here.clear();
    Addresses.clear();
    for (const auto& bundle : Catalogue.Bundles) {
        if (Has(bundle)) Here.insert(bundle.File);
        for (const auto& asset : bundle.Assets) Addresses[asset.Address] = {&bundle, &asset};
    }
}

// Compares only the size, which is cheap enough to ask often. Whether the content is right is for
// DropDamagedAsync to find out.
bool Assets::Shelf::Has(const AssetCatalogue::Bundle& bundle) const {
    return SizeOf(Folder / bundle.File) == bundle.Size;
}

void Assets::ReadCatalogues() {
    const auto package = ReadFile(_package.Folder / AssetCatalogue::FileName);
    if (!package) throw AssetError("the program came without its package: " + _package.Folder.string());
    // Has to come before the cache, whose needs are checked against this catalogue. An error here
    // goes to the caller, while one in the cache is only logged.
    _package.Read(*package);

    std::error_code ignored;
    std::filesystem::create_directories(_cache.Folder, ignored);
    try {
        const auto cached = ReadFile(_cache.Folder / AssetCatalogue::FileName);
        if (!cached) return;
        _cache.Read(*cached, &_package);
        // Set only once Read has accepted the text, so that a refused catalogue doesn't pass for
        // the current one in UpdateAsync.
        _catalogueHash = Sha256::Of(*cached);
        RemoveOutdated();
    } catch (const std::runtime_error& error) {
        LogWarning(error.what());  // the next update brings another
    }
}

// What the catalogue doesn't know any more only takes room, unless it is just being fetched.
void Assets::RemoveOutdated() {
    if (_download) return;
    std::set<std::string> known{AssetCatalogue::FileName};
    // Part files of known bundles stay, so that a download which broke off can go on after a
    // restart.
    for (const auto& bundle : _cache.Catalogue.Bundles) known.insert({bundle.File, bundle.File + PartEnding});
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(_cache.Folder, ignored))
        if (!known.contains(file.path().filename())) std::filesystem::remove(file, ignored);
}

std::string Assets::Where(const std::string& file) const {
    return Redirect ? Redirect(_remote + file) : _remote + file;
}

Task<std::string> Assets::FetchTextAsync(std::string file, Scope& scope) {
    // Counting from 1 makes each failure one in vain, as a text begins anew every time: there are
    // three requests at most.
    for (int tries = 1;; tries++) {
        HttpReply reply = co_await AskAsync({.Url = Where(file)}, scope);
        if (reply.Outcome == eHttp::Delivered) co_return std::move(reply.Body);
        if (!co_await MayTryAgainAsync(reply, tries, scope))
            throw AssetError(file + " did not come: " + reply.Reason);
    }
}

Task<bool> Assets::UpdateAsync(Scope& scope) {
    const std::string hash = co_await FetchTextAsync(AssetCatalogue::HashName, scope);
    if (hash == _catalogueHash) co_return false;

    const std::string text = co_await FetchTextAsync(AssetCatalogue::FileName, scope);
    // The texts are compared exactly. It also ends here when the remote catalogue changes between
    // the two requests.
    if (Sha256::Of(text) != hash) throw AssetError("the catalogue came damaged");
    // Read comes before the file is replaced, so a catalogue that it refuses never reaches the
    // device's storage.
    _cache.Read(text, &_package);
    ReplaceFile(_cache.Folder / AssetCatalogue::FileName, text);
    _catalogueHash = hash;
    RemoveOutdated();
    co_return true;
}

Task<> Assets::DropDamagedAsync(std::vector<std::string> labels, Scope& scope) {
    struct Check {
        // Copies, since the catalogue may be replaced while the hashes are awaited.
        std::string File, Hash;
        Task<Outcome<std::string>> Found;
    };
    std::vector<Check> checks;  // side by side
    for (const auto& bundle : _cache.Catalogue.Bundles) {
        // Sound holds what has passed its hash since the start, so no bundle is read again without
        // need.
        const bool isToCheck = _cache.Has(bundle) && !_cache.Sound.contains(bundle.File);
        if (!isToCheck || std::ranges::find(labels, bundle.Label) == labels.end()) continue;
        const auto hash = [file = _cache.Folder / bundle.File] { return HashOf(file); };
        checks.emplace_back(bundle.File, bundle.Hash, Settle(OnWorker(hash, scope)));
    }
    for (Check& check : checks) {
        const auto found = co_await std::move(check.Found);
        // A cancelled check has no hash to compare; without this line an intact file would be
        // dropped as damaged.
        if (found.WasCancelled) throw Cancelled();
        if (found.Value == check.Hash) _cache.Sound.insert(check.File);
        if (_cache.Sound.contains(check.File)) continue;  // also when it has come anew meanwhile
        LogWarning(check.File + " was damaged on the device");
        Drop(check.File);
    }
}

// The pointers lead into the cache's catalogue and hold only until it is read again, so they must
// not be kept across a co_await.
std::vector<const AssetCatalogue::Bundle*> Assets::Missing(const std::vector<std::string>& labels) const {
    std::vector<const AssetCatalogue::Bundle*> missing;
    for (const auto& bundle : _cache.Catalogue.Bundles)
        if (std::ranges::find(labels, bundle.Label) != labels.end() && !_cache.Has(bundle))
            missing.push_back(&bundle);
    return missing;
}

// For a bundle of 100 bytes with 40 in its part file this adds 60; with all 100 there it adds 1,
// so the sum is 0 only when nothing is missing.
int64_t Assets::SizeToLoad(const std::vector<std::string>& labels) const {
    int64_t size = 0;
    // One that came to its end but was never checked still has to be asked for.
    for (const auto* bundle : Missing(labels))
        size += std::max<int64_t>(1, bundle->Size - SizeOf(_cache.Folder / (bundle->File + PartEnding)));
    return size;
}

Task<> Assets::DownloadAsync(std::vector<std::string> labels, Scope& scope) {
    // Asks again after each download, because the one that was joined may have been started for
    // other labels.
    while (true) {
        const auto missing = Missing(labels);
        if (missing.empty()) co_return;
        auto download = _download;
        if (!download) {
            download = _download = std::make_shared<Download>();
            for (const auto* bundle : missing) {
                download->Total += bundle->Size;
                download->Bundles.push_back(*bundle);
            }
            // It runs in the life of Assets and not in the caller's scope, so that one caller who
            // leaves doesn't stop it for the others.
            _life.Start(RunDownloadAsync(download, SizeToLoad(labels)));  // it may end at once
        }
        const std::exception_ptr reason = co_await download->Ended.Wait(scope);
        if (reason) std::rethrow_exception(reason);
    }
}

// With bundles of 60 and 40 bytes, the first finished and 20 of the second there, this gives 0.8.
// Without a download it is 1.
float Assets::DownloadShare() const {
    if (!_download) return 1;
    return float(double(_download->Finished + _download->Current) / double(_download->Total));
}

Task<> Assets::RunDownloadAsync(std::shared_ptr<Download> download, int64_t size) {
    std::exception_ptr reason;
    try {
        CheckRoom(_cache.Folder, size);
        for (const auto& bundle : download->Bundles) {
            co_await FetchBundleAsync(bundle, download);
            download->Finished += bundle.Size;
            download->Current = 0;
        }
    } catch (const WriteError&) {
        reason = std::current_exception();
        std::error_code ignored;
        for (const auto& bundle : download->Bundles)  // whatever else is to be saved needs the room more
            std::filesystem::remove(_cache.Folder / (bundle.File + PartEnding), ignored);
    } catch (const std::runtime_error& error) {
        // The part files stay in this case, so the next download takes them up where they ended.
        reason = std::make_exception_ptr(AssetError(error.what()));
    }
    // Cleared before the waiters hear of the end, or their next round in DownloadAsync would join
    // a download that is already over.
    _download = nullptr;
    download->Ended.Set(reason);
}

Task<> Assets::FetchBundleAsync(AssetCatalogue::Bundle bundle, std::shared_ptr<Download> download) {
    const std::filesystem::path whole = _cache.Folder / bundle.File, part = whole.string() + PartEnding;
    int triesInVain = 0;
    for (bool damagedBefore = false;;) {
        // Progress is read from the disk on every round. A part file that is already complete
        // skips the request and goes straight to the hash.
        const int64_t size = SizeOf(part);
        if (size < bundle.Size) {
            const HttpReply reply = co_await FetchRestAsync(bundle.File, size, bundle.Size, download);
            // Only the growth of the file counts here, not the outcome of the reply: if the bytes
            // are all there, a connection that broke at the end does no harm.
            const int64_t present = SizeOf(part);
            // A connection that broke is taken up again for as long as it is of any use.
            triesInVain = present >= size + LeastProgress ? 0 : triesInVain + 1;
            if (present < bundle.Size) {
                if (co_await MayTryAgainAsync(reply, triesInVain, _life)) continue;
                throw AssetError(bundle.File + " did not come: " + reply.Reason);
            }
        }
        const std::string hash = co_await OnWorker([part] { return HashOf(part); }, _life);
        if (hash == bundle.Hash) break;
        std::filesystem::remove(part);
        // The first wrong hash may come from a mixed or broken part file, so everything is fetched
        // once more from byte 0. A second one ends the download.
        if (std::exchange(damagedBefore, true)) throw AssetError(bundle.File + " came damaged");
    }
    // Renamed only after the hash was right, because Has judges a file under its final name by
    // size alone.
    std::filesystem::rename(part, whole);
    _cache.Here.insert(bundle.File);
    _cache.Sound.insert(bundle.File);
}

// Nothing is taken beyond the size.
Task<HttpReply> Assets::FetchRestAsync(std::string file, int64_t from, int64_t size,
                                       std::shared_ptr<Download> download) {
    download->Current = from;
    HttpRequest request{.Url = Where(file)};
    // With 40 bytes present this asks for "bytes=40-", the rest to the end.
    if (from > 0) request.Headers.push_back({"Range", "bytes=" + std::to_string(from) + "-"});
    // Shared with the callback below, which keeps the file object for as long as the request keeps
    // the callback.
    const auto output = std::make_shared<PartFile>(_cache.Folder / (file + PartEnding));
    output->Check();
    request.Receive = [output, download, from, size, first = true](int status, std::string_view piece) mutable {
        // The text of an error page must not get into the part file.
        if (status >= 400) return true;
        // Any other status than 206 means that the server ignored the range and sends the whole
        // file; appending that would spoil the part.
        if (std::exchange(first, false) && from > 0 && status != PartialContent) {
            output->Restart();  // it begins from the start all the same
            download->Current = 0;
        }
        // If 95 of 100 bytes are there and 10 arrive, 5 are taken and the callback returns false.
        const std::string_view taken = piece.substr(0, size_t(size - download->Current));
        download->Current += int64_t(taken.size());
        return output->Write(taken) && taken.size() == piece.size();
    };
    HttpReply reply = co_await AskAsync(std::move(request), _life);
    output->Close();
    // Turns a failed write into a WriteError; otherwise it would look like a broken connection and
    // be tried again.
    output->Check();
    co_return reply;
}

// The catalogue keeps its entries, so these bundles count as missing again and can be downloaded
// anew.
void Assets::ClearCache(const std::string& label) {
    for (const auto& bundle : _cache.Catalogue.Bundles)
        if (bundle.Label == label) Drop(bundle.File);
}

void Assets::Drop(const std::string& file) {
    _cache.Here.erase(file);
    std::error_code ignored;
    std::filesystem::remove(_cache.Folder / file, ignored);
    std::filesystem::remove(_cache.Folder / (file + PartEnding), ignored);
}
