#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether a costume shall go into the costume book.
class InterRegistClothBook : public NGUIBehaviour
{
public:
    /// Hears the costume's item id when the player agrees.
    static void Set(int32_t id, Callback<void(int32_t)> ret) { UNBUILT(); }
};
