#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// A player's title, above the name.
class UIEntityTitle : public Component
{
public:
    void SetData(int32_t nTitleID) { UNBUILT(); }
};

/// The name over somebody's head, and all that is beside it.
class UIEntityInfo : public Component
{
public:
    Ref<UIEntityTitle> entityTitle; // of a player

    void UpdateHP(int32_t hp) { UNBUILT(); }
    void UpdateNameColor() { UNBUILT(); }
    /// He has attacked players.
    void UpdatePvp(bool show) { UNBUILT(); }
};
