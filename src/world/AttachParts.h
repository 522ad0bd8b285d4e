#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// On a figure whose parts are there already, somewhere below it: binds them to its bones, and gives it a weapon.
class AttachParts : public Component
{
public:
    std::string weapon;  // the path of its template; none: it has no weapon
    bool attach = false; // do it in the next frame
    Ref<GameObject> equipWeapon;

    void Attach();

    LAYOUT_FIELDS(weapon, attach)

protected:
    void updated() override;
};
