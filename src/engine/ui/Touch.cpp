#include "engine/ui/Touch.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(TouchArea)

constinit std::vector<TouchArea*> areas; // the active ones
} // namespace

void TouchArea::enabled() { areas.push_back(this); }
void TouchArea::disabled() { std::erase(areas, this); }

bool TouchArea::containsWorld(Vec2 point) const { return rect_.contains(Vec2(object()->fromWorld(Vec3(point)))); }
