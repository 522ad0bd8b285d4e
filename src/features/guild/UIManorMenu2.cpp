/*
 * Lets the player pick a higher grade for one keeper, shows its cost and requests the appointment.
 * OnOpen turns the keeper's index and grade into a group and a proposed grade, from which Wanted
 * builds the table key for both the cost and the request. The reply stores the new keeper.
 */
#include "features/guild/UIManorMenu2.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorMenu2.json", UIManorMenu2)
}

void UIManorMenu2::OnOpen(int32_t type, int32_t curGrade, Action update)
{
    UIGuildMenu::OnOpen(std::move(update));
    group = type + 1;
    grade = curGrade + 1;
    startTask(UICommon::NextFrame({this, [this] {
                                       SetToggles();
                                       SetCost();
                                   }}));
}

void UIManorMenu2::SetToggles()
{
    // Grade 2 selects toggle 0. Grade 3 selects toggle 1 and disables toggle 0, since the keeper
    // already has grade 2.
    if (grade < 2) return;
    toggle[0]->setEnabled(grade == 2);
    toggle[grade - 2]->setValue(true);
}

void UIManorMenu2::Choose(int32_t wanted)
{
    // A toggle that was switched off must not change the grade.
    if (!toggle[wanted - 2]->value()) return;
    grade = wanted;
    SetCost();
}

void UIManorMenu2::SetCost()
{
    // Group 2 with grade 3 gives the key 2003.
    const auto* const keeper = TableManager::instance()->mTableAgitAdmin.Find(Wanted());
    if (!keeper) return;
    const bool canPay = user().MunpaData.nGold >= keeper->dwConsumeValue;
    labelCost->setText(UICommon::GetPrice(keeper->dwConsumeValue, canPay));
    UICommon::SetEnable(btnOK, canPay);
}

void UIManorMenu2::OnOk()
{
    // Copies the callback, so the reply does not depend on this dialog, which closes right after
    // sending.
    const auto appointed = [update = _callbackUpdate](const Held<_PACKET_RESPONSE_MUNPA_AGIT_ADMIN>& reply) {
        _MUNPA_AGIT_DATA& manor = user().AgitData;
        if (reply->nType == 1) manor.nQuestNpcID = reply->nAdminID;
        if (reply->nType == 2) manor.nFoodNpcID = reply->nAdminID;
        if (reply->nType == 3) manor.nPotionNpcID = reply->nAdminID;
        user().MunpaData.nGold = reply->nMunpaGold;
        update();
    };
    packets().Send_ReqMunpaAgitAdmin(covered(appointed), static_cast<int32_t>(user().MunpaData.dwMunpaID), group,
                                     Wanted());
    OnClose();
}
