#pragma once

#include <string>
#include <vector>

// A component whose fields can be wrong together. The content builder asks it in every template.
class IChecked {
public:
    virtual ~IChecked() = default;
    virtual std::vector<std::string> Faults() const = 0;  // a line each
};
