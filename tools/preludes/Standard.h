// Read once for all sources. A source still includes what it uses: the release build has no preludes.
#include <algorithm>
#include <array>
#include <cassert>
#include <charconv>
#include <chrono>
#include <cmath>
#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <numeric>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <string>
#include <thread>
#include <unordered_map>
#include <variant>
#include <vector>

#ifdef WITH_TESTS
#define GTEST_HAS_PTHREAD 1  // as its package says for every test
#include <gtest/gtest.h>
#endif

#include "engine/base/Reactive.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
