#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Scope.h"
#include "engine/base/math/Math.h"

class Fingers;
class Widget;

// While the last picture stays, compares all over the screen what a finger would press with what that picture
// shows there: the same thing, with the same texts and icons, or nothing.
class WrongTaps {
public:
    WrongTaps(const Fingers& fingers, std::function<void(const std::string& fault)> tell);

private:
    struct Met {
        std::string Thing;       // and what it says
        bool IsPressed = false;  // by a finger that comes down at this moment
    };
    Met Meet(const Widget* touched, Vec2 place) const;
    void Look();
    void Compare() const;
    bool IsSeenNear(const std::string& thing, Vec2 place) const;

    const Fingers& _fingers;
    std::function<void(const std::string&)> _tell;
    std::vector<std::pair<Vec2, Met>> _seen;  // in the last picture
    float _step = 0;                          // pixels from one place to the next
    Scope _life;
};
