/*
 * Walks the tree, drawing each object before its children. Surrounding components may hide a
 * branch, change its layers or hold effects over it until Show leaves it.
 */
#include "engine/world/DrawPass.h"

#include "engine/scene/SceneObject.h"

void DrawPass::Show(SceneObject& object) {
    if (!object.ActiveInTree()) return;
    const size_t outer = _inside.size();
    const uint32_t layers = Layers;
    bool seen = true;
    object.EachComponent([&](Component& component) {
        if (seen && component._surrounds) seen = component.Surround(*this);
    });
    if (seen) {
        // Tested after the surrounding components have spoken; children are visited even if this
        // object's layer is off.
        if (Layers >> object.Layer & 1)
            object.EachComponent([&](Component& component) {
                if (component._draws && component.Active()) component.Draw(Draws);
            });
        for (SceneObject& child : object.Children()) Show(child);
    }
    Layers = layers;
    while (_inside.size() > outer) _inside.pop_back();  // the inner ones first
}
