/*
 * Lays the screen out in several shapes and languages and collects as text what is wrong in each.
 * A look first judges texts, overlaps and edges by their rectangles, then tries where a finger
 * lands, and last draws the screen to judge covers, contrast and holes. Drawing pretends another
 * screen size, so the finger tests, which ask the live canvases, come before it. Drawings are kept
 * by layout, so a language that moves no picture or target can use them again. Language and
 * pretended size belong to the whole program, which is why Run puts them back.
 */
#include "game/ui/framework/check/ScreenCheck.h"

#include <map>
#include <set>

#include "engine/base/Scripts.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "game/core/Language.h"
#include "game/ui/framework/check/Sight.h"

namespace {

// The check lays the screen out at one pixel a unit.
constexpr float SmallestText = 20, LargeText = 30, SmallestTarget = 88, EdgeDistance = 16, Slack = 0.6f;
// The ratios that the WCAG asks for: large text stays readable with less.
constexpr float NeededContrast = 4.5f, NeededContrastOfLarge = 3;
constexpr Vec2 ScreenShapes[] = {{720, 1280}, {720, 1600}, {960, 1280}};
constexpr eSystemLanguage ScreenLanguages[] = {eSystemLanguage::English, eSystemLanguage::Korean,
                                               eSystemLanguage::Japanese, eSystemLanguage::ChineseTraditional};
// Pixels a unit, of what is drawn for it: without a graphics chip, filling pixels is most of the work.
constexpr float HalfSize = 0.5f, FineDrawing = 0.25f, CoarseDrawing = 0.05f;

// The loop has no step of its own: it relies on SignAt to move the position past the sign it
// reads. Spaces and control signs such as line breaks need no picture in the font and are passed
// over.
bool HasAllSigns(const Font& font, std::string_view text) {
    for (size_t at = 0; at < text.size();) {
        const char32_t sign = SignAt(text, at);
        if (sign > ' ' && !font.For(sign).Has(sign)) return false;
    }
    return true;
}

// Relative luminance as the WCAG defines it: each sRGB channel is made linear before it is
// weighed. The weights add up to 1, so black gives 0 and white gives 1.
float Luminance(Color color) {
    const auto linear = [](float it) {
        return it <= 0.04045f ? it / 12.92f : std::pow((it + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * linear(color.R) + 0.7152f * linear(color.G) + 0.0722f * linear(color.B);
}

// Mixes the tint into the ground by its alpha first, as that is the colour the eye gets. Opaque
// black on white gives 1.05 / 0.05 = 21; at half alpha it is seen as grey 0.5 with a luminance of
// about 0.21, which leaves about 4. Equal colours give 1, and the order of light and dark doesn't
// matter.
float ContrastOn(Color ground, Color tint) {
    const Color seen{Lerp(ground.R, tint.R, tint.A), Lerp(ground.G, tint.G, tint.A),
                     Lerp(ground.B, tint.B, tint.A)};
    const float one = Luminance(ground) + 0.05f, other = Luminance(seen) + 0.05f;
    return std::max(one, other) / std::min(one, other);
}

// The object whose component a finger on this point would press.
const SceneObject* PressedAt(Vec2 point) {
    const Widget* touched = Canvases::Current().TouchedAsLaidOut(point);
    // What is touched is often a label or picture inside a button, so the search climbs to the
    // nearest object with an enabled component that takes presses.
    for (const SceneObject* at = touched ? &touched->Object() : nullptr; at; at = at->Parent()) {
        bool takes = false;
        at->EachComponent([&](Component& it) { takes |= it.Enabled() && dynamic_cast<IPressed*>(&it); });
        if (takes) return at;
    }
    return nullptr;
}

// Over what length through its middle a target takes a finger, as far as that matters.
float ReachOf(const Sight::Thing& target, Vec2 way) {
    const auto takes = [&](float at) { return PressedAt(target.Area.Center() + way * at) == target.Object; };
    const float half = SmallestTarget / 2 - Slack;
    // Two tests settle the usual case: if both ends, 43.4 units from the middle, take the finger,
    // what lies between them is taken for granted.
    if (takes(half) && takes(-half)) return SmallestTarget;
    float reach = 0;
    for (const float side : {1.f, -1.f}) {
        float far = 0;
        // Feels its way outward with steps that halve from 64 to 0.25. With the border at 29.9 it
        // fails at 64 and 32, then reaches 16, 24, 28, 29, 29.5 and 29.75. This needs a middle
        // that belongs to the target and no gap on the way. The two sides are added, so a target
        // that is cut on one side may make up for it on the other.
        for (float step = 64; step > 0.2f; step /= 2)
            if (takes(side * (far + step))) far += step;
        reach += far;
    }
    return reach;
}

class ScreenCheck {
public:
    explicit ScreenCheck(const SceneObject* view) : _view(view) {}

    std::vector<std::string> Run() {
        const eSystemLanguage spoken = CurrentLanguage;
        const Vec2 frame = _screen.Frame().Size();
        // The shape of the real screen in units: dividing by the smaller ratio makes one side
        // equal to Fitting and the other at least as long. With a Fitting of 720 x 1280, say, a
        // frame of 1080 x 2400 has the ratios 1.5 and 1.875 and becomes 720 x 1600.
        const Vec2 present = frame / std::min(frame.X / Canvas::Fitting.X, frame.Y / Canvas::Fitting.Y);
        // Set up before the first change, so whichever way Run ends, the language and the real
        // size return. Executing BeforeDrawing then lets the screen follow them at once.
        const Guard restore([this, spoken] {
            CurrentLanguage = spoken;
            _screen.Pretend({});
            _screen.BeforeDrawing.Execute();
        });
        // What code fits to the screen may follow only with the next frame, so it is never tried on a smaller one.
        std::vector<Vec2> shapes{present};
        // A shape must be at least as large both ways: from 720 x 1600 neither 720 x 1280 nor 960
        // x 1280 is tried.
        for (const Vec2 shape : ScreenShapes)
            if (shape != present && shape.X >= present.X && shape.Y >= present.Y) shapes.push_back(shape);

        // The player's own language goes first, so a fault that shows in several languages is told
        // in that one.
        for (const Vec2 shape : shapes) Look(shape);
        for (const eSystemLanguage language : ScreenLanguages) {
            if (language == spoken) continue;
            CurrentLanguage = language;
            for (const Vec2 shape : shapes) Look(shape);
        }
        return std::move(_faults);
    }

private:
    using Grounds = std::map<std::set<UIImage*>, Image>;  // of one layout, by the pictures that are black

    void Look(Vec2 shape) {
        _shape = shape;
        _screen.Pretend(shape);
        // Taken after Pretend, as its rectangles must belong to this shape.
        const Sight sight(_view);
        for (const Sight::Text& text : sight.Texts) CheckText(text);
        for (const Sight::Picture& picture : sight.Pictures)
            if (picture.IsWhite()) Fault(picture, eLookRule::White, "is a white area");
        CheckOverlaps(sight);
        CheckEdges(sight);
        // For a layout seen before this finds the drawings made then. Finger tests and the search
        // for holes don't depend on the words and are skipped for it; covers and contrast are
        // judged again, because the texts may have other rectangles.
        const auto [known, isNew] = _grounds.try_emplace(LayoutOf(sight));
        if (isNew) CheckTargets(sight);
        CheckCovers(sight, known->second);
        CheckContrast(sight, known->second);
        if (isNew && !_view) CheckPainted();
    }

    // Where all but the texts stand. Most languages move none of it, and need no drawing of their own.
    std::vector<float> LayoutOf(const Sight& sight) const {
        // The shape leads the key, so two shapes never share drawings. The numbers are compared
        // exactly: the slightest move makes a new layout.
        std::vector<float> layout{_shape.X, _shape.Y};
        const auto add = [&layout](const Sight::Thing& it) {
            layout.insert(layout.end(), {it.Area.X, it.Area.Y, it.Area.Width, it.Area.Height});
        };
        std::ranges::for_each(sight.Pictures, add);
        std::ranges::for_each(sight.Targets, add);
        return layout;
    }

    // Once for each object and kind, where it showed first.
    void Fault(const std::string& path, const std::string& kind, const std::string& detail = {}) {
        // The detail is left out of the key, so the same fault with other words or numbers isn't
        // told again.
        if (!_told.insert(path + kind).second) return;
        _faults.push_back(Format("{0} {1}{2} ({3}, {4} x {5})", path, kind, detail,
                                 EnumName(CurrentLanguage.Value()), int(_shape.X), int(_shape.Y)));
    }
    // Stays silent where the object is marked as meant to break the rule. Missing words and signs
    // go straight to the overload with a path, so no mark excuses them.
    void Fault(const Sight::Thing& thing, eLookRule rule, const std::string& kind,
               const std::string& detail = {}) {
        if (thing.Keeps(rule)) Fault(thing.Object->Path(), kind, detail);
    }

    // --- By their places ---

    void CheckText(const Sight::Text& text) {
        if (!text.IsAsked) return;
        const std::string& shown = text.Widget->Shown();
        const std::string quoted = ": \"" + shown + "\"";
        // Looks for a text key shown in place of its words: "[shop_title]" is caught, while
        // "[New]" has no underscore and passes. The "{0" below is a placeholder that was never
        // filled.
        const bool isKey = shown.starts_with('[') && shown.ends_with(']') && shown.contains('_');
        if (isKey || shown.contains("{0")) Fault(text.Object->Path(), "lacks its words", quoted);
        if (!HasAllSigns(*text.Widget->FullStyle().Font, shown))
            Fault(text.Object->Path(), "lacks a sign", quoted);
        if (!text.Fits) Fault(text, eLookRule::Room, "runs out of its rectangle", quoted);
        // With the slack the limit is 19.4, so a size that was rounded a little below 20 still
        // passes.
        if (text.Size < SmallestText - Slack)
            Fault(text, eLookRule::Size, "is too small", Format(", size {0}{1}", int(text.Size + 0.5f), quoted));
    }

    void CheckOverlaps(const Sight& sight) {
        for (const Sight::Text& text : sight.Texts)
            for (const Sight::Text& over : sight.Texts)
                if (over.Number > text.Number && over.Sheet == text.Sheet && over.Keeps(eLookRule::Overlap) &&
                    !IsEmpty(text.Visible().Common(over.Visible())))
                    Fault(text, eLookRule::Overlap, "lies under the text ", over.Object->Path());
    }

    void CheckEdges(const Sight& sight) {
        const auto keep = [this](const Sight::Thing& thing, float distance, const char* fault) {
            const Rect area = thing.Visible();
            // The smallest of the four distances, negative once the area sticks out. For popups
            // the distance is 0, so they may touch the edge but not pass it by more than the
            // slack.
            const float nearest = std::min({area.X, area.Y, _shape.X - area.Max().X, _shape.Y - area.Max().Y});
            // What scrolls can be moved away from the edge by the player.
            if (!thing.Scrolls && nearest < distance - Slack) Fault(thing, eLookRule::Edge, fault);
        };
        for (const Sight::Text& text : sight.Texts) keep(text, EdgeDistance, "is too near the edge");
        for (const Sight::Thing& popup : sight.Popups) keep(popup, 0, "leaves the screen");
        for (const Sight::Thing& target : sight.Targets)
            if (const auto* image = target.Object->Get<UIImage>(); image && image->Sprite)
                keep(target, EdgeDistance, "is too near the edge");
    }

    void CheckTargets(const Sight& sight) {
        for (const Sight::Thing& target : sight.Targets) {
            if (target.Scrolls || !target.Keeps(eLookRule::Target)) continue;
            // This also gives ReachOf the middle it needs to start from.
            if (PressedAt(target.Area.Center()) != target.Object) continue;  // lies under something, as a whole
            const Vec2 reach{ReachOf(target, {1, 0}), ReachOf(target, {0, 1})};
            // Allows the slack at both ends: 86.8 units are enough.
            if (std::min(reach.X, reach.Y) < SmallestTarget - 2 * Slack)
                Fault(target, eLookRule::Target, "takes a finger on only ",
                      Format("{0} x {1}", int(reach.X + 0.5f), int(reach.Y + 0.5f)));
        }
    }

    // --- By their pixels ---

    Image Draw(float scale, Color ground) {
        // The drawing never gets larger than the real screen. A shape of 720 x 1600 at a quarter
        // becomes 180 x 400 pixels. The screen is left at this size; the next drawing, the next
        // look or the end of Run sets another.
        scale = std::min({scale, _realSize.X / _shape.X, _realSize.Y / _shape.Y});
        _screen.Pretend(Vec2{std::floor(_shape.X * scale), std::floor(_shape.Y * scale)});
        return _screen.PictureOn(ground);
    }

    // With no text, and with these pictures black.
    const Image& GroundOf(const Sight& sight, Grounds& drawn, const std::set<UIImage*>& black = {}) {
        // Drawn once for each layout and set of black pictures. The reference returned stays good
        // when more are added, as a map doesn't move its entries.
        if (const auto found = drawn.find(black); found != drawn.end()) return found->second;
        // Gives each tint its own colour back on leaving, after the drawing in the return line is
        // done.
        Scope drawing;
        const auto tint = [&drawing](Color& color, Color meanwhile) {
            drawing.WhenEnds([&color, own = std::exchange(color, meanwhile)] { color = own; });
        };
        for (const Sight::Text& text : sight.Texts) tint(text.Widget->Tint, {0, 0, 0, 0});
        // Keeps the alpha, so a faint glow stays faint and only what hides its ground turns fully
        // black.
        for (UIImage* image : black) tint(image->Tint, {0, 0, 0, image->Tint.A});
        // The ground is grey so that a place nobody paints isn't taken for black by CheckCovers.
        return drawn[black] = Draw(FineDrawing, {0.5f, 0.5f, 0.5f, 1});
    }

    // Along the middle of an area.
    std::vector<Color> ColorsIn(const Image& image, const Rect& area) const {
        constexpr int samples = 7;
        std::vector<Color> colors;
        for (int i = 0; i < samples; i++) {
            // Takes the middle of each of seven equal parts: an area 70 wide is read at 5, 15 and
            // so on to 65.
            const float x = (area.X + area.Width * (float(i) + 0.5f) / samples) / _shape.X;
            // Areas are measured from the bottom and the rows of a picture from the top. A middle
            // at 320 of 1280 is thus read three quarters of the way down.
            const float y = 1 - area.Center().Y / _shape.Y;
            // An area may reach beyond the screen; the clamp then reads the nearest pixel within.
            const uint8_t* pixel = image.At(std::clamp(int(x * float(image.Width)), 0, image.Width - 1),
                                            std::clamp(int(y * float(image.Height)), 0, image.Height - 1));
            colors.push_back({pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f, 1});
        }
        return colors;
    }

    // Frames and glows lie over texts without hiding them, so only a drawing tells.
    void CheckCovers(const Sight& sight, Grounds& drawn) {
        constexpr float least = 6;  // units each way: less only touches a corner
        struct Suspect {
            const Sight::Text& Text;
            UIImage* Over;
            Rect Area;
        };
        std::vector<Suspect> suspects;
        std::set<UIImage*> pictures;
        for (const Sight::Text& text : sight.Texts)
            for (const Sight::Picture& over : sight.Pictures) {
                const Rect area = text.Visible().Common(over.Visible());
                // Leaves out pictures below the text, those on another sheet and overlaps too
                // small to matter. An empty overlap falls out here, too.
                if (over.Number < text.Number || over.Sheet != text.Sheet ||
                    std::min(area.Width, area.Height) < least)
                    continue;
                if (!text.Keeps(eLookRule::Overlap) || !over.Keeps(eLookRule::Overlap)) continue;
                suspects.push_back({text, over.Widget, area});
                pictures.insert(over.Widget);
            }
        if (suspects.empty()) return;
        // One drawing serves the whole list of suspects. Where black shows within the overlap the
        // picture hides what is below it; where it is transparent the ground still shows.
        const Image& image = GroundOf(sight, drawn, pictures);
        // Almost pure black only: a picture of half alpha over the grey ground still leaves about
        // 0.25 in each channel.
        const auto isBlack = [](Color it) { return it.R + it.G + it.B < 0.03f; };
        for (const Suspect& it : suspects)
            if (std::ranges::any_of(ColorsIn(image, it.Area), isBlack))
                Fault(it.Text, eLookRule::Overlap, "lies under the picture ", it.Over->Object().Path());
    }

    // What is dimmed, faded or switched off is not meant to be read now.
    static bool NeedsContrast(const Sight& sight, const Sight::Text& text) {
        const auto* button = text.Object->GetAbove<Button>();
        // An outline sets a text off from any ground by itself.
        if (text.Widget->FullStyle().Outline > 0 || text.Alpha < 1 || (button && button->Off)) return false;
        // A picture that lies over the middle of the text, such as the dimmer behind a popup,
        // excuses it.
        return text.Keeps(eLookRule::Contrast) && std::ranges::none_of(sight.Pictures, [&](const auto& over) {
                   return over.Number > text.Number && over.Visible().Contains(text.Visible().Center());
               });
    }

    void CheckContrast(const Sight& sight, Grounds& drawn) {
        for (const Sight::Text& text : sight.Texts) {
            if (!NeedsContrast(sight, text)) continue;
            std::vector<float> contrasts;
            for (const Color ground : ColorsIn(GroundOf(sight, drawn), text.Visible()))
                contrasts.push_back(ContrastOn(ground, text.Widget->Tint));
            std::ranges::sort(contrasts);
            // The median of the seven samples, so up to three that fall on a stray spot of the
            // ground don't decide.
            const float usual = contrasts[contrasts.size() / 2];
            if (usual < (text.Size < LargeText - Slack ? NeededContrast : NeededContrastOfLarge))
                Fault(text, eLookRule::Contrast, "has a contrast of only ", Format("{0:0.0}", usual));
        }
    }

    // A camera that has been given a colour paints with it. Where tiles of the ground meet, a small drawing may
    // have a seam of one pixel: a hole is there at half size, too.
    void CheckPainted() {
        // With such a camera no place stays bare, so there is nothing to look for.
        if (const auto& cameras = Camera::All(); !cameras.empty() && Luminance(cameras.front()->Background) > 0)
            return;
        // Painted places look alike on black and on white ground; where nothing is painted, the
        // ground shows and the two differ.
        const OnBothGrounds coarse = DrawOnBoth(CoarseDrawing);
        std::optional<OnBothGrounds> half;
        for (int y = 0; y < coarse.Dark.Height; y++)
            for (int x = 0; x < coarse.Dark.Width; x++) {
                const Vec2 place{(float(x) + 0.5f) / float(coarse.Dark.Width),
                                 (float(y) + 0.5f) / float(coarse.Dark.Height)};
                if (!coarse.HasHoleAt(place)) continue;
                // Drawn at the first suspicion and then kept, since most of the cost lies in
                // filling pixels.
                if (!half) half = DrawOnBoth(HalfSize);
                if (half->HasHoleAt(place))
                    return Fault("The screen", "is not painted",
                                 Format(" at {0} from the left, {1} from the top", int(place.X * _shape.X),
                                        int(place.Y * _shape.Y)));
            }
    }

    struct OnBothGrounds {
        Image Dark, Light;
        // The place in shares of the screen, from the upper left.
        bool HasHoleAt(Vec2 place) const {
            constexpr int showsThrough = 48;  // of 255; less is a seam
            const int x = int(place.X * float(Dark.Width)), y = int(place.Y * float(Dark.Height));
            // The ground is black or white, so the first channel tells as much as all three. A
            // bare place differs by 255, an opaque one by 0.
            return *Light.At(x, y) - *Dark.At(x, y) > showsThrough;
        }
    };
    // Both have the same scale and so the same size, which lets HasHoleAt use one position for the
    // two.
    OnBothGrounds DrawOnBoth(float scale) { return {Draw(scale, {0, 0, 0, 1}), Draw(scale, {1, 1, 1, 1})}; }

    SceneView& _screen = SceneView::Current();
    // Read while the check is being made, before Run pretends any size. It needs _screen, which
    // must stay declared above it.
    const Vec2 _realSize = _screen.ScreenSize();
    const SceneObject* _view;
    Vec2 _shape;
    std::map<std::vector<float>, Grounds> _grounds;  // by layout
    std::set<std::string> _told;
    std::vector<std::string> _faults;
};

}  // namespace

// Each call starts with a new check, so faults told by an earlier call are told again if they are
// still there.
std::vector<std::string> FaultsOfScreen(const SceneObject* view) { return ScreenCheck(view).Run(); }
