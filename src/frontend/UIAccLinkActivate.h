#pragma once

#include "engine/ui/Table.h"

/// The button to link the account with a name. It is hidden where it does not fit the store of the build.
class UIAccLinkActivate : public Component
{
public:
    std::array<Ref<GameObject>, 3> activeObjects;
    Opt<Table> uiTable; // in which they are

    LAYOUT_FIELDS(uiTable, activeObjects)

protected:
    void started() override;
};
