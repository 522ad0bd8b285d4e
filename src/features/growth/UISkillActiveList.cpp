/*
 * Runs a scrolling list of the active skills of one category and connects it with the quick slots.
 * The rows are built on the first opening, and later openings only refresh them. Assigning takes
 * two steps: OnClickSkillEquip keeps the skill in equipSkill and switches the slots to equip mode,
 * then OnClickPresetSlot puts the skill into the tapped slot. StopEquip cancels a pending choice,
 * and both closing and refreshing the list go through it.
 */
#include "features/growth/UISkillActiveList.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterSkillList.h"
#include "features/growth/UISkillPreset.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"

void UISkillActiveList::Opening()
{
    // SetData adds a row for each skill of the category, so the flag limits it to the first
    // opening.
    if (!std::exchange(setData, true)) SetData();
    UpdateData();
    SkillSelect(nullptr);
    uiSkillPreset->OnOpen();
    // Waits a frame because SetData only schedules the layout of the rows. Clearing focusSkill
    // keeps the next opening from jumping to the same skill again.
    if (const int32_t skill = std::exchange(focusSkill, 0))
        CoroutineAgent::OnNextFrameRoutine({this, [this, skill] { ScrollToFocus(skill); }});
}

void UISkillActiveList::Closing()
{
    StopEquip();
    uiSkillPreset->OnClose();
}

void UISkillActiveList::SetData()
{
    int32_t count = 0;
    for (const auto& [id, group] : SkillManager::instance()->skillActiveGroups) {
        // A skill that is not learned yet has level 0 and is looked up by the id of its group.
        const int32_t skill = group.nLevel > 0 ? group.skillID() : id;
        const _TABLE_SKILL_BOOK* const level = TableManager::instance()->mTableSkillBook.Find(skill);
        // Has to run before the category is compared below.
        if (level) level->UpdateCategoryData();
        if (!level || level->dwCategory_SkillType != skillCategory) continue;
        const auto row = AddSkill(group);
        row->object()->name = "baseSkillInfo" + std::to_string(count++); // the tutorials use this name
        row->OnEquipSkill = {this, &UISkillActiveList::OnClickSkillEquip};
        row->OnUnequipSkill = {this, &UISkillActiveList::OnClickSkillUnequip};
        row->OnClickSkill = {this, &UISkillActiveList::OnClickSkillSlot};
    }
    uiTable->repositionLater();
}

void UISkillActiveList::UpdateData()
{
    StopEquip();
    // With false a row refills its texts only if the skill's level has changed. UpdateCoolTimeData
    // passes true to refill them regardless.
    for (const auto& skill : skills()) skill->UpdateData(false);
}

void UISkillActiveList::UpdateCoolTimeData()
{
    for (const auto& skill : skills()) skill->UpdateData(true);
}

void UISkillActiveList::ScrollToFocus(int32_t skillid)
{
    const auto all = skills();
    const auto found = std::ranges::find(all, skillid, [](const auto& skill) { return skill->skillID(); });
    if (found == all.end()) return;
    SkillSelect(*found);
    // Keeps only the vertical part, so the list does not move sideways. Lengths up to 0.3 are
    // ignored: 0.2 leaves the list in place, 40 starts the spring.
    const Vec2 missing(0, uiPanel->panel()->constrainOffset((*found)->GetBounds(uiPanel->object())).y);
    constexpr float least = 0.3f, strength = 8;
    if (missing.length() > least) uiPanel->springTo(Vec2(uiPanel->object()->position()) + missing, strength);
}

// ---- Assigning to a quick slot

void UISkillActiveList::OnClickSkillEquip(const Ref<UISkillInfo>& skillInfo)
{
    SkillSelect(skillInfo);
    // Only one skill waits for a slot at a time. Choosing B while A is waiting switches A's toggle
    // off.
    if (equipSkill && equipSkill != skillInfo) equipSkill->SetEquipValue(false);
    equipSkill = skillInfo;
    uiSkillPreset->SetEquipMode(true, {this, &UISkillActiveList::OnClickPresetSlot});
}

void UISkillActiveList::OnClickPresetSlot(const Ref<SkillSlot>& slot)
{
    // Clears the pending skill as it is read, so another tap on a slot does nothing until a skill
    // is chosen again.
    const auto skill = std::exchange(equipSkill, nullptr);
    if (!skill) return;
    Analytics::LogEvent("skill_equip");
    SkillManager::instance()->SetQuickSlot(slot->index, skill->skillID(), -1);
}

void UISkillActiveList::OnClickSkillUnequip(const Ref<UISkillInfo>& skillInfo)
{
    if (equipSkill == skillInfo) StopEquip();
    Analytics::LogEvent("skill_unequip");
    const auto skills = SkillManager::instance();
    // A result of -1 means that the skill is in no slot. Skill id 0 empties the slot.
    if (const int32_t slot = skills->GetQuickSlot(skillInfo->skillID(), -1); slot != -1)
        skills->SetQuickSlot(slot, 0, -1);
}

/// Stops waiting for the player to choose a quick slot for a skill.
void UISkillActiveList::StopEquip()
{
    const auto skill = std::exchange(equipSkill, nullptr);
    if (!skill) return;
    skill->SetEquipValue(false);
    uiSkillPreset->SetEquipMode(false, {});
}

void UISkillActiveList::OnClickPresetEquipedSkill(const Ref<SkillSlot>& slot)
{
    if (!slot->tblBook) return;
    slot->tblBook->UpdateCategoryData();
    // The slots are shared by all lists, so a list reacts only to skills of its own category.
    if (slot->tblBook->dwCategory_SkillType != skillCategory) return;
    if (object()->isActive()) return ScrollToFocus(slot->nSkillID);
    // A hidden list cannot scroll yet. It keeps the skill until the tab change opens it, and
    // Opening then scrolls there.
    focusSkill = slot->nSkillID;
    if (const auto window = baseNGUI.as<InterSkillList>()) window->ChangeTab(skillCategory);
}

void UISkillActiveList::OnChangePreset()
{
    // A hidden list can skip this, because Opening refreshes the rows anyway.
    if (object()->isActive()) UpdateData();
}
