#pragma once

#include "ui/NGUIBehaviour.h"

/// The dungeons.
class InterDungeonList : public NGUIBehaviour
{
public:
};
