#pragma once

// Lets rows and templates name the launchers of monsters, bosses and gimmicks.
void AddMonsterKinds();
