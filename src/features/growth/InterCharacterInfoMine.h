#pragma once

#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"

/// What the own character wears, and how strong it is.
class InterCharacterInfoMine : public NGUIBehaviour
{
public:
    Ref<UIEquip> uiEquip;
};
