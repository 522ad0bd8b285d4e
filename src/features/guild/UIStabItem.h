/*
 * Declares the row shared by all four lists. Bounty rows and kill records use separate sets of
 * labels, and each SetData overload fills just one of them. The buttons work on the stored player
 * id and tab.
 */
#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

struct StabEnemy;
struct StabMember;
struct StabPlayer;

/// List item of a bounty or a kill record.
class UIStabItem : public UIInternalBase
{
public:
    // Filled for bounties, from StabPlayer.
    Opt<Sprite> sprite;
    Opt<Label> labelName, labelLevel, labelMunpaName, labelBattleValue, labelCount;
    Opt<Button> btnMove, btnAccept, btnSearch, btnReject;
    // Filled by ShowKills for both rankings.
    Opt<Label> labelRanking, labelNickName, labelStabName, labelStabCount, labelTime;

    void SetData(const StabPlayer& data, int32_t tab);
    void SetData(const StabMember& data, int32_t ranking);
    void SetData(const StabEnemy& data, int32_t ranking);

    LAYOUT_FIELDS(sprite, labelName, labelLevel, labelMunpaName, labelBattleValue, labelCount, btnMove, btnAccept,
                  btnSearch, btnReject, labelRanking, labelNickName, labelStabName, labelStabCount, labelTime)
    LAYOUT_HANDLERS(On(btnMove, onMove), On(btnAccept, onAccept), On(btnSearch, onSearch), On(btnReject, onReject))

private:
    void onMove();   // travels to the player
    void onAccept(); // accepts the bounty for guild gold
    void onSearch();
    void onReject();
    // Called by replies. Removes the row from the UIStab that owns it, so this object must not be
    // used afterwards.
    void RemoveItem();
    void ShowKills(int32_t ranking, const UserText& name, const UserText& other, int32_t count,
                   const class DateTime& last);

    // Set only by the overload for StabPlayer, and 0 in other rows.
    uint32_t _playerid = 0;
    int32_t _tabIndex = 0;
};
