#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>

struct _TABLE_ADVENT_MONSTER;

/// Description of a field boss or world boss.
struct FieldBossData
{
    int32_t id = 0;   // row id in the table of advent monsters
    int32_t type = 0; // 1: field boss, 2: world boss; 0: none
    int32_t monsterID = 0;
    int32_t zone = 0; // zone where the boss spawns
    Vec3 pos, face;   // position and direction of a character in front of the boss
    int32_t icon = 0;
    std::string name, area;
    int32_t allowPow = 0;                // recommended battle power
    std::vector<int32_t> AppearTimeList; // hours at which the boss spawns
    struct DropItem
    {
        int32_t id = 0, count = 0;
    };
    std::vector<DropItem> dropItemLIst;
};

class FieldBossItem : public UIInternalBase
{
public:
    FieldBossData fieldBossData;
    std::array<int32_t, 7> bMatchDay{}; // 1 if the boss spawns on this day; from Monday to Sunday
    Ref<Toggle> toggle;
    Ref<Sprite> spriteIcon;

    void SetData(const _TABLE_ADVENT_MONSTER& row);

    LAYOUT_FIELDS(toggle, spriteIcon)
};
