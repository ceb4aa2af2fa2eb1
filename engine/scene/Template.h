#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// An object as a file describes it: a tree that is never on the stage and is copied to be seen.
//
//     {
//       "name": "UILoginView",
//       "UILoginView": {},                                     components by class, fields by name
//       "children": [
//         {"name": "ImageBack", "Rect": {"Anchor": "Fill"}, "Image": {"Sprite": "UI/PanelPopup"}},
//         {"use": "ButtonPrimary", "name": "ButtonTouch",      another template, changed
//          "Button": {"OnClick": "Touch"},
//          "change": {"TextName": {"Text": {"Key": "UI_Confirm"}}}}
//       ]
//     }
//
// Beside components and children an object may have: name, active, layer, position, rotation, scale. Two
// components of one class: "Image" and "Image#2". References see RefField.
class Template {
public:
    explicit Template(std::unique_ptr<SceneObject> root) : _root(std::move(root)) {}
    const SceneObject& Root() const { return *_root; }  // its fields can be read without a copy

    // Gives a template that another one uses, or nothing.
    using Loader = std::function<std::shared_ptr<const Template>(const std::string& address)>;

    // Nothing when there are faults; they name the file, the place and the field.
    static std::shared_ptr<const Template> Read(const std::string& address, std::string_view text,
                                                const Loader& load, std::vector<std::string>& faults);

private:
    std::unique_ptr<SceneObject> _root;
};

constexpr int UILayer = 5;  // that of the canvases

// Layers by name, as templates and the table of contacts write them.
void NameLayers(std::vector<std::pair<std::string, int>> names);
int LayerNumber(std::string_view name);  // -1 when unknown
