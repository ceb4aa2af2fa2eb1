#pragma once

// The second bow that floats beside Davudu, for his trees.
void AddPhantomBowKinds();
