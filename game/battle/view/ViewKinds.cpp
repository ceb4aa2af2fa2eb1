#include "game/battle/view/ViewKinds.h"

void AddViewKinds() {}
