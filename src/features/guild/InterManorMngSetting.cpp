/*
 * Lets the player book one keeper for each of three groups and shows the total wages. The keeper
 * table is indexed once at creation; each opening then requests the current booking, which sets
 * the toggles and the price. Later clicks change the selected index of a group, and both the price
 * and the final request are worked out from these indexes.
 */
#include "features/guild/InterManorMngSetting.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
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
TEMPLATE("UI/ScriptPrefab/Window/InterManagerSetting.prefab", InterManorMngSetting)

std::string priceOf(int32_t wages) { return UICommon::GetPrice(wages, user().MunpaData.nGold >= wages); }
} // namespace

void InterManorMngSetting::created()
{
    NGUIBehaviour::created();
    auto& tables = *TableManager::instance();
    // The key joins group and grade: group 2 with grade 3 gives 2 * 10 + 3 = 23. A later row with
    // the same key would replace the earlier one.
    for (const auto* const keeper : tables.Query("dwID != 0", tables.mTableAgitAdmin))
        dicAgitAdmin[keeper->dwAdminGroup * groupValue + keeper->dwGrade] = {keeper->dwID, keeper->dwConsumeValue};
}

void InterManorMngSetting::OnOpen()
{
    toggleQuest[selectedQuest]->setValue(false);
    toggleFood[selectedFood]->setValue(false);
    togglePotion[selectedPotion]->setValue(false);
    UICommon::SetEnable(btnOK, false); // until the current booking is loaded
    NGUIBehaviour::OnOpen();
    packets().Send_ReqMunpaAgitAdminReserve(
        covered(this, [this](const auto& reply) { Booked(reply->AgitAdminReserve); }), user().MunpaData.dwMunpaID);
}

void InterManorMngSetting::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterManorMngSetting::Booked(const _MUNPA_AGIT_ADMIN_RESERVE& booking)
{
    const auto show = [](const std::array<Ref<Toggle>, 3>& toggles, int32_t id) {
        // An id without a table row leaves the toggles of that group as they are.
        const auto* const keeper = TableManager::instance()->mTableAgitAdmin.Find(id);
        if (keeper) toggles.at(keeper->dwGrade - 1)->setValue(true);
    };
    show(toggleQuest, booking.nQuestNpcID);
    show(toggleFood, booking.nFoodNpcID);
    show(togglePotion, booking.nPotionNpcID);
    // Set after the toggles, because switching one on can make OnToggle write its own total.
    labelCost->setText(priceOf(booking.nGold));
    UICommon::SetEnable(btnOK, InterGuild::IsInMastersPlace());
}

// ---- Selection

int32_t InterManorMngSetting::CurDicAgitAdminKey(int32_t group) const
{
    // Indexes start at 0 but grades at 1, hence the + 1: index 1 in the potion group gives 30 + 1
    // + 1 = 32.
    switch (group) {
    case groupQuest: return groupQuest * groupValue + selectedQuest + 1;
    case groupFood: return groupFood * groupValue + selectedFood + 1;
    case groupPotion: return groupPotion * groupValue + selectedPotion + 1;
    default: return 0;
    }
}

void InterManorMngSetting::OnToggle(const std::array<Ref<Toggle>, 3>& toggles, int32_t& selected, int32_t index)
{
    // The toggle that goes off is ignored, so a change of selection is handled once, by the toggle
    // that goes on.
    if (!toggles[index]->value() || index == selected) return;
    // Must come before the sum, which reads the new index through CurDicAgitAdminKey.
    selected = index;
    int32_t cost = 0;
    for (const int32_t group : {groupQuest, groupFood, groupPotion})
        cost += dicAgitAdmin[CurDicAgitAdminKey(group)].dwConsumeValue;
    labelCost->setText(priceOf(cost));
}

void InterManorMngSetting::OnOk()
{
    std::array<int32_t, 3> keepers{};
    for (const int32_t group : {groupQuest, groupFood, groupPotion})
        keepers[group - 1] = dicAgitAdmin[CurDicAgitAdminKey(group)].dwID;
    packets().Send_ReqMunpaAgitAdminSetting(covered([](const auto& reply) { user().AgitData = reply->AgitData; }),
                                            user().MunpaData.dwMunpaID, keepers);
    // Closes without waiting for the reply; the callback above uses only the user data, not this
    // dialog.
    OnClose(false);
}
