#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Nothing when it isn't there or can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// A part of a file. Throws std::runtime_error with the file's name when it is not all there.
std::vector<uint8_t> ReadPart(const std::filesystem::path& file, int64_t offset, int64_t size);

// Writes beside the old one, then swaps: whatever happens, one of the two is there whole. Makes missing folders.
// Throws std::runtime_error with the file's name.
void ReplaceFile(const std::filesystem::path& file, std::string_view bytes);
