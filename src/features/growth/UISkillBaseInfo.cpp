/*
 * Fills the widgets of a skill description from a SkillBaseInfo and the skill tables. SetData asks
 * describe for the text of the current level and, on request, of the next one; a missing table row
 * gives an empty text. The levels of a skill have consecutive ids, so adding to the id leads to a
 * higher level.
 */
#include "features/growth/UISkillBaseInfo.h"

#include "engine/LayoutBuilder.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

static std::string describe(int32_t skill, bool isPassive)
{
    TableManager& tables = *TableManager::instance();
    if (isPassive) {
        const _TABLE_PASSIVE* const row = tables.mTablePassive.Find(skill);
        return row ? row->szDescription.text() : "";
    }
    const _TABLE_SKILL* const row = tables.mTableSkill.Find(skill);
    return row ? row->szDescription.text() : "";
}

void UISkillBaseInfo::SetData(const SkillManager::SkillBaseInfo& info, bool activate)
{
    const bool isPassive = info.type == eSKILLBOOKTYPE::SKILLBOOKTYPE_PASSIVE;
    // With id 1203 and a bonus of 2, an activated passive skill shows the text of 1205, and 1206
    // as its next level.
    const int32_t skill = info.id + (isPassive && activate ? SkillManager::instance()->passiveLevelUp : 0);
    labelName->setText(info.name);
    labelExplain->setText(describe(skill, isPassive));
    labelExplainNext->setText(activate && !info.maxLevel ? describe(skill + 1, isPassive) : "");

    UICommon::Show(labelUseMP, !isPassive);
    UICommon::Show(labelCoolTime, !isPassive);
    labelUseMP->setText(UICommon::GetDigitNumber(info.useMP));
    labelCoolTime->setText(std::to_string(info.coolTime) + TableHelper::GetString(249));
    if (spriteIcon) AtlasLink::UISprite(spriteIcon, info.icon, true);
    UICommon::Show(labelRangeType, info.rangeType >= 0);
    labelRangeType->setText(TableHelper::GetString(info.rangeType == 0 ? 156 : 157));
}
