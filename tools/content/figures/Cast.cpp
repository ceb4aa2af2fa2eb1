/*
 * Reads the figures that are written as JSON under content/cast, lays each over those that it
 * builds on, and gathers the pictures that its parts and clips show. The reader first parses all
 * files, as a figure may build on one that comes later; then it takes the figures one by one from
 * that map, which no longer changes. Faults go to the caller's list, and a figure that has some,
 * or whose order is empty, is left out of the result. Those that remain have passed Figure::Check
 * and own the pictures that their ordered parts can show.
 */
#include "tools/content/figures/Cast.h"

#include <algorithm>

#include "engine/platform/Files.h"

namespace {

namespace fs = std::filesystem;

// Objects are changed member by member; a track, like all else, is replaced whole.
Json Changed(const Json& base, const Json& changes) {
    // If either side is no object, the change wins as it stands. So a list such as order is never
    // joined with the base's, and the first step of a line is taken over whole.
    if (!base.IsObject() || !changes.IsObject()) return changes;
    Json merged(Json::Kind::Object);
    for (const Json& member : base.Items()) {
        const Json* change = changes.Find(member.Name());
        // Here base is the object that holds the tracks, so a changed member brings all its lists
        // anew, while tracks that the change does not name stay.
        const bool isTrack = base.Name() == "tracks";
        merged.Add(member.Name(), !change ? member : isTrack ? *change : Changed(member, *change));
    }
    for (const Json& member : changes.Items())
        if (!base.Find(member.Name())) merged.Add(member);
    return merged;
}

std::optional<Figure::Picture> CutOut(const std::string& svg) {
    // Without a viewBox, box is npos, the search from there finds nothing either, and begin tells
    // of both failures.
    const size_t box = svg.find("viewBox=\""), begin = svg.find('>', box), end = svg.rfind("</svg>");
    if (begin == svg.npos || end == svg.npos || end < begin) return std::nullopt;
    Figure::Picture picture{.Body = svg.substr(begin + 1, end - begin - 1)};
    Rect& to = picture.Box;
    if (std::sscanf(&svg[box], "viewBox=\"%f %f %f %f", &to.X, &to.Y, &to.Width, &to.Height) != 4)
        return std::nullopt;
    return picture;
}

// In one pass, so that two colours may change places.
void Recolor(std::string& svg, const Json* colors) {
    constexpr size_t length = std::size("#RRGGBB") - 1;
    // The step past the '#' just written keeps a new colour from being looked up again: with A to
    // B and B to A, an A ends as B. Null colors change nothing.
    for (size_t at = 0; colors && (at = svg.find('#', at)) != svg.npos; at++)
        if (const Json* color = colors->Find(svg.substr(at, length))) svg.replace(at, length, color->Text());
}

class CastReader {
public:
    CastReader(const fs::path& content, Faults& faults) : _content(content), _faults(faults) {
        for (const fs::path& file : FilesIn(content / "cast", ".json")) {
            std::string fault;
            // Both extensions go: a file called Vavi.figure.json would be kept as Vavi, the name
            // by which others build on it.
            if (auto json = Json::Parse(ReadFile(file).value_or(""), &fault))
                _written[file.stem().stem()] = {file.stem().stem(), file, std::move(*json)};
            else
                faults.push_back(file.string() + ": " + fault);
        }
    }

    Cast Read() const {
        Cast cast;
        for (const auto& [name, written] : _written) {
            // A reader for each figure, so that the faults of one do not keep the others out.
            FieldReader reader(written.File, FieldReader::Unknown::Fault);
            Cast::Member member = ReadMember(written, reader);
            _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
            if (reader.Ok() && !member.order.empty()) cast.Members[name] = std::move(member);
        }
        return cast;
    }

private:
    struct Written {
        std::string Name;
        fs::path File;
        Json Text;
    };
    using Line = std::vector<const Written*>;  // a figure, what it builds on, what that builds on ...

    Line LineOf(const Written& figure, FieldReader& reader) const {
        Line line{&figure};
        while (const Json* on = line.back()->Text.Find("on")) {
            const auto base = _written.find(on->Text());
            // The second test ends a circle: if A builds on B and B on A, the line is A, B when A
            // comes up again.
            if (base == _written.end() || std::ranges::count(line, &base->second) > 0) {
                reader.Fault("on: '" + on->Text() + "' is no figure that it can build on");
                break;
            }
            line.push_back(&base->second);
        }
        return line;
    }

    Cast::Member ReadMember(const Written& written, FieldReader& reader) const {
        Cast::Member member;
        member.Name = written.Name;
        member.File = written.File;
        const Line line = LineOf(written, reader);
        Json whole;
        // From the furthest base to the figure itself, so that the nearest has the last word.
        for (auto step = line.rbegin(); step != line.rend(); ++step) {
            whole = Changed(whole, (*step)->Text);
            member.Files.push_back((*step)->File);
        }
        ReadJson<Figure>(member, whole, reader);
        // Must come before the pictures: SpriteOf looks parts up with at(), which throws if order
        // names something that is no part.
        if (reader.Ok() && !member.order.empty()) member.Check(reader);
        if (!reader.Ok()) return member;
        for (const std::string& part : member.order) {
            AddPicture(member, line, part, member.SpriteOf(part), reader);
            for (const auto& [name, clip] : member.clips)
                if (const auto track = clip.tracks.find(part); track != clip.tracks.end())
                    for (const std::string& sprite : track->second.sprite)
                        AddPicture(member, line, part, sprite, reader);
        }
        return member;
    }

    // From the nearest of the line that has it, in the colours of those who come after that one.
    void AddPicture(Cast::Member& member, const Line& line, const std::string& part, const std::string& sprite,
                    FieldReader& reader) const {
        // The first part that shows a sprite settles its pivot; later ones end here and change
        // nothing.
        if (sprite.empty() || member.Pictures.contains(sprite)) return;
        const auto fileOf = [&](const Written* it) {
            return _content / "art" / ("Figure" + it->Name) / (sprite + ".svg");
        };
        auto owner = std::ranges::find_if(line, [&](const Written* it) { return fs::exists(fileOf(it)); });
        if (owner == line.end()) return reader.Fault("there is no picture " + fileOf(line.front()).string());
        auto picture = CutOut(ReadFile(fileOf(*owner)).value_or(""));
        if (!picture) return reader.Fault(fileOf(*owner).string() + " is no <svg> with a viewBox");
        // The loop below steps before it recolours, so the owner's own colours are not applied: in
        // a line A, B, C with the file at C, B's go on first and then A's.
        member.Files.push_back(fileOf(*owner));
        while (owner != line.begin()) Recolor(picture->Body, (*--owner)->Text.Find("colors"));
        picture->Pivot = member.parts.at(part).pivot;
        member.Pictures[sprite] = std::move(*picture);
    }

    fs::path _content;
    Faults& _faults;
    std::map<std::string, Written> _written;
};

}  // namespace

Cast Cast::Read(const fs::path& content, Faults& faults) { return CastReader(content, faults).Read(); }
