#pragma once

#include <string>

// Where the players meet outside the game. What has no address isn't offered.
struct Community {
    std::string Chat, KoreanLounge;

    // The text table may name a newer one than the program does.
    std::string ChatLink() const;
};
