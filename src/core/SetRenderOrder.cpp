/*
 * Sets the depth once, on start; an object without a Widget gets no Panel.
 */
#include "core/SetRenderOrder.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Panel.h"

COMPONENT(SetRenderOrder)

void SetRenderOrder::started()
{
    if (object()->get<Widget>()) object()->getOrAdd<Panel>()->setDepth(renderQueueIndex);
}
