#pragma once

#include "engine/Slots.h"
#include "engine/ui/Input.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "features/social/FriendItem.h"
#include "features/social/UIDeathHistory.h"
#include "ui/UIReuseContainer.h"

#include <array>
#include <functional>
#include <span>
#include <vector>

class Json;

/// Lists of friends, friend requests and enemies. The lists stay in memory after the window is unloaded.
class UIFriend : public UIInternalBase
{
public:
    enum Tab : int32_t { Friends, HaveAsked, WereAsked, Suggested, Found, Enemies, EnemyGuilds };
    using List = std::vector<Held<BaseData>>;
    inline static std::array<List, 7> listFriends; // by tab

    /// Updates the friends and the friend requests from the reply to "loadfriend".
    static void TakeFriends(const Json& reply);
    /// Accepts or declines a friend request.
    static void Answer(uint32_t playerid, bool accepts);
    /// Whether the friend limit allows another friend. Shows a message if not.
    static bool CheckAddFriend();
    /// Whether `playerid` is already a friend, or has an open friend request from the player.
    static bool IsFriendOrAsked(uint32_t playerid);
    /// Joins the texts that `func` returns for the first `imax` entries into a list such as "{1,2,3}". Leaves out empty texts.
    /// `count` receives the number of texts in the list.
    static std::string FindFriendItemString(const List& list, int32_t imax,
                                            const std::function<std::string(const BaseData&)>& func, int32_t& count);
    static void RemoveFriendItem(int32_t tab, const List& rows);
    /// Updates the visible list items.
    static void Repaint();

    // ---- Friendship points (hearts)
    /// Returns the friends that can receive a heart now.
    static std::vector<uint32_t> GetSocialPointSendGift();
    /// Returns the ids of loaded mails with hearts from friends, at most one for each friend.
    static std::vector<uint32_t> GetSocialPointReceiveMail();

    // ---- Panel
    int32_t tab = Friends;
    bool bLevelCompare = true; // friends are sorted by level, else by last login
    bool bLevelDescending = true, bLastTimeDescending = true;

    std::array<Ref<Toggle>, 7> toggleTab;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<FriendItem> baseFriendItem;
    Ref<Input> uiInput; // player search
    Ref<Label> labelCountValue, labelEmptyMessage;
    Ref<Label> labelFriend_SortLevel, labelFriend_SortTime;
    Opt<Label> labelArrowLevel, labelArrowTime;    // rotated for the other direction
    Opt<Sprite> spriteSendGift, spriteReceiveMail; // badges: hearts to send, hearts to take
    Ref<UIDeathHistory> deathHistory;

    /// Reloads the current tab. Does nothing for suggestions that are already listed, or for a search without text.
    void UpdateTab();
    void DoneReposition();

    LAYOUT_FIELDS(toggleTab, uiReuseContainer, baseFriendItem, uiInput, labelCountValue, labelEmptyMessage,
                  labelFriend_SortLevel, labelFriend_SortTime, labelArrowLevel, labelArrowTime, spriteSendGift,
                  spriteReceiveMail, deathHistory)
    LAYOUT_HANDLERS(On(toggleTab, OnTab1, OnTab2, OnTab3, OnTab4, OnTab5, OnTab6, OnTab7), On(uiInput, OnFindFriend),
                    OnReceive_Refresh, OnReceive_AllAccept, OnReceive_AllReject, OnSend_Refresh, OnSend_AllCancel,
                    OnRandom_Refresh, OnRandom_AllRequest, OnEnemy_Refresh, OnFriend_SocialPointAllSend,
                    OnFriend_SocialPointAllReceive, OnFriend_SortLevel, OnFriend_SortTime, OnDeathHistory)

protected:
    void created() override;
    void Opening() override;

private:
    void OnTab1() { SetToggleTab(Friends); }
    void OnTab2() { SetToggleTab(HaveAsked); }
    void OnTab3() { SetToggleTab(WereAsked); }
    void OnTab4() { SetToggleTab(Suggested); }
    void OnTab5() { SetToggleTab(Found); }
    void OnTab6() { SetToggleTab(Enemies); }
    void OnTab7() { SetToggleTab(EnemyGuilds); }
    void SetToggleTab(int32_t newTab);
    void LoadAgain();
    void Refresh();
    void ShowChanged();

    void OnFindFriend();
    void OnReceive_Refresh() { Refresh(); }
    void OnReceive_AllAccept();
    void OnReceive_AllReject();
    void OnSend_Refresh() { Refresh(); }
    void OnSend_AllCancel();
    void OnRandom_Refresh();
    void OnRandom_AllRequest();
    void OnEnemy_Refresh() { UpdateTab(); }
    void OnFriend_SocialPointAllSend();
    void OnFriend_SocialPointAllReceive();
    void OnFriend_SortLevel() { Sort(true); }
    void OnFriend_SortTime() { Sort(false); }
    void OnDeathHistory();

    void OnResetData(int32_t index, const Ref<GameObject>& go);
    void ShowRows();
    void Sort(bool byLevel);
    void SortFriends() const;
    void ShowSorting();
    void ShowMarks();
    void ShowCount();
    static void Show(int32_t tab, List rows);
    /// Sends an action for the first `imax` entries of the current tab, in several requests if necessary. `text`: id of the
    /// message after each successful request.
    void RequestAll(const std::string& action, int32_t imax, uint32_t text);
    template <class Row>
    static void Request(int32_t tab, const std::string& action, const char* name, const std::string& nickname = {});

    /// The displayed list. It can contain players that are no longer in the tab's list, so that a double tap does not hit the
    /// next player.
    List shown_;
};
