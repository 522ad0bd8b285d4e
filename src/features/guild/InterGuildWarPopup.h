#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <span>

struct _ARENA_PLAYER;
struct _TABLE_GUILDWAR;

/// List item of the guild war popup: a buff or a stronger guard that can be bought with war points.
class UIGuildWarPopupItem : public Component
{
public:
    Opt<Sprite> spriteIcon, spritePersonalPoint, spriteGuildPoint;
    Opt<Label> labelTitle, labelDescription, labelCost;
    Ref<Button> buttonClick;

    void SetData(const _TABLE_GUILDWAR& tblGuildWar, Callback<void(const _TABLE_GUILDWAR&)> ret);
    void SetButtonEnable(bool enable);

    LAYOUT_FIELDS(spriteIcon, spritePersonalPoint, spriteGuildPoint, labelTitle, labelDescription, labelCost,
                  buttonClick)
};

/// List item of a player in the guild war.
class UIGuildWarMember : public Component
{
public:
    Ref<Label> labelLevel, labelName, labelKill;

    LAYOUT_FIELDS(labelLevel, labelName, labelKill)
};

/// Guild war popup: the players of both sides, and the purchases for war points.
class InterGuildWarPopup : public NGUIBehaviour
{
public:
    struct GuildInfo
    {
        Opt<Sprite> spriteMark;
        Opt<Label> labelName;

        void SetInfo(const UserText& name, const std::string& mark);

        FIELDS(spriteMark, labelName)
    };

    std::array<GuildInfo, 2> guildInfo; // own guild, opponent
    Template<UIGuildWarMember> baseMemberItem;
    Ref<Table> tableMemberMyGuild, tableMemberEnemyGuild;
    Template<UIGuildWarPopupItem> basePopupItem;
    Ref<Table> tableItemPersonal, tableItemGuild;
    Ref<Label> labelPersonalPoint, labelGuildPoint;
    std::array<Ref<Toggle>, 3> toggleTab;    // players, personal purchases, guild purchases
    std::array<Ref<GameObject>, 3> goToggle; // contents of the tabs

    void OnOpen() override;
    void RequestWarStatus();
    void RequestBuyItem(int32_t id);

    LAYOUT_FIELDS(guildInfo, toggleTab, goToggle, baseMemberItem, tableMemberMyGuild, tableMemberEnemyGuild,
                  basePopupItem, tableItemPersonal, tableItemGuild, labelPersonalPoint, labelGuildPoint)
    LAYOUT_HANDLERS(On(toggleTab, OnTab1, OnTab2, OnTab3))

protected:
    void created() override;

private:
    void OnTab1() { ShowTab(0); }
    void OnTab2() { ShowTab(1); }
    void OnTab3() { ShowTab(2); }
    void ShowTab(size_t tab);
    void SetMember(int32_t team, std::span<const _ARENA_PLAYER> arenaPlayer);
    void SetShopItem(int32_t team, int32_t spawn);
    void InsertShopItem(const _TABLE_GUILDWAR* tblGuildWar);
    void Buy(const _TABLE_GUILDWAR& goods);

    int32_t guildPoint = 0, personalPoint = 0;
    bool request = false; // purchase pending
};
