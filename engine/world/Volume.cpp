/*
 * Keeps the list of enabled volumes, in the order of their enabling.
 */
#include "engine/world/Volume.h"

namespace {
std::vector<Volume*> volumes;
}

const std::vector<Volume*>& Volume::All() { return volumes; }
void Volume::WhenEnabled() { volumes.push_back(this); }
void Volume::WhenDisabled() { std::erase(volumes, this); }
