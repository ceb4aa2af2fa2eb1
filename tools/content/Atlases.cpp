#include <algorithm>
#include <map>
#include <optional>
#include <regex>

#include <unistd.h>

#include "engine/animation/Figure.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "tools/content/Source.h"

// Every folder of art is an atlas: its SVG pictures are drawn and packed into one sheet.
namespace {

constexpr float Scales[] = {1.5f, 1};  // pixels a unit: crisp on screens 1080 wide, less only for want of room
constexpr int LargestSheet = 4096;     // what every phone takes
constexpr int Margin = 2;              // a picture's edge goes on as far, or its neighbours would shine in

struct Picture {
    AtlasData::Entry Entry;
    std::string Head, Body;  // the SVG up to the end of its first tag, and after it
    Image Drawn;
};

std::optional<Picture> ReadPicture(const std::filesystem::path& file, Faults& faults) {
    const std::string svg = ReadFile(file).value_or("");
    Picture picture;
    AtlasData::Entry& entry = picture.Entry;
    entry.Name = file.stem();
    Borders& slices = entry.Slices;
    if (svg.starts_with("<!-- slice") && std::sscanf(svg.c_str(), "<!-- slice %f %f %f %f -->", &slices.Left,
                                                     &slices.Top, &slices.Right, &slices.Bottom) != 4) {
        faults.push_back(file.string() + ":1: write <!-- slice left top right bottom --> with four numbers");
        return std::nullopt;
    }
    static const std::regex tag(R"re(<svg[^>]*\swidth="([\d.]+)" height="([\d.]+)" viewBox="[^>]*>)re");
    std::smatch found;
    if (!std::regex_search(svg, found, tag)) {
        faults.push_back(file.string() + R"(: begin with <svg ... width="" height="" viewBox="">, in this order)");
        return std::nullopt;
    }
    entry.Size = {std::stof(found[1]), std::stof(found[2])};
    picture.Head = found[0];
    picture.Body = found.suffix();
    return picture;
}

bool Draw(Picture& picture, float scale) {
    static const std::regex size(R"re(width="[\d.]+" height="[\d.]+")re");
    const Vec2 pixels = picture.Entry.Size * scale;
    const std::string svg = std::regex_replace(picture.Head, size,
                                               "width=\"" + std::to_string(std::lround(pixels.X)) +
                                                   "\" height=\"" + std::to_string(std::lround(pixels.Y)) + "\"") +
                            picture.Body;
    auto drawn = Image::Decode({reinterpret_cast<const uint8_t*>(svg.data()), svg.size()});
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
        if (x + wide > width) x = 0, y += row, row = 0;
        picture->Entry.At = {float(x + Margin), float(y + Margin)};
        x += wide;
        row = std::max(row, high);
    }
    return y + row;
}

std::optional<Image> Pack(std::vector<Picture>& pictures) {
    std::vector<Picture*> order;
    for (Picture& picture : pictures) order.push_back(&picture);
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
    for (const Picture& it : pictures) width = std::max(width, int(it.Entry.At.X) + it.Drawn.Width + Margin);
    Image sheet = Image::Of(width, best.second);
    for (const Picture& it : pictures) {
        const Image& from = it.Drawn;
        for (int y = -Margin; y < from.Height + Margin; y++)
            for (int x = -Margin; x < from.Width + Margin; x++)
                std::copy_n(from.At(std::clamp(x, 0, from.Width - 1), std::clamp(y, 0, from.Height - 1)), 4,
                            sheet.At(int(it.Entry.At.X) + x, int(it.Entry.At.Y) + y));
    }
    return sheet;
}

std::string PngOf(const Image& image) {
    const std::string file = std::filesystem::temp_directory_path() / ("sheet" + std::to_string(getpid()) + "-" +
                                                                       std::to_string(uintptr_t(&image)) + ".png");
    image.WritePng(file);
    std::string png = ReadFile(file).value_or("");
    std::filesystem::remove(file);
    return png;
}

// The parts of a figure hang at points of their own.
void SetPivots(std::vector<Picture>& pictures, const std::filesystem::path& figure) {
    const auto json = Json::Parse(ReadFile(figure).value_or(""));
    if (!json) return;
    const auto pivots = FigurePivots(*json);
    for (Picture& picture : pictures)
        if (const auto pivot = pivots.find(picture.Entry.Name); pivot != pivots.end())
            picture.Entry.Pivot = pivot->second;
}

std::string BuildAtlas(const std::filesystem::path& folder, const std::vector<std::filesystem::path>& files,
                       Faults& faults) {
    std::vector<Picture> pictures;
    for (const auto& file : files) {
        if (file.extension() != ".svg") continue;
        if (auto picture = ReadPicture(file, faults)) pictures.push_back(std::move(*picture));
    }
    if (files.back().extension() == ".json") SetPivots(pictures, files.back());

    std::optional<Image> sheet;
    for (const float scale : Scales) {
        for (Picture& picture : pictures)
            if (!Draw(picture, scale))
                faults.push_back((folder / picture.Entry.Name).string() + ".svg: broken SVG");
        if (!faults.empty()) return {};
        if ((sheet = Pack(pictures))) break;
    }
    if (!sheet) {
        faults.push_back(folder.string() +
                         ": too many or too large pictures for one atlas; make two folders of it");
        return {};
    }
    AtlasData data;
    for (const Picture& picture : pictures) data.Sprites.push_back(picture.Entry);
    ByteWriter writer;
    writer.Text(ToJson(data).Write());
    return std::string(writer.Bytes().begin(), writer.Bytes().end()) + PngOf(*sheet);
}

}  // namespace

std::vector<Source> FindAtlases(const std::filesystem::path& content) {
    std::map<std::filesystem::path, std::vector<std::filesystem::path>> folders;
    for (const auto& file : FilesIn(content / "art", ".svg")) folders[file.parent_path()].push_back(file);
    for (const auto& figure : FilesIn(content / "cast", ".json")) {
        const auto folder = content / "art" / ("Figure" + FigureName(figure));
        if (folders.contains(folder)) folders[folder].push_back(figure);
    }
    std::vector<Source> sources;
    for (const auto& [folder, files] : folders)
        sources.push_back({folder.filename(), "atlas", folder, files, "",
                           [folder, files](Faults& faults) { return BuildAtlas(folder, files, faults); }});
    return sources;
}
