// Notifications about the player's gains: rewards, contents of packs, entries of the monster book.

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "features/events/InterEvent.h"
#include "features/events/SeasonpassMng.h"
#include "features/growth/InterMonsterBook.h"
#include "features/items/InterIconMessage.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/MonsterBook.h"
#include "player/RecordTables.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"

namespace
{
/// Adds reward items to the inventory, and shows them. `from`: id of the creature from which an effect flies to the player, or
/// 0.
void takeRewardItems(_USER_DATA& user, std::span<const _ITEM_DATA> items, int32_t from)
{
    // Collected over all items, so that the badge is checked once at the end, when the inventory
    // is up to date.
    bool skills = false;
    UpdateItemData(user, items, [&](int32_t, const _ITEM_DATA& stored, const _ITEM_DATA& item) {
        // Kept for each item, even for those that are not announced below.
        GameData::Inst()->tempInvenHistory[item.nSerial] = stored.nCount;
        for (const _ITEM_DATA* each : {&stored, &item}) // a new skill book has no stored item yet
            if (const _TABLE_ITEM * row; TryGetTable(*each, row))
                skills |= row->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK_MATERIAL ||
                          row->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK;
        // Only gains are announced: a new item, which has no stored serial, or the same serial
        // with another count. A slot that now holds a different serial is passed over.
        if (stored.nSerial != 0 && (stored.nSerial != item.nSerial || stored.nCount == item.nCount)) return;
        Analytics::LogEvent("item_acquire");
        // A stack that grows from 5 to 8 is announced as 3. The lower limit of 1 covers new items
        // whose count is 0.
        InterItemAcquire::AddTextAcquire(item, std::max(1, item.nCount - stored.nCount));
        if (from != 0) InterItemAcquire::AddFxAcquire(from);
    });
    if (skills) checkBadge(NGType::SkillList);
}

/// Adds the contents of a pack to the inventory. Returns the added items, each with the number that was added.
std::vector<_ITEM_DATA> takeFromPack(_USER_DATA& user, std::span<const _ITEM_DATA> items)
{
    std::vector<_ITEM_DATA> received;
    UpdateItemData(user, items, [&](int32_t, const _ITEM_DATA& stored, const _ITEM_DATA& item) {
        if (stored.nSerial != 0 && (stored.nSerial != item.nSerial || stored.nCount == item.nCount)) return;
        // A copy, so changing its count leaves the inventory alone. It shows the gain: 3 if the
        // stack went from 5 to 8.
        _ITEM_DATA& shown = received.emplace_back(item);
        shown.nCount = std::max(1, item.nCount - stored.nCount);
        CheckValid(shown);
    });
    return received;
}
} // namespace

RECV(_PACKET_BROADCAST_PLAYER_REWARD)
{
    const auto game = GameData::Inst();
    _USER_DATA& user = *game->_UserData;
    // Called while user.llExp still holds the old total; keep it ahead of the assignment.
    InterMainStatus::UpdateExpAcquire(data->nExp);
    user.llExp = data->nExp;

    const auto showGold = [](int32_t gained) {
        InterItemAcquire::AddTextAcquire(GameData::priceTypeItemID[1], gained);
    };
    // UpdatePoint takes new totals, not gains. Only gold passes a callback, so the other points
    // change without a line of text.
    game->UpdatePoint(ePOINT::GOLD, data->nGold, showGold);
    game->UpdatePoint(ePOINT::RUBY, data->nRuby);
    game->UpdatePoint(ePOINT::CASH, data->nCash);
    game->UpdatePoint(ePOINT::SKILLPOINT, data->nSkillPoint);
    game->UpdatePoint(ePOINT::SOCIALPOINT, data->nSocialPoint);
    game->UpdatePoint(ePOINT::MUNPAPOINT, data->nMunpaPoint);

    constexpr int32_t luckyCoin = 82;
    // Coins arrive as reward items and not as a total, so the total is worked out here. With 10 in
    // hand and rewards of 2 and 1 coins, 13 is passed on.
    int32_t coins = user.nPoint[+ePOINT::LUCKYCOIN];
    for (const _ITEM_DATA& item : data->RewardData.ItemData) {
        // The list is filled from the front; the first id of 0 ends it.
        if (item.nItemID == 0) break;
        if (item.nItemID == luckyCoin) coins += item.nCount;
    }
    // Must be worked out before UpdatePoint, which brings the stored number up to coins and would
    // make both sides equal.
    const bool hasCoins = coins != user.nPoint[+ePOINT::LUCKYCOIN];
    game->UpdatePoint(ePOINT::LUCKYCOIN, coins);
    if (hasCoins) InterEvent::MarkNew();
    SeasonpassMng::instance()->AddPoint(data->RewardData.nPoint[+ePOINT::SEASONPASS]);

    // The items come after the points; nTargetID is the creature from which the effects fly.
    takeRewardItems(user, data->RewardData.ItemData, data->nTargetID);
    return 0;
}

RECV(_PACKET_SEND_GOLD_INFO)
{
    const auto game = GameData::Inst();
    // No callbacks here: balances are brought up to date without announcing a gain.
    game->UpdatePoint(ePOINT::GOLD, data->nGold);
    game->UpdatePoint(ePOINT::RUBY, data->nRuby);
    game->UpdatePoint(ePOINT::CASH, data->nCash);
    game->UpdatePoint(ePOINT::SOCIALPOINT, data->nSocialPoint);
    game->UpdatePoint(ePOINT::MILEAGE, data->nMileage);
    game->UpdatePoint(ePOINT::MUNPAGOLD, data->nMunpaGold);
    SeasonpassMng::instance()->UpdatePoint(data->nSeasonPass);
    return 0;
}

RECV(_PACKET_RESPONSE_MONSTER_BOOK_INFO)
{
    auto& books = user().MonsterBook;
    // The indexes come from the packet and are tested before use. As size_t, a negative one
    // becomes huge and fails the same test.
    const size_t area = data->nBookIndex, entry = data->nBookDataIndex;
    if (area >= books.size() || entry >= books[area].MonsterBookData.size()) return 0;
    // Stored before the window is told, because the window only gets the monster's id.
    Update(books[area].MonsterBookData[entry], data->BookData);
    const int32_t monster = data->BookData.nMonsterID;
    InterItemAcquire::AddTextAcquire(monster, 1);
    showOrMark<InterMonsterBook>(
        NGType::MonsterBook, [monster](InterMonsterBook& book) { book.uiMonsterBook->UpdateAreaDataBook(monster); });
    return 0;
}

RECV(_PACKET_BROADCAST_ITEM_PACK_RESULT)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    // Points are turned into items for display and head the list; the pack's contents follow.
    // AddPoint below does the actual booking.
    std::vector<_ITEM_DATA> received = GameData::GetPointItem(data->nPoint);
    std::ranges::move(takeFromPack(user, data->RecieveItemData), std::back_inserter(received));
    AddPoint(user, data->nPoint);

    const auto message = window<InterIconMessage>(NGType::IconMessage);
    // The inventory and points are already updated, so without the window only the message is
    // lost.
    if (!message) return 0;
    // If a message is already open, the items are added to it, so results that arrive in a row
    // share one window.
    if (message->isActive())
        message->AddItemMessage(received);
    else
        message->SetItemMessage(TableHelper::GetString(98), received, 0);
    return 0;
}

static int32_t onPackChoice(const Held<_PACKET_RESPONSE_ITEM_PACK_CHOICE>& reply)
{
    // A refused choice breaks the series of packs and leaves the inventory as it was.
    if (reply->nReturnCode <= 0) {
        packets().repeatState = PacketDispatcher::RepeatState::Break;
        return reply->nReturnCode;
    }
    _USER_DATA& user = *GameData::Inst()->_UserData;
    // The pack's own item is updated without a callback, so it does not appear among the received
    // items.
    UpdateItemData(user, reply->PackItemData);
    const std::vector<_ITEM_DATA> received = takeFromPack(user, reply->RecieveItemData);
    const auto message = window<InterIconMessage>(NGType::IconMessage);
    if (!message) return reply->nReturnCode;
    // The callback ignores its arguments: however the message is answered, repeatState returns to
    // None.
    message->SetItemMessage(TableHelper::GetString(98), received, 0,
                            [](bool, const auto&) { packets().repeatState = PacketDispatcher::RepeatState::None; });
    return reply->nReturnCode;
}

RECV(_PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST)
{
    // Runs a frame later, after this handler has returned, so data is captured by value.
    CoroutineAgent::OnNextFrameRoutine([data] {
        const _TABLE_ITEM_PACK_CLASS_02* pack =
            TableManager::instance()->mTableItemPackClass02.Find(data->nPackClass2ID);
        // An unknown pack and a missing window end the same way, with the series paused.
        const auto message = pack ? window<InterIconMessage>(NGType::IconMessageSelect) : nullptr;
        if (!message) {
            packets().repeatState = PacketDispatcher::RepeatState::Break; // pauses the series for the choice
            return;
        }
        // Keeps the bare pointer to the table row, so the table must stay loaded until the choice
        // is made.
        const auto onChosen = [data, pack](bool confirmed, const std::vector<int32_t>& places) {
            if (!confirmed) {
                packets().repeatState = PacketDispatcher::RepeatState::Break;
                return;
            }
            std::vector<int32_t> chosen;
            // A place is an index into the offered list: place 2 sends dwItemIndex[2]. An index
            // outside the row makes at() throw.
            for (int32_t place : places) chosen.push_back(pack->dwItemIndex.at(place));
            packets().Send_ReqItemPackChoice(onPackChoice, data->nPackSerial, data->nPackClass2ID, chosen);
        };
        // Must keep the size and order of dwItemIndex, because onChosen turns places back into ids
        // through it. Leaving out or sorting entries would send the wrong items.
        std::vector<_ITEM_DATA> offered(pack->dwItemIndex.size());
        for (size_t i = 0; i < offered.size(); ++i)
            ::Set(offered[i], pack->dwItemIndex[i], std::max(1, pack->dwItemcount[i]));
        message->SetItemMessage(TableHelper::GetString(99), offered, pack->dwCount, onChosen);
    });
    return 0;
}
