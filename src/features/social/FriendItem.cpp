/*
 * Fills a row of the friends window and sends the requests behind its buttons. The three setters
 * clear the row, keep the shown record in baseData and then show only the buttons that suit it. A
 * tap starts a request whose callback holds the record itself, and a success changes the lists of
 * UIFriend or the record, not the row. Friend requests go to the web service through Request and
 * are tracked in the shared object requests, while gifts and enemies use packets.
 */
#include "features/social/FriendItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "features/guild/InterGuild.h"
#include "features/social/InterFriend.h"
#include "features/social/UIMail.h"
#include "net/Leaderboard.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/FriendItem.json", FriendItem)

std::string listOf(uint32_t friendid) { return "{" + std::to_string(friendid) + "}"; }

// The cast is unchecked, so the row must hold a FriendData or a type derived from it, such as the
// EnemyData that ShowPlayer also accepts.
const FriendData& playerOf(const Held<BaseData>& row) { return static_cast<const FriendData&>(*row); }

AwaitedReply requests;
// Forgets the requests of the character who leaves, so that they do not make IsRequesting true for
// the next one.
ON_CHARACTER_LEFT { requests = {}; }

void ask(uint32_t question, const UserText& nickname, Action ifYes)
{
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(question), nickname), std::move(ifYes));
}

/// Returns the time since a player was last in the game, as a text. For an empty `time`, returns the text for arena masters,
/// who are NPCs.
std::string timeSince(DateTime time)
{
    if (time == DateTime()) return Localization::text("InterArenaSingle.Master");
    return UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - time);
}
} // namespace

// ---- Requests

void FriendItem::Request(const std::string& action, const std::string& friendids, Done actionDone, uint8_t state)
{
    const Json body =
        Json::object({{"playerid", user().dwPlayerID}, {"friendids", friendids}, {"state", int32_t(state)}});
    // The callback owns the mark, which therefore lives as long as the callback does.
    const auto answered = [actionDone, mark = requests.begin()](ReturnCode code, const Json& reply) {
        EntityMgr::instance()->UpdateFriendList(); // a new friend is no longer attacked automatically
        // Without a reply from the service, actionDone does not run, so a caller must not rely on
        // it to release or unlock something.
        if (code != ReturnCode::OK) return;
        const auto result = static_cast<int32_t>(reply["returncode"].toInt());
        if (result != 1) TableHelper::ErrorMessage(result);
        actionDone(result == 1);
        // Comes after actionDone, so the caller has already handled the refusal when this is
        // called.
        if (result != 1) ReloadOnRefusal::refused();
    };
    Leaderboard::instance()->Request(action, body, answered);
}

bool FriendItem::IsRequesting() { return static_cast<bool>(requests); }

void FriendItem::RequestAllowFriend(uint32_t friendid, Done actionDone)
{
    // If the check fails, nothing is sent and actionDone does not run. The same holds for
    // invitations.
    if (UIFriend::CheckAddFriend()) Request("allowfriends", listOf(friendid), actionDone);
}

void FriendItem::RequestInviteFriend(uint32_t friendid, Done actionDone)
{
    if (UIFriend::CheckAddFriend()) Request("invitefriends", listOf(friendid), actionDone);
}

void FriendItem::RequestKickoutFriend(uint32_t friendid, Done actionDone, uint8_t state)
{
    Request("kickoutfriends", listOf(friendid), actionDone, state);
}

void FriendItem::RequestSocialPointSend(uint32_t friendid, Done actionDone)
{
    WaitingCover::show();
    // The cover is fetched right after it is shown, so that the reply hides this cover and not one
    // that another request has shown since.
    const auto onReply = [cover = WaitingCover::latest(), actionDone](const Held<_PACKET_RESPONSE_FRIEND_GIFT>& reply) {
        WaitingCover::hide(cover);
        // Code 0 still updates the player's points, but the callback counts it as a failure,
        // because that needs a code above 0 to succeed.
        if (reply->nReturnCode >= 0) user().nPoint[+ePOINT::SOCIALPOINT] = reply->nSocialPoint;
        actionDone(reply->nReturnCode > 0);
        if (reply->nReturnCode <= 0) ReloadOnRefusal::refused();
        return reply->nReturnCode;
    };
    packets().Send_ReqFriendGift(onReply, friendid);
}

// ---- Contents

void FriendItem::Clear()
{
    baseData = nullptr;
    for (const Opt<Label>& label : std::initializer_list<Opt<Label>>{labelIndex, labelName, labelLevel, labelLasttime,
                                                                     labelRemainTime, labelMunpaName, labelBattleValue})
        label->setText("");
    // SetMunpaData hides this parent, so a row that has shown a guild must show it again before it
    // takes a player.
    labelLasttime->object()->parent()->setActive(true);
    UICommon::Show(spriteBadge, false);
    ShowButtons({});
}

void FriendItem::ShowButtons(std::initializer_list<Opt<Button>> shown)
{
    // Walks through all the buttons of the row, not just the listed ones, so buttons left over
    // from the previous entry disappear. An empty list hides them all. A new button must be added
    // here, too.
    for (const Opt<Button>& button : std::initializer_list<Opt<Button>>{
             uiButtonGet, uiButtonSend, uiButtonSearch, uiButtonRemove, uiButtonAccept, uiButtonReject, uiButtonCancel,
             uiButtonRequest, uiButtonEnemyMunpa, uiButtonCancelEnemy, uiButtonSearchMunpa})
        UICommon::Show(button, std::ranges::find(shown, button) != shown.end());
    if (uiTable) uiTable->repositionLater();
}

void FriendItem::ShowPlayer(const Held<FriendData>& player, int32_t tab)
{
    Clear();
    baseData = player;
    tabIndex = tab;
    AtlasLink::UISprite(sprite, GameData::GetClassIcon(eGENDER(player->gender), eCLASS(player->wclass)));
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), player->level));
    labelName->setText(player->nickname);
}

void FriendItem::SetData(const Held<FriendData>& friendData, int32_t tab)
{
    constexpr int32_t isHere = 72;
    ShowPlayer(friendData, tab);
    labelLasttime->setText(friendData->online == 1 ? TableHelper::GetString(isHere) : timeSince(friendData->lasttime));
    switch (tab) {
    case UIFriend::Friends: ShowButtons({uiButtonGet, uiButtonSend, uiButtonSearch, uiButtonRemove}); break;
    case UIFriend::HaveAsked: ShowButtons({uiButtonAccept, uiButtonReject}); break;
    case UIFriend::WereAsked: ShowButtons({uiButtonCancel}); break;
    case UIFriend::Suggested:
    case UIFriend::Found: ShowButtons({uiButtonRequest}); break;
    }
    const auto& list = UIFriend::listFriends.at(static_cast<size_t>(tab));
    // A player leaves this list once a request about them has succeeded. A row that is drawn again
    // after that has its buttons disabled, so the same request cannot be sent twice.
    const bool isListed = std::ranges::count(list, friendData->playerid, &BaseData::playerid) > 0;
    for (const auto& button : {uiButtonAccept, uiButtonReject, uiButtonCancel}) button->setEnabled(isListed);
    uiButtonRequest->setEnabled(isListed && !UIFriend::IsFriendOrAsked(friendData->playerid));
    // A mailid of 0 means that there is no gift to collect; the handler of the button tests this
    // again.
    uiButtonGet->setEnabled(friendData->mailid != 0 && UIMail::IsMailItem(friendData->mailid));
    uiButtonSend->setEnabled(friendData->gift == 1);
    const auto window = baseNGUI.as<InterFriend>();
    // In a window other than InterFriend the badge stays hidden.
    UICommon::Show(spriteBadge, window && window->IsBadge(tab, friendData->playerid));
}

void FriendItem::SetEnemyData(const Held<EnemyData>& enemyData)
{
    // Has to come first, because it clears the labels that are set below.
    ShowPlayer(enemyData, UIFriend::Enemies);
    labelMunpaName->setText(enemyData->munpaname);
    labelBattleValue->setText(TableHelper::GetString(119) + " " + UICommon::GetDigitNumber(enemyData->battlepoint));
    labelLasttime->setText(timeSince(enemyData->lasttime));
    ShowButtons({uiButtonSearch, uiButtonEnemyMunpa, uiButtonCancelEnemy});
}

void FriendItem::SetMunpaData(const Held<EnemyMunpaData>& munpaData)
{
    Clear();
    baseData = munpaData;
    tabIndex = UIFriend::EnemyGuilds;
    InterGuild::SetSprite(sprite, munpaData->mark);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), munpaData->level));
    labelName->setText(munpaData->munpaname);
    labelLasttime->object()->parent()->setActive(false);
    ShowButtons({uiButtonSearchMunpa});
}

void FriendItem::SetlIndex(int32_t index) { labelIndex->setText(std::to_string(index)); }

// ---- Buttons. A reply applies to the player shown at the tap, since list items are reused.

FriendItem::Done FriendItem::RemoveFriendItem(uint32_t text) const
{
    // Copies the record and the tab and does not capture the row itself, so the callback works
    // even if the row is gone by then. With text 0, the player is removed without a message.
    return [row = baseData, tab = tabIndex, text](bool hasWorked) {
        if (!hasWorked) return;
        if (text != 0) InterMessage::Set(StringMng::Format(TableHelper::GetString(text), playerOf(row).nickname));
        UIFriend::RemoveFriendItem(tab, {row});
    };
}

void FriendItem::OnFriend_SocialPointGet()
{
    Analytics::LogEvent("friend_receive_heart");
    const auto row = std::static_pointer_cast<FriendData>(baseData);
    if (row->mailid == 0) return;
    UIMail::OnRecive(row->mailid, [row] {
        InterMessage::Set(StringMng::Format(TableHelper::GetString(37), row->nickname, 1));
        UIFriend::Repaint();
    });
}

void FriendItem::OnFriend_SocialPointSend()
{
    Analytics::LogEvent("friend_send_heart");
    const auto row = std::static_pointer_cast<FriendData>(baseData);
    RequestSocialPointSend(row->playerid, [row](bool hasWorked) {
        if (!hasWorked) return;
        InterMessage::Set(StringMng::Format(TableHelper::GetString(36), row->nickname, 2));
        // Changes the shared record. SetData enables the send button only for a gift value of 1,
        // so the button is off when the row is next filled.
        row->gift = 0;
        UIFriend::Repaint();
    });
}

void FriendItem::OnFriend_Search()
{
    Analytics::LogEvent("friend_view_info");
    const auto window = NGUIManager::instance()->GetUI<InterCharacterInfoOther>(NGType::CharacterInfoOther, true);
    window->OnOpen(static_cast<int32_t>(baseData->playerid));
}

void FriendItem::OnFriend_Remove()
{
    Analytics::LogEvent("friend_delete");
    // The id and the callback are made before the question is answered, so a yes affects the
    // player whom the question names, even if the row shows another one by then.
    ask(38, playerOf(baseData).nickname,
        [id = baseData->playerid, remove = RemoveFriendItem()] { RequestKickoutFriend(id, remove); });
}

void FriendItem::OnReceive_Accept()
{
    Analytics::LogEvent("friend_accept_incoming");
    RequestAllowFriend(baseData->playerid, RemoveFriendItem(41));
}

void FriendItem::OnReceive_Reject()
{
    Analytics::LogEvent("friend_reject_incoming");
    // Names the relation that is to end. If the two have become friends in the meantime, this
    // state does not allow the friendship to be removed.
    RequestKickoutFriend(baseData->playerid, RemoveFriendItem(42), FriendData::hasAsked);
}

void FriendItem::OnSend_Cancel()
{
    Analytics::LogEvent("friend_cancel_request");
    // The opposite direction to OnReceive_Reject: here the player has sent the request, and the
    // same web action withdraws it.
    RequestKickoutFriend(baseData->playerid, RemoveFriendItem(47), FriendData::wasAsked);
}

void FriendItem::OnRandom_Request()
{
    Analytics::LogEvent("friend_request_random");
    RequestInviteFriend(baseData->playerid, RemoveFriendItem(32));
}

void FriendItem::OnSendWantedPlayer()
{
    ask(809, playerOf(baseData).nickname, [id = baseData->playerid, remove = RemoveFriendItem()] {
        // The packet's callback gets a reply and no flag, so the success is passed on as true.
        packets().Send_ReqRegistMunpaWantedPlayer(covered([remove](const auto&) { remove(true); }), id);
    });
}

void FriendItem::OnEnemyCancel()
{
    ask(810, playerOf(baseData).nickname, [id = baseData->playerid, remove = RemoveFriendItem()] {
        packets().Send_ReqUnregistEnemy(covered([remove](const auto&) { remove(true); }), id);
    });
}

void FriendItem::OnSearchMunpa()
{
    // The id is copied before the window closes, so opening the guild does not depend on this row
    // any more.
    const int32_t id = static_cast<const EnemyMunpaData&>(*baseData).munpaid;
    baseNGUI->OnClose(false);
    NGUIManager::instance()->GetUI<InterGuild>(NGType::Guild, true)->OpenGuildInfo(id);
}
