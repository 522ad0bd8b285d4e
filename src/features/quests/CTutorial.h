#pragma once

#include "engine/Layout.h"

/// A control that the tutorial can point to. A layout says so:
///
///     "btnStart": {"components": {"CTutorial": {"keyValue": 300102}}}
class CTutorial : public Component
{
public:
    int32_t keyValue = 0;   // by which the steps of the tutorial name it
    std::string parentName; // counts only below an object of this name, or one deeper: for parts of several windows
    float waitTime = 0;     // seconds until it is pointed to
    bool isPushed = false;  // not tapped: it is about what a hand does later, so the hint has to be read first

    /// From now on its key leads here.
    void Register();

    LAYOUT_FIELDS(keyValue, parentName, waitTime, isPushed)

private:
    void Clicked();
};
