#pragma once

#include "engine/ui/Table.h"

/// Button that links the account to a name. Hidden in builds for stores that do not support it.
class UIAccLinkActivate : public Component
{
public:
    std::array<Ref<GameObject>, 3> activeObjects;
    Opt<Table> uiTable; // contains the buttons

    LAYOUT_FIELDS(uiTable, activeObjects)

protected:
    void started() override;
};
