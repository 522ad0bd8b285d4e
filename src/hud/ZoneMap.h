#pragma once

#include "engine/Math.h"
#include "engine/ui/Widget.h"
#include "tables/rows/ZoneRows.h"

/// The picture of a zone from straight above: x to the right, z up, and the zone's corner at the bottom left. What lies on
/// it is placed in its own plane, in map units.
namespace ZoneMap
{
/// Where it lies in the content.
std::string pictureOf(const _TABLE_ZONE& zone);

/// Map units for each metre of the zone, on the widget that shows it.
Vec2 ratio(const _TABLE_ZONE& zone, const Widget& picture);

/// How high something stands does not count.
inline Vec3 fromWorld(Vec3 place, Vec2 ratio) { return {place.x * ratio.x, place.z * ratio.y, 0}; }
inline Vec3 toWorld(Vec2 place, Vec2 ratio, float height) { return {place.x / ratio.x, height, place.y / ratio.y}; }

/// Turns an arrow that points up to where somebody looks who has these angles in the world.
inline Quat heading(Vec3 angles) { return Quat::euler({angles.x, angles.z, -angles.y}); }

/// Takes the pictures of all zones anew, into the content folder. False when one did not succeed.
bool takePictures();
} // namespace ZoneMap
