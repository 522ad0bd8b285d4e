/*
 * Fills an aura's icon from its table row and answers a tap with a tooltip. SetData has to run
 * first, since OnClick reads the row and the end time stored by it.
 */
#include "hud/AuraSlot.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "player/Dates.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/AuraSlot.json", AuraSlot)
}

void AuraSlot::SetData(const _AURA_DATA& data)
{
    auraData = data;
    // An unknown id leaves tblAura null: the icon keeps its former sprite and OnClick shows no
    // tooltip.
    tblAura = TableManager::instance()->mTableAura.Find(data.nAuraID);
    if (tblAura) AtlasLink::UISprite(buffIcon, tblAura->dwIcon_index);
}

void AuraSlot::OnClick()
{
    if (onClickItem) return onClickItem(this);
    if (!tblAura || object()->get<Button>()) return;
    constexpr int32_t timeLeft = 480;
    const std::string left = UICommon::GetStringTimeSpanSimple(RemainTime(auraData.DateTime));
    // Without remaining time the label is left out too, so it never stands alone.
    InterToolTip::ShowBuff(tblAura->szName.text(),
                           left.empty() ? "" : StringMng::Format("{0} {1}", TableHelper::GetString(timeLeft), left),
                           tblAura->szComment.text());
}
