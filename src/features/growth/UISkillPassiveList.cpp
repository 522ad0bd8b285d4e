/*
 * Fills the passive skill list on its first opening and refreshes it on each one. The character
 * model follows a frame later.
 */
#include "features/growth/UISkillPassiveList.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "player/PlayerAbilityTool.h"
#include "world/EntityMgr.h"

void UISkillPassiveList::Opening()
{
    // exchange() returns the old flag, so the items are created once and later openings reuse
    // them.
    if (!std::exchange(setData, true)) SetData();
    UpdateData(true);
}

void UISkillPassiveList::SetData()
{
    for (const auto& [id, group] : SkillManager::instance()->skillPassiveGroups)
        AddSkill(group)->OnClickSkill = {this, &UISkillPassiveList::SkillSelect};
    uiTable->repositionLater();
}

void UISkillPassiveList::UpdateData(bool updateModel)
{
    // Reads and clears the shared flag in one step, so one level change forces the descriptions to
    // update just once.
    const bool changeValue = std::exchange(updatePassive, false);
    for (const auto& skill : skills()) skill->UpdateData(changeValue);
    if (updateModel) CoroutineAgent::OnNextFrameRoutine({this, &UISkillPassiveList::UpdateModel});
}

void UISkillPassiveList::UpdateModel()
{
    const auto entities = EntityMgr::Get();
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    // The equipment panel is updated from the callback, which holds its own reference to the
    // creature.
    if (entities && own) entities->UpdateUICharacter(own, {this, [this, own] { uiEquip->UpdateData(own, nullptr); }});
}
