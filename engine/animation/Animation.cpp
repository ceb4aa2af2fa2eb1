/*
 * Turns the JSON of a set of clips into one Animation and samples its curves. Read goes over the
 * clips twice: first ReadClip, ReadKeys and ReadValue fill them and number the properties in one
 * table that the clips share, then the names of following clips are checked and FindUntouched
 * compares the clips of a layer. Mistakes go to the FieldReader while reading goes on, so the
 * caller of Read has to ask the reader whether the result is good. Clips come written out in a
 * field, through AnimationField, or as a file of their own, through DecodeAnimationAsync.
 */
#include "engine/animation/Animation.h"

#include <algorithm>

#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/Text.h"
#include "engine/graphics/GraphicAssets.h"

namespace {

// "!Run" gives Run with IsNotSet, "Run" gives IsSet, and "Run=3" is split at the sign into Run and
// 3. A number that can't be parsed is a fault, and 0 is kept in its place.
Animation::Condition ReadCondition(const std::string& text, FieldReader& reader) {
    using Condition = Animation::Condition;
    if (text.starts_with('!')) return {text.substr(1), Condition::IsNotSet, 0};
    const size_t sign = text.find('=');
    if (sign == text.npos) return {text, Condition::IsSet, 0};
    const auto value = ParseNumber<int>(text.substr(sign + 1));
    if (!value) reader.Fault("'" + text + "' is no condition; write Name, !Name or Name=3");
    return {text.substr(0, sign), Condition::Equals, value.value_or(0)};
}

// Numbers, colours, marks and sprites look different enough to tell them apart.
Animation::Value ReadValue(const Json& json, FieldReader& reader) {
    Animation::Value value;
    auto& n = value.Numbers;
    const auto& items = json.Items();
    // The order of the tests matters: names of colours are text too, so they are tried before
    // sprites, which take the text that is left.
    if (json.Type() == Json::Kind::Number) {
        ReadJson(n[0], json, reader);
        value.Count = 1;
    } else if (json.IsList() && items.size() <= n.size()) {
        for (size_t i = 0; i < items.size(); i++) ReadJson(n[i], items[i], reader);
        value.Count = int(items.size());
    } else if (json.Text().starts_with('#') || FindColor(json.Text())) {
        Color color;
        ReadJson(color, json, reader);
        n = {color.R, color.G, color.B, color.A};
        value.Count = 4;
    } else if (json.Type() == Json::Kind::Text || json.IsNull()) {
        // Count stays 0, which is how AnimationTarget::Against tells a picture from numbers.
        ReadJson(value.Sprite, json, reader);
        value.Jumps = true;
    } else if (json.Type() == Json::Kind::True || json.Type() == Json::Kind::False) {
        n[0] = json.Type() == Json::Kind::True;
        value.Count = 1;
        value.Jumps = true;
    } else {
        reader.Fault("'" + json.Write() + "' is nothing that a clip can set");
    }
    return value;
}

// One number is for all axes. It is spelt out here, so that it mixes with a key that names them one by one.
Animation::Value AsScale(Animation::Value value) {
    auto& n = value.Numbers;
    // Count stays 2, so this key doesn't write z itself. The 1 matters when a key with three
    // numbers is mixed towards this one.
    if (value.Count == 2) n[2] = 1;
    if (value.Count != 1) return value;
    n[1] = n[2] = n[0];
    value.Count = 3;
    return value;
}

// Puts the keys of one object into a curve for each property that they set.
void ReadKeys(const std::string& object, const Json& keys, Animation& all, Animation::Clip& clip,
              FieldReader& reader) {
    double last = 0;
    for (size_t i = 0; i < keys.Items().size(); i++) {
        FieldReader::Step step(reader, i);
        const Json& key = keys.Items()[i];
        float time = 0;
        eEase ease = eEase::Linear;
        if (const Json* it = key.Find("Time")) ReadJson(time, *it, reader);
        if (const Json* it = key.Find("Ease")) ReadJson(ease, *it, reader);
        // Equal times pass, and At then takes the later key. As last begins at 0, a first key
        // before 0 is a fault too.
        if (time < last) reader.Fault("the times of the keys go up");
        last = time;
        clip.Length = std::max(clip.Length, time);
        for (const Json& member : key.Items()) {
            if (member.Name() == "Time" || member.Name() == "Ease") continue;
            FieldReader::Step inside(reader, member.Name());
            const Animation::Property property{object, member.Name()};
            const auto known = std::ranges::find(all.Properties, property);
            // Taken before push_back, which may move the table and spoil the iterator. A new
            // property gets the old size as its number: after two known ones it is 2.
            const int number = int(known - all.Properties.begin());
            if (known == all.Properties.end()) all.Properties.push_back(property);
            // Only keys that name a property enter its curve. With Alpha at 0 and 1 and just Scale
            // at 0.5, Alpha runs straight from the first to the last.
            auto curve = std::ranges::find(clip.Curves, number, &Animation::Curve::Property);
            if (curve == clip.Curves.end()) curve = clip.Curves.insert(curve, {number, {}});
            const Animation::Value value = ReadValue(member, reader);
            curve->Keys.push_back({time, ease, member.Name() == "Scale" ? AsScale(value) : value});
        }
    }
}

void ReadClip(const Json& json, Animation& all, Animation::Clip& clip, FieldReader& reader) {
    Json plain(Json::Kind::Object);
    for (const Json& member : json.Items()) {
        FieldReader::Step step(reader, member.Name());
        if (member.Name() == "Keys") {
            for (const Json& object : member.Items()) {
                FieldReader::Step inside(reader, object.Name());
                ReadKeys(object.Name(), object, all, clip, reader);
            }
        } else if (member.Name() == "To") {
            for (const Json& exit : member.Items())
                clip.Exits.push_back({exit.Name(), ReadCondition(exit.Text(), reader)});
        } else if (member.Name() == "When") {
            // Read appends the clip after this function is done, so the present size is the index
            // that it will get.
            all.Entries.emplace_back(int(all.Clips.size()), ReadCondition(member.Text(), reader));
        } else {
            plain.Add(member);
        }
    }
    const float toLastKey = clip.Length;
    ReadJson(clip, plain, reader);
    // A given Length wins over the keys, even when it is shorter, but not over a later event. Keys
    // up to 0.3 and an event at 0.5 give 0.5, with a Length of 0.2 as well.
    if (!plain.Find("Length")) clip.Length = toLastKey;
    // Animator finds its first event by binary search and then walks on by index, so both need
    // this order.
    if (!std::ranges::is_sorted(clip.Events, {}, &Animation::Event::Time))
        reader.Fault("the times of the events go up");
    if (!clip.Events.empty()) clip.Length = std::max(clip.Length, clip.Events.back().Time);
}

// Needs the finished table and all clips, so it runs last. If Open sets Alpha and Close on the
// same layer doesn't, Close lists the number of Alpha, and Animator::Enter puts it to rest.
void FindUntouched(Animation& all) {
    const auto sets = [](const Animation::Clip& clip, int property) {
        return std::ranges::any_of(clip.Curves, [&](const auto& curve) { return curve.Property == property; });
    };
    for (auto& clip : all.Clips)
        for (int property = 0; property < int(all.Properties.size()); property++)
            if (!sets(clip, property) && std::ranges::any_of(all.Clips, [&](const Animation::Clip& other) {
                    return other.Layer == clip.Layer && sets(other, property);
                }))
                clip.Untouched.push_back(property);
}

}  // namespace

std::shared_ptr<const Animation> Animation::Read(const Json& clips, FieldReader& reader) {
    auto all = std::make_shared<Animation>();
    for (const Json& json : clips.Items()) {
        FieldReader::Step step(reader, json.Name());
        Clip clip;
        clip.Name = json.Name();
        ReadClip(json, *all, clip, reader);
        if (std::ranges::find(all->Layers, clip.Layer) == all->Layers.end()) all->Layers.push_back(clip.Layer);
        all->Clips.push_back(std::move(clip));
    }
    // A second pass, since Then and To may name clips that come further down.
    for (const Clip& clip : all->Clips) {
        FieldReader::Step step(reader, clip.Name);
        const auto check = [&](const std::string& to) {
            if (!all->Find(to, clip.Layer)) reader.Fault("there is no clip '" + to + "' on its layer");
        };
        if (!clip.Then.empty()) check(clip.Then);
        for (const Exit& exit : clip.Exits) check(exit.To);
    }
    FindUntouched(*all);
    return all;
}

// The prefix is cut only when it is this clip's own layer and a dot: "Base Layer.Play" becomes
// "Play".
bool Animation::Clip::Is(std::string_view name, std::string_view layer) const {
    if (name.starts_with(Layer) && name.substr(Layer.size()).starts_with('.'))
        name.remove_prefix(Layer.size() + 1);
    return Name == name && (layer.empty() || Layer == layer);
}

const Animation::Clip* Animation::Find(std::string_view name, std::string_view layer) const {
    for (const Clip& clip : Clips)
        if (clip.Is(name, layer)) return &clip;
    return nullptr;
}

// The layer has to be one of Layers, as the end isn't checked for. Read takes each name there from
// a clip.
const Animation::Clip& Animation::First(std::string_view layer) const {
    return *std::ranges::find(Clips, layer, &Clip::Layer);
}

// Before the first key its value holds, after the last key that one's. Keys isn't empty, because
// ReadKeys makes a curve together with its first key.
Animation::Value Animation::Curve::At(double time) const {
    const auto next = std::ranges::upper_bound(Keys, time, {}, &Key::Time);
    if (next == Keys.begin()) return Keys.front().To;
    const Key& from = *(next - 1);
    if (next == Keys.end() || from.To.Jumps) return from.To;
    // next lies after time and from doesn't, so the divisor is above 0. Between keys at 0.2 and
    // 0.6 the time 0.3 gives a share of 0.25 for Eased.
    const double way = Eased(from.Ease, (time - from.Time) / (next->Time - from.Time));
    Value value = from.To;
    for (size_t i = 0; i < value.Numbers.size(); i++)
        value.Numbers[i] = Mix(from.To.Numbers[i], next->To.Numbers[i], way);
    return value;
}

namespace {

class AnimationField final : public AssetField<const Animation> {
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        if (!from.IsObject()) return AssetField::Read(field, from, reader);
        *static_cast<std::shared_ptr<const Animation>*>(field) = Animation::Read(from, reader);
    }
};

Task<std::shared_ptr<const Animation>> DecodeAnimationAsync(AssetFile file, Scope& scope) {
    std::string fault;
    const auto json = Json::Parse(file.Text(), &fault);
    if (!json) throw BadData(fault);
    FieldReader reader(file.Address, FieldReader::Unknown::Fault);
    const auto [animation, sheets] = WithSheets([&] { return Animation::Read(*json, reader); });
    // Thrown before the wait, so a bad file doesn't wait for its sheets. Only the first fault is
    // passed on.
    if (!reader.Ok()) throw BadData(reader.Faults().front());
    co_await Texture::ArriveAsync(sheets, scope);
    co_return animation;
}

}  // namespace

const FieldType& TypeOfField<std::shared_ptr<const Animation>>::Get() {
    static const AnimationField type;
    return type;
}

void TeachAnimations(Assets& assets) { assets.Teach<const Animation>("animation", &DecodeAnimationAsync); }
