#pragma once

#include "engine/Component.h"

/// Stands in the way of the other factions.
class TriggerObstacle : public Component
{
};
