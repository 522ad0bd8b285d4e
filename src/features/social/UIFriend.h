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

/// The lists of friends, of those who want to be, and of enemies. They stay known when the window is gone.
class UIFriend : public UIInternalBase
{
public:
    enum Tab : int32_t { Friends, HaveAsked, WereAsked, Suggested, Found, Enemies, EnemyGuilds };
    using List = std::vector<Held<BaseData>>;
    inline static std::array<List, 7> listFriends; // by tab

    /// The first three of them, from the reply to "loadfriend".
    static void TakeFriends(const Json& reply);
    /// The player says whether he wants this friend, who has asked him.
    static void Answer(uint32_t playerid, bool accepts);
    /// Whether there is room for another friend. If not, the player reads it.
    static bool CheckAddFriend();
    /// There is nothing to ask him.
    static bool IsFriendOrAsked(uint32_t playerid);
    /// "{1,2,3}", from what the function makes of the first `imax` rows; without those that it has no text for. `count`
    /// gets how many there are.
    static std::string FindFriendItemString(const List& list, int32_t imax,
                                            const std::function<std::string(const BaseData&)>& func, int32_t& count);
    /// They no longer belong into this list.
    static void RemoveFriendItem(int32_t tab, const List& rows);
    /// What is in the rows has changed.
    static void Repaint();

    // ---- Hearts
    /// The friends who can get one now.
    static std::vector<uint32_t> GetSocialPointSendGift();
    /// The mail with those that have come.
    static std::vector<uint32_t> GetSocialPointReceiveMail();

    // ---- The panel
    int32_t tab = Friends;
    bool bLevelCompare = true; // friends are in the order of their levels, or else of when they were there last
    bool bLevelDescending = true, bLastTimeDescending = true;

    std::array<Ref<Toggle>, 7> toggleTab;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<FriendItem> baseFriendItem;
    Ref<Input> uiInput; // looks for players
    Ref<Label> labelCountValue, labelEmptyMessage;
    Ref<Label> labelFriend_SortLevel, labelFriend_SortTime;
    Opt<Label> labelArrowLevel, labelArrowTime;    // upside down for the other direction
    Opt<Sprite> spriteSendGift, spriteReceiveMail; // there are some to be sent, or taken
    Ref<UIDeathHistory> deathHistory;

    /// Asks for what is on the present tab, and shows it when it is there.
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
    /// For the first so many rows of the present tab. The player reads how many there were, and they go.
    void RequestAll(const std::string& action, int32_t imax, uint32_t text);
    template <class Row>
    static void Request(int32_t tab, const std::string& action, const char* name, const std::string& nickname = {});

    /// The list of the tab, with those who have left it while the player looks: the next one would come under his finger.
    List shown_;
};
