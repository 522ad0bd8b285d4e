#pragma once

#include "ui/NGUIBehaviour.h"

/// The collection of equipment.
class InterItemBook : public NGUIBehaviour
{
public:
};
