/*
 * Reads bindings from templates and runs them. Run asks the target alone, or the given object and
 * then its parents, and CallOn calls the first component there that has the operation. The two
 * field types only add short spellings, a bare text or number for a binding and a single binding
 * for a list, and leave the rest to the usual reading.
 */
#include "engine/scene/Binding.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace {

bool CallOn(const SceneObject& object, std::string_view name, std::string_view argument) {
    bool called = false;
    object.EachComponent([&](Component& it) {
        // The walk over the components goes on after a hit, so the flag keeps a second one from
        // being called.
        const Operation* operation = called ? nullptr : it.FindOperation(name);
        if (operation) {
            called = true;
            operation->Call(it, argument);
        }
    });
    return called;
}

class BindingField final : public FieldType {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        // Only With is set, so "Close" keeps the Call that the binding already has, by default
        // OnClickEvent. A number is kept as its text.
        if (from.Type() == Json::Kind::Text || from.Type() == Json::Kind::Number)
            static_cast<Binding*>(field)->With = from.Text();
        else
            ClassOf<Binding>().Read(field, from, reader);
    }
    void Write(const void* field, Json& to) const override { ClassOf<Binding>().Write(field, to); }
    void Copy(void* to, const void* from) const override { ClassOf<Binding>().Copy(to, from); }
};

class BindingsField final : public ListFieldOf<std::vector<Binding>> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        if (from.IsList()) return ListFieldOf::Read(field, from, reader);
        TypeOfField<Binding>::Get().Read(Item(field, Resize(field, 1) - 1), from, reader);  // one needs no list
    }
};

}  // namespace

const FieldType& TypeOfField<Binding>::Get() {
    static const BindingField type;
    return type;
}
const FieldType& TypeOfField<std::vector<Binding>>::Get() {
    static const BindingsField type;
    return type;
}

bool Binding::Run(SceneObject& from) const {
    SceneObject& first = Target ? *Target : from;
    // With a target the loop ends after one round, so the target's parents are not asked.
    for (SceneObject* at = &first; at; at = Target ? nullptr : at->Parent())
        if (CallOn(*at, Call, With)) return true;
    // Comes after the search, so a component's own operation of this name wins. It switches the
    // first object, not a parent.
    if (Call == "SetActive") {
        first.SetActive(detail::NumberOf(With) != 0);
        return true;
    }
    LogWarning(from.Path() + ": nobody answers " + Call + "(" + With + ")");
    return false;
}

void RunBindings(const std::vector<Binding>& bindings, SceneObject& from) {
    const auto present = bindings;  // what they do may change the list
    // A binding may destroy the object, and from must not be touched after that.
    const Ref<SceneObject> object(from);
    for (const Binding& binding : present) {
        if (!object) return;
        try {
            binding.Run(from);
        } catch (...) {
            ReportError(std::current_exception());
        }
    }
}
