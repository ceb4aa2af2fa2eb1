#pragma once

#include <cstdint>

class UIReqItemSlotCell;
class Button;

// So many of one item that a step takes, beside what the player has of it.
struct MaterialCost {
    int32_t Item = 0, Held = 0, Needed = 0;
    bool IsEnough() const { return Held >= Needed; }
};

MaterialCost CostIn(int32_t item, int32_t needed);
void ShowCost(const MaterialCost& cost, UIReqItemSlotCell& cell);
// The button is off while there is too little.
void ShowCost(const MaterialCost& cost, UIReqItemSlotCell& cell, Button& button);
