#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Hits in a row.
class InterCombo : public NGUIBehaviour
{
public:
    inline static int32_t nCount = 0;
    /// One more.
    static void AddCombo() { UNBUILT(); }
};
