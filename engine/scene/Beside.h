#pragma once

#include "engine/scene/IChecked.h"
#include "engine/scene/SceneObject.h"

namespace detail {
std::string LackBeside(const Component& component, const ClassFields& other);
}

// For a class that works with other components of its own object. A template that lacks one of them has a fault:
//
//     struct UITabSlotCell final : SlotCell<TabRow>, Beside<Toggle>
template <class... Others>
struct Beside : IChecked {
    std::vector<std::string> Faults() const final {
        const auto& self = dynamic_cast<const Component&>(*this);
        std::vector<std::string> faults;
        const auto need = [&]<class Other>(std::type_identity<Other>) {
            if (!self.Get<Other>()) faults.push_back(detail::LackBeside(self, ClassOf<Other>()));
        };
        (need(std::type_identity<Others>()), ...);
        return faults;
    }
};
