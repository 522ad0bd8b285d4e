#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The storage beside the bag.
class InterStorage : public NGUIBehaviour
{
public:
    /// At once, or soon.
    void UpdateInvenData(bool immediate) { UNBUILT(); }
};
