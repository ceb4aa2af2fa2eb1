#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

// What a template lets happen on a click, at the end of a clip and so on:
//
//     "OnClick": "Close"                                             OnClickEvent("Close") of the nearest above
//     "OnClick": {"call": "Count", "with": 2, "target": "Panel"}
//
// Without a target the nearest component upwards answers that has the operation. Where none has it, the object
// itself knows SetActive, with "true" or "false".
class Binding {
public:
    std::string Call = "OnClickEvent", With;
    Ref<SceneObject> Target;
    FIELDS(Alias(Call, "call"), Alias(With, "with"), Alias(Target, "target"))

    // False when nobody answers.
    bool Run(SceneObject& from) const;
};

// Runs them in order, whatever the earlier ones do.
void RunBindings(const std::vector<Binding>& bindings, SceneObject& from);

template <>
struct TypeOfField<Binding> {
    static const FieldType& Get();
};
template <>
struct TypeOfField<std::vector<Binding>> {
    static const FieldType& Get();
};
