#pragma once

class Assets;

// Lets the asset system load atlases (const Atlas), fonts (Font) and materials (Material) by address.
void TeachGraphicAssets(Assets& assets);
