#pragma once

// His ultimate, his entrances and the skills of his grades.
void AddRezuzedorLauncherKinds();
