#pragma once

#include "core/MonoSingleton.h"

/// The texts over the heads of all that stands in the zone.
class UICanvas : public MonoSingleton<UICanvas>
{
};
