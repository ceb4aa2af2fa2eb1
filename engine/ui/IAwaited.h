#pragma once

// What a canvas shows and may have to be loaded first.
class IAwaited {
public:
    virtual ~IAwaited() = default;
    virtual bool Waits() const = 0;
};
