#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/base/Scope.h"
#include "engine/graphics/Image.h"

// Writes what a player sees while one screen gives way to another: each picture that shows other screens than the
// one before, with that one. Numbers in their names count the pictures, so neighbours belong together.
class Film {
public:
    explicit Film(std::filesystem::path folder);

private:
    void Look();
    void Write(int number, const Image& picture) const;

    const std::filesystem::path _folder;
    std::string _screens;
    std::optional<Image> _last;  // not written yet
    int _number = 0;
    Scope _life;
};
