#pragma once

#include "engine/Math.h"

#include <vector>

/// Free area of the screen, which the interface does not cover. In units of the interface.
class FreeScreen
{
public:
    /// Returns the shortest move that makes a rectangle visible, and reserves its place. 0 if it is visible already, or there
    /// is no room.
    Vec2 makeRoom(const Rect& wanted);
    /// Reserves a rectangle.
    void take(const Rect& rect);
    /// Returns how far a rectangle must move down to be visible. 0 if it is visible already, or if it would have to move too
    /// far.
    float below(const Rect& wanted);

private:
    void look();
    bool isFree(const Rect& rect) const;

    Rect screen_;
    std::vector<Rect> taken_;
};
