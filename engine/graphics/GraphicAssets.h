#pragma once

class Assets;

// When the pictures of atlases are decoded. Late ones hold up the frame that first draws them, and cost nothing
// when none does.
enum class eDecode { WhenLoaded, WhenDrawn };

// Lets the asset system load atlases (const Atlas), fonts (Font) and materials (Material) by address.
void TeachGraphicAssets(Assets& assets, eDecode pictures = eDecode::WhenLoaded);
