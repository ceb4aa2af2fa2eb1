#pragma once

// Lets templates name the components of this folder.
void AddLoginComponents();
