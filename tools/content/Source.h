#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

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

std::vector<Source> FindAtlases(const std::filesystem::path& content);
std::vector<Source> FindFonts(const std::filesystem::path& content, Faults& faults);
std::vector<Source> FindSounds(const std::filesystem::path& content);

// All files below a folder with this ending, in order of their names.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, const std::string& ending);

// "Vavi" of content/cast/Vavi.figure.json.
std::string FigureName(const std::filesystem::path& file);
