#pragma once

#include "features/growth/UISkillActiveList.h"
#include "features/growth/UISkillCombine.h"
#include "features/growth/UISkillInit.h"
#include "features/growth/UISkillPassiveList.h"
#include "features/growth/UISkillPreset.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The skills: to learn them, and to put them into quick slots.
class InterSkillList : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 1;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    void UpdateRubyGold() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override;
    /// Skills have been learned, or put into other slots.
    void UpdateSkillData();
    /// To the tab with these skills: 1 common ones, 3 rare ones.
    void ChangeTab(int32_t category);
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// What can be done with an item of the bag beside the making of skill books: for UIItemInfoNew::onUpdateButton.
    void ItemInfoButton_Inventory(const Ref<UIItemInfoNew>& uiItemInfo, const Held<_ITEM_DATA>& itemData,
                                  const _TABLE_ITEM* tblItem);

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 4> toggleTab; // common, passive and rare skills, and the making of books
    Template<UISkillInfo> baseSkillInfo;
    Ref<UISkillActiveList> uiSkillActiveList, uiSkillBookList; // common and rare ones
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
