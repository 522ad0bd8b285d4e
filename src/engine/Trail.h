#pragma once

#include "engine/Billboard.h"
#include "engine/Layout.h"

#include <deque>

/// A band of light that its object leaves behind while it moves through the world.
class Trail : public Component, public Billboard
{
public:
    float life = 0.4f;                     // seconds, of each piece
    float startWidth = 0.2f, endWidth = 0; // in metres, where the object is now and at the other end
    std::vector<Color> colors;             // from there to there, at equal distances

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
    std::deque<Point> points_; // the newest first
};
