#include "game/battle/heroes/HeroKinds.h"

#include "game/battle/heroes/teachers/TeacherLaunchers.h"
#include "game/battle/heroes/teachers/TurretLaunchers.h"
#include "game/battle/heroes/zozovu/FrostLaunchers.h"

void AddHeroKinds() {
    AddTeacherLauncherKinds();
    AddTurretLauncherKinds();
    AddFrostLauncherKinds();
}
