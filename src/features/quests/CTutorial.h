#pragma once

#include "engine/Layout.h"

/// Marks a control that the tutorial can point to, by the key `keyValue`. In a layout:
///
///     "btnStart": {"components": {"CTutorial": {"keyValue": 300102}}}
class CTutorial : public Component
{
public:
    int32_t keyValue = 0;   // key of the control in the tutorial table
    std::string parentName; // registers only below a parent or grandparent of this name; empty: always
    float waitTime = 0;     // seconds before the tutorial points to the control
    bool isPushed = false;  // the control is held down, not tapped: the player has to read the hint first

    /// Registers the control in TutorialManager::pickObject under `keyValue`. If `parentName` is set, does so only if the
    /// parent or grandparent has this name.
    void Register();

    LAYOUT_FIELDS(keyValue, parentName, waitTime, isPushed)

private:
    void Clicked();
};
