#pragma once

#include "engine/Billboard.h"
#include "engine/Layout.h"

#include <deque>

/// Ribbon of light behind a moving object.
class Trail : public Component, public Billboard
{
public:
    float life = 0.4f;                     // seconds until a point of the ribbon disappears
    float startWidth = 0.2f, endWidth = 0; // metres, at the object and at the other end
    std::vector<Color> colors;             // from the object to the other end, at equal distances

    LAYOUT_FIELDS(life, startWidth, endWidth, colors, look)

protected:
    void enabled() override;
    void disabled() override;
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }
    void face(Mesh& mesh, const Eye& eye) override;
    int layer() const override;

private:
    struct Point
    {
        Vec3 place;
        double born;
    };
    std::deque<Point> points_; // newest first
};
