#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The pets.
class InterPetBook : public NGUIBehaviour
{
public:
    void UpdateData() { UNBUILT(); }
};
