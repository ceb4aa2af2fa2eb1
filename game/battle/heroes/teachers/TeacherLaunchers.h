#pragma once

// What teachers do once they have joined a battle. Each acts on its cooldown alone, from its own unit.
void AddTeacherLauncherKinds();
