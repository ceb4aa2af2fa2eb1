#pragma once

// Lets templates name the missiles and their steps.
void AddMissileKinds();
