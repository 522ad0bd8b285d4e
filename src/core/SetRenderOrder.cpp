#include "core/SetRenderOrder.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

COMPONENT(SetRenderOrder)

void SetRenderOrder::started() { UNBUILT(); }
