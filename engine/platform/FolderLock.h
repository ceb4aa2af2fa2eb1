#pragma once

#include <filesystem>

// Keeps other copies of the program out of a folder, until this one ends in whatever way. Throws
// std::runtime_error when another one is in it.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    int _file;
};
