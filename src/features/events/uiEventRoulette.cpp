#include "features/events/uiEventRoulette.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(uiEventRoulette)
}
