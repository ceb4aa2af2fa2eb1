#pragma once

// Lets rows and templates name the missiles, their steps and nodes.
void AddMissileKinds();
