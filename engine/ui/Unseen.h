#pragma once

// Something has happened that the player can't have seen yet, as no picture has been shown since.
class Unseen {
public:
    void Happens() { _behind = Pictures; }
    explicit operator bool() const { return _behind == Pictures; }

private:
    friend class Canvases;
    static inline int Pictures = 0;  // that were shown
    int _behind = -1;
};
