#pragma once

#include "engine/Component.h"

/// The ring below a fighter, in the colour of his team.
class ArenaIdentifyFX : public Component
{
public:
    void SetFX(uint32_t playerid);

protected:
    void disabled() override;

private:
    Ref<GameObject> fx;
};
