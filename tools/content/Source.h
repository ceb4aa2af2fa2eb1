#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/math/Math.h"

struct AtlasData;
struct Cast;

// What is wrong with the content, each with its place: "content/art/UI/White.svg: this is no SVG".
using Faults = std::vector<std::string>;

// An asset that takes a while to build. Its bytes are kept until one of its files changes.
struct Source {
    std::string Address, Kind;
    std::filesystem::path Path;  // the file or folder that labels and people know it by
    std::vector<std::filesystem::path> Files;
    std::string Settings;  // counts like a file
    std::function<std::string(Faults& faults)> Build;
    std::vector<std::string> Needs = {};  // addresses that are loaded before it
};

// One picture of an atlas.
struct Drawing {
    std::string Name, Svg;
    std::string Place;  // for its faults
    Vec2 Pivot{0.5f, 0.5f};
    float Density = 1;  // below 1: fewer pixels, for what is only shown smaller than it is
};

std::vector<Source> FindAtlases(const std::filesystem::path& content, const Cast& cast);
AtlasData ReadAtlasData(std::string_view built);
std::vector<Source> FindFonts(const std::filesystem::path& content, Faults& faults);
std::vector<Source> FindSounds(const std::filesystem::path& content);

// All files below a folder with this ending, in order of their names.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, const std::string& ending);
