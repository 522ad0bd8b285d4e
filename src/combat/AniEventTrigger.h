#pragma once

#include "engine/Component.h"

/// Hears of the events in a model's animations.
class AniEventTrigger : public Component
{
};
