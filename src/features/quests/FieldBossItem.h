#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _TABLE_ADVENT_MONSTER;

/// What there is to know of a boss of the open field.
struct FieldBossData
{
    int32_t id = 0;   // of the table of such bosses
    int32_t type = 0; // 1: field boss, 2: world boss; 0: nobody
    int32_t monsterID = 0;
    int32_t zone = 0; // where he comes
    Vec3 pos, face;   // before him
    int32_t icon = 0;
    std::string name, area;
    int32_t allowPow = 0;                // who wants to beat him should have so much power
    std::vector<int32_t> AppearTimeList; // hours
    struct DropItem
    {
        int32_t id = 0, count = 0;
    };
    std::vector<DropItem> dropItemLIst;
};

/// A boss in the list.
class FieldBossItem : public UIInternalBase
{
public:
    FieldBossData fieldBossData;
    std::array<int32_t, 7> bMatchDay{}; // 1: he comes on this day; from Monday on
    Ref<Toggle> toggle;
    Ref<Sprite> spriteIcon;

    void SetData(const _TABLE_ADVENT_MONSTER& row);

    LAYOUT_FIELDS(toggle, spriteIcon)
};
