#pragma once

#include <functional>
#include <string>

#include "engine/base/Frame.h"

// Looks at every canvas of the screen in the first frame that a player sees of it, and for a moment after that:
// nothing is still being loaded, no white area stands for a picture, and none gives way to another.
class FirstFrames {
public:
    // What nobody sees, as under a cover, has its first frame later.
    FirstFrames(std::function<bool()> isCovered, std::function<void(const std::string& fault)> tell);

private:
    class Seen;
    void Mark();
    void Look();

    std::function<bool()> _isCovered;
    std::function<void(const std::string&)> _tell;
    Scope _life;
};
