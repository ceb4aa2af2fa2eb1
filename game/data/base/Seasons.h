#pragma once

#include <string>
#include <string_view>
#include <vector>

// The source of a table with the seasons that follow its rows by the column EveryMonths: each begins where the one
// before it ends, lasts so many months and has the next number. They are rows like any other and stand at the end.
std::string WithNextSeasons(std::string_view source, std::vector<std::string>& faults);
