#pragma once

#include "engine/Component.h"

/// Ring below an arena fighter, in the team colour.
class ArenaIdentifyFX : public Component
{
public:
    void SetFX(uint32_t playerid);

protected:
    void disabled() override;

private:
    Ref<GameObject> fx;
};
