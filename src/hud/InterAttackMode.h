#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// List item of an attack mode.
class UIModeData : public Component
{
public:
    int32_t index = 0;
    Ref<Button> buttonSelect;
    Ref<Label> labelName, labelExplain;
    Ref<GameObject> spriteCheck, spriteDisable; // current mode; unavailable mode

    void SetData(int32_t index, Callback<void(int32_t)> select);
    void SetCheck(int32_t index) { spriteCheck->setActive(index == this->index); }
    void SetDisable(bool disable) { spriteDisable->setActive(disable); }

    LAYOUT_FIELDS(buttonSelect, labelName, labelExplain, spriteCheck, spriteDisable)
};

/// Window for selecting the attack mode (PvP mode), which determines the players that the character can attack.
class InterAttackMode : public NGUIBehaviour
{
public:
    Template<UIModeData> baseMode;
    Ref<Table> uiTable;
    std::array<Ref<Label>, 3> labelMessage;
    Ref<Button> buttonBlock; // area around the window; closes it

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void SelectMode(int32_t mode);
    /// Whether the player's level allows fights with other players in the field.
    static bool IsOldEnough();

    LAYOUT_FIELDS(baseMode, uiTable, labelMessage, buttonBlock)
    LAYOUT_HANDLERS(On(buttonBlock, OnButtonClose))

protected:
    void created() override;

private:
    static constexpr int32_t noMode = -1, allModes = 100;
    /// Marks all modes except `index` as unavailable. `noMode`: marks all modes; `allModes`: marks none.
    void SetModeActive(int32_t index);

    std::vector<Ref<UIModeData>> uiModeData;
};
