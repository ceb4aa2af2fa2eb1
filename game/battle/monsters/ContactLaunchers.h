#pragma once

// The launchers with which a body hurts what it touches.
void AddContactLauncherKinds();
