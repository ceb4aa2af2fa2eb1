#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// The device has no room left, or can't be written to.
struct WriteError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Nothing when it isn't there. Throws std::runtime_error with the file's name when it is, but can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// For a file that nobody else has: `take` gets the text, if there is any. When it can't be read or `take` throws,
// the log says so. The next start may be luckier, so the file stays where it is until another is written there,
// and is then kept beside it. False then: something is there, and nobody knows what.
bool ReadOwnFile(const std::filesystem::path& file, const std::function<void(const std::string& text)>& take);

// A part of a file. Throws std::runtime_error with the file's name when it is not all there.
std::vector<uint8_t> ReadPart(const std::filesystem::path& file, int64_t offset, int64_t size);

// Writes beside the old one, then swaps: whatever happens, one of the two is there whole. Makes missing folders.
// Throws a WriteError with the file's name.
void ReplaceFile(const std::filesystem::path& file, std::string_view bytes);
