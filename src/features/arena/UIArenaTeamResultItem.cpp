/*
 * Shows one fighter's statistics after a team match and offers a friend request. `SetData` stores
 * the record and the fighter's shares of the team's damage. It leaves the damage bar and label
 * alone, so `ChangeDamage` must follow to fill them.
 */
#include "features/arena/UIArenaTeamResultItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/FriendItem.h"
#include "player/User.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(UIArenaTeamResultItem)
}

void UIArenaTeamResultItem::SetData(const _ARENA_DATA& data, int32_t give, int32_t get,
                                    ArenaManager::TeamColor teamColor)
{
    const auto share = [](int32_t own, int32_t all) {
        // 300 of 1200 gives 0.25; a team total of 0 gives 0 instead of a division by zero.
        return all > 0 ? static_cast<float>(own) / static_cast<float>(all) : 0;
    };
    arenaData = data;
    giveDamage = share(data.nGiveDamage, give);
    getDamage = share(data.nGetDamage, get);
    const bool hasTeam = teamColor != ArenaManager::TeamColor::None;
    // `None` has no entry to look up in the team colors, so white is used.
    const Color color = hasTeam ? ArenaManager::teamColor.at(static_cast<size_t>(teamColor)) : Color{1, 1, 1, 1};
    // Pads the job to two digits: job 3 gives `UI_Party_icon_03`.
    spriteJobIcon->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", data.nJob));
    spriteJobIcon->setColor(color);
    spriteDamage->setColor(color);
    labelLevel->setText(std::to_string(data.nArenaLevel));
    labelName->setText(data.szNickName);
    labelBattlePower->setText(UICommon::GetDigitNumber(std::lrint(data.fBattlepower)));
    labelKill->setText(std::to_string(data.nKillCount));
    labelDeath->setText(std::to_string(data.nDieCount));
    const bool isOwn = data.nPlayerID == user().dwPlayerID;
    UICommon::Show(buttonFriend, !isOwn);
    UICommon::Show(spriteMyInfo, isOwn);
    UICommon::SetEnable(buttonFriend, !EntityMgr::instance()->IsInFriendList(data.nPlayerID));
}

void UIArenaTeamResultItem::ChangeDamage(bool give)
{
    progressDamage->setValue(give ? giveDamage : getDamage);
    labelDamage->setText(UICommon::GetDigitNumber(give ? arenaData.nGiveDamage : arenaData.nGetDamage));
}

void UIArenaTeamResultItem::OnClickFriend()
{
    // Disabled before the request so that a second tap can't repeat it.
    UICommon::SetEnable(buttonFriend, false);
    FriendItem::RequestInviteFriend(arenaData.nPlayerID);
}
