#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/AbilityRows.h"
#include "features/items/BattleSetTab.h"
#include "ui/UIInternalBase.h"
#include "world/UIModelTexture.h"

/// Panel with the character in the costumes and the effects window, and the total abilities of costumes or effects.
class UIShopEquip : public UIInternalBase
{
public:
    /// Restores the character model, which other windows also use, then runs `whenReady`.
    static void ShowCharacter(Action whenReady);
    void ShowAbilities(const _ABILITY_INFO& abilities);

    Ref<UIModelTexture> uiModelTexture;
    Ref<NameValue> abilityPower;
    Ref<BattleSetTab> battleSetTab;
    Ref<Toggle> toggleDetail; // shows the abilities
    Ref<AbilityRows> abilityRows;

    LAYOUT_FIELDS(uiModelTexture, abilityPower, battleSetTab, toggleDetail, abilityRows)

protected:
    void Opening() override { CloseDetail(); }
    void Closing() override { CloseDetail(); }

private:
    void CloseDetail();
};
