#pragma once

// Lets rows and templates name the heroes' and teachers' own launchers and missiles.
void AddHeroKinds();
