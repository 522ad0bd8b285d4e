#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The titles.
class InterTitle : public NGUIBehaviour
{
public:
    void UpdateData(bool updateInfo) { UNBUILT(); }
};
