#pragma once

#include <map>
#include <optional>
#include <string>

// Names that JSON may write in place of a float: "Edge", or "-Edge" for the other direction.
void NameLengths(std::map<std::string, float, std::less<>> names);
std::optional<float> FindLength(std::string_view name);
