#pragma once

#include "engine/ui/Table.h"

/// Panel for changing the account. Hides sign-in buttons that the build's store does not support.
class UIAccLinkActivate : public Component
{
public:
    std::array<Ref<GameObject>, 3> activeObjects;
    Opt<Table> uiTable; // contains the buttons

    LAYOUT_FIELDS(uiTable, activeObjects)

protected:
    void started() override;
};
