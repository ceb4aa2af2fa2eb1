/*
 * Turns the content folder into what the game loads: bundles of assets with a catalogue, one place
 * for those that come with the program and one for those that are downloaded. BuildContent leads
 * through it. Pictures, sounds and fonts are built first, on several threads and with results kept
 * between runs; then come tables, records and templates, which are checked against all that was
 * found before. Next each asset gets a label and its links are followed. The stages add to one
 * list of faults, and the two places are written only if it stays empty.
 */
#include "tools/content/ContentBuilder.h"

#include <fnmatch.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <map>
#include <optional>
#include <thread>

#include "engine/assets/Catalogue.h"
#include "engine/base/Text.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/physics/Layers.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"
#include "engine/ui/UIStyle.h"
#include "game/data/TableExtension.h"
#include "game/data/TextTable.h"
#include "game/data/base/BaseTable.h"
#include "game/data/base/Seasons.h"
#include "tools/content/TableLinks.h"
#include "tools/content/Templates.h"
#include "tools/content/figures/Cast.h"
#include "tools/content/figures/FigureTemplates.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* FormatVersion = "5";       // raise it when pictures, fonts or sounds come out differently
constexpr const char* PackageLabel = "Package";  // what comes with the program
constexpr int64_t SmallFile = 1 << 20;

// One finished asset. Address is the name that others use for it, Bytes go into a bundle
// unchanged, Path serves for messages and labels, and Needs lists the addresses of other assets it
// depends on. For templates Needs is filled in only after they have been read.
struct Built {
    std::string Address, Kind, Bytes;
    fs::path Path;
    std::vector<std::string> Needs;
};

// Changes with every change of the source's files.
std::string SignatureOf(const Source& source) {
    Sha256 hash;
    // Raising the version or changing a setting gives a new signature, even if no file has
    // changed.
    hash.Add(FormatVersion).Add(source.Settings);
    for (const fs::path& file : source.Files) {
        // The name counts too, so a renamed file leads to a new build.
        hash.Add(file.string());
        // Files up to 1 MiB are read in full. For larger ones the size and the time of the last
        // change must do, which saves reading them on each run.
        if (fs::file_size(file) <= SmallFile)
            hash.Add(ReadFile(file).value_or(""));
        else  // fonts of the system
            hash.Add(std::to_string(fs::file_size(file)) +
                     std::to_string(fs::last_write_time(file).time_since_epoch().count()));
    }
    return hash.Hex().substr(0, 16);
}

Built Build(const Source& source, const fs::path& parts, Faults& faults) {
    const std::string signature = SignatureOf(source);
    // The signature is part of the kept file's name, so finding the file means that nothing has
    // changed since it was built.
    const fs::path folder = parts / source.Kind, kept = folder / (source.Address + "." + signature);
    Built built{source.Address, source.Kind, "", source.Path, source.Needs};
    if (auto bytes = ReadFile(kept)) {
        built.Bytes = std::move(*bytes);
        return built;
    }
    built.Bytes = source.Build(faults);
    // A result with faults is not kept. Otherwise the next run would find it and report nothing.
    if (!faults.empty()) return built;
    std::printf("  %s %s\n", source.Kind.c_str(), source.Address.c_str());
    fs::create_directories(folder);
    // Clears away earlier results of this source. stem() cuts off just the last part, the
    // signature, so what is left is the address. Other threads keep files in the same folder, and
    // those don't match.
    for (const auto& old : fs::directory_iterator(folder))
        if (old.path().stem() == source.Address) fs::remove(old);
    ReplaceFile(kept, built.Bytes);
    return built;
}

// Drawing takes long, so all processors help.
std::vector<Built> BuildAll(const std::vector<Source>& sources, const fs::path& parts, Faults& faults) {
    // Results and faults have one place for each source, so the threads need no lock, and the
    // order does not depend on which of them finishes first.
    std::vector<Built> built(sources.size());
    std::vector<Faults> found(sources.size());
    {
        // The block ends before the faults are gathered: leaving it waits for all threads. The
        // counter is declared before them, so it is still there while they run.
        std::atomic<size_t> next = 0;
        std::vector<std::jthread> threads;
        // The number of processors may be given as 0 if it is unknown; one thread is started even
        // then.
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
            threads.emplace_back([&] {
                // The counter gives each index to one thread only, and a thread ends when it gets
                // one past the last source.
                for (size_t at; (at = next++) < sources.size();) {
                    // An exception that left the thread would end the whole program, so it becomes
                    // a fault of this source and the others go on.
                    try {
                        built[at] = Build(sources[at], parts, found[at]);
                    } catch (const std::exception& error) {
                        found[at].push_back(sources[at].Path.string() + ": " + error.what());
                    }
                }
            });
    }
    // Joined in the order of the sources, so messages come in the same order on each run.
    for (const Faults& some : found) faults.insert(faults.end(), some.begin(), some.end());
    return built;
}

void BuildTables(const fs::path& content, std::vector<Built>& all, Faults& faults) {
    for (const fs::path& file : FilesIn(content / "tables", ".tsv")) {
        // The file's name without its ending must be the name of a known table.
        const auto entry = std::ranges::find(AllTables(), file.stem().string(), &TableEntry::Name);
        if (entry == AllTables().end()) {
            std::string names;
            for (const TableEntry& it : AllTables()) names += " " + std::string(it.Name);
            faults.push_back(file.string() + ": there is no such table; there are:" + names);
            continue;
        }
        const auto table = entry->Make();
        Faults found;
        // Faults found here don't say which file they are about, so the name is put before them.
        // LoadSource gets the name itself, and its faults are taken over as they are.
        const std::string source = WithNextSeasons(ReadFile(file).value_or(""), found);
        for (const std::string& fault : found) faults.push_back(file.string() + ": " + fault);
        found = table->LoadSource(file.string(), source);
        faults.insert(faults.end(), found.begin(), found.end());
        const auto bytes = table->SaveBinaryData();
        // Added even when it has faults, so that the check below does not call the table missing
        // as well.
        all.push_back({entry->BinaryAssetKey(), "table", {bytes.begin(), bytes.end()}, file, {}});
    }
    // Content without any tables is accepted. Once the folder is there, each known table has to be
    // in it.
    if (!fs::exists(content / "tables")) return;
    for (const TableEntry& table : AllTables())
        if (!std::ranges::count(all, table.BinaryAssetKey(), &Built::Address))
            faults.push_back(
                Format("{0}/{1}.tsv: the game can't start without it", (content / "tables").string(), table.Name));
}

std::shared_ptr<const Atlas> ReadAtlas(const Built& built) {
    AtlasData data = ReadAtlasData(built.Bytes);
    for (AtlasData::Entry& sprite : data.Sprites) sprite.Sheet = 0;  // nobody looks at the pictures here
    // One texture of a single pixel serves as the only sheet. That is why the sheet numbers are
    // set to 0 above: a higher one would point past it. Names and sizes of the sprites are kept.
    return Atlas::Make({[] { return std::make_shared<Texture>(Image::Of(1, 1)); }}, std::move(data));
}

// The keys that a link to a text may use: those of the table and the default ones. Without a table
// the set is empty, and the default keys are left out too.
std::set<std::string> TextKeys(const fs::path& content) {
    const auto text = ReadFile(content / "tables/Text.tsv");
    if (!text) return {};
    TextTable table;
    table.LoadSource("", *text);  // its faults are reported with the tables
    std::set<std::string> keys;
    for (const TextData& row : table) keys.insert(row.Index);
    for (const TextData& row : TextTable::DefaultTextDatas()) keys.insert(row.Index);
    return keys;
}

// Collects what a link can point at, which is assets, sprites and texts, and leaves the search to
// CheckLinks. It reads the bytes of each atlas, and those are empty after a failed build, so it
// must be called only when there are no faults.
void FollowLinks(const fs::path& content, const std::vector<Built>& all, Faults& faults) {
    LinkTargets targets{.Texts = TextKeys(content)};
    std::map<std::string, std::string> templates;
    for (const Built& it : all) {
        targets.Assets.insert(it.Address);
        if (it.Kind == "template") templates[it.Path] = it.Bytes;
        if (it.Kind != "atlas") continue;
        // A sprite is named by its atlas and its own name, with a slash between them.
        for (const AtlasData::Entry& sprite : ReadAtlasData(it.Bytes).Sprites)
            targets.Sprites.insert(it.Address + "/" + sprite.Name);
    }
    CheckLinks(content / "tables", templates, targets, faults);
}

// Those that are written, and those that are made of the cast.
std::vector<Built> FindTemplates(const fs::path& content, const Cast& cast) {
    // The written ones take their address from the file's name. Each member of the cast adds a
    // template for the screens, and one for battles if it has a battle scale and no pages of a
    // flip book.
    std::vector<Built> found;
    for (const fs::path& file : FilesIn(content / "templates", ".json"))
        found.push_back({file.stem(), "template", ReadFile(file).value_or(""), file, {}});
    for (const auto& [name, figure] : cast.Members) {
        found.push_back({"UIHero_" + name, "template", ScreenTemplate(figure).Write(), figure.File, {}});
        if (figure.battleScale > 0 && figure.flipBook.pages == 0)
            found.push_back({"Figure_" + name, "template", BattleTemplate(figure).Write(), figure.File, {}});
    }
    return found;
}

void BuildTemplates(const fs::path& content, const Cast& cast, std::vector<Built>& all, Faults& faults) {
    std::map<std::string, std::shared_ptr<const Atlas>> atlases;
    std::set<std::string> others;
    // An atlas whose build failed goes to the others: its address stays known, though nothing can
    // be said about its sprites.
    for (const Built& it : all)
        if (it.Kind == "atlas" && !it.Bytes.empty())
            atlases[it.Address] = ReadAtlas(it);
        else
            others.insert(it.Address);

    const fs::path style = content / "style/style.json";
    if (const auto text = ReadFile(style)) {
        // That is reported with the records. Without any colour, every template would seem wrong.
        if (!Json::Parse(*text)) return;
        // Fills the style that the whole program shares, so it has to happen before the templates
        // are read.
        UIStyle::Current().Read(style, *text, faults);
    }
    const fs::path layers = content / "physics/layers.json";
    // A file that isn't JSON is passed over without a word, because TakeRecords has already
    // reported it.
    if (const auto text = ReadFile(layers); text && Json::Parse(*text)) LayerTable::Read(layers, *text, faults);

    Templates templates(std::move(atlases), std::move(others));
    std::vector<Built> found = FindTemplates(content, cast);
    // ReadAll comes only after the templates, the texts and the animations have been handed over,
    // so the order in which they were found makes no difference.
    for (const Built& it : found) templates.Add(it.Address, it.Path, it.Bytes);
    templates.KnowTexts(TextKeys(content));
    // Animations are among the records, so TakeRecords must have run by now.
    for (const Built& it : all)
        if (it.Kind == "animation") templates.AddAnimation(it.Path, it.Bytes);
    templates.ReadAll(faults);
    for (Built& it : found) {
        // Known only after ReadAll. CheckAddresses later looks at whether these assets exist and
        // can be there in time.
        const auto& needs = templates.NeedsOf(it.Address);
        it.Needs = {needs.begin(), needs.end()};
        all.push_back(std::move(it));
    }
}

// Whatever else is written as JSON is a record of the kind that its folder names.
void TakeRecords(const fs::path& content, std::vector<Built>& all, Faults& faults) {
    for (const fs::path& file : FilesIn(content, ".json")) {
        // The first part of the path below the content folder: physics/layers.json is of the kind
        // "physics".
        const std::string kind = *fs::relative(file, content).begin();
        // Files in these four folders are not records and are left out here.
        if (kind == "templates" || kind == "sounds" || kind == "fonts" || kind == "cast") continue;
        std::string text = ReadFile(file).value_or(""), fault;
        // A broken record is reported but still added, so that its address is known to the steps
        // that follow.
        if (!Json::Parse(text, &fault)) faults.push_back(file.string() + ": " + fault);
        // The address is the bare name of the file. Two records of the same name clash, even if
        // they lie in different folders; CheckAddresses finds that.
        all.push_back({file.stem(), kind, std::move(text), file, {}});
    }
}

// A picture or a sound in any other form would be left out without a word.
void FindStrays(const fs::path& content, Faults& faults) {
    const std::set<std::string> known{".svg", ".json", ".tsv", ".txt", ".md"};
    for (const auto& file : fs::recursive_directory_iterator(content)) {
        const std::string name = file.path().filename();
        // Hidden files and backup copies with a ~ at the end are left alone.
        const bool ofAnEditor = name.starts_with('.') || name.ends_with('~');
        if (file.is_regular_file() && !ofAnEditor && !known.contains(file.path().extension()))
            faults.push_back(file.path().string() + ": nothing reads this; content is .svg, .json or .tsv");
    }
}

// Which label each path has: "label pattern" a line, the first that fits decides.
class Labels {
public:
    Labels(const fs::path& content, Faults& faults) : _content(content) {
        const std::string text = ReadFile(content / "labels.txt").value_or("");
        int number = 0;
        for (const std::string_view line : SplitText(text, "\n")) {
            // Raised before blank lines and comments are skipped, so the number in a message is
            // that of the line in the file.
            number++;
            if (line.empty() || line[0] == '#') continue;
            const size_t blank = line.find(' '), pattern = line.find_first_not_of(' ', blank);
            if (pattern == line.npos)
                faults.push_back((content / "labels.txt").string() + ":" + std::to_string(number) +
                                 ": write a label and a path");
            else
                _lines.emplace_back(line.substr(0, blank), line.substr(pattern));
        }
    }
    std::string Of(const Built& built, Faults& faults) const {
        const std::string path = fs::relative(built.Path, _content);
        for (const auto& [label, pattern] : _lines)
            if (fnmatch(pattern.c_str(), path.c_str(), 0) == 0) return label;
        // The empty label that follows is never written anywhere, because this fault stops the
        // build.
        faults.push_back(built.Path.string() + ": no line of labels.txt fits, so nobody would download it");
        return "";
    }

private:
    fs::path _content;
    std::vector<std::pair<std::string, std::string>> _lines;
};

void CheckAddresses(const std::vector<Built>& all, const std::map<std::string, std::string>& labels,
                    Faults& faults) {
    std::map<std::string, const Built*> known;
    for (const Built& it : all) {
        // Addresses must be unique across all kinds. emplace keeps the first asset, so the message
        // can name both paths.
        const auto [other, fresh] = known.emplace(it.Address, &it);
        if (!fresh)
            faults.push_back(it.Path.string() + ": " + other->second->Path.string() + " has the same name");
    }
    // What comes with the program must work before anything is downloaded, so it may need only
    // assets of the package. The other way round is fine: a downloaded asset may need one of the
    // package.
    for (const Built& it : all)
        for (const std::string& need : it.Needs)
            if (!labels.contains(need))
                faults.push_back(it.Path.string() + ": there is no asset '" + need + "'");
            else if (labels.at(it.Address) == PackageLabel && labels.at(need) != PackageLabel)
                faults.push_back(it.Path.string() + ": it comes with the program, but needs " + need +
                                 ", which must be downloaded first");
}

// One place that the game reads from: the bundles and their catalogue.
void WritePlace(const fs::path& folder, const std::map<std::string, std::vector<const Built*>>& byLabel) {
    AssetCatalogue catalogue;
    // Collects the names that belong in the folder; the last loop removes the rest. Nothing else
    // should therefore be kept there.
    std::set<std::string> files{AssetCatalogue::FileName, AssetCatalogue::HashName};
    for (const auto& [label, assets] : byLabel) {
        AssetCatalogue::Bundle bundle;
        std::string bytes;
        for (const Built* it : assets) {
            // The size so far is where the next asset begins, so this must come before its bytes
            // are added. Assets of 100 and 50 bytes start at 0 and 100.
            bundle.Assets.push_back(
                {it->Address, it->Kind, int64_t(bytes.size()), int64_t(it->Bytes.size()), it->Needs});
            bytes += it->Bytes;
        }
        bundle.Label = label;
        bundle.Hash = Sha256::Of(bytes);
        bundle.Size = int64_t(bytes.size());
        // The name has a part of the hash in it, so other contents get another file and don't
        // overwrite the bundle that the old catalogue names.
        bundle.File = label + "_" + bundle.Hash.substr(0, 16) + ".bundle";
        files.insert(bundle.File);
        std::error_code missing;
        // For a missing file the size comes back as the largest possible number instead of an
        // exception, so the file is written then too.
        if (fs::file_size(folder / bundle.File, missing) != bytes.size())  // or it was cut short since then
            ReplaceFile(folder / bundle.File, bytes);
        catalogue.Bundles.push_back(std::move(bundle));
    }
    const std::string text = ToJson(catalogue).Write(true);
    // Written after the bundles and before old ones are removed, so the catalogue in the folder
    // does not name a bundle that is yet to be written. If nothing has changed, both files stay
    // untouched.
    if (ReadFile(folder / AssetCatalogue::FileName) != text) {
        ReplaceFile(folder / AssetCatalogue::FileName, text);
        ReplaceFile(folder / AssetCatalogue::HashName, Sha256::Of(text));
    }
    for (const auto& file : fs::directory_iterator(folder))
        if (!files.contains(file.path().filename())) fs::remove(file);
}

}  // namespace

// Searches the folders below as well. A folder that doesn't exist gives an empty list.
std::vector<fs::path> FilesIn(const fs::path& folder, const std::string& ending) {
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& file : fs::recursive_directory_iterator(folder))
            if (file.path().extension() == ending) files.push_back(file.path());
    // The file system gives files in no fixed order. Signatures and bundles depend on the order,
    // so without sorting the same content could come out differently.
    std::ranges::sort(files);
    return files;
}

// Gives back the faults; an empty list means that both places were written.
Faults BuildContent(const fs::path& content, const fs::path& output) {
    const auto start = std::chrono::steady_clock::now();
    Faults faults;
    if (!fs::is_directory(content)) return {content.string() + ": there is no such folder"};
    FindStrays(content, faults);
    // The sources for figures refer to this object, so it has to live until BuildAll is done.
    const Cast cast = Cast::Read(content, faults);
    std::vector<Source> sources = FindAtlases(content, cast);
    std::ranges::move(FindSounds(content), std::back_inserter(sources));
    std::ranges::move(FindFonts(content, faults), std::back_inserter(sources));

    // The order of these four calls matters: each adds to the list, and the templates are checked
    // against the assets that the first three have put there.
    std::vector<Built> all = BuildAll(sources, output / "parts", faults);
    BuildTables(content, all, faults);
    TakeRecords(content, all, faults);
    BuildTemplates(content, cast, all, faults);

    const Labels labels(content, faults);
    std::map<std::string, std::string> labelOf;
    for (const Built& it : all) labelOf[it.Address] = labels.Of(it, faults);
    CheckAddresses(all, labelOf, faults);
    // A table that can't be read would make everything look missing.
    if (faults.empty() && fs::exists(content / "tables")) FollowLinks(content, all, faults);
    // Up to here only the kept parts in output/parts were written, so after a fault the two places
    // stay as they were.
    if (!faults.empty()) return faults;

    // These hold pointers into the list of assets, so nothing may be added to it from here on.
    std::map<std::string, std::vector<const Built*>> package, remote;
    for (const Built& it : all) {
        const std::string& label = labelOf[it.Address];
        (label == PackageLabel ? package : remote)[label].push_back(&it);
    }
    WritePlace(output / "package", package);
    WritePlace(output / "remote", remote);
    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("%zu assets, %.1f s\n", all.size(), seconds.count());
    return {};
}
