#pragma once

#include "engine/Math.h"

#include <vector>

/// Finder of free places on the screen for names and speech bubbles. Coordinates are in units of the interface.
class FreeScreen
{
public:
    /// Finds a free place on the screen for the rectangle `wanted`, and reserves that place. Returns the offset from `wanted`
    /// to it; 0 if `wanted` is free already, or if no free place is found.
    Vec2 makeRoom(const Rect& wanted);
    /// Reserves a rectangle.
    void take(const Rect& rect);
    /// Returns how far the rectangle `wanted` must move down to avoid all occupied places on the screen. 0 if it overlaps none,
    /// or if it would have to move too far.
    float below(const Rect& wanted);

private:
    void look();
    bool isFree(const Rect& rect) const;

    Rect screen_;
    std::vector<Rect> taken_;
};
