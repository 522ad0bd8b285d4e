#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Flies round a zone, to look at it without playing: `./play --open WillowFord`. The scene of each zone has one, which is
/// switched off.
class ZoneFlight : public Component
{
public:
    /// Where it comes by, and what it looks at there: their heights are above the ground.
    struct View
    {
        Vec3 from, to;
        FIELDS(from, to)
    };
    std::vector<View> views;
    float secondsBetween = 7;

    LAYOUT_FIELDS(views, secondsBetween)

    /// Begins at one of the views, counted from 0.
    void start(size_t view);

protected:
    void updated() override;

private:
    void look();

    std::vector<View> inWorld_;
    double place_ = 0; // in views
};
