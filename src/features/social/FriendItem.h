#pragma once

#include "engine/Slots.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/social/FriendData.h"
#include "ui/UIInternalBase.h"

/// A row of the lists of friends: somebody, or a guild, and what the player can do about them.
class FriendItem : public UIInternalBase
{
public:
    using Done = Callback<void(bool)>; // whether it has worked

    // ---- For every window that shows other players. But for a gift, the action hears nothing without an answer.
    /// The player wants this friend, who has asked him.
    static void RequestAllowFriend(uint32_t friendid, Done actionDone = {});
    static void RequestInviteFriend(uint32_t friendid, Done actionDone = {});
    /// He is no friend any more, or will not be one. `state`: what he is on the page, as in FriendData. Whoever only asks
    /// there, or is asked, stays a friend when he has become one meanwhile.
    static void RequestKickoutFriend(uint32_t friendid, Done actionDone = {}, uint8_t state = FriendData::isFriend);
    /// A gift of friendship points, which the player gets some for.
    static void RequestSocialPointSend(uint32_t friendid, Done actionDone = {});
    /// One of the first three for several: {1,2,3}.
    static void Request(const std::string& action, const std::string& friendids, Done actionDone,
                        uint8_t state = FriendData::isFriend);
    /// One of these is on its way: a list may know of it already, or not yet.
    static bool IsRequesting();

    // ---- The row
    Held<BaseData> baseData;
    int32_t tabIndex = 0; // of UIFriend

    Opt<Sprite> spriteBadge; // the player has not seen it yet
    Ref<Sprite> sprite;
    Opt<Label> labelIndex;
    Ref<Label> labelName, labelLevel, labelLasttime;
    Opt<Label> labelRemainTime, labelMunpaName, labelBattleValue;
    Opt<Table> uiTable; // of the buttons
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
    /// Once that has worked, the row goes, and the player reads this about him.
    Done RemoveFriendItem(uint32_t text = 0) const;
};
