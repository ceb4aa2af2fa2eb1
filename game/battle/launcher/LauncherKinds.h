#pragma once

// Lets rows and templates name the shared launchers and their nodes.
void AddLauncherKinds();
