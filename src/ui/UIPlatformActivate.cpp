/*
 * Applies the platform entries once, in list order, when the component starts.
 */
#include "ui/UIPlatformActivate.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIPlatformActivate)
}

void UIPlatformActivate::started()
{
    for (Platform& entry : m_Platforms) entry.activaObjects.setActive(*this, entry.platform == aPlatform::Standalone);
}
