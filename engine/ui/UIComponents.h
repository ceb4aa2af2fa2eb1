#pragma once

// Makes the components of this folder known to templates.
void AddUIComponents();
