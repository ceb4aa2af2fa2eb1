#pragma once

// The second bow that floats beside Davudu: as a launcher of its own, and as a part of a tree.
void AddPhantomBowKinds();
