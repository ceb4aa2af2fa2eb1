#pragma once

// The teachers whose prop shows what their skill is doing: a metronome, a die and a parasol.
void AddPropLauncherKinds();
