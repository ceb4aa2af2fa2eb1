/*
 * Words the fault of a component that lacks a neighbour, naming the registered kind whose class
 * description is the same object as the given one, or just "component" when no kind matches.
 */
#include "engine/scene/Beside.h"

#include "engine/base/Text.h"

std::string detail::LackBeside(const Component& component, const ClassFields& other) {
    const auto kinds = ComponentKindNames();
    const auto kind = std::ranges::find_if(
        kinds, [&](std::string_view name) { return &FindComponentKind(name)->Class() == &other; });
    return Format("{0} on '{1}' needs its {2} beside it", component.Kind().Name, component.Object().Name(),
                  kind == kinds.end() ? "component" : *kind);
}
