#pragma once

class Assets;

// Lets the asset system load atlases (const Atlas), fonts (Font), materials (Material) and particles (const
// ParticleData) by address.
void TeachGraphicAssets(Assets& assets);
