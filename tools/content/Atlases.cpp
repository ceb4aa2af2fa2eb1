/*
 * Draws SVG pictures and packs them into atlases, each of which is a JSON text with the places of
 * its sprites, followed by its sheets as PNG. FindAtlases only lists the sources; the work is done
 * when a source's Build is called. BuildAtlas then takes the pictures through ReadPicture, Draw
 * and MakeSheets, which leaves the small ones to Pack. Faults are gathered in a list, and an atlas
 * with faults comes back empty. The sources refer to the Cast, so it must outlive them.
 */
#include <algorithm>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <regex>
#include <set>

#include <SDL2/SDL_image.h>

#include "engine/graphics/Image.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "tools/content/figures/FigureDrawings.h"

// Every folder of art is an atlas: its SVG pictures are drawn, and the small ones packed into one sheet.
namespace {

// Pixels a unit: crisp on screens 1080 wide, or less, where a whole atlas would weigh too much.
constexpr float Crisp = 1.5f, Plain = 1;
// Compared with the sum over all pictures of an atlas, not with a single one. Above it the whole
// atlas is drawn again at Plain.
constexpr int64_t MostCrispPixels = 3200 * 3200;
constexpr int LargestSheet = Image::LargestSide;
// A picture of 400 x 300 pixels (120000) still goes on the shared sheet, one of 400 x 400 (160000)
// gets its own.
constexpr int64_t LargestShared = 360 * 360;  // pixels of a picture, unless all are seen together
constexpr int Margin = 2;  // on a shared sheet an edge goes on as far, or its neighbours would shine in

// Of most atlases a screen shows a few pictures, so each large one has a sheet of its own. A figure, the ground of
// a battle, its units and effects are seen whole: one sheet lets few calls draw them.
enum class eSeen { InParts, Whole };

// A picture on its way into the atlas. ReadPicture fills the name, size and text, Draw the pixels,
// MakeSheets the sheet's number and Arrange the place on a shared sheet. Of all this, Entry and
// the pixels end up in the result.
struct Picture {
    AtlasData::Entry Entry;
    std::string Head, Body;  // the SVG up to the end of its first tag, and after it
    // Multiplies the scale of the atlas: 2 at a scale of 1.5 draws 3 pixels a unit.
    float Density = 1;
    Image Drawn;
};

int64_t PixelsOf(const Picture& it) { return int64_t(it.Drawn.Width) * it.Drawn.Height; }
int SideOf(const Picture& it) { return std::max(it.Drawn.Width, it.Drawn.Height); }  // the longer one

std::string FileOf(const std::filesystem::path& folder, const Picture& it) {
    return (folder / it.Entry.Name).string() + ".svg";
}

// Gives nothing if the slices or the size can't be read. Other faults are noted and reading goes
// on, so that one run can report several of them.
std::optional<Picture> ReadPicture(const Drawing& drawing, Faults& faults) {
    const std::string& svg = drawing.Svg;
    Picture picture{.Density = drawing.Density};
    AtlasData::Entry& entry = picture.Entry;
    entry.Name = drawing.Name;
    entry.Pivot = drawing.Pivot;
    Borders& slices = entry.Slices;
    if (svg.starts_with("<!-- slice") && std::sscanf(svg.c_str(), "<!-- slice %f %f %f %f -->", &slices.Left,
                                                     &slices.Top, &slices.Right, &slices.Bottom) != 4) {
        faults.push_back(drawing.Place + ":1: write <!-- slice left top right bottom --> with four numbers");
        return std::nullopt;
    }
    // Groups 1 and 2 are the width and the height. The match ends with the tag's closing bracket,
    // which is where Body begins.
    static const std::regex tag(R"re(<svg[^>]*\swidth="([\d.]+)" height="([\d.]+)" viewBox="[^>]*>)re");
    std::smatch found;
    if (!std::regex_search(svg, found, tag)) {
        faults.push_back(drawing.Place + R"(: begin with <svg ... width="" height="" viewBox="">, in this order)");
        return std::nullopt;
    }
    // Searched without the closing bracket, because attributes may follow the name.
    for (const std::string unknown : {"<use", "<text", "<image", "<clipPath", "<mask", "<filter", "<pattern"})
        if (svg.contains(unknown))
            faults.push_back(drawing.Place + ": " + unknown + "> would be left out silently");
    if (svg.contains("stroke-dashoffset"))
        faults.push_back(drawing.Place + ": stroke-dashoffset is drawn differently each time; turn the shape");
    // Unless told otherwise, SVG measures a gradient in parts of the shape: x2="40" is forty times
    // its width, so all of the shape lies at the very start of the gradient. Numbers with % don't
    // match, since the quote has to follow the digits at once.
    static const std::regex flat(R"re(<linearGradient(?![^>]*userSpaceOnUse)[^>]* [xy][12]="[\d.]+")re");
    if (std::regex_search(svg, flat))
        faults.push_back(drawing.Place +
                         ": a <linearGradient> needs gradientUnits=\"userSpaceOnUse\" or places in %, "
                         "or it shows one colour");
    // In the SVG's own units, whatever scale the picture is drawn at later.
    entry.Size = {std::stof(found[1]), std::stof(found[2])};
    // Only the tag itself. What stood before it, such as the comment with the slices, is dropped
    // here.
    picture.Head = found[0];
    picture.Body = found.suffix();
    return picture;
}

std::optional<Image> DrawSvg(const std::string& svg) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    // SDL reads straight from the string and makes no copy, so svg must stay as it is until the
    // source is closed.
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    const Surface drawn(IMG_LoadSVG_RW(source), SDL_FreeSurface);
    // The loader leaves the source open, so it is closed here, whether or not the drawing worked.
    SDL_RWclose(source);
    if (!drawn) return std::nullopt;
    // RGBA32 means the bytes R, G, B, A in this order on any machine, which is how the rows are
    // copied below.
    const Surface plain(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!plain) return std::nullopt;
    Image image = Image::Of(plain->w, plain->h);
    // Row by row, because a surface may pad its rows: pitch can be more than four bytes a pixel.
    for (int y = 0; y < image.Height; y++)
        std::copy_n(static_cast<const uint8_t*>(plain->pixels) + size_t(y) * plain->pitch, image.Width * 4,
                    image.At(0, y));
    image.MultiplyByAlpha();
    return image;
}

bool Draw(Picture& picture, float scale) {
    static const std::regex size(R"re(width="[\d.]+" height="[\d.]+")re");
    // 100 units at a scale of 1.5 and a density of 1 become 150 pixels. The shapes are drawn anew
    // at that size, not stretched.
    const Vec2 pixels = picture.Entry.Size * (scale * picture.Density);
    // Only Head is searched, so the widths and heights of shapes in Body keep their values.
    const std::string svg = std::regex_replace(picture.Head, size,
                                               "width=\"" + std::to_string(std::lround(pixels.X)) +
                                                   "\" height=\"" + std::to_string(std::lround(pixels.Y)) + "\"") +
                            picture.Body;
    auto drawn = DrawSvg(svg);
    if (!drawn) return false;
    picture.Drawn = std::move(*drawn);
    // Taken from the finished image and not from the computed size, so that it fits what is on the
    // sheet.
    picture.Entry.Pixels = {float(picture.Drawn.Width), float(picture.Drawn.Height)};
    return true;
}

// Each at the lowest place that it finds, one after the other. Gives the height that is used; above the limit
// there is no room.
int Arrange(const std::vector<Picture*>& pictures, int width) {
    std::map<int, int> used{{0, 0}};  // from a column on: down to this row
    int height = 0;
    for (Picture* picture : pictures) {
        const int wide = picture->Drawn.Width + 2 * Margin, high = picture->Drawn.Height + 2 * Margin;
        // Begins beyond the limit: if the picture is wider than the sheet, no place replaces this
        // one and the check below reports that there is no room.
        std::pair<int, int> best{LargestSheet + 1, 0};  // row and column
        // Only columns where a step of the outline begins are tried.
        for (auto from = used.begin(); from != used.end() && from->first + wide <= width; ++from) {
            int row = 0;
            // The picture must lie below everything that it spans, so the deepest of those steps
            // counts.
            for (auto it = from; it != used.end() && it->first < from->first + wide; ++it)
                row = std::max(row, it->second);
            // Pairs compare by row first, then by column: the highest free place wins, and the
            // leftmost of equal ones.
            best = std::min(best, {row, from->first});
        }
        const auto [row, column] = best;
        if (row + high > LargestSheet) return LargestSheet + 1;
        picture->Entry.At = {float(column + Margin), float(row + Margin)};
        // On an empty sheet 64 wide, a picture of 20 x 30 with its margins turns {0: 0} into {0:
        // 30, 20: 0}. One of 30 x 10 then goes to column 20 and gives {0: 30, 20: 10, 50: 0}.
        const auto beyond = used.upper_bound(column + wide);
        // Must be read before the steps are erased. It is the depth at the right edge, from where
        // the old outline goes on.
        const int rowBeyond = std::prev(beyond)->second;
        used.erase(used.lower_bound(column), beyond);
        used[column] = row + high;
        if (column + wide < width) used[column + wide] = rowBeyond;
        height = std::max(height, row + high);
    }
    return height;
}

std::optional<Image> Pack(std::vector<Picture*> order) {
    // The tallest come first. Names settle equal heights, so the same pictures give the same
    // sheet, whatever order they arrive in.
    std::ranges::sort(order, std::greater(),
                      [](const Picture* it) { return std::pair(it->Drawn.Height, it->Entry.Name); });

    // What stays empty would be unpacked and kept all the same. Wide sheets make larger files, so they have to be
    // worth it.
    double least = std::numeric_limits<double>::infinity();
    int width = 0, height = 0;
    for (int wide = 64; wide <= LargestSheet; wide += 32) {
        const int high = Arrange(order, wide);
        // A wider sheet has to save at least 2 percent of the area: after 1000000 pixels the next
        // must have 980000 or fewer.
        if (high > LargestSheet || double(wide) * high > 0.98 * least) continue;
        least = double(wide) * high;
        width = wide;
        height = high;
    }
    if (width == 0) return std::nullopt;
    // Each try overwrote the places in the entries, so the chosen width is arranged once more
    // before anything is copied.
    Arrange(order, width);

    Image sheet = Image::Of(width, height);
    for (const Picture* it : order) {
        const Image& from = it->Drawn;
        // Runs over the margins too. The clamp repeats the nearest edge pixel there: x = -2 and x
        // = -1 both copy column 0.
        for (int y = -Margin; y < from.Height + Margin; y++)
            for (int x = -Margin; x < from.Width + Margin; x++)
                std::copy_n(from.At(std::clamp(x, 0, from.Width - 1), std::clamp(y, 0, from.Height - 1)), 4,
                            sheet.At(int(it->Entry.At.X) + x, int(it->Entry.At.Y) + y));
    }
    return sheet;
}

std::vector<Image> MakeSheets(const std::filesystem::path& folder, std::vector<Picture>& pictures, eSeen seen,
                              Faults& faults) {
    std::vector<Image> sheets;
    std::vector<Picture*> small;
    for (Picture& it : pictures) {
        if (SideOf(it) > LargestSheet)
            faults.push_back(FileOf(folder, it) + ": too large for a phone; make two pictures of it");
        if (seen == eSeen::Whole || PixelsOf(it) <= LargestShared) {
            small.push_back(&it);
            continue;
        }
        // The index that the sheet gets with the next line. Such a picture fills its sheet,
        // without margins.
        it.Entry.Sheet = int32_t(sheets.size());
        sheets.push_back(std::move(it.Drawn));
    }
    // After a fault nothing is packed, since the result would be thrown away.
    if (small.empty() || !faults.empty()) return sheets;
    // The shared sheet comes after those of the large pictures, so its number is the count of
    // sheets so far.
    for (Picture* it : small) it->Entry.Sheet = int32_t(sheets.size());
    if (auto shared = Pack(std::move(small)))
        sheets.push_back(std::move(*shared));
    else
        faults.push_back(folder.string() + ": too many pictures for one atlas; make two folders of it");
    return sheets;
}

std::string BuildAtlas(const std::filesystem::path& folder, const std::vector<Drawing>& drawings, eSeen seen,
                       Faults& faults) {
    std::vector<Picture> pictures;
    for (const Drawing& drawing : drawings)
        if (auto picture = ReadPicture(drawing, faults)) pictures.push_back(std::move(*picture));

    // Draws everything at Crisp and, if that is too much, again at Plain. Draw overwrites the
    // images and their sizes in pixels, so nothing of the first round is left.
    for (const float scale : {Crisp, Plain}) {
        int64_t pixels = 0;
        for (Picture& picture : pictures)
            if (Draw(picture, scale))
                pixels += PixelsOf(picture);
            else
                faults.push_back(FileOf(folder, picture) + ": broken SVG");
        const bool fit =
            std::ranges::all_of(pictures, [](const Picture& it) { return SideOf(it) <= LargestSheet; });
        if (fit && pixels <= MostCrispPixels) break;
    }
    if (!faults.empty()) return {};
    const std::vector<Image> sheets = MakeSheets(folder, pictures, seen, faults);
    if (!faults.empty()) return {};
    AtlasData data;
    for (const Picture& picture : pictures) data.Sprites.push_back(picture.Entry);
    // The JSON has to come first, because ReadAtlasData reads just that. The sheets follow in the
    // order of their numbers in the entries.
    ByteWriter writer;
    writer.Text(ToJson(data).Write());
    for (const Image& sheet : sheets) writer.Text(sheet.Png());
    return {writer.Bytes().begin(), writer.Bytes().end()};
}

// The pictures of a folder; the battle's atlas has those of all figures too.
Source AtlasOfFolder(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& files,
                     const Cast& cast) {
    const std::string name = folder.filename();
    // The folder's name decides whether its pictures are seen whole and share one sheet.
    const bool isOfBattles = name == BattleAtlas, isOfFields = name.starts_with("Stage") || name.starts_with("Fx");
    Source source{folder.filename(), "atlas", folder, files};
    std::vector<Drawing> written;
    std::set<std::string> shown;
    for (const auto& file : files) {
        written.push_back({file.stem(), ReadFile(file).value_or(""), file});
        for (const std::string& name : FiguresIn(written.back().Svg)) shown.insert(name);
    }
    // The files of figures that are shown here count as files of this atlas. A change to one of
    // them then changes the signature, and the atlas is built again.
    for (const auto& [name, member] : cast.Members)
        if (isOfBattles || shown.contains(name)) std::ranges::copy(member.Files, std::back_inserter(source.Files));
    // Runs later, perhaps on another thread. It has its own copies of the paths and drawings, but
    // only a reference to the cast.
    source.Build = [=, &cast](Faults& faults) {
        std::vector<Drawing> drawings = written;
        for (Drawing& drawing : drawings) drawing.Svg = WithFigures(drawing, cast, faults);
        if (isOfBattles)
            for (const auto& [name, member] : cast.Members)
                std::ranges::move(BattleDrawings(member), std::back_inserter(drawings));
        return BuildAtlas(folder, drawings, isOfBattles || isOfFields ? eSeen::Whole : eSeen::InParts, faults);
    };
    return source;
}

// Here folder only gives the atlas its name and its path; the pictures come from the cast's
// member, which is held by reference.
Source AtlasOfFigure(const std::filesystem::path& folder, const Cast::Member& member) {
    return {folder.filename(), "atlas", folder, member.Files, "", [folder, &member](Faults& faults) {
                return BuildAtlas(folder, ScreenDrawings(member), eSeen::Whole, faults);
            }};
}

}  // namespace

std::vector<Source> FindAtlases(const std::filesystem::path& content, const Cast& cast) {
    std::map<std::filesystem::path, std::vector<std::filesystem::path>> folders;
    // Files belong to the folder right above them, so a folder inside another one is an atlas of
    // its own.
    for (const auto& file : FilesIn(content / "art", ".svg")) folders[file.parent_path()].push_back(file);
    std::vector<Source> sources;
    // Names that begin with Figure are kept for the atlases of the cast, which are added below.
    for (const auto& [folder, files] : folders)
        if (!folder.filename().string().starts_with("Figure"))
            sources.push_back(AtlasOfFolder(folder, files, cast));
    for (const auto& [name, member] : cast.Members)
        sources.push_back(AtlasOfFigure(content / "art" / ("Figure" + name), member));
    return sources;
}

// Reads the sprites and leaves the sheets alone. The bytes must come from an atlas that was built
// without faults: value() throws if there is no valid JSON.
AtlasData ReadAtlasData(std::string_view built) {
    ByteReader reader({reinterpret_cast<const uint8_t*>(built.data()), built.size()});
    AtlasData data;
    FieldReader fields;
    ReadJson(data, Json::Parse(reader.Text()).value(), fields);
    return data;
}
