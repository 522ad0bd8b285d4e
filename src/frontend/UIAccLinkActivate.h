#pragma once

#include "engine/ui/Table.h"

/// The buttons to link the account with: Google, Facebook, Apple. Those that do not fit the store of the build are
/// hidden.
class UIAccLinkActivate : public Component
{
public:
    std::array<Ref<GameObject>, 3> activeObjects;
    Opt<Table> uiTable; // in which they are

    LAYOUT_FIELDS(uiTable, activeObjects)

protected:
    void started() override;
};
