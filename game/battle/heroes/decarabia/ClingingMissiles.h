#pragma once

// Decarabia's creatures, which hold on to an enemy and strike it again and again.
void AddClingingMissileKinds();
