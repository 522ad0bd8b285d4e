/*
 * Lets the player set the range and return option of automatic play; changes go into the user
 * settings at once but are saved only on closing.
 */
#include "hud/UIAutoAttackRange.h"

#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"

namespace
{
COMPONENT(UIAutoAttackRange)
}

void UIAutoAttackRange::Opening()
{
    nAmount = GameData::userSetting.autoAttackRange;
    toggle->setWithoutNotice(GameData::userSetting.autoAttackReturn);
    UpdateAmount();
}

void UIAutoAttackRange::Closing() { GameData::SaveUserSetting(); }

void UIAutoAttackRange::OnSlider()
{
    // With 30 steps, 0.5 gives 15. The far left gives 0, which UpdateAmount() raises to 1 and
    // writes back to the slider.
    nAmount = static_cast<int32_t>(std::lround(slider->value() * maxCount));
    UpdateAmount();
}

void UIAutoAttackRange::UpdateAmount()
{
    nAmount = std::clamp(nAmount, 1, maxCount);
    slider->setWithoutNotice(static_cast<float>(nAmount) / maxCount);
    label->setText(StringMng::Format("{0}m", nAmount));
    GameData::userSetting.autoAttackRange = nAmount;
    GameData::userSetting.UpdateAutoAttackRange();
}

void UIAutoAttackRange::OnToggle() { GameData::userSetting.autoAttackReturn = toggle->value(); }
