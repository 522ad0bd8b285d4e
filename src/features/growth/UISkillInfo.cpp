/*
 * Drives one row of a skill list: description, level, quick-slot toggle and the requirements of
 * the next level. SetSkill keeps a copy of the skill group and fills the texts from it. UpdateData
 * compares this copy with the current group in SkillManager and refills the texts if the level
 * differs. It refreshes the toggle and the requirements on every call, because they also depend on
 * the quick slots and on the player's gold, points, grade and items. Taps on the toggle go to the
 * handlers set by the list.
 */
#include "features/growth/UISkillInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UISkillInfo.json", UISkillInfo)

constexpr int32_t rareSkills = 3;

const _TABLE_SKILL_BOOK* levelOf(int32_t skill)
{
    const _TABLE_SKILL_BOOK* const level = TableManager::instance()->mTableSkillBook.Find(skill);
    // Callers read the skill type from the returned row, so the category data is updated on every
    // lookup.
    if (level) level->UpdateCategoryData();
    return level;
}

/// Returns the reason why a skill cannot be learned yet. Names the required skill if the player has not learned it, or not at
/// the required level. Otherwise returns a general text.
std::string whyNotReady(const _TABLE_SKILL_BOOK& next)
{
    const _TABLE_SKILL_BOOK* const first = next.dwReqSkill == 0 ? nullptr : levelOf(next.dwReqSkill);
    // The general text also covers a required skill that has no table row.
    if (!first || SkillManager::instance()->CheckRequireSkill(first->dwID)) return Localization::text("NotReady");
    std::string name = SkillManager::SkillBaseInfo(first->dwID).name;
    // A required level of 1 gives only the skill's name, since learning the skill is enough. A
    // required level of 3 is appended to the name.
    if (first->dwSkillLevel > 1) name += " " + StringMng::Format(TableHelper::GetString(717), first->dwSkillLevel);
    return StringMng::Format(Localization::text("SkillFirst"), name);
}

eGRADE ownGrade()
{
    const auto own = EntityMgr::instance()->_MyChar;
    // Without a character the grade is the zero value, so any higher required grade counts as not
    // met.
    return own && own->info ? own->info->eGrade : eGRADE{};
}
} // namespace

void UISkillInfo::SetSkill(const SkillManager::SkillGroup& group)
{
    skillGroup = group;
    const bool isLearned = group.nLevel > 0;
    baseInfo = SkillManager::SkillBaseInfo(isLearned ? group.skillID() : group.nID);
    std::string level = StringMng::Format(TableHelper::GetString(717), group.nLevel);
    const int32_t bonus = SkillManager::instance()->passiveLevelUp;
    // Only a learned passive skill shows the bonus: level 4 with a bonus of 2 gives the text for
    // level 4 followed by "(+2)".
    if (isLearned && bonus > 0 && baseInfo.type == eSKILLBOOKTYPE::SKILLBOOKTYPE_PASSIVE)
        level = StringMng::Format("{0}(+{1})", level, bonus);
    labelLevel->setText(level);
    uiBaseInfo->SetData(baseInfo, isLearned);
}

void UISkillInfo::UpdateData(bool changeValue)
{
    const auto skills = SkillManager::instance();
    const auto& groups =
        baseInfo.type == eSKILLBOOKTYPE::SKILLBOOKTYPE_PASSIVE ? skills->skillPassiveGroups : skills->skillActiveGroups;
    // A group that SkillManager no longer has leaves the row's texts unchanged.
    if (const auto now = groups.find(skillGroup.nID);
        now != groups.end() && (changeValue || now->second.nLevel != skillGroup.nLevel))
        SetSkill(now->second);
    CheckEnableEquip();
    CheckEnableLevelUp();
}

Rect UISkillInfo::GetBounds(const Ref<GameObject>& relativeTo)
{
    // Measured on the first call relative to the row itself and then reused, so later calls only
    // add the row's current place. Bounds from 0 to 100 at place 40 give 40 to 140. A row without
    // widgets at the first call keeps an empty rectangle.
    if (!bounds) bounds = widgetBounds(object(), object(), true).value_or(Rect());
    const Vec3 place = relativeTo->fromWorld(object()->worldPosition());
    return {bounds->x0 + place.x, bounds->y0 + place.y, bounds->x1 + place.x, bounds->y1 + place.y};
}

// ---- Quick slot

void UISkillInfo::SetEquipValue(bool equipped)
{
    // Set without notice, because this only displays a state. A notice would run OnChangeToggle
    // and equip or unequip the skill.
    toggleEquip->setWithoutNotice(equipped);
    toggleEquip->label->setText(Localization::text(equipped ? "SkillInSlot" : "SkillIntoSlot"));
}

void UISkillInfo::CheckEnableEquip()
{
    const bool canLie = baseInfo.type != eSKILLBOOKTYPE::SKILLBOOKTYPE_PASSIVE && skillGroup.nLevel > 0;
    toggleEquip->object()->setActive(canLie);
    // Takes the state from the quick slots, so a toggle that was switched on without choosing a
    // slot goes off again.
    if (canLie) SetEquipValue(SkillManager::instance()->GetQuickSlot(skillID(), -1) != -1);
}

void UISkillInfo::OnChangeToggle()
{
    TouchArea::takeDoubleTapAsOne();
    // The toggle already has its new value here, so true means that the player wants to equip the
    // skill.
    toggleEquip->value() ? OnEquipSkill(this) : OnUnequipSkill(this);
}

// ---- Next level

bool UISkillInfo::ShowRequirement(const Ref<Label>& value, bool isMet) const
{
    value->setColor(isMet ? crEnable : crDisable);
    return isMet;
}

// Colours the caption together with its value. Both overloads return isMet unchanged, so that
// ShowRequirements can collect the results while it colours the labels.
bool UISkillInfo::ShowRequirement(const Ref<Label>& value, bool isMet, const Ref<Label>& caption) const
{
    caption->setColor(isMet ? crEnableText : crDisable);
    return ShowRequirement(value, isMet);
}

void UISkillInfo::ShowBook(bool isNeeded, const char* count, bool isMet) const
{
    // Switches the label's parent, so that everything grouped with the number disappears too.
    labelRequiredSkillBook->object()->parent()->setActive(isNeeded);
    labelRequiredSkillBook->setText(count);
    ShowRequirement(labelRequiredSkillBook, isMet);
}

bool UISkillInfo::ShowRequirements(const _TABLE_SKILL_BOOK& next)
{
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    // An exact amount is enough: 500 gold meets a price of 500.
    const auto has = [&](ePOINT point, int32_t needed) { return user.nPoint[+point] >= needed; };
    labelRequiredSP->setText(UICommon::GetDigitNumber(next.dwPoint));
    labelRequiredGold->setText(UICommon::GetDigitNumber(next.dwGold));
    labelRequiredLevel->setText(std::to_string(next.dwReqLevel));
    const bool needsGrade = +next.dwReqGrade != 0;
    UICommon::Show(labelRequiredGradeText, needsGrade);
    labelRequiredGrade->setText(needsGrade ? StringMng::Format(TableHelper::GetString(241), +next.dwReqGrade) : "");

    const bool needsBook = next.dwReqItem != 0;
    // A level that needs no book counts as having it, so the result below is not blocked.
    const bool hasBook = !needsBook || GetItemData_ItemID(user, next.dwReqItem, 1);
    ShowBook(needsBook, "1", hasBook);
    // Collected in an array so that every check runs and every label gets its colour. A chain of
    // && would stop at the first unmet requirement and leave the later labels with old colours.
    const bool met[] = {
        ShowRequirement(labelRequiredLevel, has(ePOINT::LEVEL, next.dwReqLevel), labelRequiredLevelText),
        ShowRequirement(labelRequiredGrade, ownGrade() >= next.dwReqGrade, labelRequiredGradeText),
        ShowRequirement(labelRequiredSP, has(ePOINT::SKILLPOINT, next.dwPoint)),
        ShowRequirement(labelRequiredGold, has(ePOINT::GOLD, next.dwGold)),
        hasBook,
        next.dwReqSkill == 0 || SkillManager::instance()->CheckRequireSkill(next.dwReqSkill),
    };
    return std::ranges::find(met, false) == std::end(met);
}

void UISkillInfo::CheckEnableLevelUp()
{
    const bool isLearned = skillGroup.nLevel > 0;
    // The next level has the following id. For a skill that is not learned yet, the same sum has
    // to give its first level.
    const _TABLE_SKILL_BOOK* const next = levelOf(skillGroup.skillID() + 1);
    goSpriteBlock->setActive(!isLearned);
    goRequiredLevelUp->setActive(next);
    UICommon::Show(labelMaxLevel, !next);
    // At the highest level the costs show 0. The book entry stays visible with "0" for a rare
    // skill and is hidden for others.
    if (!next) {
        const _TABLE_SKILL_BOOK* const last = levelOf(skillID());
        labelRequiredSP->setText("0");
        labelRequiredGold->setText("0");
        ShowBook(last && last->dwCategory_SkillType == rareSkills, "0", true);
    }
    const bool canLearn = next && ShowRequirements(*next);
    // A skill that is not learned and lacks a requirement shows the reason in place of the button.
    // A learned skill keeps the button, but disabled.
    const bool isOutOfReach = next && !canLearn && !isLearned;
    goLabelNotReady->setActive(isOutOfReach);
    if (isOutOfReach) goLabelNotReady->get<Label>()->setText(whyNotReady(*next));
    UICommon::Show(btnLevelUp, next && !isOutOfReach);
    EnableUnless(btnLevelUp, canLearn ? "" : Localization::text("WhyNot.RedIsMissing"));
    btnLevelUp->label->setText(isLearned ? "LevelUp" : "Learn"); // key that the label translates
}

void UISkillInfo::OnClickLevelUp()
{
    // The effect is passed as a callback, so it plays when SkillManager calls it and not directly
    // on the tap.
    SkillManager::instance()->RequestLevelUp(skillGroup, {this, &UISkillInfo::FxRun});
    OnClick();
}

void UISkillInfo::FxRun() { UIFx::Inst()->SetFx("FX_UI_InterAchievement_01", iconTr); }
