/*
 * Turns the short lists of a track into timed keys and poses, and checks a figure before others
 * rely on it. Keys spreads the lists over the clip, and At blends between two of those keys;
 * drawings take single moments from At, templates write out what Keys gives. Check reports to the
 * reader and goes on, so that one pass can show many faults. Drawings and templates look parts up
 * with at() and climb from parent to parent, which needs a figure that has passed it.
 */
#include "tools/content/figures/Figure.h"

#include <algorithm>
#include <cmath>

namespace {

// A list that is shorter than its track begins again.
template <class T>
T EntryOf(const std::vector<T>& list, size_t key, T rest) {
    // A list {0, 5} gives 0, 5, 0, 5 for the keys 0 to 3; an empty one leaves the part at rest.
    return list.empty() ? rest : list[key % list.size()];
}

Figure::Pose PoseOf(const Figure::Track& track, size_t key) {
    return {.Shift = {EntryOf(track.dx, key, 0.f), EntryOf(track.dy, key, 0.f)},
            .Scale = {EntryOf(track.sx, key, 1.f), EntryOf(track.sy, key, 1.f)},
            .Angle = EntryOf(track.angle, key, 0.f),
            .Alpha = EntryOf(track.alpha, key, 1.f),
            .Sprite = EntryOf(track.sprite, key, {})};
}

bool AreShares(const std::vector<float>& shares) {
    // Once they are sorted, the first and the last bound all the others. Equal neighbours and an
    // empty list pass.
    return std::ranges::is_sorted(shares) && (shares.empty() || (shares.front() >= 0 && shares.back() <= 1));
}

void CheckParts(const Figure& figure, FieldReader& reader) {
    for (const std::string& name : figure.order) {
        if (!figure.parts.contains(name) || std::ranges::count(figure.order, name) > 1) {
            reader.Fault("order: '" + name + "' must be one of the parts, and stand here once");
            continue;
        }
        std::string above = name;
        // As many steps as the order has entries are enough for the longest chain. If a name is
        // left after them, it belongs to a circle, or is a parent missing from parts or order.
        for (size_t steps = 0; steps < figure.order.size() && figure.Has(above); steps++)
            above = figure.parts.at(above).parent;
        if (!above.empty())
            reader.Fault("parts." + name + ": its parents end at '" + above + "', not at the figure");
    }
    for (const auto& [name, point] : figure.points)
        if (!point.parent.empty() && !figure.Has(point.parent))
            reader.Fault("points." + name + ".parent: there is no part '" + point.parent + "'");
}

void CheckClip(const Figure& figure, const std::string& name, FieldReader& reader) {
    const Figure::Clip& clip = figure.clips.at(name);
    const auto fault = [&](const std::string& what) { reader.Fault("clips." + name + ": " + what); };
    if (clip.length <= 0) fault("it needs a length");
    if (!clip.loop && name != "Touch" && !clip.events.contains(name))
        fault("skills wait for the event '" + name + "', which it never raises");
    for (const auto& [event, shares] : clip.events)
        if (shares.empty() || !AreShares(shares)) fault("the event " + event + " needs shares from 0 to 1");
    for (const auto& [part, track] : clip.tracks) {
        if (!figure.parts.contains(part)) fault("there is no part '" + part + "'");
        // Unlike the other lists, this one does not begin again: Keys reads it by the key's
        // number, so it must be as long as the longest.
        if (!track.at.empty() && (track.at.size() != track.Count() || !AreShares(track.at)))
            fault(part + ".at needs a share for each key, rising from 0 to 1");
        // The templates move such tracks to joints, which have no picture to change or fade.
        if (!clip.layer.empty() && (!track.sprite.empty() || !track.alpha.empty()))
            fault(part + " can only be moved on a layer, not changed or faded");
    }
}

}  // namespace

size_t Figure::Track::Count() const {
    return std::max(
        {at.size(), dx.size(), dy.size(), angle.size(), sx.size(), sy.size(), alpha.size(), sprite.size()});
}

std::vector<Figure::Key> Figure::Track::Keys(bool loops) const {
    // A loop leaves room for the way back to its first key: four keys stand at 0, 0.25, 0.5 and
    // 0.75. Otherwise the last stands at the end: three are at 0, 0.5 and 1. A lone key gets one
    // step, as none would mean a division by 0.
    const size_t count = Count(), steps = loops || count == 1 ? count : count - 1;
    std::vector<Key> keys;
    for (int32_t round = 0; round < times; round++)
        for (size_t key = 0; key < count; key++) {
            const float share = at.empty() ? float(key) / float(steps) : at[key];
            // Rounds share the clip evenly: with times 2, a share of 0.5 lands at 0.25 and again
            // at 0.75.
            keys.push_back({(float(round) + share) / float(times), EntryOf(ease, key, {}), PoseOf(*this, key)});
        }
    if (loops && count > 1) keys.push_back({1, eEase::Linear, keys.front().To});
    return keys;
}

Figure::Pose Figure::Track::At(float share, bool loops) const {
    const std::vector<Key> keys = Keys(loops);
    // The first key after share, so that of two at the same moment the later counts. This also
    // keeps the division below from 0, as next->Share is greater than share and last.Share is not.
    const auto next = std::ranges::upper_bound(keys, share, {}, &Key::Share);
    if (next == keys.begin()) return keys.empty() ? Pose{} : next->To;
    const Key& last = *(next - 1);
    if (next == keys.end()) return last.To;
    const float way = float(Eased(last.Ease, (share - last.Share) / (next->Share - last.Share)));
    const Pose &from = last.To, &to = next->To;
    // Sprites cannot be blended, so the earlier one stays until the next key.
    return {.Shift = from.Shift + (to.Shift - from.Shift) * way,
            .Scale = from.Scale + (to.Scale - from.Scale) * way,
            .Angle = std::lerp(from.Angle, to.Angle, way),
            .Alpha = std::lerp(from.Alpha, to.Alpha, way),
            .Sprite = from.Sprite};
}

bool Figure::Has(const std::string& part) const {
    return parts.contains(part) && std::ranges::count(order, part) > 0;
}

void Figure::Check(FieldReader& reader) const {
    CheckParts(*this, reader);
    for (const auto& [name, clip] : clips) CheckClip(*this, name, reader);
    if (!clips.contains("Idle")) reader.Fault("clips: every figure begins with Idle");
    // Asked only if there are pages, as the clip is named Run even where nobody wrote a flip-book.
    if (flipBook.pages > 0 && !clips.contains(flipBook.clip))
        reader.Fault("flipBook: there is no clip '" + flipBook.clip + "'");
}
