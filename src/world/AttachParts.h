#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Binds the parts of a figure to its bones, and adds the weapon, if any.
class AttachParts : public Component
{
public:
    std::string weapon;  // path of its template; empty: no weapon
    bool attach = false; // requests Attach() in the next frame
    Ref<GameObject> equipWeapon;

    void Attach();

    LAYOUT_FIELDS(weapon, attach)

protected:
    void updated() override;
};
