#pragma once

#include "models/ModelWriter.h"

// Objects in the zones, which face ahead. "House.solid" is the collision mesh of "House", without parts that characters can
// walk under. "Bamboo.hides" is the mesh that hides a character, for objects with gaps; by default, it is the object itself.

namespace colors
{
constexpr Color timber = hex(0x6B3328), darkTimber = hex(0x44241F), plank = hex(0x9C6A48), stone = hex(0x8D8792),
                red = hex(0xC03A2B), plaster = hex(0xEBDDC6), tiles = hex(0x55698C), ridge = hex(0x39415A),
                gold = hex(0xE2B04A), light = hex(0xFFDF87), rope = hex(0xCBB083), iron = hex(0x4C4C58);
}

// ---- Shared parts

/// Creates a flat rectangle that faces ahead.
Shape panel(float x0, float y0, float x1, float y1, float z, Color color);
/// Creates a square post.
Shape post(float x, float z, float low, float high, float half, Color color);
/// Creates a hanging, glowing lantern.
Shape lantern(Vec3 top, float size, Color color);
Shape bell(float top, float size, Color metal, Color band);

void addPlants(ModelData& model);
void addBuildings(ModelData& model);
void addMine(ModelData& model);
void addInteriors(ModelData& model);
