/*
 * Opens a dialog with the boss's remaining health and a ranking of the players by damage, rebuilt
 * from the given data on each call.
 */
#include "features/guild/UIGuildMenu10.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/records/Groups.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIGuildMenu10.json", UIGuildMenu10)
PART("UI/Parts/UIGuildMenu10Item.json", UIGuildMenu10Item)
} // namespace

void UIGuildMenu10Item::SetData(const UserText& name, float contribution)
{
    labelName->setText(name);
    sliderContribution->setValue(contribution);
}

void UIGuildMenu10::SetData(const _MUNPA_DUNGEON& data, int64_t fTotalDamage, int32_t nLevel)
{
    // Nothing here calls Done(), so an empty action is enough.
    OnOpen({});
    labelStep->setText(std::to_string(nLevel));
    // The health arrives as a percentage: 75 fills the bar to 0.75.
    sliderHP->setValue(static_cast<float>(data.nBossHP) * 0.01f);
    UICommon::DestroyActiveChild(uiTable->object());
    // Sorting needs a copy because `data` is const. The stable sort keeps players with equal
    // damage in their received order.
    auto members = data.DamageMeter;
    std::ranges::stable_sort(members, std::greater(), &_DAMAGE_METER::nDamage);
    int rank = 0;
    for (const _DAMAGE_METER& member : members) {
        // Entries with player id 0 are unused, and get neither a row nor a rank.
        if (member.dwPlayerID == 0) continue;
        const auto row = item.copy(uiTable->object());
        row->SetData(member.szNickName,
                     fTotalDamage > 0 ? static_cast<float>(member.nDamage) / static_cast<float>(fTotalDamage) : 0);
        row->labelRank->setText(std::to_string(++rank));
    }
    uiTable->repositionLater();
}
