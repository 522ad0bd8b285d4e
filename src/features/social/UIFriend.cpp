/*
 * Keeps the lists of friends, requests, suggestions, search results and enemies in static memory,
 * and draws the selected one while the panel is loaded. TakeFriends() replaces three lists from
 * one reply, while Request() fills a single list and hands it to Show(). The panel draws from
 * `shown_`, a copy of the current tab's list, so a changed list becomes visible only after
 * DoneReposition(), ShowChanged() or Sort() has copied it. Bulk actions send ids to the server and
 * change the lists only after success, either through RemoveFriendItem() or by requesting the
 * friend list again.
 */
#include "features/social/UIFriend.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Task.h"
#include "engine/Theme.h"
#include "engine/Timed.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterFriend.h"
#include "features/social/UIMail.h"
#include "net/Leaderboard.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

#include <algorithm>
#include <ranges>

namespace
{
PART("UI/Parts/UIFriend.json", UIFriend)

/// Returns the panel, or null while the window is not loaded.
Ref<UIFriend> panel()
{
    const auto window = NGUIManager::instance()->GetUI<InterFriend>(NGType::Friend, false);
    return window ? window->uiFriend : nullptr;
}

std::string idOf(const BaseData& row) { return std::to_string(row.playerid); }

// The cast is unchecked, so the row must hold a FriendData. TakeFriends() and
// Request<FriendData>() store that type in the tabs before Enemies; do not call this for rows of
// the enemy tabs.
const FriendData& playerOf(const Held<BaseData>& row) { return static_cast<const FriendData&>(*row); }

// Tells an empty list from one that has not arrived yet: ShowRows() shows the message for an empty
// tab only if its entry is true.
std::array<bool, 7> isKnown{}; // by tab: list received

// The lists outlive the window, so without this the next character would start with the previous
// character's friends and requests.
ON_CHARACTER_LEFT
{
    isKnown = {};
    for (auto& list : UIFriend::listFriends) list.clear();
}

/// Shows notices about new friend requests, with links for answering them.
void notifyRequests()
{
    // Passes the complete current list on each call, also when it has become empty, and not just
    // the newcomers.
    const auto& askers = UIFriend::listFriends[UIFriend::HaveAsked];
    InterChattingMini::NotifyRequests("Friend.Asks", askers | std::views::transform(playerOf));
}

// Finds out who answered by comparing `asked`, the requests before a reply, with the lists after
// it, so the lists must be filled first. With `asked` {5, 7, 9}, open requests {7} and friends
// {5}, player 5 has accepted, 9 has refused and 7 has not answered. Requests that the player
// cancelled cause no notice if RemoveFriendItem() has already taken them out of the list.
void notifyAnswers(const UIFriend::List& asked)
{
    constexpr int32_t isFriend = 41;
    const bool isFull = std::ssize(UIFriend::listFriends[UIFriend::WereAsked]) >= Define::MAX_FRIEND_REQUEST;
    const auto isIn = [](UIFriend::Tab list, const Held<BaseData>& row) {
        return std::ranges::count(UIFriend::listFriends[list], row->playerid, &BaseData::playerid) > 0;
    };
    for (const auto& row : asked) {
        if (isIn(UIFriend::WereAsked, row)) continue;
        const bool agrees = isIn(UIFriend::Friends, row);
        if (isFull && !agrees) continue; // full list: not a refusal
        const std::string text = agrees ? TableHelper::GetString(isFriend) : Localization::text("Friend.Refused");
        InterChattingMini::AddNotice(StringMng::Format(text, playerOf(row).nickname));
    }
}
} // namespace

TimeSpan FriendData::remainTime() const
{
    // Counts down one day from the gift by the server's clock, so the device clock has no
    // influence. A gift at 10:00 leaves 18 hours at 16:00; after a full day the result is zero or
    // negative.
    return gifttime + TimeSpan::days(1) - GameData::Inst()->GetServerDateTimeNow();
}

// ---- Lists

void UIFriend::TakeFriends(const Json& reply)
{
    // The position is the state from the server: 0 is a request to the player, 1 a friend, 2 a
    // request by the player.
    constexpr std::array<size_t, 3> tabMask{HaveAsked, Friends, WereAsked}; // list of each state
    // Copied before the lists are cleared, because notifyAnswers() needs the old requests.
    const List asked = listFriends[WereAsked];
    for (const size_t list : tabMask) {
        listFriends[list].clear();
        isKnown[list] = true;
    }
    for (const Json& entry : reply["friends"].items())
        Guard("a friend", [&] {
            const auto row = std::make_shared<FriendData>(fromJson<FriendData>(entry));
            // The range check must come before the lookup: a state above 2 would read past the end
            // of `tabMask`. Such entries and those without a player id are left out.
            if (row->playerid != 0 && row->state < tabMask.size()) listFriends[tabMask[row->state]].push_back(row);
        });
    notifyRequests();
    notifyAnswers(asked);
    const auto shown = panel();
    if (!shown) return;
    // The sort settings belong to the panel, so the friends are sorted here only while it is
    // loaded.
    shown->SortFriends();
    // Only the first three tabs have new lists. The others keep their rows and are just redrawn.
    shown->tab <= WereAsked ? shown->ShowChanged() : Repaint();
    const auto isNew = [](const Held<BaseData>& row) {
        return playerOf(row).mailid != 0 && !UIMail::IsMailItem(playerOf(row).mailid);
    };
    if (std::ranges::any_of(listFriends[Friends], isNew)) // a heart can be taken once its mail is loaded
        UIMail::UpdateMail([](int32_t) { Repaint(); });
}

void UIFriend::Answer(uint32_t playerid, bool accepts)
{
    const auto& asked = listFriends[HaveAsked];
    const auto row = std::ranges::find(asked, playerid, &BaseData::playerid);
    if (row == asked.end()) return InterMessage::Set(Localization::text("Friend.AsksNoMore"));
    // Holds the row itself, because a new reply may replace the list before the answer arrives,
    // and the nickname is still needed for the message.
    const auto done = [row = *row, accepts](bool hasWorked) {
        constexpr int32_t accepted = 41, refused = 42;
        if (!hasWorked) return;
        InterMessage::Set(
            StringMng::Format(TableHelper::GetString(accepts ? accepted : refused), playerOf(row).nickname));
        RemoveFriendItem(HaveAsked, {row});
    };
    accepts ? FriendItem::RequestAllowFriend(playerid, done)
            : FriendItem::RequestKickoutFriend(playerid, done, FriendData::hasAsked);
}

void UIFriend::Show(int32_t list, List rows)
{
    // Replaces the whole list. If its tab is open, DoneReposition() also drops rows of removed
    // players that ShowChanged() had kept.
    listFriends[static_cast<size_t>(list)] = std::move(rows);
    isKnown[static_cast<size_t>(list)] = true;
    if (const auto shown = panel(); shown && shown->tab == list) shown->DoneReposition();
}

void UIFriend::RemoveFriendItem(int32_t list, const List& rows)
{
    // Compares ids and not pointers: a reply that arrived in the meantime may have rebuilt the
    // list with new objects for the same players.
    std::erase_if(listFriends[static_cast<size_t>(list)], [&](const Held<BaseData>& row) {
        return std::ranges::any_of(rows, [&](const Held<BaseData>& gone) { return gone->playerid == row->playerid; });
    });
    notifyRequests(); // allows a notice for a repeated request
    if (const auto shown = panel(); shown && shown->tab == list) shown->ShowChanged();
}

void UIFriend::Repaint()
{
    // Redraws the rows from `shown_` and does not pick up added or removed players; ShowChanged()
    // does that.
    const auto shown = panel();
    if (!shown) return;
    shown->uiReuseContainer->Repaint();
    shown->ShowMarks();
}

bool UIFriend::CheckAddFriend()
{
    if (std::ssize(listFriends[0]) < Define::MAX_FRIEND) return true;
    InterMessage::Set(TableHelper::GetString(34));
    return false;
}

bool UIFriend::IsFriendOrAsked(uint32_t playerid)
{
    // Looks only at the lists in memory, so the result is false for everybody until they have been
    // received.
    return std::ranges::any_of(std::array{Friends, WereAsked}, [playerid](Tab list) {
        return std::ranges::count(listFriends[list], playerid, &BaseData::playerid) > 0;
    });
}

std::string UIFriend::FindFriendItemString(const List& list, int32_t imax,
                                           const std::function<std::string(const BaseData&)>& func, int32_t& count)
{
    std::string ids;
    count = 0;
    // `imax` limits the entries that are examined, not the texts that are found. With `imax` 3 and
    // the texts "5", "", "9", "12" the result is "{5,9}" and `count` is 2. If no text is found,
    // the result is empty, without braces.
    for (ptrdiff_t i = 0; i < std::min<ptrdiff_t>(imax, std::ssize(list)); ++i) {
        const std::string id = func(*list[static_cast<size_t>(i)]);
        if (!id.empty()) ids += (count++ > 0 ? "," : "") + id;
    }
    return count > 0 ? "{" + ids + "}" : "";
}

std::vector<uint32_t> UIFriend::GetSocialPointSendGift()
{
    std::vector<uint32_t> ids;
    for (const auto& row : listFriends[Friends])
        if (playerOf(row).gift == 1) ids.push_back(row->playerid);
    return ids;
}

std::vector<uint32_t> UIFriend::GetSocialPointReceiveMail()
{
    std::vector<uint32_t> ids;
    // Goes through the friends and not the mails, so gifts from players who are no longer friends
    // are left out.
    for (const auto& row : listFriends[Friends])
        std::ranges::copy(UIMail::GiftsFrom(row->playerid), std::back_inserter(ids));
    return ids;
}

// ---- Panel

void UIFriend::created()
{
    uiReuseContainer->onResetData = {this, &UIFriend::OnResetData};
    ReloadOnRefusal::loadWhenRefused(this, &UIFriend::LoadAgain);
    constexpr float minute = 60; // updates the hearts after the daily reset
    CallEvery(minute, minute, {this, [this] {
                                   if (object()->isActive() && tab == Friends) UpdateTab();
                               }});
    ShowSorting();
}

void UIFriend::Opening() { uiInput->setPlaceholder(Localization::text("InterFriend.FindHint")); }

void UIFriend::SetToggleTab(int32_t newTab)
{
    // Acts only if the toggle that fired is now on, and ignores the tab that is already open.
    if (!Toggle::current()->value() || tab == newTab) return;
    tab = newTab;
    // Shows the list in memory at once, so the tab is not blank while the request runs. Search
    // results are not requested again here, since a search starts with OnFindFriend().
    DoneReposition();
    if (tab != Found) UpdateTab();
}

/// Requests the list of a tab. The previous list stays if the request fails.
template <class Row>
void UIFriend::Request(int32_t tab, const std::string& action, const char* name, const std::string& nickname)
{
    Json body = Json::object({{"playerid", user().dwPlayerID}});
    if (!nickname.empty()) body.set("nickname", nickname);
    // A static in a template exists once for each `Row`. This works because a tab is always
    // requested with the same `Row`, so its numbers stay in one array.
    static std::array<int32_t, 7> asked{}; // by tab: number of the last request; earlier replies are ignored
    int32_t& last = asked[static_cast<size_t>(tab)];
    // `last` is captured by reference to see later requests, which is valid because the array is
    // static. If a second search starts before the first is answered, the first reply carries 1
    // while `last` is 2, and is dropped.
    Leaderboard::instance()->Request(action, body, [=, &last, request = ++last](ReturnCode code, const Json& reply) {
        // The replies for the two enemy tabs have their list one level deeper, inside
        // "returncode".
        const Json& entries = tab < Enemies ? reply[name] : reply["returncode"][name];
        if (request != last || code != ReturnCode::OK || !entries.isArray()) return;
        List rows;
        for (const Json& entry : entries.items())
            Guard("a player", [&] { rows.push_back(std::make_shared<Row>(fromJson<Row>(entry))); });
        Show(tab, std::move(rows));
    });
}

void UIFriend::UpdateTab()
{
    // Friends and both request tabs share the default case, because one reply brings all three
    // lists. Suggestions are requested only while there are none, so that switching tabs does not
    // exchange them.
    switch (tab) {
    case Suggested:
        if (listFriends[Suggested].empty()) Request<FriendData>(tab, "randomfriend", "friends");
        break;
    case Found:
        if (!uiInput->text().empty()) Request<FriendData>(tab, "findfriend", "friends", uiInput->text());
        break;
    case Enemies: Request<EnemyData>(tab, "enemys", "enemys"); break;
    case EnemyGuilds: Request<EnemyMunpaData>(tab, "enemymunpas", "munpas"); break;
    default: EntityMgr::instance()->UpdateFriendList(); // passes the reply to TakeFriends()
    }
}

/// Reloads the current tab. Unlike UpdateTab(), also replaces suggestions that are already listed.
void UIFriend::LoadAgain() { tab == Suggested ? OnRandom_Refresh() : UpdateTab(); }

/// Redraws the tab from the cached list, then requests the current list from the server.
void UIFriend::Refresh()
{
    DoneReposition();
    UpdateTab();
}

void UIFriend::DoneReposition()
{
    // Copies the list without the merging of ShowChanged(), so players that have been removed
    // disappear now.
    shown_ = listFriends[static_cast<size_t>(tab)];
    ShowRows();
}

void UIFriend::ShowRows()
{
    // Badges are rebuilt for friends and received requests whichever tab is open.
    baseNGUI->ClearBadgeTabCurData();
    for (const int32_t list : {Friends, HaveAsked})
        for (const auto& row : listFriends[static_cast<size_t>(list)])
            baseNGUI->AddBadgeTabCurData(list, row->playerid, nullptr);
    ShowMarks();
    ShowCount();
    // Text ids by tab. The 0 belongs to Suggested, which shows no text when it is empty.
    constexpr std::array<uint32_t, 7> emptyTexts{49, 50, 51, 0, 45, 45, 45};
    const uint32_t emptyText = emptyTexts[static_cast<size_t>(tab)];
    labelEmptyMessage->setText(emptyText != 0 ? TableHelper::GetString(emptyText) : "");
    UICommon::Show(labelEmptyMessage, shown_.empty() && isKnown[static_cast<size_t>(tab)]);
    uiReuseContainer->Clear();
    // The number of rows comes from `shown_`, which must therefore be set before this call;
    // OnResetData() then fills each row by its index.
    uiReuseContainer->Resize(1, static_cast<int32_t>(shown_.size()), false);
}

/// Updates the list without scrolling. In the tabs for friend requests, suggestions and search results, players that are no
/// longer in `listFriends` keep their list items.
void UIFriend::ShowChanged()
{
    const auto view = uiReuseContainer->uiScrollView;
    // Saved before ShowRows(), which clears and refills the container.
    const auto place = Vec2(view->object()->position());
    List rows = listFriends[static_cast<size_t>(tab)];
    if (HaveAsked <= tab && tab <= Found) {
        // Keeps the order on the screen: known rows get their new data in place, missing players
        // stay, and newcomers go to the end. With {5, 7, 9} shown and {9, 8, 5} in the list, the
        // result is {5, 7, 9, 8}.
        for (Held<BaseData>& row : shown_) {
            const auto known = std::ranges::find(rows, row->playerid, &BaseData::playerid);
            if (known == rows.end()) continue;
            row = *known;
            // Whatever is left in `rows` after the loop is new. Without this, known players would
            // be listed twice.
            rows.erase(known);
        }
        rows.insert(rows.begin(), shown_.begin(), shown_.end());
    }
    shown_ = std::move(rows);
    ShowRows();
    view->moveTo(place);
    view->updatePosition();
}

void UIFriend::ShowMarks()
{
    UICommon::Show(spriteSendGift, !GetSocialPointSendGift().empty());
    UICommon::Show(spriteReceiveMail, !GetSocialPointReceiveMail().empty());
}

void UIFriend::ShowCount()
{
    // Counts the real list and not `shown_`, so answered requests that are still displayed are not
    // included.
    const size_t count = listFriends[static_cast<size_t>(tab)].size();
    std::string text;
    // Ids of the captions follow the tab numbers from 262 on, so WereAsked uses 264; changing the
    // order of Tab would mix them up. The number is added to them only once the list has been
    // received. Enemy guilds have no caption.
    if (tab == Friends)
        text = StringMng::Format(TableHelper::GetString(262) + " [" + UICommon::ColorCode(Theme::color("jade")) +
                                     "]{0}/{1}",
                                 count, Define::MAX_FRIEND);
    else if (tab < Enemies)
        text = TableHelper::GetString(static_cast<uint32_t>(262 + tab)) +
               (isKnown[static_cast<size_t>(tab)] ? " " + std::to_string(count) : "");
    else if (tab == Enemies && count > 0)
        text = StringMng::Format(TableHelper::GetString(808), count);
    labelCountValue->setText(text);
}

void UIFriend::OnResetData(int32_t index, const Ref<GameObject>& go)
{
    const auto item = go->get<FriendItem>();
    if (index >= std::ssize(shown_) || !item) return;
    const auto& row = shown_[static_cast<size_t>(index)];
    // The type of the stored row, not the tab, decides how the item is filled.
    if (const auto enemy = std::dynamic_pointer_cast<EnemyData>(row))
        item->SetEnemyData(enemy);
    else if (const auto player = std::dynamic_pointer_cast<FriendData>(row))
        item->SetData(player, tab);
    else if (const auto guild = std::dynamic_pointer_cast<EnemyMunpaData>(row))
        item->SetMunpaData(guild);
}

// ---- Sorting

void UIFriend::SortFriends() const
{
    // Sorts the shared list itself, so other users of the list see the new order too. Equal
    // players keep their relative order.
    std::ranges::stable_sort(listFriends[Friends], [this](const Held<BaseData>& left, const Held<BaseData>& right) {
        const FriendData &a = playerOf(left), &b = playerOf(right);
        if (!bLevelCompare) {
            // Online counts before the time: in descending order a player who is online comes
            // before one who went offline a minute ago, whatever `lasttime` says.
            const auto last = [](const FriendData& player) { return std::pair(player.online == 1, player.lasttime); };
            return bLastTimeDescending ? last(a) > last(b) : last(a) < last(b);
        }
        // With levels 30 and 20 the comparison is true, so 30 comes first if descending and 20 if
        // not. Equal levels must be excluded before: in ascending order false == false would put
        // each of two players before the other, which a sort does not allow. They are ordered by
        // nickname, from A to Z in both directions.
        if (a.level != b.level) return (a.level > b.level) == bLevelDescending;
        return a.nickname < b.nickname;
    });
}

/// Sorts the friends by level or by the last time online. If they are already sorted that way, reverses the order.
void UIFriend::Sort(bool byLevel)
{
    // Only a repeated choice reverses the order. Each criterion remembers its direction while the
    // other one is in use.
    if (byLevel == bLevelCompare) {
        bool& isDescending = byLevel ? bLevelDescending : bLastTimeDescending;
        isDescending = !isDescending;
    }
    bLevelCompare = byLevel;
    ShowSorting();
    SortFriends();
    shown_ = listFriends[static_cast<size_t>(tab)];
    // Sorting does not change the number of rows, so the items can be redrawn in place.
    uiReuseContainer->Repaint();
}

void UIFriend::ShowSorting()
{
    labelFriend_SortLevel->setAlpha(bLevelCompare ? 1 : 0.5f);
    labelFriend_SortTime->setAlpha(bLevelCompare ? 0.5f : 1);
    const auto turn = [](const Opt<Label>& arrow, bool isDescending) {
        // A negative height mirrors the arrow, so one image serves both directions.
        if (arrow) arrow->object()->setScale({1, isDescending ? 1.0f : -1.0f, 1});
    };
    turn(labelArrowLevel, bLevelDescending);
    turn(labelArrowTime, bLastTimeDescending);
}

// ---- Bulk actions

void UIFriend::RequestAll(const std::string& action, int32_t imax, uint32_t text)
{
    // Works on a copy, because replies can change the list while later batches are still being
    // built. `imax` must not be negative: converted to size_t it would be huge and lift the limit.
    List rest = listFriends[static_cast<size_t>(tab)];
    rest.resize(std::min(rest.size(), static_cast<size_t>(imax)));
    while (!rest.empty()) {
        int32_t count = 0;
        // Splits the rows into batches: if MAX_FRIEND were 50, 120 rows would go out as 50, 50 and
        // 20. `count` is also the number of rows to remove, which is right only because idOf()
        // never returns an empty text.
        const std::string ids = FindFriendItemString(rest, Define::MAX_FRIEND, idOf, count);
        const List rows(rest.begin(), rest.begin() + count);
        rest.erase(rest.begin(), rest.begin() + count);
        // Stores the tab and the rows of this batch, since the user may have switched tabs before
        // the reply. Each successful batch shows its own message.
        const auto done = [rows, list = tab, count, text](bool hasWorked) {
            if (!hasWorked) return;
            InterMessage::Set(StringMng::Format(TableHelper::GetString(text), count));
            RemoveFriendItem(list, rows);
        };
        // The first row's state is passed for the whole batch; in the request lists TakeFriends()
        // puts just one state into each.
        FriendItem::Request(action, ids, done, playerOf(rows[0]).state);
    }
}

void UIFriend::OnReceive_AllAccept()
{
    // Accepts only as many requests as there are free places: with a limit of 50 and 47 friends,
    // the first 3. CheckAddFriend() makes sure that this number is at least 1.
    if (!listFriends[HaveAsked].empty() && CheckAddFriend())
        RequestAll("allowfriends", Define::MAX_FRIEND - static_cast<int32_t>(listFriends[Friends].size()), 44);
}

// Rejecting and cancelling use the same action. The open tab decides whose requests end, and only
// the message differs.
void UIFriend::OnReceive_AllReject() { RequestAll("kickoutfriends", INT32_MAX, 43); }
void UIFriend::OnSend_AllCancel() { RequestAll("kickoutfriends", INT32_MAX, 48); }

void UIFriend::OnRandom_AllRequest()
{
    if (!listFriends[Suggested].empty() && CheckAddFriend()) RequestAll("invitefriends", INT32_MAX, 33);
}

void UIFriend::OnRandom_Refresh() { Request<FriendData>(Suggested, "randomfriend", "friends"); }

void UIFriend::OnFindFriend()
{
    Analytics::LogEvent("friend_find");
    UpdateTab();
}

void UIFriend::OnDeathHistory()
{
    Analytics::LogEvent("friend_deathrecord");
    deathHistory->OnOpenWnd();
}

void UIFriend::OnFriend_SocialPointAllSend()
{
    if (listFriends[Friends].empty()) return;
    const auto ids = GetSocialPointSendGift();
    if (ids.empty()) return MessageBox::Set(TableHelper::GetString(53), NGType::Friend);
    const auto onSent = [](const Held<_PACKET_RESPONSE_FRIENDS_GIFT>& reply) {
        int32_t& points = user().nPoint[+ePOINT::SOCIALPOINT];
        // The reply has the new total, and each heart sent brings 2 points: from 100 to 110 points
        // means 5 hearts. This must be computed before `points` is overwritten below.
        const int32_t hearts = (reply->nSocialPoint - points) / 2;
        InterMessage::Set(StringMng::Format(TableHelper::GetString(40), hearts, 2 * hearts));
        points = reply->nSocialPoint;
        EntityMgr::instance()->UpdateFriendList();
    };
    packets().Send_ReqFriendsGift(covered(onSent), ids);
}

void UIFriend::OnFriend_SocialPointAllReceive()
{
    if (listFriends[Friends].empty()) return;
    const auto ids = GetSocialPointReceiveMail();
    if (ids.empty()) return MessageBox::Set(TableHelper::GetString(54), NGType::Friend);
    // Unused places stay 0. Gifts that do not fit into the array remain for the next call.
    UIMail::MailIDs mails{};
    std::copy_n(ids.begin(), std::min(ids.size(), mails.size()), mails.begin());
    // Shared by both callbacks: the first counts each mail that was taken, the second reports the
    // sum after the last one.
    const auto taken = std::make_shared<int32_t>(0);
    UIMail::Send_ReqMails(
        mails, [taken](uint32_t) { ++*taken; },
        [taken] {
            InterMessage::Set(StringMng::Format(TableHelper::GetString(39), *taken, *taken));
            EntityMgr::instance()->UpdateFriendList();
        });
}
