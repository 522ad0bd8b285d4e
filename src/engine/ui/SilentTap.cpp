/*
 * Defines the one listener list that the whole program shares.
 */
#include "engine/ui/SilentTap.h"

#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(SilentTap)
}

Listeners<> SilentTap::onOtherTap;
