/*
 * Reads files, whole or in part, and replaces them by way of a second file and a rename.
 * ReadOwnFile records in a set those it could not make sense of, and ReplaceFile looks there
 * through KeepUnread just before its swap, to move such a file aside instead of writing over it.
 * The set lives in memory, so this holds only for files that went through ReadOwnFile in the same
 * run.
 */
#include "engine/platform/Files.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <mutex>
#include <set>
#include <stdexcept>

#include <unistd.h>

#include "engine/base/Log.h"

namespace {

// Guards the set below. Paths are compared as they are spelled, so reading and replacing must name
// a file in the same way.
std::mutex unreadLock;
std::set<std::filesystem::path> unread;  // own files that may be worth something yet

// A free name: what was kept earlier may be worth as much.
std::filesystem::path KeptName(const std::filesystem::path& file) {
    std::error_code ignored;
    std::filesystem::path kept = file.string() + ".damaged";
    // With "device.damaged" taken it tries "device.damaged2", then "device.damaged3".
    for (int number = 2; std::filesystem::exists(kept, ignored); number++)
        kept = file.string() + ".damaged" + std::to_string(number);
    return kept;
}

// False, with the reason in errno, when it can't be moved out of the way.
bool KeepUnread(const std::filesystem::path& file) {
    std::lock_guard lock(unreadLock);
    if (!unread.contains(file)) return true;
    const std::filesystem::path kept = KeptName(file);
    if (std::rename(file.c_str(), kept.c_str()) == 0)
        LogError(file.string() + " is kept as " + kept.string());
    else if (errno != ENOENT)
        return false;
    // Also when the file has gone meanwhile (ENOENT). After any other failure the mark stays, and
    // the next attempt to replace the file tries to keep it again.
    unread.erase(file);
    return true;
}

}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& file) {
    std::FILE* from = std::fopen(file.c_str(), "rb");
    if (!from && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
    std::string bytes;
    char part[65536];
    size_t count;
    while (from && (count = std::fread(part, 1, sizeof part, from)) > 0) bytes.append(part, count);
    // Taken before fclose, which may change errno.
    const std::string fault = from && !std::ferror(from) ? "" : std::strerror(errno);
    if (from) std::fclose(from);
    if (!fault.empty()) throw std::runtime_error("cannot read " + file.string() + ": " + fault);
    return bytes;
}

bool ReadOwnFile(const std::filesystem::path& file, const std::function<void(const std::string& text)>& take) {
    std::string fault;
    try {
        // A missing file is no fault: `take` isn't called and the result is true.
        if (const auto text = ReadFile(file)) take(*text);
    } catch (const std::exception& error) {
        fault = error.what();
        LogError(fault);
    }
    // Locked only now, so that `take` may itself read or replace own files without a deadlock.
    std::lock_guard lock(unreadLock);
    if (fault.empty())
        unread.erase(file);
    else
        unread.insert(file);
    return fault.empty();
}

std::vector<uint8_t> ReadPart(const std::filesystem::path& file, int64_t offset, int64_t size) {
    std::vector<uint8_t> bytes(static_cast<size_t>(size));
    std::FILE* from = std::fopen(file.c_str(), "rb");
    // Seeking past the end succeeds, so the count tells: 20 bytes from offset 90 of a 100-byte
    // file give 10, and that throws.
    const bool whole = from && std::fseek(from, long(offset), SEEK_SET) == 0 &&
                       std::fread(bytes.data(), 1, bytes.size(), from) == bytes.size();
    if (from) std::fclose(from);
    if (!whole) throw std::runtime_error("cannot read " + file.string());
    return bytes;
}

void ReplaceFile(const std::filesystem::path& file, std::string_view bytes) {
    std::error_code ignored;  // a folder that can't be made shows when the file is opened
    std::filesystem::create_directories(file.parent_path(), ignored);
    // In the same folder, as a rename can't cross file systems.
    const std::filesystem::path fresh = file.string() + ".new";
    std::FILE* to = std::fopen(fresh.c_str(), "wb");
    bool written = to && std::fwrite(bytes.data(), 1, bytes.size(), to) == bytes.size() && std::fflush(to) == 0 &&
                   fsync(fileno(to)) == 0;  // or a power cut could leave the new name on an empty file
    if (to) written = std::fclose(to) == 0 && written;
    // The old file is moved only once the new one is complete, so a failed write leaves it in
    // place.
    if (written && KeepUnread(file) && std::rename(fresh.c_str(), file.c_str()) == 0) return;
    const std::string reason = std::strerror(errno);
    std::remove(fresh.c_str());
    throw WriteError("cannot write " + file.string() + ": " + reason);
}
