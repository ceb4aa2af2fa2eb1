#include "game/battle/ai/AIKinds.h"

void AddAIKinds() {}
