#pragma once

#include "engine/Component.h"

/// Bell on a floor of the tower. Its object is the point from which it hangs, with two children: "Body", the bell itself, and
/// "Striker", the log that hits it.
class TowerBell : public Component
{
public:
    /// Rings the bell for the defeat of the floor's boss, and points the main camera at the bell. Returns the seconds until the
    /// camera is free; the bell rings longer.
    float RingForKeeper();

protected:
    void updated() override;

private:
    Task Toll();

    double lastStroke_ = -1000, nextStroke_ = -1000;
    float angle_ = 0, perSecond_ = 0; // degrees, away from the log
};
