#pragma once

#include "engine/graphics/TextBlock.h"
#include "game/ui/framework/check/OnPurpose.h"

class Canvas;
class UIImage;
class UIText;

// All that the canvases of the screen show at one moment, from back to front. Places are pixels.
struct Sight {
    struct Thing {
        SceneObject* Object = nullptr;
        const Canvas* Sheet = nullptr;
        int Number = 0;  // the higher one lies in front
        Rect Area;       // of a text: what its signs cover
        Rect Window;     // that masks leave open
        float Alpha = 1;
        bool Scrolls = false;
        bool IsAsked = false;  // lies in the view that is checked
        uint32_t Excused = 0;  // a bit for each rule

        Rect Visible() const;
        bool Keeps(eLookRule rule) const { return IsAsked && !(Excused >> int(rule) & 1); }
    };
    struct Text : Thing {
        UIText* Widget = nullptr;
        float Size = 0;  // after shrinking and scaling
        bool Fits = true;
    };
    struct Picture : Thing {
        UIImage* Widget = nullptr;
        bool IsWhite() const;  // all over, as where a picture is missing
    };

    explicit Sight(const SceneObject* view);  // none: all are asked

    std::vector<Text> Texts;
    std::vector<Picture> Pictures;
    std::vector<Thing> Targets, Popups;

private:
    void Walk(SceneObject& object, Thing above, const Canvas& sheet);
    void Add(Thing thing);
    void AddText(const Thing& thing, UIText& text);

    const SceneObject* _view;
    int _count = 0;
};

inline bool IsEmpty(const Rect& area) { return area.Width < 1 || area.Height < 1; }
