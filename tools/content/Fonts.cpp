/*
 * Turns the recipes in fonts.json into sources that produce fonts cut down with HarfBuzz.
 * FindFonts reads the recipes, finds the installed files and gathers what each result depends on;
 * BuildFont runs later, when a source is built. The two share one rule: the first file is the
 * font, and those after it are texts whose signs must be kept.
 */
#include <algorithm>
#include <map>
#include <memory>

#include <hb-ot.h>
#include <hb-subset.h>

#include "engine/base/Scripts.h"
#include "engine/base/fields/Fields.h"
#include "engine/platform/Files.h"
#include "game/data/TextTable.h"
#include "tools/content/Source.h"

// Fonts come from installed packages, cut down to the signs that the game needs: content/fonts/fonts.json.
namespace {

constexpr const char* Installed = "/usr/share/fonts";

// The first four stand for fixed ranges of a script; Texts stands for whatever signs occur in the
// game's own texts.
ENUM(eSigns, int32_t, Latin = 0, Hangul, Kana, Han, Texts)

struct FontRecipe {
    std::string From;  // name of an installed file
    int32_t Face = 0;  // in a collection
    // The kinds add up: Latin with Texts keeps the Latin ranges and each sign found in the texts.
    std::vector<eSigns> Signs;
    std::vector<std::string> Fallbacks;  // other fonts, asked in this order for signs that it lacks
    FIELDS(From, Face, Signs, Fallbacks)
};

std::span<const SignRange> RangesOf(eSigns signs) {
    switch (signs) {
    case eSigns::Latin: return SignsOf(eScript::Latin);
    case eSigns::Hangul: return SignsOf(eScript::Hangul);
    case eSigns::Kana: return SignsOf(eScript::Kana);
    case eSigns::Han: return SignsOf(eScript::Han);
    // Texts has no ranges; BuildFont collects its signs from the files and the built-in texts.
    case eSigns::Texts: break;
    }
    return {};
}

// Uses a HarfBuzz buffer as a UTF-8 decoder. As the text is never shaped, codepoint still holds
// the Unicode value and not the number of a glyph.
void AddSignsOf(const std::string& text, hb_set_t* set) {
    const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_buffer_add_utf8(buffer.get(), text.data(), int(text.size()), 0, int(text.size()));
    unsigned count = 0;
    const hb_glyph_info_t* signs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    for (unsigned i = 0; i < count; i++) hb_set_add(set, signs[i].codepoint);
}

// The texts that the program says before it has tables.
std::string BuiltInTexts() {
    std::string all;
    for (const TextData& text : TextTable::DefaultTextDatas()) all += text.kr + text.en + text.tc + text.jp;
    return all;
}

// Expects the font in files[0]. If the cut fails, it adds a fault and returns an empty string.
std::string BuildFont(const FontRecipe& recipe, const std::vector<std::filesystem::path>& files, Faults& faults) {
    const std::unique_ptr<hb_blob_t, decltype(&hb_blob_destroy)> blob(hb_blob_create_from_file(files[0].c_str()),
                                                                      hb_blob_destroy);
    const std::unique_ptr<hb_face_t, decltype(&hb_face_destroy)> face(
        hb_face_create(blob.get(), unsigned(recipe.Face)), hb_face_destroy);
    const std::unique_ptr<hb_subset_input_t, decltype(&hb_subset_input_destroy)> input(
        hb_subset_input_create_or_fail(), hb_subset_input_destroy);
    hb_subset_input_set_flags(input.get(), HB_SUBSET_FLAGS_NO_HINTING);
    // The subset drops licence entries unless they are asked for. Both sets, this one and signs
    // below, belong to input and must not be destroyed here.
    hb_set_t* names = hb_subset_input_set(input.get(), HB_SUBSET_SETS_NAME_ID);
    for (const unsigned name : {HB_OT_NAME_ID_LICENSE, HB_OT_NAME_ID_LICENSE_URL}) hb_set_add(names, name);
    hb_set_t* signs = hb_subset_input_unicode_set(input.get());
    for (const eSigns kind : recipe.Signs)
        for (const auto [first, last] : RangesOf(kind)) hb_set_add_range(signs, first, last);
    // Starts at 1 to pass over the font. Whole files go in, keys and brackets included, which can
    // add a few signs but misses none. A file that can't be read counts as empty.
    for (size_t i = 1; i < files.size(); i++) AddSignsOf(ReadFile(files[i]).value_or(""), signs);
    if (std::ranges::count(recipe.Signs, eSigns::Texts)) AddSignsOf(BuiltInTexts(), signs);

    const std::unique_ptr<hb_face_t, decltype(&hb_face_destroy)> subset(hb_subset_or_fail(face.get(), input.get()),
                                                                        hb_face_destroy);
    if (!subset) {
        faults.push_back(files[0].string() + ": this font can't be cut down");
        return {};
    }
    const std::unique_ptr<hb_blob_t, decltype(&hb_blob_destroy)> result(hb_face_reference_blob(subset.get()),
                                                                        hb_blob_destroy);
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(result.get(), &size);
    // Copies the bytes, as the blob goes away on return; the size is needed because font data
    // contains zeros.
    return {bytes, size};
}

}  // namespace

std::vector<Source> FindFonts(const std::filesystem::path& content, Faults& faults) {
    const std::filesystem::path list = content / "fonts/fonts.json";
    std::string fault;
    // A missing list reads as an empty object, so content without fonts gives no sources and no
    // fault.
    const auto json = Json::Parse(ReadFile(list).value_or("{}"), &fault);
    if (!json) {
        faults.push_back(list.string() + ": " + fault);
        return {};
    }
    std::map<std::string, FontRecipe> recipes;
    FieldReader reader(list, FieldReader::Unknown::Fault);
    ReadJson(recipes, *json, reader);
    faults.insert(faults.end(), reader.Faults().begin(), reader.Faults().end());

    std::map<std::string, std::filesystem::path> installed;
    // Keyed by bare file name, so a recipe needs no folder. If two folders hold the same name, the
    // one visited later wins.
    for (const auto& file : std::filesystem::recursive_directory_iterator(Installed))
        installed[file.path().filename()] = file.path();

    std::vector<Source> sources;
    for (const auto& [address, recipe] : recipes) {
        const auto found = installed.find(recipe.From);
        if (found == installed.end()) {
            // Goes on with the next recipe, so one build names every font that is missing.
            faults.push_back(list.string() + ": " + address + ".From: no installed font has the file " +
                             recipe.From);
            continue;
        }
        // The font has to stay first, as BuildFont takes files[0] for it.
        std::vector<std::filesystem::path> files{found->second};
        std::string settings = ToJson(recipe).Write();
        if (std::ranges::find(recipe.Signs, eSigns::Texts) != recipe.Signs.end()) {
            // These texts live in the program and in none of the listed files, so they go into the
            // settings, where a change to them can be seen.
            settings += BuiltInTexts();
            std::ranges::copy(FilesIn(content / "tables", ".tsv"), std::back_inserter(files));
            std::ranges::copy(FilesIn(content / "templates", ".json"), std::back_inserter(files));
        }
        // The function keeps its own copies of recipe and files, because it runs after this loop
        // and its variables are gone.
        sources.push_back({address, "font", content / "fonts" / address, files, settings,
                           [recipe, files](Faults& faults) { return BuildFont(recipe, files, faults); },
                           recipe.Fallbacks});
    }
    return sources;
}
