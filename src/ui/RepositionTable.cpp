/*
 * Both visibility changes go through one helper, which skips a missing table and lets
 * CoroutineAgent call repositionLater() in the next frame.
 */
#include "ui/RepositionTable.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(RepositionTable)

void repositionSoon(const Ref<Table>& table)
{
    if (table) CoroutineAgent::OnNextFrameRoutine({table.get(), &Table::repositionLater});
}
} // namespace

void RepositionTable::enabled() { repositionSoon(table); }
void RepositionTable::disabled() { repositionSoon(table); }
