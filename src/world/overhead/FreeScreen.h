#pragma once

#include "engine/Math.h"

#include <vector>

/// What of the screen the interface leaves free, in its units, as it is now.
class FreeScreen
{
public:
    /// By how much this rectangle has to move at least to be read: not at all where it lies free, or where there is no room
    /// for it. Nothing else gets its place then.
    Vec2 makeRoom(const Rect& wanted);
    /// Keeps this rectangle free of what makeRoom places.
    void take(const Rect& rect);
    /// How far down it has to move to lie below what covers it; 0 where it is free, or where that is too far.
    float below(const Rect& wanted);

private:
    void look();
    bool isFree(const Rect& rect) const;

    Rect screen_;
    std::vector<Rect> taken_;
};
