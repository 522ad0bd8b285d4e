/*
 * Runs the treasures window, which shows one of three pages at a time, and sends the requests for
 * treasures and experience stones. Each reply is written to the player's record before the
 * caller's action runs, so the action can read the new values. Opening waits for such a reply, and
 * closing first leads back to the list of treasures if another page is shown.
 */
#include "features/growth/InterTreasure.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "player/Items.h"
#include "player/Treasures.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "ui/BadgeManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterTreasure.prefab", InterTreasure)
} // namespace

void InterTreasure::created()
{
    NGUIBehaviour::created();
    ShowPage(uiTreasure);
}

void InterTreasure::started() { ShowTitle(); }

/// Shows the window's own title, which is also the name of its menu icon.
void InterTreasure::ShowTitle() { uiTitlebar->SetTitle(Localization::text("ui_icon_trade")); }

void InterTreasure::ShowPage(const Ref<UIInternalBase>& page)
{
    // The requested page gets OnOpen even if it is already shown, and the other two get OnClose.
    for (const Ref<UIInternalBase>& each : {Ref<UIInternalBase>(uiTreasure), Ref<UIInternalBase>(uiTreasureUpgrade),
                                            Ref<UIInternalBase>(uiTreasureQuest)})
        if (each == page)
            each->OnOpen();
        else
            each->OnClose();
}

// ---- Opening and closing

void InterTreasure::OnOpen()
{
    // The base class opens the window only from the reply, so the list is filled from treasures
    // that have just arrived.
    Send_ReqGiboOpen({this, [this] {
                          NGUIBehaviour::OnOpen();
                          UpdateData();
                      }});
}

void InterTreasure::OnClose(bool bBack)
{
    ShowTitle();
    // Must be read before ShowPage, which closes both pages. Read later, it could no longer tell a
    // step back to the list from closing the window.
    const bool isInPage = uiTreasureUpgrade->object()->isOn() || uiTreasureQuest->object()->isOn();
    ShowPage(uiTreasure);
    // A step back ends here with the list visible. Every other call goes on to clear the selection
    // on the upgrade page and to close the window, even from the upgrade or quest page.
    if (bBack && isInPage) return;
    uiTreasureUpgrade->Clear();
    uiTreasureUpgrade->uiTreasure4StoneUpgradeLevelUp->selectStoneSlot = -1;
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::Treasure);
}

void InterTreasure::UpdateData() { uiTreasure->UpdateData(); }

void InterTreasure::SetBackground(int32_t type)
{
    // The type becomes the last digit of the sprite name: 2 gives Treasure_bg_02.
    if (type == 1 || type == 2) spriteBackground->setSpriteName("Treasure_bg_0" + std::to_string(type));
}

// ---- Requests

void InterTreasure::Send_ReqGiboOpen(Action actionResponse)
{
    const auto listener = [actionResponse](const Held<_PACKET_RESPONSE_GIBO_OPEN>& reply) {
        reply->GiboData[7].nLevel = 0; // the last treasure is not available yet
        Update(user().GiboData, reply->GiboData);
        actionResponse();
        return 0;
    };
    packets().Send_ReqGiboOpen(PacketListener<_PACKET_RESPONSE_GIBO_OPEN>(listener));
}

void InterTreasure::Send_ReqGiboInfo(Action actionResponse)
{
    const auto listener = [actionResponse](const Held<_PACKET_RESPONSE_GIBO_INFO>& reply) {
        Update(user().GiboData, reply->GiboData);
        actionResponse();
        return 0;
    };
    packets().Send_ReqGiboInfo(PacketListener<_PACKET_RESPONSE_GIBO_INFO>(listener));
}

void InterTreasure::Send_ReqGiboExpStoneActiveInfo(Action actionResponse)
{
    const auto listener = [actionResponse](const Held<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO>& reply) {
        // A code of 0 or less is a failure: the record stays unchanged, the action does not run,
        // and the code goes back to the caller of the listener.
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        UpdateItemData(user(), reply->ItemData);
        actionResponse();
        return reply->nReturnCode;
    };
    packets().Send_ReqGiboExpStoneActiveInfo(PacketListener<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO>(listener));
}

/// Activates or deactivates a stone that collects experience. At most one such stone is active.
void InterTreasure::Send_ReqGiboExpStoneActiveChange(int32_t nSerial, int32_t nActive, Action actionResponse)
{
    const auto listener = [actionResponse](const Held<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE>& reply) {
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        // Every stone is switched off first, and then the item data of the reply sets the state of
        // the changed one. In the reverse order, a stone that was just activated would be switched
        // off again.
        for (const auto& stone : GetItemData_ItemTypes(user(), eITEMTYPE::ITEMTYPE_GIBO_STONE))
            stone->nPropertyRate = EchoStone::off;
        UpdateItemData(user(), reply->ItemData);
        actionResponse();
        return reply->nReturnCode;
    };
    packets().Send_ReqGiboExpStoneActiveChange(PacketListener<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE>(listener),
                                               nSerial, nActive);
}
