#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Nothing when it isn't there or can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Writes beside the old one, then swaps: whatever happens, one of the two is there whole. Makes missing folders.
// Throws std::runtime_error with the file's name.
void ReplaceFile(const std::filesystem::path& file, std::string_view bytes);
