#pragma once

#include "tools/content/Source.h"

// Builds everything below the content's folder into packages and bundles; what has not changed is taken from the
// last time. With faults the last good output stays as it was.
Faults BuildContent(const std::filesystem::path& content, const std::filesystem::path& output);
