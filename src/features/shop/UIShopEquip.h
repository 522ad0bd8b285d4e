#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/AbilityRows.h"
#include "features/items/BattleSetTab.h"
#include "ui/UIInternalBase.h"
#include "world/UIModelTexture.h"

/// The character in the shops of costumes and effects, and what those give it.
class UIShopEquip : public UIInternalBase
{
public:
    /// All that it wears again, once its model is ready. Other windows may have shown somebody else.
    static void ShowCharacter(Action whenReady);
    void ShowAbilities(const _ABILITY_INFO& abilities);

    Ref<UIModelTexture> uiModelTexture;
    Ref<NameValue> abilityPower;
    Ref<BattleSetTab> battleSetTab;
    Ref<Toggle> toggleDetail; // opens the abilities
    Ref<AbilityRows> abilityRows;

    LAYOUT_FIELDS(uiModelTexture, abilityPower, battleSetTab, toggleDetail, abilityRows)

protected:
    void Opening() override { CloseDetail(); }
    void Closing() override { CloseDetail(); }

private:
    void CloseDetail();
};
