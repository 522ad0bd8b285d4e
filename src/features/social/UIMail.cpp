/*
 * Loads the player's mails into the static `listMail`, lists them in the panel and takes their
 * contents. UpdateMail() replaces the list and rebuilds the rows. Contents are taken one by one
 * through OnRecive() and Receive(), or in groups through Send_ReqMails(); both put items and
 * balances into the user data before they erase the mail from the list. Gifts stay in `listMail`
 * but get no row, as the friends window takes them through the same requests.
 */
#include "features/social/UIMail.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/social/InterMail.h"
#include "hud/InterItemAcquire.h"
#include "net/Leaderboard.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
/// Returns the panel, or null while the window is not loaded.
Ref<UIMail> mailPanel()
{
    const auto window = NGUIManager::instance()->GetUI<InterMail>(NGType::Mail, false);
    return window ? window->uiMail : nullptr;
}

/// Updates the inventory with the items from a reply, and shows notices about the received items.
void takeItems(std::span<const _ITEM_DATA> items)
{
    UpdateItemData(*GameData::Inst()->_UserData, items, [](int32_t, const _ITEM_DATA& stored, const _ITEM_DATA& item) {
        // Reports an item that fills an empty slot, or a stack whose count has changed. A stack
        // that grows from 3 to 8 is reported as 5, and the amount is never below 1.
        if (stored.nSerial == 0 || (stored.nSerial == item.nSerial && stored.nCount != item.nCount))
            InterItemAcquire::AddTextAcquire(item, std::max(1, item.nCount - stored.nCount));
    });
}

// `left` is the number of mails that remain after taking all. Any remainder is explained with the
// message for a full inventory, which the table stores under the negated error code.
void tellWhetherAllIsTaken(int32_t left)
{
    const _TABLE_ERRORMESSAGE* const problem =
        TableManager::instance()->mTableErrorMessage.Find(-ErrorCode::ERROR_FULL_INVENTORY);
    if (left == 0)
        InterMessage::Set(TableHelper::GetString(621));
    else if (problem)
        InterMessage::Set(problem->Text());
}

// The list is static and would otherwise show the next character the mails of the previous one.
ON_CHARACTER_LEFT { UIMail::Forget(); }
} // namespace

// ---- Mail list

bool UIMail::IsMailItem(uint32_t mailid)
{
    return std::ranges::find(listMail, mailid, &MailData::mailid) != listMail.end();
}

std::vector<uint32_t> UIMail::GiftsFrom(uint32_t senderid)
{
    std::vector<uint32_t> ids;
    for (const MailData& mail : listMail)
        if (mail.isGift() && mail.senderid == senderid) ids.push_back(mail.mailid);
    return ids;
}

void UIMail::UpdateMail(Callback<void(int32_t)> actionCount)
{
    // A call without a callback counts as a refresh by the user; calls made by other code pass one
    // and are not logged.
    if (!actionCount) Analytics::LogEvent("mail_refresh");
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    Json body = Json::object({{"playerid", user->dwPlayerID}});
    if (!NGUIManager::instance()->IsLoadedActive(NGType::Mail)) body.set("giftsonly", 1); // others stay unread
    Leaderboard::instance()->Request("loadmail", body, [actionCount](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK) return;
        // Cleared only after a successful reply, so a failed request keeps the old mails. It also
        // skips the callback, which ends the chain of ReceiveAll().
        listMail.clear();
        for (const Json& entry : reply["mails"].items())
            Guard("a mail", [&] {
                const auto mail = fromJson<MailData>(entry);
                // Searches the list that is being filled, so a mail that the reply contains twice
                // is added once.
                if (!IsMailItem(mail.mailid)) listMail.push_back(mail);
            });
        // Must come before the callback, because ReceiveAll() reads the next mails from the rows
        // of the panel.
        if (const auto shown = mailPanel()) shown->UpdateList();
        // Gifts are not counted, so the number matches the rows that UpdateList() creates.
        actionCount(static_cast<int32_t>(std::ranges::count(listMail, false, &MailData::isGift)));
    });
}

// ---- Taking the contents

void UIMail::OnRecive(uint32_t mailid, Action actionSuccess)
{
    const auto received = [actionSuccess](const auto& reply) {
        // Runs before `actionSuccess`, which can therefore rely on the mail being gone and the
        // balances being current.
        Receive(*reply);
        actionSuccess();
    };
    packets().Send_ReqMail(covered(received), mailid);
}

void UIMail::Receive(const _PACKET_RESPONSE_RECV_MAIL& reply)
{
    takeItems({&reply.ItemData, 1});
    // Used only if the mail is no longer in the list; otherwise the item named by the mail takes
    // precedence for the message.
    int32_t itemID = reply.ItemData.nItemID;
    bool isGift = false;
    if (const auto mail = std::ranges::find(listMail, reply.dwMailID, &MailData::mailid); mail != listMail.end()) {
        itemID = mail->itemid;
        // Read before the erase, which makes the iterator invalid.
        isGift = mail->isGift();
        listMail.erase(mail);
    }
    if (const auto shown = mailPanel()) shown->Remove(reply.dwMailID);
    // The friends window shows a message for gifts.
    if (const _TABLE_ITEM* row = isGift ? nullptr : TableManager::instance()->mTableItem.Find(itemID))
        InterMessage::Set(StringMng::Format(TableHelper::GetString(620), row->ItemName()));
    ReciveUserData(reply.nExp, reply.nGold, reply.nRuby, reply.nSocialPoint, reply.nSkillPoint, reply.nCash);
}

void UIMail::Send_ReqMails(const MailIDs& mails, Callback<void(uint32_t)> actionRemoveMailID, Action actionDone)
{
    const auto received = [actionRemoveMailID, actionDone](const auto& reply) {
        takeItems(reply->ItemData);
        ReciveUserData(reply->nExp, reply->nGold, reply->nRuby, reply->nSocialPoint, reply->nSkillPoint, reply->nCash);
        for (const uint32_t mailid : reply->dwMailID) {
            // Skips empty places, and mails that have already left the list, so each mail is
            // reported once.
            if (mailid == 0 || !IsMailItem(mailid)) continue;
            // Called before the mail is erased, so the callback can still find it in `listMail`.
            actionRemoveMailID(mailid);
            std::erase_if(listMail, [&](const MailData& mail) { return mail.mailid == mailid; });
        }
        // Called once for each reply, even if no mail was taken.
        actionDone();
    };
    packets().Send_ReqMails(covered(received), mails);
}

void UIMail::ReciveUserData(int64_t nExp, int32_t nGold, int32_t nRuby, int32_t nSocialPoint, int32_t nSkillPoint,
                            int32_t nCash)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    // The values are new totals and not amounts to add: with 500 gold and a reply of 800, the
    // player has 800. A 0 leaves the stored value as it is.
    if (nExp != 0) user.llExp = nExp;
    for (const auto& [point, value] :
         {std::pair(ePOINT::GOLD, nGold), std::pair(ePOINT::RUBY, nRuby), std::pair(ePOINT::SOCIALPOINT, nSocialPoint),
          std::pair(ePOINT::SKILLPOINT, nSkillPoint), std::pair(ePOINT::CASH, nCash)})
        if (value != 0) user.nPoint[+point] = value;
}

// ---- Panel

void UIMail::created()
{
    labelNoHave->setText(TableHelper::GetString(729));
    UICommon::Show(labelNoHave, false);
    uiTable->onReposition.add(scrollView, &UIScrollView::resetPosition);
}

void UIMail::ShowWhetherEmpty()
{
    // Asks the table and not `listMail`, which may still contain gifts that have no row here.
    const bool isEmpty = uiTable->items().empty();
    UICommon::Show(labelNoHave, isEmpty);
    object()->find("OnAllRecive")->get<Button>()->setEnabled(!isEmpty);
}

void UIMail::UpdateList()
{
    UICommon::DestroyAllChild(uiTable->object());
    // The badges refer to sprites of the rows that were just destroyed, so they are registered
    // again with the new rows.
    baseNGUI->ClearBadgeTabCurData();
    for (const MailData& mail : listMail) {
        if (mail.isGift()) continue; // shown in the friends window
        const auto row = mailItem.copy(uiTable->object());
        row->SetData(mail);
        baseNGUI->AddBadgeTabCurData(tab, mail.mailid, row->spriteBadge);
    }
    uiTable->repositionLater();
    ShowWhetherEmpty();
}

Ref<UIMailItem> UIMail::Row(uint32_t mailid) const
{
    // Finds nothing for gifts and for mails that are not drawn, so callers must expect null.
    for (const auto& object : uiTable->items())
        if (const auto row = object->get<UIMailItem>(); row->mailData.mailid == mailid) return row;
    return nullptr;
}

/// Calls ReceiveAni() for a taken mail, and removes the badge from its list item.
void UIMail::OnTaken(uint32_t mailid)
{
    const auto row = Row(mailid);
    if (!row) return;
    row->ReceiveAni();
    baseNGUI->RemoveBadgeTabCurData(tab, mailid, row->spriteBadge);
}

void UIMail::Remove(uint32_t mailid)
{
    // Must run while the row still exists, because it takes the badge's sprite from it.
    OnTaken(mailid);
    if (const auto row = Row(mailid)) UICommon::HideDestroy(row->object());
    uiTable->repositionLater();
    ShowWhetherEmpty();
}

void UIMail::OnAllRecive()
{
    Analytics::LogEvent("mail_receiveall_event");
    ReceiveAll();
}

/// Takes the contents of all listed mail, in requests of up to 100 mails. Stops if a request takes none.
void UIMail::ReceiveAll()
{
    const auto rows = uiTable->items();
    if (rows.empty()) return;
    // Places beyond the last row stay 0.
    MailIDs mails{};
    for (size_t i = 0; i < std::min(rows.size(), mails.size()); ++i)
        mails[i] = rows[i]->get<UIMailItem>()->mailData.mailid;
    // Continues only if there were more rows than one request can hold and some were taken. 250
    // mails need three requests: 150 are left, then 50, then 0. If 150 are still left after a
    // request for 150, it stops, as a full inventory would otherwise repeat it forever.
    const auto goOn = [self = Ref(this), count = rows.size()](int32_t left) {
        if (self && count > MailIDs().size() && std::cmp_less(left, count)) return self->ReceiveAll();
        tellWhetherAllIsTaken(left);
    };
    // The rows react to each taken mail first. UpdateMail() then loads the remaining mails and
    // passes their number to `goOn`.
    Send_ReqMails(mails, {this, &UIMail::OnTaken}, [goOn] { UpdateMail(goOn); });
}
