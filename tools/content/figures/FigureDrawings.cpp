/*
 * Draws figures as SVG: single pictures for a figure's own atlas, smaller ones with bolder
 * outlines for battles, and whole figures set into other drawings. A Still is a figure at one
 * moment: it takes poses from the tracks, carries points up through the parents and puts the parts
 * together in their order. Both the pages of a flip-book and the figure tags go through it. SVG is
 * handled as plain text here, and the figures must have passed Figure::Check and have their
 * pictures gathered.
 */
#include "tools/content/figures/FigureDrawings.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

#include "engine/base/Text.h"

namespace {

constexpr std::string_view FigureTag = "<figure ";
constexpr float BattleOutline = 1.7f;  // times as wide: at a hundred pixels a figure's own would be a hair
constexpr float OutlineRoom = 4;       // which that takes around a picture
constexpr float CloseUp = 1.4f;        // how much nearer than usual a battle's camera comes

std::string AttributeOf(std::string_view tag, const std::string& name) {
    // The space keeps a name from being found at the end of a longer one; the 3 skips that space,
    // the equals sign and the quote. A missing attribute and an empty one give the same.
    const size_t found = tag.find(" " + name + "=\"");
    if (found == tag.npos) return "";
    const size_t begin = found + name.size() + 3;
    return std::string(tag.substr(begin, tag.find('"', begin) - begin));
}

std::string_view TagAround(std::string_view svg, size_t at) {
    // The result points into svg, so it must not be used once that text changes. If at is the '<'
    // itself, rfind still finds it.
    const size_t begin = svg.rfind('<', at);
    return svg.substr(begin, svg.find('>', at) + 1 - begin);
}

std::string WithBoldOutline(std::string svg) {
    constexpr std::string_view width = " stroke-width=\"";
    for (size_t at = 0; (at = svg.find(width, at)) != svg.npos;) {
        at += width.size();
        // Lines of other colours keep their width. The colour must stand on the same tag as the
        // width, and is compared after any recolouring.
        if (AttributeOf(TagAround(svg, at), "stroke") != "#3A2752") continue;
        // A width of 2 becomes 3.400000; strtof stops at the closing quote.
        const float bolder = std::strtof(&svg[at], nullptr) * BattleOutline;
        svg.replace(at, svg.find('"', at) - at, std::to_string(bolder));
    }
    return svg;
}

Drawing DrawingOf(std::string name, const Figure::Picture& picture) {
    const Rect& box = picture.Box;
    // The pivot becomes a share of the box, counted from its bottom: in a box of 100 by 100 at 0,
    // 0, a pivot at 50, 80 gives 0.5 and 0.2.
    return {.Name = std::move(name),
            .Svg = Format(R"(<svg width="{0}" height="{1}" viewBox="{2} {3} {4} {5}">{6}</svg>)",
                          box.Width * Figure::SpriteUnits, box.Height * Figure::SpriteUnits, box.X, box.Y,
                          box.Width, box.Height, picture.Body),
            .Pivot = {(picture.Pivot.X - box.X) / box.Width, 1 - (picture.Pivot.Y - box.Y) / box.Height}};
}

Drawing SmallDrawingOf(const Figure& figure, const std::string& name, const Figure::Picture& picture) {
    // The pivot is a place on the canvas and stays where it is when the box grows; DrawingOf works
    // out its new share.
    Drawing drawing = DrawingOf(figure.Name + name,
                                {picture.Box.Grown(OutlineRoom), picture.Pivot, WithBoldOutline(picture.Body)});
    // The division takes back the factor by which DrawingOf enlarges: a battleScale of 0.5 gives
    // 0.5 * 1.4 / 2 = 0.35.
    drawing.Density = figure.battleScale * CloseUp / Figure::SpriteUnits;
    return drawing;
}

// A figure at one moment of a clip; without a clip, at rest.
struct Still {
    // Figure and clip are only referred to, so they must outlive the Still.
    const Figure& Of;
    const Figure::Clip* Clip = nullptr;
    float Share = 0;
    std::string Face;               // in place of the one that it has at that moment
    std::set<std::string> Without;  // parts that are left out

    Figure::Pose PoseOf(const std::string& part) const {
        Figure::Pose pose;
        if (Clip && Clip->tracks.contains(part)) pose = Clip->tracks.at(part).At(Share, Clip->loop);
        // Comes last, so that a chosen face wins over one from the clip.
        if (part == "Face" && !Face.empty()) pose.Sprite = Face;
        return pose;
    }

    // Where a point of a part has got to.
    Vec2 Moved(Vec2 point, const std::string& name) const {
        if (name.empty()) return point;
        const Figure::Part& part = Of.parts.at(name);
        const Figure::Pose pose = PoseOf(name);
        // Scaled and turned about the pivot, then shifted, then handed to the parent, which does
        // the same with the result. As y points down, a positive angle turns clockwise: at 90
        // degrees an arm of 1, 0 becomes 0, 1. The climb ends because Check allows no circles.
        const Vec2 arm{(point.X - part.pivot.X) * pose.Scale.X, (point.Y - part.pivot.Y) * pose.Scale.Y};
        const float angle = pose.Angle * std::numbers::pi_v<float> / 180;
        const Vec2 turned = arm * std::cos(angle) + Vec2{-arm.Y, arm.X} * std::sin(angle);
        return Moved(part.pivot + turned + pose.Shift, part.parent);
    }

    // All parts but the shadow, as one picture. Their corners are added to those given.
    std::string Draw(std::vector<Vec2>& corners) const {
        std::string svg;
        for (const std::string& part : Of.order) {
            const Figure::Pose pose = PoseOf(part);
            const std::string sprite = pose.Sprite.empty() ? Of.SpriteOf(part) : pose.Sprite;
            // A part that is skipped here still moves its children, as Moved does not ask whether
            // it is drawn.
            if (part == "Shadow" || Without.contains(part) || sprite.empty()) continue;
            const auto& [box, pivot, body] = Of.Pictures.at(sprite);
            for (const float x : {box.X, box.X + box.Width})
                for (const float y : {box.Y, box.Y + box.Height}) corners.push_back(Moved({x, y}, part));
            // The places where the origin and the two unit points land describe the whole
            // movement, parents included: the two differences fill the first four numbers of the
            // matrix, the origin the last two.
            const Vec2 zero = Moved({}, part), x = Moved({1, 0}, part) - zero, y = Moved({0, 1}, part) - zero;
            const std::string own = Of.Name + part;  // two parts may name their gradients alike
            svg += Format(R"svg(<g transform="matrix({0} {1} {2} {3} {4} {5})" opacity="{6}">)svg", x.X, x.Y, y.X,
                          y.Y, zero.X, zero.Y, pose.Alpha);
            svg += ReplaceText(ReplaceText(body, " id=\"", " id=\"" + own), "url(#", "url(#" + own) + "</g>";
        }
        return svg;
    }
};

Figure::Picture PageOf(const Figure& figure, int32_t page) {
    // Divided by pages, not by one less, so that a loop's first moment is not drawn twice: of 8
    // pages the last is at 7/8, since 1 would look like page 0.
    const Still still{figure, &figure.clips.at(figure.flipBook.clip), float(page) / float(figure.flipBook.pages)};
    // With the ground among them there is a corner even if nothing is drawn, and the box reaches
    // to the pivot.
    std::vector<Vec2> corners{Figure::Ground};
    std::string body = still.Draw(corners);
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::X);
    const auto [top, bottom] = std::ranges::minmax(corners, {}, &Vec2::Y);
    const Rect box{std::floor(left.X), std::floor(top.Y), std::ceil(right.X - left.X),
                   std::ceil(bottom.Y - top.Y)};
    return {box, Figure::Ground, std::move(body)};
}

// Gives nothing if the tag names an unknown figure, face, part or clip, because Draw looks them up
// with at() and would throw.
std::optional<Still> StillOf(std::string_view tag, const Cast& cast) {
    const auto member = cast.Members.find(AttributeOf(tag, "name"));
    if (member == cast.Members.end()) return std::nullopt;
    const Figure& figure = member->second;
    Still still{.Of = figure, .Face = AttributeOf(tag, "face")};
    // Only sprites that the figure itself uses were gathered, so a file in its art folder is not
    // enough.
    if (!still.Face.empty() && !figure.Pictures.contains(still.Face)) return std::nullopt;
    const std::string without = AttributeOf(tag, "without");
    for (const std::string_view part : SplitText(without, " "))
        if (!part.empty()) still.Without.emplace(part);
    for (const std::string& part : still.Without)
        if (!figure.Has(part)) return std::nullopt;
    const std::string clip = AttributeOf(tag, "clip");
    if (clip.empty()) return still;
    if (!figure.clips.contains(clip)) return std::nullopt;
    still.Clip = &figure.clips.at(clip);
    // Without the attribute, strtof makes 0 of the empty text: the clip's beginning.
    still.Share = std::strtof(AttributeOf(tag, "at").c_str(), nullptr);
    return still;
}

}  // namespace

std::vector<Drawing> ScreenDrawings(const Figure& figure) {
    std::vector<Drawing> drawings;
    // Bare sprite names; ScreenTemplate puts the atlas before them.
    for (const auto& [name, picture] : figure.Pictures) drawings.push_back(DrawingOf(name, picture));
    return drawings;
}

std::vector<Drawing> BattleDrawings(const Figure& figure) {
    std::vector<Drawing> drawings;
    if (figure.battleScale <= 0) return drawings;
    // Draw leaves the shadow out of the pages, so it needs a picture of its own beside them.
    for (const auto& [name, picture] : figure.Pictures)
        if (figure.flipBook.pages == 0 || name == "Shadow")
            drawings.push_back(SmallDrawingOf(figure, name, picture));
    for (int32_t page = 0; page < figure.flipBook.pages; page++)
        drawings.push_back(SmallDrawingOf(figure, std::to_string(page), PageOf(figure, page)));
    return drawings;
}

std::vector<std::string> FiguresIn(const std::string& svg) {
    std::vector<std::string> names;
    // A figure that is shown twice is listed twice, and a tag without a name gives an empty one.
    for (size_t at = 0; (at = svg.find(FigureTag, at)) != svg.npos; at++)
        names.push_back(AttributeOf(TagAround(svg, at), "name"));
    return names;
}

std::string WithFigures(const Drawing& drawing, const Cast& cast, Faults& faults) {
    std::string svg = drawing.Svg;
    std::vector<Vec2> corners;
    for (size_t at = 0; (at = svg.find(FigureTag, at)) != svg.npos; at++) {
        // A copy, since the replacement changes the text that a view would point into.
        const std::string tag(TagAround(svg, at));
        if (const auto still = StillOf(tag, cast))
            svg.replace(at, tag.size(), still->Draw(corners));
        else
            faults.push_back(drawing.Place + ": there is no such figure, clip, face or part: " + tag);
    }
    return svg;
}
