#pragma once

#include "engine/ui/Toggle.h"
#include "features/items/AbilityRows.h"
#include "features/items/BattleSetTab.h"
#include "ui/UIInternalBase.h"
#include "world/UIModelTexture.h"

/// Panel of the costumes window and the effects window. Shows the character model, and the total abilities of costumes or
/// effects.
class UIShopEquip : public UIInternalBase
{
public:
    /// Shows the player's own character on the model that several windows share, then runs `whenReady`.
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
