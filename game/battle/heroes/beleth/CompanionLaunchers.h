#pragma once

// The skill that calls Beleth's companion, and those with which it fights.
void AddCompanionLauncherKinds();
