#pragma once

#include "engine/Math.h"
#include "engine/ui/Widget.h"
#include "tables/rows/ZoneRows.h"

/// Map pictures of the zones, seen from above. The world's x axis points to the right, its z axis up, and its origin is at the
/// bottom left. Positions on a map are in map units: layout units of the widget that shows the picture.
namespace ZoneMap
{
/// Returns the content path of a zone's picture.
std::string pictureOf(const _TABLE_ZONE& zone);

/// Returns the scale of a zone's map in the widget `picture`: layout units per metre, horizontally and vertically.
Vec2 ratio(const _TABLE_ZONE& zone, const Widget& picture);

/// Converts a world position to a position on the map. The height is dropped.
inline Vec3 fromWorld(Vec3 place, Vec2 ratio) { return {place.x * ratio.x, place.z * ratio.y, 0}; }
inline Vec3 toWorld(Vec2 place, Vec2 ratio, float height) { return {place.x / ratio.x, height, place.y / ratio.y}; }

/// Returns the rotation of an arrow on the map for a character with these Euler angles in the world.
inline Quat heading(Vec3 angles) { return Quat::euler({angles.x, angles.z, -angles.y}); }

/// Renders the map pictures of all zones into the content folder. False if one has failed.
bool takePictures();
} // namespace ZoneMap
