#pragma once

#include <map>
#include <optional>
#include <string_view>

#include "engine/base/fields/Enum.h"

// The kinds that rows name by a type. They last in tables of their own.
template <NamedEnum Type, class Kind>
class KindsByType {
public:
    // False when no type is called so.
    bool Add(std::string_view name, const Kind& kind) {
        const std::optional<Type> type = EnumFromName<Type>(name);
        if (type) _kinds[*type] = &kind;
        return type.has_value();
    }
    const Kind* Find(Type type) const {
        const auto found = _kinds.find(type);
        return found == _kinds.end() ? nullptr : found->second;
    }

private:
    std::map<Type, const Kind*> _kinds;
};
