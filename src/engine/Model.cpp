#include "engine/Model.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(Model)
COMPONENT(BoxCollider)
} // namespace
