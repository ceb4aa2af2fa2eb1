/*
 * Turns a sideways drag into one of two commands, and moves a hint along with the finger
 * meanwhile.
 */
#include "game/ui/screens/heroes/info/UISwipePad.h"

namespace {

constexpr float HintReach = 30, LeastSwipe = 50;  // units of the screen

}  // namespace

void UISwipePad::WhenDragged(const Touch& touch) {
    Hint->Get<UIRect>()->At = {std::clamp(Rectangle().FromPixels(touch.Position).X, -HintReach, HintReach), 0};
}

void UISwipePad::WhenDragEnds(const Touch& touch) {
    Hint->Alpha = 0;
    const float way = Rectangle().UnitsOf(touch.Position - touch.Start).X;
    // Leftward is negative: -60 swipes left, while anything between -50 and 50 does nothing.
    if (way <= -LeastSwipe) WhenSwipedLeft.Execute();
    if (way >= LeastSwipe) WhenSwipedRight.Execute();
}
