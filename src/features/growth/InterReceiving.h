#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Where the character reaches the next grade.
class InterReceiving : public NGUIBehaviour
{
public:
    void UpdateReceiving() { UNBUILT(); }
};
