#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Camera flight around a zone, to view it without playing: `./play --open WillowFord`. The scene of each zone contains an
/// inactive ZoneFlight.
class ZoneFlight : public Component
{
public:
    /// Position and target of the camera. In `views`, heights are relative to the surface below.
    struct View
    {
        Vec3 from, to;
        FIELDS(from, to)
    };
    std::vector<View> views;
    float secondsBetween = 7;

    LAYOUT_FIELDS(views, secondsBetween)

    /// Starts the flight at the view with this index.
    void start(size_t view);

protected:
    void updated() override;

private:
    void look();

    std::vector<View> inWorld_;
    double place_ = 0; // progress, in views
};
