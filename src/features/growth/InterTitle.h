#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The titles.
class InterTitle : public NGUIBehaviour
{
public:
    void UpdatePower() { UNBUILT(); }
    void UpdateData(bool updateInfo) { UNBUILT(); }
};
