/*
 * Shows the player's character and the summed abilities, with battle power apart from the other
 * values, and closes the detail list whenever the panel opens or closes.
 */
#include "features/shop/UIShopEquip.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UIShopEquip.json", UIShopEquip)
}

void UIShopEquip::ShowCharacter(Action whenReady)
{
    // Without an entity manager in the next frame, whenReady is not called.
    CoroutineAgent::OnNextFrameRoutine([whenReady] {
        if (const auto entities = EntityMgr::Get())
            entities->UpdateUICharacter(PlayerAbilityTool::playerAbilityInfo.creaturePC(), whenReady);
    });
}

void UIShopEquip::ShowAbilities(const _ABILITY_INFO& abilities)
{
    constexpr int32_t power = +eABILITY::BATTLE_POWER;
    abilityPower->SetAbility(power, abilities.value[power]);
    abilityRows->Clear();
    abilities.GetAbility([&](int32_t ability, float value) {
        // Battle power is left out because it has its own label.
        if (ability != power && !GameData::hideAbility(ability)) abilityRows->Add(ability, value);
    });
    // If battle power is the only visible ability, there is no detail to open.
    toggleDetail->setEnabled(!abilityRows->dicNameValue.empty());
    abilityRows->uiTableAbility->reposition();
    if (const auto view = abilityRows->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIShopEquip::CloseDetail()
{
    if (NGUIManager::Get()) CoroutineAgent::OnNextFrameRoutine({this, [this] { toggleDetail->setValue(false); }});
}
