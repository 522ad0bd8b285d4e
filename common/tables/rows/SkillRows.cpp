/*
 * Splits the decimal digits of ids into cached parts and links skills to their auras. The parts
 * keep their defaults until the update methods run.
 */
#include "tables/rows/SkillRows.h"

#include "tables/TableManager.h"

void _TABLE_SKILL::UpdateIDData() const
{
    const std::string digits = std::to_string(dwID);
    if (dwID_Class != eCLASS::CLASS_NONE || digits.size() < 7) return;
    // For example, 1203405 gives class 1, faction 2, type 0, index 34 and level 5.
    dwID_Class = static_cast<eCLASS>(digits[0] - '0');
    dwID_Faction = static_cast<eFACTION>(digits[1] - '0');
    dwID_SkillType = digits[2] - '0';
    dwID_SkillIndex = std::stoi(digits.substr(3, 2));
    dwID_SkillLevel = std::stoi(digits.substr(5));
}

const _TABLE_SKILL::_AURA_INFO* _TABLE_SKILL::GetAuraInfos(int32_t dwIndex) const
{
    const auto found = std::ranges::find(aura_infos, dwIndex, &_AURA_INFO::dwIndex);
    // Without the test for 0, a search for 0 would return an unused entry.
    return dwIndex && found != aura_infos.end() ? &*found : nullptr;
}

const _TABLE_AURA* _TABLE_SKILL::GetAuraTable(size_t index) const
{
    return TableManager::instance()->mTableAura.Find(aura_infos[index].dwIndex);
}

void _TABLE_SKILL_BOOK::UpdateCategoryData() const
{
    const std::string digits = std::to_string(dwCategory);
    if (dwCategory_Class != eCLASS::CLASS_NONE || digits.size() < 4) return;
    dwCategory_Class = static_cast<eCLASS>(digits[0] - '0');
    dwCategory_Faction = static_cast<eFACTION>(digits[1] - '0');
    // For example, 1203 gives class 1, faction 2 and skill type 3.
    dwCategory_SkillType = std::stoi(digits.substr(2));
}
