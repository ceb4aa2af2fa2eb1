#pragma once

#include "game/ui/framework/stack/ScreenId.h"

// What a screen's place counts from.
enum class eOrderFrom {
    Top,      // 50 above everything that is open
    Fixed,    // the given number
    Host,     // 10 above the screen that opens it as its child
    Lobby,    // where the lobby stands
    Guide,    // above all screens
    Boxes,    // above the guide
    Overlay,  // above everything, the cover and the busy indicator too
};

enum class eBackKey {
    Close,     // as the close button does
    Pass,      // on to the next screen
    PassIdle,  // passes while idle, is swallowed while busy
    Ignore,    // swallowed
    Answer,    // presses the second button, else the first, else closes
};

// What happens when a screen is opened that is open already.
enum class eRepeat {
    Many,     // another one
    Single,   // nothing; the caller hears that it was not opened
    Forward,  // the open one gets the new arguments, even before its view has come
};

// What is always true for a screen, written beside its model.
struct ScreenInfo {
    ScreenId Id;
    eOrderFrom From = eOrderFrom::Top;
    int Order = 0;  // added to it
    // A dark layer behind it. A page that fills the screen wants none: the player would see it go.
    bool Dim = false;
    bool PassesBy = false;  // the player goes on below it: a notice in a battle
    eBackKey Back = eBackKey::Close;
    eRepeat Repeat = eRepeat::Many;
    double DeafSeconds = 0;  // after opening, to the back key
};
