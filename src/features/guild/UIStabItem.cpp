/*
 * Fills one row of the bounty lists and runs its buttons. The SetData overloads serve two kinds of
 * rows: bounties with a player's details, and kill records through ShowKills. The buttons use the
 * player id and tab stored for a bounty. Accepting and rejecting first check the player's rights,
 * then ask, then send a request, and the reply removes the row through RemoveItem. As a reload can
 * destroy rows in the meantime, callbacks hold a Ref and test it, or copy what they need.
 */
#include "features/guild/UIStabItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "features/guild/InterGuild.h"
#include "features/guild/StabData.h"
#include "features/guild/UIGuild.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIStab.h"
#include "features/quests/Journey.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UIStabItem.json", UIStabItem)

constexpr int32_t hunted = 0;       // tab index
// The handlers below show their own message for this code alone.
constexpr int32_t unexplained = -1; // earlier services: not enough gold, not found, or no reply

/// Whether the player may accept or remove bounties. Shows a message if not.
bool mayDecide()
{
    if (GameData::Inst()->bIsGuildManager()) return true;
    MessageBox::Set(TableHelper::GetString(848));
    return false;
}
} // namespace

void UIStabItem::SetData(const StabPlayer& data, int32_t tab)
{
    constexpr int32_t ofLevel = 717, askedBy = 823;
    // The buttons read the id and tab later. Rows of kill records never set them.
    _playerid = data.playerid;
    _tabIndex = tab;
    AtlasLink::UISprite(sprite, GameData::GetClassIcon(data.gender, data.wclass), true);
    labelName->setText(data.nickname);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(ofLevel), data.level));
    labelMunpaName->setText(data.munpaname);
    labelBattleValue->setText(UICommon::GetDigitNumber(data.battlepower));
    labelCount->setText(tab == hunted ? StringMng::Format(TableHelper::GetString(askedBy), data.count) : "");
    // A bounty can be either travelled to or accepted: the first tab shows one button, the other
    // tab the other.
    UICommon::Show(btnMove, tab == hunted);
    UICommon::Show(btnAccept, tab != hunted);
}

void UIStabItem::SetData(const StabMember& data, int32_t ranking)
{
    ShowKills(ranking, data.nickname, data.enemy_nickname, data.count, data.lasttime);
}

void UIStabItem::SetData(const StabEnemy& data, int32_t ranking)
{
    // The killer comes first here, followed by the killer's guild. In the overload above, the
    // member comes first and then the victim.
    ShowKills(ranking, data.enemy_nickname, data.enemy_munpaname, data.count, data.lasttime);
}

void UIStabItem::ShowKills(int32_t ranking, const UserText& name, const UserText& other, int32_t count,
                           const DateTime& last)
{
    labelRanking->setText(std::to_string(ranking));
    labelNickName->setText(name);
    labelStabName->setText(other);
    labelStabCount->setText(std::to_string(count));
    // Uses the server's clock, so a wrong local clock does not distort the elapsed time.
    labelTime->setText(UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - last));
}

// ---- Buttons

void UIStabItem::onSearch()
{
    window<InterCharacterInfoOther>(NGType::CharacterInfoOther)->OnOpen(static_cast<int32_t>(_playerid));
}

void UIStabItem::onMove()
{
    // Captures the board instead of the row, so the journey can start even if the list was
    // reloaded before the reply.
    const auto found = [board = baseNGUI](const Held<_PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER>& reply) {
        TravelTo(reply->nZoneID, Vector3(reply->vPos), Vector3(reply->vFace), board);
    };
    const auto lost = [](int32_t code) {
        if (code == unexplained) MessageBox::Set(TableHelper::GetString(850));
    };
    packets().Send_ReqFindWantedPlayer(covered(found, lost), _playerid);
}

void UIStabItem::onAccept()
{
    if (!mayDecide()) return;
    // The gold is updated in any case, the row only if it still exists.
    const auto accepted = [row = Ref(this)](const Held<_PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER>& reply) {
        user().MunpaData.nGold = reply->nMunpaGold;
        if (row) row->RemoveItem();
        window<InterGuild>(NGType::Guild)->uiGuild->info->UpdateMunpaGold();
    };
    const auto refused = [](int32_t code) {
        if (code == unexplained) MessageBox::Set(TableHelper::GetString(828));
    };
    // The question shows the price in gold. The id is copied now, because the row may be gone when
    // the player answers.
    MessageBox::Ask(
        StringMng::Format(TableHelper::GetString(813), labelName->text(), Define::REGIST_MUNPA_WANTED_PLAYER_GOLD),
        [=, id = _playerid] { packets().Send_ReqAllowWantedPlayer(covered(accepted, refused), id); });
}

void UIStabItem::onReject()
{
    if (!mayDecide()) return;
    // Copies the id and the tab for the same reason, as the answer and the reply both come later.
    const auto request = [row = Ref(this), id = _playerid, tab = _tabIndex] {
        const auto remove = covered([row](const auto&) {
            if (row) row->RemoveItem();
        });
        // An active bounty is deleted, while one that was merely requested is withdrawn. Each has
        // its own packet.
        if (tab == hunted)
            packets().Send_ReqDeleteWantedPlayer(remove, id);
        else
            packets().Send_ReqUnRegistWantedPlayer(remove, id);
    };
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(814), labelName->text()), request);
}

void UIStabItem::RemoveItem()
{
    // Needs a UIStab above the row. The call destroys the row's object, so no member may be used
    // after it.
    object()->getAbove<UIStab>()->RemoveStabItem(_tabIndex, this);
    EntityMgr::instance()->UpdateMunpaEnemyList(); // the attack mode "Bounties" uses it
}
