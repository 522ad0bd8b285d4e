#include "features/items/UIInventory.h"

#include "core/CoroutineAgent.h"
#include "features/arena/ArenaManager.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "world/EntityMgr.h"

void UIInventory::Send_ReqUseItem(const Held<_ITEM_DATA>& itemData, int32_t nCount,
                                  Callback<void(const Held<_ITEM_DATA>&)> actionResult)
{
    if (nCount == 0) return actionResult(nullptr);
    const PacketListener<_PACKET_RESPONSE_ITEM_USE> listener = [actionResult](const auto& reply) {
        InterWait::ShowPacket(false);
        const bool used = reply->nReturnCode > 0;
        if (used) UpdateItemData(*GameData::Inst()->_UserData, reply->ItemData);
        actionResult(used ? part(reply, reply->ItemData) : nullptr);
        return reply->nReturnCode;
    };
    InterWait::ShowPacket(true);
    SocketMng::Inst()->PacketManager->Send_ReqUseItem(listener, itemData->nSerial, nCount);
}

static void drink(const _PACKET_RESPONSE_DRINK_POTION& reply, const Callback<void(bool)>& actionResult)
{
    const auto game = GameData::Inst();
    const auto potion = GetItemData(*game->_UserData, reply.nPotionSerial);
    if (!potion) return;
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(potion->nItemID);
    potion->nCount = reply.nCount;
    CheckValid(*potion);
    if (const auto own = EntityMgr::instance()->_MyChar) {
        own->curHp = reply.nPoint[+ePOINT::HP];
        own->curMP = reply.nPoint[+ePOINT::MP];
    }
    if (row)
        game->AddCoolTime(row->CoolTimeKey(), static_cast<float>(row->dwitemcooltime),
                          static_cast<int32_t>(row->dwitemcooltime));
    actionResult(true);
}

void UIInventory::Send_ReqDrinkPotion(const Held<_ITEM_DATA>& itemData, Callback<void(bool)> actionResult)
{
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData->nItemID);
    if (itemData->nSerial == 0 || ArenaManager::arenaType != ArenaManager::ARENATYPE::NONE ||
        (row && GameData::Inst()->IsCoolTime(row->CoolTimeKey())))
        return;
    const PacketListener<_PACKET_RESPONSE_DRINK_POTION> listener = [actionResult,
                                                                    serial = itemData->nSerial](const auto& reply) {
        InterWait::ShowPacket(false);
        if (reply->nReturnCode > 0)
            CoroutineAgent::OnNextFrameRoutine([reply, actionResult] { drink(*reply, actionResult); });
        else if (reply->nReturnCode == ErrorCode::ERROR_OWN) // it is not there any more
            ClearItemData(*GameData::Inst()->_UserData, serial);
        return reply->nReturnCode;
    };
    InterWait::ShowPacket(true);
    SocketMng::Inst()->PacketManager->Send_ReqDrinkPotion(listener, itemData->nSerial);
}
