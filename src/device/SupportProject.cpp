#include "device/SupportProject.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(SupportProject)
}

void SupportProject::created() { object()->setActive(std::ranges::find(supports, edition) != supports.end()); }
