#pragma once

#include "engine/Component.h"

/// Bell on a floor of the tower. The object is its suspension point, with the children "Body", and "Striker", the log that hits
/// it.
class TowerBell : public Component
{
public:
    /// Rings the bell for a dead keeper, and shows it with the field camera. Returns the seconds until the camera is free; the
    /// sound continues.
    float RingForKeeper();

protected:
    void updated() override;

private:
    Task Toll();

    double lastStroke_ = -1000, nextStroke_ = -1000;
    float angle_ = 0, perSecond_ = 0; // degrees, away from the log
};
