#pragma once

#include "features/growth/UISkillActiveList.h"
#include "features/growth/UISkillCombine.h"
#include "features/growth/UISkillInit.h"
#include "features/growth/UISkillPassiveList.h"
#include "features/growth/UISkillPreset.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Skills window: learning skills, and assigning them to quick slots.
class InterSkillList : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 1;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    void UpdateRubyGold() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override;
    /// Refreshes the skills and quick slots that the window shows.
    void UpdateSkillData();
    /// Switches to a tab: 1 common skills, 3 rare skills.
    void ChangeTab(int32_t category);
    /// Reports whether a skill can be learned or levelled up. Does not call `actionResult` while the skills window is locked.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// Sets the buttons of the item panel for an inventory item on the page for crafting skill books. Handler for
    /// UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 4> toggleTab; // common, passive and rare skills, crafting of skill books
    Template<UISkillInfo> baseSkillInfo;
    Ref<UISkillActiveList> uiSkillActiveList, uiSkillBookList; // common and rare skills
    Ref<UISkillPassiveList> uiSkillPassiveList;
    Ref<UISkillCombine> uiSkillCombine;
    Ref<UISkillPreset> uiSkillPreset;
    Ref<UISkillInit> uiSkillInit;

    LAYOUT_FIELDS(uiTitlebar, toggleTab, baseSkillInfo, uiSkillActiveList, uiSkillPassiveList, uiSkillBookList,
                  uiSkillCombine, uiSkillPreset, uiSkillInit)

protected:
    void created() override;
    void started() override;
};
