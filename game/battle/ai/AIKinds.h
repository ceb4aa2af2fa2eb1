#pragma once

// Lets rows and templates name the launchers that steer a unit, and their states.
void AddAIKinds();
