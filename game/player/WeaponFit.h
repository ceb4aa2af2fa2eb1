#pragma once

struct ActorData;
struct EquipData;

// It is of the hero's kind, and not another hero's own.
bool Fits(const EquipData& weapon, const ActorData& hero);
