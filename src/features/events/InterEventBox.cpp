/*
 * Presents the offer of an event NPC as a dialog and requests the reward that the player picks.
 * SetEventNPC stores the two ids and fills the dialog from the offer's table row; both buttons end
 * in RequestReward, the paid one after a question. The reply updates the player's record even if
 * the dialog has gone by then. Closing resets both ids, and 0 stands for no offer.
 */
#include "features/events/InterEventBox.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Events.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Currencies.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterEventBox.prefab", InterEventBox)
using UIEventNPCReward = InterEventBox::UIEventNPCReward;
COMPONENT(UIEventNPCReward)

enum Reward : int32_t { Blessing = 1, Item = 2 };

const _TABLE_EVENT_NPC* offerOf(int32_t id) { return id ? TableManager::instance()->mTableEventNPC.Find(id) : nullptr; }

/// Returns the item that represents the currency `type`. Null if there is none.
const _TABLE_ITEM* currencyOf(eSHOP_PRICE_TYPE type)
{
    // Goes from the price type to the currency entry, and from there to the item row that supplies
    // name and icon.
    const Currency* const currency = findCurrency(type);
    return currency ? TableManager::instance()->mTableItem.Find(currency->item) : nullptr;
}
} // namespace

void InterEventBox::UIEventNPCReward::SetReward(int32_t type, int32_t id)
{
    auto& tables = *TableManager::instance();
    const auto show = [this](int32_t icon, const std::string& comment) {
        AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(icon));
        labelCount->setText("");
        labelComment->setText(comment);
    };
    // The type decides in which table the id is looked up, so at most one of the two pointers is
    // set. For another type both are null and the widgets keep their content.
    const _TABLE_AURA* const aura = type == Blessing ? tables.mTableAura.Find(id) : nullptr;
    const _TABLE_ITEM* const item = type == Item ? tables.mTableItem.Find(id) : nullptr;
    if (aura) show(aura->dwIcon_index, aura->Comment());
    if (item) show(static_cast<int32_t>(item->dwIcon_index), item->ItemComment());
}

void InterEventBox::SetEventNPC(int32_t tableID, int32_t sequenceID)
{
    tableid = tableID;
    sequenceid = sequenceID;
    const _TABLE_EVENT_NPC* const offer = offerOf(tableID);
    // An offer for service step 3 stays closed at step 2 and opens from step 3 on.
    if (!offer || GameData::Inst()->dwServiceStep < offer->dwServiceStep) return;
    OnOpen();
    labelTitle->setText(offer->GetTitle());
    labelMessage->setText(offer->GetComment());
    uiReward[0]->SetReward(offer->dwFreeRewardType, offer->dwFreeRewardValue);
    uiReward[1]->SetReward(offer->dwChargeRewardType, offer->dwChargeRewardValue);
    labelCash->setText(UICommon::GetDigitNumber(offer->dwPriceValue));
    if (const _TABLE_ITEM* const currency = currencyOf(offer->dwPriceType))
        AtlasLink::UISprite(spriteCash, currency->dwIcon_index);
}

/// Disables the button for the free buff while that buff is active.
void InterEventBox::updated()
{
    // After OnClose the id is 0, so there is no offer and the button is left alone.
    const _TABLE_EVENT_NPC* const offer = offerOf(tableid);
    if (offer) UICommon::SetEnable(buttonConfirm, !IsActiveAura(user(), offer->dwFreeRewardValue));
}

void InterEventBox::OnClickConfirmCash()
{
    constexpr uint32_t duration = 395, price = 396;
    const _TABLE_EVENT_NPC* const offer = offerOf(tableid);
    if (!offer) return;
    std::string question;
    const _TABLE_AURA* const aura = offer->dwChargeRewardType == Blessing
                                        ? TableManager::instance()->mTableAura.Find(offer->dwChargeRewardValue)
                                        : nullptr;
    // Only a buff has this first line; for an item the question starts with the price. The
    // division drops the remainder, so 150 is shown as 2.
    if (aura) question = StringMng::Format(TableHelper::GetString(duration), aura->dwShopbuffTime / 60) + "\n";
    if (const _TABLE_ITEM* const currency = currencyOf(offer->dwPriceType))
        question += StringMng::Format(TableHelper::GetString(price), currency->ItemName());
    // Keeps the NPC's id from the moment of the question, because closing the dialog meanwhile
    // would reset sequenceid to 0.
    MessageBox::Ask(question, {this, [this, villager = sequenceid] { RequestReward(villager, true); }});
}

void InterEventBox::RequestReward(int32_t sequenceID, bool cash)
{
    const auto taken = [self = Ref(this), sequenceID](const Held<_PACKET_RESPONSE_NPC_EVENT_BUFF>& reply) {
        auto& points = user().nPoint;
        const auto point = static_cast<size_t>(reply->nPointType);
        // The value is a new total, not a difference. A negative type becomes a huge number in the
        // cast, so this one comparison rejects it as well.
        if (point < points.size()) points.at(point) = reply->nPointValue;
        UpdateItemData(user(), reply->ItemData);
        // By now the dialog may be gone, closed, or open for another NPC, and that one must stay
        // open.
        if (self && self->sequenceid == sequenceID) self->OnClose(false);
    };
    packets().Send_ReqNPCEventBuff(covered(taken), sequenceID, cash ? 1 : 0);
}

void InterEventBox::OnClose(bool bBack)
{
    tableid = sequenceid = 0;
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}
