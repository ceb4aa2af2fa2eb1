/*
 * Builds a mask from layer names; an unknown name is logged and sets no bit, the others still
 * count.
 */
#include "engine/physics/LayerMask.h"

#include "engine/base/Log.h"
#include "engine/scene/Template.h"

LayerMask::LayerMask(std::initializer_list<std::string_view> names) {
    for (const auto name : names) {
        if (const int layer = LayerNumber(name); layer >= 0)
            Bits |= 1u << layer;
        else
            LogError("there is no layer '" + std::string(name) + "'");
    }
}
