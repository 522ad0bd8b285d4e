#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The couple.
class InterCouple : public NGUIBehaviour
{
public:
    inline static bool isCouple = false;

    void UpdateData() { UNBUILT(); }
    static void MakeCouple() { UNBUILT(); }
    static void Breakup() { UNBUILT(); }
    static void CheckCouple() { UNBUILT(); }
};
