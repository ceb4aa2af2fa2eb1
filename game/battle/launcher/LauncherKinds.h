#pragma once

// Lets rows and templates name the trees and the shared launchers.
void AddLauncherKinds();
