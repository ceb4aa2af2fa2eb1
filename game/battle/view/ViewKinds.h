#pragma once

// Lets rows and templates name the views of units, weapons and stages, effects and labels.
void AddViewKinds();
