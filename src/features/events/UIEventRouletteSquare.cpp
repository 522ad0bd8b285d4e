#include "features/events/UIEventRouletteSquare.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIEventRouletteSquare)
}
