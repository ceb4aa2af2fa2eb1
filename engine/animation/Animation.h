#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Ease.h"
#include "engine/assets/AssetField.h"
#include "engine/graphics/Sprite.h"

class Assets;

// The clips that an Animator can play, each at once a state of the same name. In templates the address of such a
// file, or the clips themselves:
//
//     "Animator": {"RealTime": true, "Clips": {
//         "Default": {},
//         "Play": {
//             "Keys": {
//                 "Banner": [{"Time": 0, "Scale": [0, 0, 1], "Alpha": 0, "Ease": "OutBack"},
//                            {"Time": 0.3, "Scale": [1, 1, 1], "Alpha": 1}],
//                 "Banner/Star": [{"Time": 0.2, "Sprite": "UI/StarOn"}]
//             },
//             "Events": [{"Time": 0.2, "Name": "Appear"}],
//             "Then": "Default"
//         }
//     }}
//
// The first clip of a layer is the one that it begins with. A clip without "Then" stays at its end, or begins
// again with "Loop": true. "To": {"Run": "IsRun"} leaves it as soon as the condition holds, "When": "Touch" enters
// it from any other. A condition names a parameter or trigger: Name, !Name, Name=3. It never holds before
// somebody has set that one.
//
// Keys are by object below the animator ("" is its own). They set Position, Rotation, Angle (about z), Scale,
// Active, or any field of a component by name (At, Tint, Sprite, Alpha, Size, or Image.Tint when several have it),
// or one part of these (Position.Y, Tint.A). What a clip leaves alone but others of its layer set is as the
// template has it. "Ease" leads from its key to the next.
class Animation {
public:
    static std::shared_ptr<const Animation> Read(const Json& clips, FieldReader& reader);

    struct Value {
        std::array<float, 4> Numbers{};
        int Count = 0;  // the others stay as they are
        SpriteRef Sprite;
        bool Jumps = false;  // marks and sprites change at their key
    };
    struct Key {
        double Time;
        eEase Ease;
        Value To;
    };
    struct Curve {
        int Property;
        std::vector<Key> Keys;
        Value At(double time) const;
    };
    // What is set, on which object.
    struct Property {
        std::string Object, Name;
        bool operator==(const Property&) const = default;
    };
    struct Condition {
        std::string Parameter;
        enum eTest { IsSet, IsNotSet, Equals } Test = IsSet;
        int Value = 0;
    };
    struct Exit {
        std::string To;
        Condition If;
    };
    struct Event {
        float Time = 0;
        std::string Name;
        FIELDS(Time, Name)
    };
    struct Clip {
        std::string Name, Layer = "Base Layer", Then;
        float Length = 0;  // left out: to the last key or event
        bool Loop = false;
        std::vector<Event> Events;  // in order
        std::vector<Exit> Exits;
        std::vector<Curve> Curves;
        std::vector<int> Untouched;  // properties that only others of the layer set
        FIELDS(Layer, Then, Length, Loop, Events)

        // By its name, or its full name "Layer.Name". Without a layer any will do.
        bool Is(std::string_view name, std::string_view layer) const;
    };

    std::vector<Clip> Clips;
    std::vector<Property> Properties;
    std::vector<std::string> Layers;
    std::vector<std::pair<int, Condition>> Entries;  // clips that are entered from any other of their layer

    // Without a layer: of the first that has it.
    const Clip* Find(std::string_view name, std::string_view layer = {}) const;
    const Clip& First(std::string_view layer) const;
};

template <>
struct TypeOfField<std::shared_ptr<const Animation>> {
    static const FieldType& Get();
};

// Lets the asset system load const Animation by address.
void TeachAnimations(Assets& assets);
