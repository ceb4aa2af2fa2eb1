#pragma once

// How Vavi looks after the party: taunt, shield and statue, and the skills of her grades.
void AddGuardLauncherKinds();
