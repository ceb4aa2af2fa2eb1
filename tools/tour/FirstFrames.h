#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Scope.h"

class Canvas;
class Fingers;
class Input;

// Looks at what a player sees while screens open and change: nothing is shown that still lacks a part, and no
// plain page in place of what comes, and what gives way to a screen goes with its first picture. For as long as a
// finger presses nothing on a new canvas, no white area stands there for a picture, and none gives way to another.
// What the player himself closes or changes meanwhile is none of that.
class FirstFrames {
public:
    // What nobody sees, as under a cover, has its first frame later.
    FirstFrames(const Fingers& fingers, Input& input, std::function<bool()> isCovered,
                std::function<void(const std::string& fault)> tell);

private:
    class Seen;
    void Look();
    void LookForGaps() const;
    void LookForLeftovers();
    void LookAtNew(const std::map<const Canvas*, Seen*>& canvases) const;

    struct Leftover {
        const Canvas* Canvas;
        std::string Fault;  // if it isn't in the next picture
    };
    std::vector<Leftover> _above;  // screens over one that has just come
    double _lastAct = 0;           // of the player; real time

    const Fingers& _fingers;
    std::function<bool()> _isCovered;
    std::function<void(const std::string&)> _tell;
    Scope _life;
};
