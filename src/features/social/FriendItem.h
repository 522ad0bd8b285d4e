#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/social/FriendData.h"
#include "ui/UIInternalBase.h"

/// List item in the friends window: a player or guild, with buttons for the possible actions.
class FriendItem : public UIInternalBase
{
public:
    using Done = Callback<void(bool)>; // receives whether the request was successful

    // ---- Requests for all windows with other players. Without a reply, the callback does not run, except for gifts.
    /// Accepts a friend request, unless the friend list is full.
    static void RequestAllowFriend(uint32_t friendid, Done actionDone = {});
    static void RequestInviteFriend(uint32_t friendid, Done actionDone = {});
    /// Removes a friend, or declines or withdraws a friend request. `state`: the relation that the window shows, as in
    /// FriendData. Only `isFriend` allows the removal of a friendship.
    static void RequestKickoutFriend(uint32_t friendid, Done actionDone = {}, uint8_t state = FriendData::isFriend);
    /// Sends friendship points to a friend. The player receives some, too.
    static void RequestSocialPointSend(uint32_t friendid, Done actionDone = {});
    /// Sends the web API request `action` for the players in `friendids`, a list of ids such as "{1,2,3}".
    static void Request(const std::string& action, const std::string& friendids, Done actionDone,
                        uint8_t state = FriendData::isFriend);
    /// Whether the current character has a pending request that changes friends or friend requests. A friend list that arrives
    /// meanwhile may be outdated.
    static bool IsRequesting();

    // ---- List item
    Held<BaseData> baseData;
    int32_t tabIndex = 0; // tab of UIFriend

    Opt<Sprite> spriteBadge; // new entry
    Ref<Sprite> sprite;
    Opt<Label> labelIndex;
    Ref<Label> labelName, labelLevel, labelLasttime;
    Opt<Label> labelRemainTime, labelMunpaName, labelBattleValue;
    Opt<Table> uiTable; // parent of the buttons
    Opt<Button> uiButtonGet, uiButtonSend, uiButtonSearch, uiButtonRemove, uiButtonAccept, uiButtonReject,
        uiButtonCancel, uiButtonRequest, uiButtonEnemyMunpa, uiButtonCancelEnemy, uiButtonSearchMunpa;

    void Clear();
    void SetData(const Held<FriendData>& friendData, int32_t tabIndex);
    void SetEnemyData(const Held<EnemyData>& enemyData);
    void SetMunpaData(const Held<EnemyMunpaData>& munpaData);
    void SetlIndex(int32_t index);

    LAYOUT_FIELDS(spriteBadge, sprite, labelIndex, labelName, labelLevel, labelLasttime, labelRemainTime,
                  labelMunpaName, labelBattleValue, uiTable, uiButtonGet, uiButtonSend, uiButtonSearch, uiButtonRemove,
                  uiButtonAccept, uiButtonReject, uiButtonCancel, uiButtonRequest, uiButtonEnemyMunpa,
                  uiButtonCancelEnemy, uiButtonSearchMunpa)
    LAYOUT_HANDLERS(On(uiButtonGet, OnFriend_SocialPointGet), On(uiButtonSend, OnFriend_SocialPointSend),
                    On(uiButtonSearch, OnFriend_Search), On(uiButtonRemove, OnFriend_Remove),
                    On(uiButtonAccept, OnReceive_Accept), On(uiButtonReject, OnReceive_Reject),
                    On(uiButtonCancel, OnSend_Cancel), On(uiButtonRequest, OnRandom_Request),
                    On(uiButtonEnemyMunpa, OnSendWantedPlayer), On(uiButtonCancelEnemy, OnEnemyCancel),
                    On(uiButtonSearchMunpa, OnSearchMunpa))

private:
    void OnFriend_SocialPointGet();
    void OnFriend_SocialPointSend();
    void OnFriend_Search();
    void OnFriend_Remove();
    void OnReceive_Accept();
    void OnReceive_Reject();
    void OnSend_Cancel();
    void OnRandom_Request();
    void OnSendWantedPlayer();
    void OnEnemyCancel();
    void OnSearchMunpa();

    void ShowPlayer(const Held<FriendData>& player, int32_t tab);
    void ShowButtons(std::initializer_list<Opt<Button>> shown);
    /// Returns a callback for a request about this player. If the request succeeds, the callback removes the player from the
    /// tab's list in UIFriend::listFriends. `text`: id of a message to show with the player's name; 0: none.
    Done RemoveFriendItem(uint32_t text = 0) const;
};
