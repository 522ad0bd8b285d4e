/*
 * Sells a reset of the player's skills. A tap compares the shop row's price with the rubies held
 * and leads either to an offer to open the shop or to a confirmation, which sends the request. The
 * player's record changes only when a successful reply arrives; the skill manager and the windows
 * that show skills are then refreshed from it.
 */
#include "features/growth/UISkillInit.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterSkillList.h"
#include "features/growth/SkillManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessageOffer.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
COMPONENT(UISkillInit)
} // namespace

void UISkillInit::created()
{
    // OnClickInit() and onInit() read tblShop without checking it, so they rely on the object
    // staying hidden when the row is missing.
    tblShop = TableManager::instance()->mTableShop.Find(ShopItemID);
    if (tblShop)
        labelCost->setText(UICommon::GetDigitNumber(tblShop->fPriceValue));
    else
        object()->setActive(false);
}

void UISkillInit::UpdateEnable() { buttonInit->setEnabled(SkillManager::instance()->IsEnableInit()); }

void UISkillInit::OnClickInit()
{
    Analytics::LogEvent("skill_init");
    const bool canPay = tblShop->fPriceValue <= static_cast<float>(user().nPoint[+ePOINT::RUBY]);
    const auto openShop = [] {
        if (const auto shop = NGUIManager::instance()->GetUI(NGType::Shop, true)) shop->OnOpen();
    };
    if (!canPay) return MessageOffer::Ask(text(614), openShop);
    MessageBox::Ask(StringMng::Format("{0}\n{1}", text(727), text(728)), {this, &UISkillInit::SendInit}, text(726));
}

void UISkillInit::SendInit()
{
    const PacketListener<_PACKET_RESPONSE_SKILL_INITIALIZATION> listener(
        this, [this](const Held<_PACKET_RESPONSE_SKILL_INITIALIZATION>& reply) { return onInit(*reply); });
    packets().Send_ReqSkillInitialization(listener, ShopItemID);
}

int32_t UISkillInit::onInit(const _PACKET_RESPONSE_SKILL_INITIALIZATION& reply) const
{
    // A code of zero or below leaves the record untouched, so nothing is charged.
    if (reply.nReturnCode <= 0) return reply.nReturnCode;
    user().SkillData = reply.SkillData;
    user().PassiveData = {};
    // Every preset is emptied, not only the active one, since no slot may keep a skill that was
    // reset.
    for (_DECK_DATA& deck : user().DeckData) deck.nEquipSkill = deck.nAutoSkill = {};
    user().nPoint[+ePOINT::SKILLPOINT] = reply.nSkillPoint;
    user().nPoint[+ePOINT::RUBY] -= static_cast<int32_t>(tblShop->fPriceValue);
    // Must follow the changes to the record and precede the window updates, which show the new
    // state.
    SkillManager::instance()->Init();
    if (const auto skills = window<InterSkillList>(NGType::SkillList)) skills->UpdateSkillData();
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateShortcut();
    return reply.nReturnCode;
}
