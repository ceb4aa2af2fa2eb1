#pragma once

// Lets templates name the views of units, weapons and stages, effects and labels.
void AddViewKinds();
