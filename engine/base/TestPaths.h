#pragma once

#include <filesystem>

// Where tests and benchmarks find the checkout and its build. The build writes both into one small source, so that
// all others compile alike in every checkout and share the compiler's cache.
std::filesystem::path SourceDir();
std::filesystem::path BuildDir();
