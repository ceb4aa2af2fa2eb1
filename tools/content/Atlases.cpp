#include <algorithm>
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
constexpr int64_t MostCrispPixels = 3200 * 3200;
constexpr int LargestSheet = Image::LargestSide;
constexpr int64_t LargestShared = 360 * 360;  // pixels; a larger picture has a sheet to itself, as few show it
constexpr int Margin = 2;  // on a shared sheet an edge goes on as far, or its neighbours would shine in

struct Picture {
    AtlasData::Entry Entry;
    std::string Head, Body;  // the SVG up to the end of its first tag, and after it
    float Density = 1;
    Image Drawn;
};

int64_t PixelsOf(const Picture& it) { return int64_t(it.Drawn.Width) * it.Drawn.Height; }

std::string FileOf(const std::filesystem::path& folder, const Picture& it) {
    return (folder / it.Entry.Name).string() + ".svg";
}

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
    static const std::regex tag(R"re(<svg[^>]*\swidth="([\d.]+)" height="([\d.]+)" viewBox="[^>]*>)re");
    std::smatch found;
    if (!std::regex_search(svg, found, tag)) {
        faults.push_back(drawing.Place + R"(: begin with <svg ... width="" height="" viewBox="">, in this order)");
        return std::nullopt;
    }
    for (const std::string unknown : {"<use", "<text", "<image", "<clipPath", "<mask", "<filter", "<pattern"})
        if (svg.contains(unknown))
            faults.push_back(drawing.Place + ": " + unknown + "> would be left out silently");
    if (svg.contains("stroke-dashoffset"))
        faults.push_back(drawing.Place + ": stroke-dashoffset is drawn differently each time; turn the shape");
    static const std::regex flat(R"re(<linearGradient(?![^>]*userSpaceOnUse)[^>]* [xy][12]="[\d.]+")re");
    if (std::regex_search(svg, flat))
        faults.push_back(drawing.Place +
                         ": a <linearGradient> needs gradientUnits=\"userSpaceOnUse\" or places in %, "
                         "or it shows one colour");
    entry.Size = {std::stof(found[1]), std::stof(found[2])};
    picture.Head = found[0];
    picture.Body = found.suffix();
    return picture;
}

std::optional<Image> DrawSvg(const std::string& svg) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    const Surface drawn(IMG_LoadSVG_RW(source), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!drawn) return std::nullopt;
    const Surface plain(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!plain) return std::nullopt;
    Image image = Image::Of(plain->w, plain->h);
    for (int y = 0; y < image.Height; y++)
        std::copy_n(static_cast<const uint8_t*>(plain->pixels) + size_t(y) * plain->pitch, image.Width * 4,
                    image.At(0, y));
    image.MultiplyByAlpha();
    return image;
}

bool Draw(Picture& picture, float scale) {
    static const std::regex size(R"re(width="[\d.]+" height="[\d.]+")re");
    const Vec2 pixels = picture.Entry.Size * (scale * picture.Density);
    const std::string svg = std::regex_replace(picture.Head, size,
                                               "width=\"" + std::to_string(std::lround(pixels.X)) +
                                                   "\" height=\"" + std::to_string(std::lround(pixels.Y)) + "\"") +
                            picture.Body;
    auto drawn = DrawSvg(svg);
    if (!drawn) return false;
    picture.Drawn = std::move(*drawn);
    picture.Entry.Pixels = {float(picture.Drawn.Width), float(picture.Drawn.Height)};
    return true;
}

// In rows, the highest first. Gives the height that is used; above the limit there is no room.
int Arrange(std::vector<Picture*>& pictures, int width) {
    int x = 0, y = 0, row = 0;
    for (Picture* picture : pictures) {
        const int wide = picture->Drawn.Width + 2 * Margin, high = picture->Drawn.Height + 2 * Margin;
        if (wide > width) return LargestSheet + 1;
        if (x + wide > width) {
            x = 0;
            y += row;
            row = 0;
        }
        picture->Entry.At = {float(x + Margin), float(y + Margin)};
        x += wide;
        row = std::max(row, high);
    }
    return y + row;
}

std::optional<Image> Pack(std::vector<Picture*> order) {
    std::ranges::sort(order, std::greater(),
                      [](const Picture* it) { return std::pair(it->Drawn.Height, it->Entry.Name); });

    // The squarest: some phones don't take a long one.
    std::pair<int, int> best{LargestSheet + 1, 0};
    for (int width = 64; width <= LargestSheet; width *= 2)
        if (const int height = Arrange(order, width); std::max(width, height) < std::max(best.first, best.second))
            best = {width, height};
    if (best.first > LargestSheet) return std::nullopt;
    Arrange(order, best.first);

    int width = 0;  // what stays empty would be decoded and kept all the same
    for (const Picture* it : order) width = std::max(width, int(it->Entry.At.X) + it->Drawn.Width + Margin);
    Image sheet = Image::Of(width, best.second);
    for (const Picture* it : order) {
        const Image& from = it->Drawn;
        for (int y = -Margin; y < from.Height + Margin; y++)
            for (int x = -Margin; x < from.Width + Margin; x++)
                std::copy_n(from.At(std::clamp(x, 0, from.Width - 1), std::clamp(y, 0, from.Height - 1)), 4,
                            sheet.At(int(it->Entry.At.X) + x, int(it->Entry.At.Y) + y));
    }
    return sheet;
}

std::vector<Image> MakeSheets(const std::filesystem::path& folder, std::vector<Picture>& pictures,
                              Faults& faults) {
    std::vector<Image> sheets;
    std::vector<Picture*> small;
    for (Picture& it : pictures) {
        if (PixelsOf(it) <= LargestShared) {
            small.push_back(&it);
            continue;
        }
        if (std::max(it.Drawn.Width, it.Drawn.Height) > LargestSheet)
            faults.push_back(FileOf(folder, it) + ": too large for a phone; make two pictures of it");
        it.Entry.Sheet = int32_t(sheets.size());
        sheets.push_back(std::move(it.Drawn));
    }
    if (small.empty()) return sheets;
    for (Picture* it : small) it->Entry.Sheet = int32_t(sheets.size());
    if (auto shared = Pack(std::move(small)))
        sheets.push_back(std::move(*shared));
    else
        faults.push_back(folder.string() + ": too many pictures for one atlas; make two folders of it");
    return sheets;
}

std::string BuildAtlas(const std::filesystem::path& folder, const std::vector<Drawing>& drawings, Faults& faults) {
    std::vector<Picture> pictures;
    for (const Drawing& drawing : drawings)
        if (auto picture = ReadPicture(drawing, faults)) pictures.push_back(std::move(*picture));

    for (const float scale : {Crisp, Plain}) {
        int64_t pixels = 0;
        for (Picture& picture : pictures)
            if (Draw(picture, scale))
                pixels += PixelsOf(picture);
            else
                faults.push_back(FileOf(folder, picture) + ": broken SVG");
        if (pixels <= MostCrispPixels) break;
    }
    if (!faults.empty()) return {};
    const std::vector<Image> sheets = MakeSheets(folder, pictures, faults);
    if (!faults.empty()) return {};
    AtlasData data;
    for (const Picture& picture : pictures) data.Sprites.push_back(picture.Entry);
    ByteWriter writer;
    writer.Text(ToJson(data).Write());
    for (const Image& sheet : sheets) writer.Text(sheet.Png());
    return {writer.Bytes().begin(), writer.Bytes().end()};
}

// The pictures of a folder; the battle's atlas has those of all figures too.
Source AtlasOfFolder(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& files,
                     const Cast& cast) {
    const bool isOfBattles = folder.filename() == BattleAtlas;
    Source source{folder.filename(), "atlas", folder, files};
    std::vector<Drawing> written;
    std::set<std::string> shown;
    for (const auto& file : files) {
        written.push_back({file.stem(), ReadFile(file).value_or(""), file});
        for (const std::string& name : FiguresIn(written.back().Svg)) shown.insert(name);
    }
    for (const auto& [name, member] : cast.Members)
        if (isOfBattles || shown.contains(name)) std::ranges::copy(member.Files, std::back_inserter(source.Files));
    source.Build = [=, &cast](Faults& faults) {
        std::vector<Drawing> drawings = written;
        for (Drawing& drawing : drawings) drawing.Svg = WithFigures(drawing, cast, faults);
        if (isOfBattles)
            for (const auto& [name, member] : cast.Members)
                std::ranges::move(BattleDrawings(member), std::back_inserter(drawings));
        return BuildAtlas(folder, drawings, faults);
    };
    return source;
}

Source AtlasOfFigure(const std::filesystem::path& folder, const Cast::Member& member) {
    return {folder.filename(), "atlas", folder, member.Files, "", [folder, &member](Faults& faults) {
                return BuildAtlas(folder, ScreenDrawings(member), faults);
            }};
}

}  // namespace

std::vector<Source> FindAtlases(const std::filesystem::path& content, const Cast& cast) {
    std::map<std::filesystem::path, std::vector<std::filesystem::path>> folders;
    for (const auto& file : FilesIn(content / "art", ".svg")) folders[file.parent_path()].push_back(file);
    std::vector<Source> sources;
    for (const auto& [folder, files] : folders)
        if (!folder.filename().string().starts_with("Figure"))
            sources.push_back(AtlasOfFolder(folder, files, cast));
    for (const auto& [name, member] : cast.Members)
        sources.push_back(AtlasOfFigure(content / "art" / ("Figure" + name), member));
    return sources;
}

AtlasData ReadAtlasData(std::string_view built) {
    ByteReader reader({reinterpret_cast<const uint8_t*>(built.data()), built.size()});
    AtlasData data;
    FieldReader fields;
    ReadJson(data, Json::Parse(reader.Text()).value(), fields);
    return data;
}
