/*
 * Shows the state of a guild war and sells goods for personal or guild points. RequestWarStatus()
 * is the centre: its reply fills the member lists, the shop and both point totals. A purchase goes
 * from a shop row through Buy() and a confirmation to RequestBuyItem(), whose reply asks for the
 * status again. The flag `request` blocks further purchases from the moment one is sent until a
 * status reply arrives.
 */
#include "features/guild/InterGuildWarPopup.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/shop/ShopPriceButton.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

#include <algorithm>

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterGuildPopup.prefab", InterGuildWarPopup)
PART("UI/Parts/UIGuildWarPopupItem.json", UIGuildWarPopupItem)
PART("UI/Parts/UIGuildWarMember.json", UIGuildWarMember)

enum Buyer : int32_t { Player, Guild };

/// Returns the player's side in the guild war, 1 or 2, or 0 without a side.
int32_t ownTeam()
{
    // The own character or its info can be absent, which counts as having no side.
    const auto own = EntityMgr::instance()->_MyChar;
    return own && own->info ? own->info->nClassify : 0;
}

/// Returns the player's first aura of an ability group, or null.
const _AURA_DATA* auraOf(int32_t group)
{
    const auto& auras = user().AuraData;
    const auto found = std::ranges::find_if(auras, [group](const _AURA_DATA& aura) {
        // Skips entries with aura ID 0, and those whose ID has no table row.
        const _TABLE_AURA* const row = aura.nAuraID ? TableManager::instance()->mTableAura.Find(aura.nAuraID) : nullptr;
        return row && row->dwability_group == group;
    });
    return found == auras.end() ? nullptr : &*found;
}
} // namespace

// ---- List items

void UIGuildWarPopupItem::SetData(const _TABLE_GUILDWAR& tblGuildWar, Callback<void(const _TABLE_GUILDWAR&)> ret)
{
    AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(tblGuildWar.dwIconID));
    labelTitle->setText(tblGuildWar.Name());
    labelDescription->setText(tblGuildWar.Description());
    UICommon::Show(spritePersonalPoint, tblGuildWar.dwBuyerType == Player);
    UICommon::Show(spriteGuildPoint, tblGuildWar.dwBuyerType == Guild);
    labelCost->setText(UICommon::GetDigitNumber(tblGuildWar.dwPriceValue));
    // Keeps a pointer to the table row, not a copy, so the row has to outlive this list item.
    buttonClick->onClick.add({this, [ret, goods = &tblGuildWar] { ret(*goods); }});
}

void UIGuildWarPopupItem::SetButtonEnable(bool enable) { UICommon::SetEnable(buttonClick, enable); }

void InterGuildWarPopup::GuildInfo::SetInfo(const UserText& name, const std::string& mark)
{
    // The mark is optional in the layout, while the name label is required.
    if (spriteMark) InterGuild::SetSprite(spriteMark, mark);
    labelName->setText(name);
}

// ---- Window

void InterGuildWarPopup::created()
{
    bCloseable = true;
    // Leaves the points blank until the first status reply brings the real numbers.
    labelPersonalPoint->setText("");
    labelGuildPoint->setText("");
}

void InterGuildWarPopup::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Without an alarm, the names and marks stay as they are, and the rest of the window still
    // works.
    if (const auto alarm = MunpaArenaAlarm::Get())
        for (size_t i = 0; i < guildInfo.size(); ++i) guildInfo[i].SetInfo(alarm->MunpaName[i], alarm->MunpaMark[i]);
    RequestWarStatus();
    toggleTab[0]->setValue(true);
    // Called directly, so that the first page shows even if the toggle was already on and gives no
    // notice.
    ShowTab(0);
}

void InterGuildWarPopup::ShowTab(size_t tab)
{
    // Leaves the pages alone when the notice comes from a toggle that is off.
    if (!toggleTab[tab]->value()) return;
    for (size_t i = 0; i < goToggle.size(); ++i) goToggle[i]->setActive(i == tab);
}

void InterGuildWarPopup::RequestWarStatus()
{
    const auto onReply = [this](const Held<_PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO>& reply) {
        // Comes before the check of the return code, so that a failed status reply also allows
        // purchases again.
        request = false;
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        // Sides count from 1 and the arrays from 0, so side 2 reads index 1. Without a side, the
        // lists, the shop and the guild points keep their last state.
        if (const int32_t team = ownTeam(); team == 1 || team == 2) {
            const auto side = static_cast<size_t>(team - 1);
            SetMember(team, reply->ArenaPlayer);
            SetShopItem(team, reply->nSpawn[side]);
            guildPoint = reply->nPoint[side];
        }
        // A player who is not in the list keeps the personal points known so far.
        const auto own = std::ranges::find(reply->ArenaPlayer, user().dwPlayerID, &_ARENA_PLAYER::dwPlayerID);
        if (own != reply->ArenaPlayer.end()) personalPoint = own->nPoint;
        labelPersonalPoint->setText(UICommon::GetDigitNumber(personalPoint));
        labelGuildPoint->setText(UICommon::GetDigitNumber(guildPoint));
        return reply->nReturnCode;
    };
    packets().Send_RequestMunpaArenaBattleInfo({this, onReply}, user().MunpaData.dwMunpaID, user().dwPlayerID);
}

void InterGuildWarPopup::SetMember(int32_t team, std::span<const _ARENA_PLAYER> arenaPlayer)
{
    // Both tables are emptied before refilling, or each status reply would add the same rows
    // again.
    for (const auto& table : {tableMemberMyGuild, tableMemberEnemyGuild}) UICommon::DestroyActiveChild(table->object());
    for (const _ARENA_PLAYER& player : arenaPlayer) {
        // Entries with player ID 0 are unused.
        if (player.dwPlayerID == 0) continue;
        // Anyone whose team is not the player's own goes to the enemy table.
        const auto& table = player.nTeam == team ? tableMemberMyGuild : tableMemberEnemyGuild;
        const auto row = baseMemberItem.copy(table->object());
        row->labelLevel->setText(std::to_string(player.nLevel));
        row->labelName->setText(player.szNickName);
        row->labelKill->setText(std::to_string(player.nKillCount));
    }
    tableMemberMyGuild->reposition();
    tableMemberEnemyGuild->reposition();
}

// ---- Purchases

void InterGuildWarPopup::SetShopItem(int32_t team, int32_t spawn)
{
    for (const auto& table : {tableItemPersonal, tableItemGuild}) UICommon::DestroyActiveChild(table->object());
    const auto tables = TableManager::instance();
    // Selects the rows of the player's side that lead to a further skill, which leaves out those
    // with a next skill of 0.
    const auto skills = tables->Query("dwGuildType == {0} and dwNextSkilIID != {1}", tables->mTableGuildWar, team, 0);
    std::vector<int32_t> groups;
    // Collects each aura group once, in table order. Rows of groups 4, 4, 6, 4 give 4 and 6, and
    // so one shop entry at most for each.
    for (const auto* const row : skills)
        if (std::ranges::find(groups, row->AuraGroup()) == groups.end()) groups.push_back(row->AuraGroup());
    for (const int32_t group : groups) {
        if (const _AURA_DATA* const aura = auraOf(group)) { // next level
            // Finds the offer by the skill that the player's aura has now. Without such a row, the
            // group gets no entry.
            const auto next =
                tables->Query("dwSkilIID == {0} and dwGuildType == {1}", tables->mTableGuildWar, aura->nSkillID, team);
            InsertShopItem(next.empty() ? nullptr : next[0]);
            continue;
        }
        // Without an aura of the group, the offer is the first row marked to be shown.
        const auto first = std::ranges::find_if(
            skills, [group](const auto* row) { return row->dwShow == 1 && row->AuraGroup() == group; });
        InsertShopItem(first == skills.end() ? nullptr : *first);
    }
    // The guard on offer depends on the spawn value that the server reports for the player's side.
    const auto guard = tables->Query("dwGuildType == {0} and dwCreatureID == {1}", tables->mTableGuildWar, team, spawn);
    InsertShopItem(guard.empty() ? nullptr : guard[0]);
    tableItemPersonal->reposition();
    tableItemGuild->reposition();
}

void InterGuildWarPopup::InsertShopItem(const _TABLE_GUILDWAR* tblGuildWar)
{
    // Accepts null, so that callers can pass on a search without a result. Rows for any other
    // buyer type are left out too.
    if (!tblGuildWar || (tblGuildWar->dwBuyerType != Player && tblGuildWar->dwBuyerType != Guild)) return;
    const bool isForGuild = tblGuildWar->dwBuyerType == Guild;
    const auto row = basePopupItem.copy((isForGuild ? tableItemGuild : tableItemPersonal)->object());
    row->SetData(*tblGuildWar, {this, &InterGuildWarPopup::Buy});
    // Every player sees the guild's goods, but only someone in the master's place can press their
    // buttons.
    row->SetButtonEnable(!isForGuild || InterGuild::IsInMastersPlace());
}

void InterGuildWarPopup::Buy(const _TABLE_GUILDWAR& goods)
{
    const bool isForGuild = goods.dwBuyerType == Guild;
    // Checks the rank again, since it may have changed after the row was made.
    if (request || (isForGuild && !InterGuild::IsInMastersPlace())) return;
    // Points equal to the price are enough: with 300 points, a price of 300 passes and 301 is
    // refused.
    if ((isForGuild ? guildPoint : personalPoint) < goods.dwPriceValue) {
        constexpr int32_t ofGuild = 88, own = 618;
        InterMessage::Set(TableHelper::GetString(isForGuild ? ofGuild : own));
        return RequestWarStatus(); // the points may have changed
    }
    const std::string price = StringMng::Format(TableHelper::GetString(779), goods.dwPriceValue);
    // Copies the ID, because the answer comes later and needs nothing else from the row.
    ShopPriceButton::Ask(goods.Name(), goods.Description(), price,
                         {this, [this, id = goods.dwID] { RequestBuyItem(id); }});
}

void InterGuildWarPopup::RequestBuyItem(int32_t id)
{
    // Sets the flag and reads its old value in one step, so a second confirmation before the
    // status reply sends nothing.
    if (std::exchange(request, true)) return;
    const auto onReply = [this](const Held<_PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO>& reply) {
        // Runs whatever the return code is. It refreshes the points and the offers, and its reply
        // clears `request`.
        RequestWarStatus();
        return reply->nReturnCode;
    };
    packets().Send_requestMunpaArenaShopInfo({this, onReply}, id, user().MunpaData.dwMunpaID, user().dwPlayerID);
}
