#pragma once

#include "engine/Component.h"

/// The bell on a floor of the tower. It is where it hangs from; below it are "Body", and the log that strikes it,
/// "Striker".
class TowerBell : public Component
{
public:
    /// Its keeper has fallen: it rings, and the field's camera, which nobody else moves now, looks at it. Gives the seconds
    /// until one has seen enough; it sounds on after them.
    float RingForKeeper();

protected:
    void updated() override;

private:
    Task Toll();

    double lastStroke_ = -1000, nextStroke_ = -1000;
    float angle_ = 0, perSecond_ = 0; // degrees, away from the log
};
