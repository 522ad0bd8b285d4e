/*
 * Derives cooldown keys, level limits and step-based values from item rows; both step lookups rely
 * on ascending order.
 */
#include "tables/rows/ItemRows.h"

const std::string& _TABLE_ITEM::CoolTimeKey() const
{
    // Each branch below adds a prefix, so an empty key means not built yet.
    if (!_CoolTimeKey.empty()) return _CoolTimeKey;
    if (dwitemcooltime)
        _CoolTimeKey = "ItemType_" + enumName(dwItemType); // shared by all items of this type
    else if (dwUseSkillID)
        _CoolTimeKey = "ItemSkill_" + std::to_string(dwUseSkillID);
    else if (dwItemPeriod)
        _CoolTimeKey = "ItemPeriod_" + std::to_string(dwID);
    else
        _CoolTimeKey = "ItemID_" + std::to_string(dwID);
    return _CoolTimeKey;
}

int32_t _TABLE_ITEM::MaxLevel() const { return dwItemType == eITEMTYPE::ITEMTYPE_ATTRIBUTE_STONE ? 10 : 30; }

int32_t _TABLE_ITEM_PACK_LEVEL::GetLinkGroup(uint32_t level) const
{
    // With steps 10 and 20, level 10 takes the first group and level 11 the second.
    for (size_t i = 0; i < dwLevel.size(); ++i)
        if (dwLevel[i] >= int64_t(level)) return dwLinkGroup[i];
    return -1;
}

int32_t _TABLE_SET_ITEM_GROUP::GetValueOfEnchant(int32_t enchant) const
{
    int32_t value = 0;
    for (const _Enchant& step : Enchant) {
        // Later steps replace earlier ones: with steps 5 and 10, enchant 7 keeps the value of step
        // 5.
        if (step.dwStep > enchant) break;
        value = step.dwValue;
    }
    return value;
}
