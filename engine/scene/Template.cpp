/*
 * Turns the JSON text of a template into a tree of objects. TemplateReader first makes objects and
 * components and fills their fields, noting references by name, since a name may stand for
 * something further down in the file. When the tree is complete it joins those references, then
 * fills unset ones from objects named like the field. Faults are gathered with their place along
 * the way, and a single one is enough for Template::Read to give no template.
 */
#include "engine/scene/Template.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Text.h"
#include "engine/scene/TemplateReader.h"

namespace {
// NameLayers replaces the whole table, so these two are gone afterwards unless the new names
// include them.
std::vector<std::pair<std::string, int>> layers = {{"Default", 0}, {"UI", UILayer}};

// The value passed in is the starting point: what ReadJson doesn't set stays as it was.
template <class T>
T ValueOf(const Json& json, FieldReader& reader, T value = {}) {
    ReadJson(value, json, reader);
    return value;
}

// How many letters have to be added, dropped or changed.
size_t Difference(std::string_view a, std::string_view b) {
    // A single row of the table of distances is kept: row[i] is the cost of turning the letters of
    // a read so far into the first i letters of b. "Lable" and "Label" are 2 apart.
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (const char letter : a) {
        // The cost diagonally above, needed when two letters are compared. The loop overwrites it
        // in the row, so exchange hands the old number on to the next step.
        size_t before = row[0]++;
        for (size_t i = 0; i < b.size(); i++)
            before = std::exchange(row[i + 1], std::min({row[i] + 1, row[i + 1] + 1, before + (letter != b[i])}));
    }
    return row.back();
}

// There are hundreds.
std::string KindsLike(std::string_view name) {
    auto kinds = ComponentKindNames();
    // Kinds at the same distance are ordered by name, which keeps the message the same from run to
    // run.
    std::ranges::sort(kinds, {}, [&](std::string_view kind) { return std::pair(Difference(name, kind), kind); });
    std::string alike;
    for (size_t i = 0; i < std::min<size_t>(kinds.size(), 5); i++) alike.append(i ? ", " : "").append(kinds[i]);
    return alike;
}
}  // namespace

void NameLayers(std::vector<std::pair<std::string, int>> names) { layers = std::move(names); }

int LayerNumber(std::string_view name) {
    const auto it = std::ranges::find(layers, name, &std::pair<std::string, int>::first);
    return it == layers.end() ? -1 : it->second;
}

// Faults are appended, so the caller clears the list if it wants those of one file. Text that
// can't be parsed gives one fault, and no tree is built.
std::shared_ptr<const Template> Template::Read(const std::string& address, std::string_view text,
                                               const Loader& load, std::vector<std::string>& faults) {
    std::string fault;
    const auto json = Json::Parse(text, &fault);
    if (!json) {
        faults.push_back(address + ": " + fault);
        return nullptr;
    }
    TemplateReader reader(address, load);
    auto root = reader.Read(*json);
    faults.insert(faults.end(), reader.Faults().begin(), reader.Faults().end());
    return reader.Faults().empty() ? std::make_shared<Template>(std::move(root)) : nullptr;
}

TemplateReader::TemplateReader(const std::string& address, const Template::Loader& load)
    : _reader(address, FieldReader::Unknown::Fault),
      _load(load) {
    // Reference fields reach AddReference through this pointer, so the reader must not move while
    // it reads. The loader is held by reference too and has to outlive it.
    _reader.Context = this;
}

std::unique_ptr<SceneObject> TemplateReader::Read(const Json& file) {
    std::unique_ptr<SceneObject> root(Make(file, nullptr));
    if (root->Name().empty()) root->SetName(_reader.Place());
    // Goes first: JoinByName must see which fields are set already and which names the file gave.
    JoinReferences();
    JoinByName(*root);
    return root;
}

SceneObject* TemplateReader::Make(const Json& json, SceneObject* parent) {
    SceneObject* object = nullptr;
    if (const Json* use = json.Find("use")) {
        if (const auto used = _load ? _load(use->Text()) : nullptr) {
            // A twin, because what follows in the file changes the object, while the used template
            // is shared and const.
            object = used->Root().Twin(SceneObject::Kind::OfTemplate);
        } else {
            _reader.Fault("there is no template '" + use->Text() + "'");
        }
    }
    // Also stands in for a missing template, so that the rest of the description is still read and
    // its faults are found.
    if (!object) object = new SceneObject("", SceneObject::Kind::OfTemplate);
    if (parent) {
        object->Attach(parent);
        // Comes before ReadInto, so that a layer given in the file wins. A used template with a
        // layer other than 0 keeps its own.
        if (object->Layer == 0) object->SetLayerBelow(parent->Layer);
    }
    ReadInto(*object, json);
    return object;
}

void TemplateReader::ReadInto(SceneObject& object, const Json& json) {
    if (!json.IsObject()) return _reader.Fault("'" + json.Write() + "' is no object with named members");
    // Children and changes are read in calls nested within this one. AddReference takes _object as
    // the place to search from, so the outer object is put back at the end.
    SceneObject* const outer = std::exchange(_object, &object);
    for (const Json& member : json.Items()) {
        const std::string& name = member.Name();
        if (_reader.IsRepeated(member, json)) continue;
        FieldReader::Step step(_reader, name);
        if (name == "use") {
            // Make has dealt with it before the other members are read.
            continue;
        } else if (name == "name") {
            object.SetName(member.Text());
        } else if (name == "active") {
            // Sets the flag itself: a template isn't on the stage, so no component has to be told.
            object._activeSelf = ValueOf<bool>(member, _reader);
        } else if (name == "layer") {
            const int layer = LayerNumber(member.Text());
            if (layer < 0) _reader.Fault("there is no layer '" + member.Text() + "'");
            object.SetLayerBelow(std::max(layer, 0));
        } else if (name == "position") {
            // Starts from the present position, perhaps that of a used template, whereas rotation
            // and scale below start afresh.
            object.SetLocalPosition(ValueOf(member, _reader, object.LocalPosition()));
        } else if (name == "rotation") {
            object.SetLocalEuler(ValueOf<Vec3>(member, _reader));
        } else if (name == "scale") {
            object.SetLocalScale(ValueOf<Vec3>(member, _reader, {1, 1, 1}));
        } else if (name == "children") {
            if (!member.IsList()) _reader.Fault("children stand in a list");
            for (size_t i = 0; i < member.Items().size(); i++) {
                FieldReader::Step child(_reader, i);
                Make(member.Items()[i], &object);
            }
        } else if (name == "change") {
            ReadChanges(object, member);
        } else if (!name.empty() && std::isupper(uint8_t(name[0]))) {
            // The cast to uint8_t above matters: isupper has no defined result for negative
            // values, which a plain char beyond ASCII may have.
            ReadComponent(object, member);
        } else {
            _reader.Fault("an object has no '" + name +
                          "'; it has: name, use, change, active, layer, position, rotation, scale, children and "
                          "components, which begin with a capital");
        }
    }
    _object = outer;
}

void TemplateReader::ReadComponent(SceneObject& object, const Json& member) {
    const std::string& key = member.Name();
    const size_t hash = key.find('#');
    const ComponentKind* kind = FindComponentKind(std::string_view(key).substr(0, hash));
    if (!kind) return _reader.Fault("there is no such component; most alike are: " + KindsLike(key));
    if (member.IsNull())
        return _reader.Fault("a component can't be taken away; switch it off: {\"enabled\": false}");
    // "Image#2" is the second of its class; a missing one is made.
    int left = hash == key.npos ? 1 : std::max(1, std::atoi(key.c_str() + hash + 1));
    // For "Image#2" left begins at 2: the first Image makes it 1, the second 0, and that one is
    // taken. If the count doesn't reach 0, a component is added. A number below 1 counts as 1.
    Component* component = nullptr;
    object.EachComponent([&](Component& it) {
        if (it._kind == kind && left > 0 && --left == 0) component = &it;
    });
    if (!component) component = &object.Add(*kind);
    // Catches "Panel" and "Panel#1", which differ as keys but mean the same component. A second
    // reading could also resize a list while _references points into it. Components from a used
    // template aren't in the set and may be described once here.
    if (!_described.insert(component).second)
        return _reader.Fault("this file has described the component before; write all of it there");
    // Just a literal false switches it off; another value switches it on, and without the member
    // it stays as it was.
    if (const Json* enabled = member.Find("enabled")) component->_enabled = enabled->Type() != Json::Kind::False;
    // Fields are found from the start of the whole object, which needn't be where its Component
    // part lies.
    kind->Class().Read(component->Whole(), member, _reader, "enabled");
}

void TemplateReader::ReadChanges(SceneObject& object, const Json& changes) {
    for (const Json& change : changes.Items()) {
        if (_reader.IsRepeated(change, changes)) continue;
        FieldReader::Step step(_reader, change.Name());
        if (SceneObject* target = object.Find(change.Name()))
            ReadInto(*target, change);
        else
            _reader.Fault("there is no such object to change");
    }
}

void TemplateReader::AddReference(void* field, const RefField& type, const std::string& name) {
    // Place and object are noted now, as the reader will have moved on when the name is joined.
    // The field must stay at its address until then.
    _references.push_back({field, &type, name, _reader.Place(), _object});
}

void TemplateReader::JoinReferences() {
    for (const Reference& it : _references) {
        if (it.Name.empty()) continue;
        SceneObject* target = FindFrom(*it.From, it.Name);
        if (!target)
            _reader.FaultAt(it.Place, "there is no object '" + it.Name + "'");
        else if (!it.Type->Set(it.Field, *target))
            _reader.FaultAt(it.Place, "'" + it.Name + "' has no component of the kind");
    }
}

// The nearest one counts: below the object itself, then below what stands above it.
SceneObject* TemplateReader::FindFrom(SceneObject& from, const std::string& name) const {
    if (name == ".") return &from;
    // A reference to "Bare" in children[5] isn't found there or below, so the search goes up to
    // the root and finds its child. On the way the object's own name goes before those beneath it.
    for (SceneObject* at = &from; at; at = at->Parent()) {
        if (at->Name() == name) return at;
        if (SceneObject* found = at->Find(name)) return found;
    }
    return nullptr;
}

void TemplateReader::JoinByName(SceneObject& object) {
    object.EachComponent([&](Component& component) {
        for (const FieldInfo& field : component._kind->Class().Fields()) {
            const auto* type = dynamic_cast<const RefField*>(field.Type);
            void* place = field.In(component.Whole());
            // Set ones include those that came with a used template.
            if (!type || type->IsSet(place)) continue;
            // A name that the file gives has been joined, or reported.
            const auto named = std::ranges::find(_references, place, &Reference::Field);
            if (named != _references.end() && !named->Name.empty()) continue;
            // An empty name in the file keeps the field from being filled by name. It stays unset,
            // and is still a fault if the component needs the part.
            SceneObject* target = named == _references.end() ? object.Find(field.Name) : nullptr;
            if (target && type->Set(place, *target)) continue;
            if (component.NeedsItsParts() && !field.IsOptional)
                _reader.Fault(Format("{0} on '{1}' needs a part '{2}'{3}, unless its FIELDS say Optional({2})",
                                     component._kind->Name, object.Name(), field.Name,
                                     target ? " with a component of the field's kind" : ""));
        }
    });
    for (SceneObject& child : object.Children()) JoinByName(child);
}
