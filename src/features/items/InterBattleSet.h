#pragma once

#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"

/// The three presets of equipment.
class InterBattleSet : public NGUIBehaviour
{
public:
    Ref<UIEquip> uiEquip;
};
