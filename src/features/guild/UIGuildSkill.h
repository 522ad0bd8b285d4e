#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/guild/GuildData.h"
#include "features/guild/UIGuildMenu.h"
#include "ui/IconSlot.h"

#include <map>

class UIGuildSkillItem : public UIInternalBase
{
public:
    Ref<Sprite> sprite;
    Ref<Label> labelLevel, labelName, labelExplain, labelTime; // labelTime: remaining time of the buff
    Ref<Button> btnSelf;
    MunpaSkill data;

    /// Shows a guild skill. `first`: table row of the skill's first level. `learned`: row id of the level that the guild has
    /// learned, or 0 for none.
    void SetData(const struct _TABLE_GUILDBOOK& first, int32_t learned, Action chosen);

    LAYOUT_FIELDS(sprite, labelLevel, labelName, labelExplain, labelTime, btnSelf)
    LAYOUT_HANDLERS(On(btnSelf, OnbtnSelf))

protected:
    void updated() override;

private:
    void OnbtnSelf() { _ClickCallBack(); }
    Action _ClickCallBack;
};

/// Dialog that lists the guild buffs bought in one purchase.
class UIGuildSkillPopup : public UIGuildMenu
{
public:
    Template<IconSlot> slotItem;
    Ref<Table> uiTable;
    Ref<Button> btnOK;

    void Open(const std::vector<MunpaSkill>& skills);

    LAYOUT_FIELDS(slotItem, uiTable, btnOK)
    LAYOUT_HANDLERS(On(btnOK, OnbtnOK))

private:
    void OnbtnOK() { OnClose(); }
};

/// Page with the guild skills. Leaders raise the skill levels; members buy the buffs of the skills.
class UIGuildSkill : public UIInternalBase
{
public:
    Ref<UIGuildSkillPopup> popup1;
    Ref<Label> labelNotice, labelName, labelLevel, labelText, labelText2, labelNextLevel, labelNextText, labelNextText2;
    Ref<Sprite> sprIcon;
    Ref<Button> btnManyBuy, btnOneBuy, btnLevelUp;
    Ref<Label> labelManyBuyMG, labelOneBuyMG, labelLevelUpMG, labelLevelUpGold;
    Template<UIGuildSkillItem> skillItem;
    Ref<Table> uiTable;

    void OnOpen() override;
    void SetData();

    LAYOUT_FIELDS(popup1, labelNotice, labelName, labelLevel, labelText, labelText2, labelNextLevel, labelNextText,
                  labelNextText2, sprIcon, btnManyBuy, btnOneBuy, btnLevelUp, labelManyBuyMG, labelOneBuyMG,
                  labelLevelUpMG, labelLevelUpGold, skillItem, uiTable)
    LAYOUT_HANDLERS(On(btnManyBuy, OnbtnManyBuy), On(btnOneBuy, OnbtnOneBuy), On(btnLevelUp, OnbtnLevelUp))

private:
    void Reload();
    void UpdateInfo();
    void OnbtnManyBuy() { Buy(_skillList); }
    void OnbtnOneBuy() { Buy({_ItemList.at(_group)->data}); }
    void OnbtnLevelUp();
    void Buy(const std::vector<MunpaSkill>& skills);

    std::map<int32_t, Ref<UIGuildSkillItem>> _ItemList; // by group
    std::vector<MunpaSkill> _skillList;                 // skills that the guild has learned
    int32_t _group = 0;                                 // selected group
};
