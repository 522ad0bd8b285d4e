/*
 * Ties together the skill window's lists of active, book and passive skills, the shared preset
 * panel, the reset control and the combining of skill books. created() connects the lists to the
 * preset, so a click or a change there reaches both the active and the book list. Badges come from
 * learnableTypes, which serves the tab marks as well as the badge outside the window.
 */
#include "features/growth/InterSkillList.h"

#include "engine/LayoutBuilder.h"
#include "features/items/UIItemInfoNew.h"
#include "features/shop/InterShop.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"

#include <set>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterSkillList.prefab", InterSkillList)

constexpr int32_t commonSkills = 1, rareSkills = 3;

/// Returns the types of all skills whose next level can be learned now.
std::set<int32_t> learnableTypes()
{
    std::set<int32_t> types;
    const auto& user = GameData::Inst()->_UserData;
    // Learning needs both skill points and gold; if either is zero, no group is examined.
    if (!user || user->nPoint[+ePOINT::SKILLPOINT] == 0 || user->nPoint[+ePOINT::GOLD] == 0) return types;
    const auto skills = SkillManager::instance();
    // A positive result is the type of a skill that can be raised. The set keeps each type once,
    // so ten learnable skills of one type give one mark.
    for (const auto* groups : {&skills->skillActiveGroups, &skills->skillPassiveGroups})
        for (const auto& [id, group] : *groups)
            if (const int32_t type = group.EnableLevelUp(); type > 0) types.insert(type);
    return types;
}
} // namespace

void InterSkillList::created()
{
    // Only these two lists use the preset; the passive list is left out here and gets just the
    // skill info below.
    for (const auto& [list, category] : {std::pair(uiSkillActiveList, commonSkills), {uiSkillBookList, rareSkills}}) {
        list->skillCategory = category;
        list->uiSkillPreset = uiSkillPreset;
        uiSkillPreset->OnClickEquipedSkill.add(list, &UISkillActiveList::OnClickPresetEquipedSkill);
        uiSkillPreset->OnChangePreset.add(list, &UISkillActiveList::OnChangePreset);
    }
    for (const Ref<UISkillList>& list :
         {Ref<UISkillList>(uiSkillActiveList), Ref<UISkillList>(uiSkillBookList), Ref<UISkillList>(uiSkillPassiveList)})
        list->baseSkillInfo = baseSkillInfo;
}

void InterSkillList::started() { uiTitlebar->SetTitle(TableHelper::GetString(204)); }

void InterSkillList::OnOpen()
{
    // Checked before anything changes, so a locked window keeps its tab and stays closed.
    if (!GameData::CheckContentLimit(ContentLimit, true)) return;
    // Opening a window that is already open keeps the tab the player has chosen.
    if (!IsOpened()) ChangeTab(commonSkills); // the tutorial about new skills needs this tab
    NGUIBehaviour::OnOpen();
    uiSkillInit->UpdateEnable();
    CheckNewContent(false);
}

void InterSkillList::OnClose(bool bBack)
{
    const auto& newBook = uiSkillCombine->uiSkillCombineResult;
    // While a newly made book is shown, going back only dismisses that result and the window stays
    // open. Other ways of closing skip this step.
    if (bBack && newBook->object()->isActive()) return newBook->OnClickOK();
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::SkillList);
}

// Gold is one of the conditions in learnableTypes, so a change of the balance can add or remove
// marks.
void InterSkillList::UpdateRubyGold() { CheckNewContent(false); }

void InterSkillList::UpdateMyCreaturePC(const Held<_CREATURE_PC>& own)
{
    uiSkillPassiveList->uiEquip->SetCreaturePC(own);
}

void InterSkillList::UpdateSkillData()
{
    // Redraws the three lists and the preset together, since one skill can appear in several of
    // them.
    uiSkillActiveList->UpdateData();
    uiSkillPassiveList->UpdateData(false);
    uiSkillBookList->UpdateData();
    uiSkillPreset->UpdateData();
    uiSkillInit->UpdateEnable();
}

void InterSkillList::ChangeTab(int32_t category)
{
    // Category 1 selects the first toggle and category 3 the third. Other values, such as 2,
    // change nothing.
    if (category == commonSkills) toggleTab[0]->setValue(true);
    if (category == rareSkills) toggleTab[2]->setValue(true);
}

// ---- Badges: mark the tabs with skills that can be learned

void InterSkillList::CheckNewContent(bool)
{
    // Cleared first, so that a type which can no longer be learned loses its mark.
    ClearBadgeTabCurData();
    for (const int32_t type : learnableTypes()) AddBadgeTabCurData(type, 1, nullptr);
}

BADGE(NGType::SkillList, InterSkillList, Start)
void InterSkillList::CheckBadgePath(Callback<void(bool)> actionResult)
{
    // While the content is locked, `actionResult` is not called.
    if (GameData::CheckContentLimit(ContentLimit)) actionResult(!learnableTypes().empty());
}

// ---- Buttons of an item

void InterSkillList::ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                              const _TABLE_ITEM* tblItem)
{
    // Emptied first, so that buttons set for an earlier item do not remain.
    for (int32_t button = 0; button < 3; ++button) uiItemInfo->ActionButtonBottom(button, "");
    const auto show = [&](int32_t button, uint32_t name, auto action) {
        uiItemInfo->ActionButtonBottom(button, TableHelper::GetString(name), {uiItemInfo, action});
    };
    if (tblItem->dwCanStoreSell == 1 && itemData->nLock != 1)
        show(1, 320, [uiItemInfo, itemData] {
            InterShop::OnSell(itemData, {uiItemInfo, [uiItemInfo](int32_t code) {
                                             // Only code 1 closes the panel; after other codes the
                                             // item stays on view.
                                             if (code == 1) uiItemInfo->OnClose();
                                         }});
        });
    // Materials and skill books both use button 0. An item has one type, so the two cases cannot
    // collide.
    if (tblItem->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK_MATERIAL)
        show(0, 236, [this, uiItemInfo, itemData] {
            // Hands the item over to the combining panel; nothing is sent from here.
            uiSkillCombine->RegistCombineItem(itemData);
            uiItemInfo->OnClose();
        });
    if (tblItem->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK &&
        !SkillManager::instance()->CheckRequireSkill(static_cast<int32_t>(tblItem->dwItem_Ability_index)))
        show(0, 116, [uiItemInfo, itemData] {
            // The panel closes only if the book could be used; otherwise it stays open with the
            // item.
            if (SkillManager::instance()->UseSkillBook(itemData)) uiItemInfo->OnClose();
        });
    uiItemInfo->RepositionButtons();
}
