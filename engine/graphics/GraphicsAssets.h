#pragma once

class Assets;

// Teaches the kinds of assets that are drawn:
//   texture   a picture file
//   atlas     AtlasData as JSON; its sheet is a texture
//   fontfile  the bytes of a font or a collection of them
//   font      FontData as JSON
//   material  Material as JSON
//   particles ParticleData as JSON
void TeachGraphics(Assets& assets);
