#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// Pictures need memory on their way to the driver, and the system takes longer to give it than a worker to unpack
// them. So some of it stays for the next ones. Fit for workers.
std::vector<uint8_t> TakePixels(size_t bytes);  // with whatever is in them
void KeepPixels(std::vector<uint8_t> pixels);
