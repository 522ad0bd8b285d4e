/*
 * Fills one preset entry with data and passes the player's input on, together with the entry's
 * index, through callbacks that its owner sets.
 */
#include "features/items/BattleSetItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/BattleSetItem.json", BattleSetItem)
}

void BattleSetItem::SetData(int32_t newIndex, bool enable, const UserText& name, const std::string& power, bool bPVP)
{
    index = newIndex;
    spriteEnable->object()->setActive(enable);
    labelName->setText(name);
    // Set without notice, so that filling in the name doesn't count as a renaming by the player.
    inputName->setWithoutNotice(name.str());
    SetBattlePower(power);
    SetArenaDeck(bPVP);
}

void BattleSetItem::EnableButton(bool enable)
{
    if (button) UICommon::SetEnable(button, enable);
}

void BattleSetItem::OnSetPreset()
{
    // Logged from 1: index 0 becomes `preset_change_1`.
    Analytics::LogEvent(StringMng::Format("preset_change_{0}", index + 1));
    onSetPreset(index);
}

void BattleSetItem::OnSetPresetName() { onSetPresetName(index, inputName->text()); }

void BattleSetItem::OnClickToggle() { onSetArenaPreset(index); }
