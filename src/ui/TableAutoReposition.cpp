/*
 * Asks the table for a later layout on either visibility change.
 */
#include "ui/TableAutoReposition.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(TableAutoReposition)
}

void TableAutoReposition::enabled()
{
    if (uiTable) uiTable->repositionLater();
}
void TableAutoReposition::disabled() { enabled(); }
