#pragma once

#include "ui/ObjectList.h"

/// Shows some objects while its own object is visible, and others while it is hidden.
class SwitchActive : public Component
{
public:
    ObjectList listActivate, listDeactivate;
    void UpdateActive(bool bActive);

    LAYOUT_FIELDS(listActivate, listDeactivate)

protected:
    void enabled() override { UpdateActive(true); }
    void disabled() override { UpdateActive(false); }
};
