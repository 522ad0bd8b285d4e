#pragma once

#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// The adventures of the pets.
class InterPetExplore : public NGUIBehaviour
{
public:
    void UpdatePetExplore() { UNBUILT(); }
};
