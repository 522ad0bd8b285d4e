#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Input.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

/// List item of one of the three equipment presets, to select it, rename it, or assign it to the arena.
class BattleSetItem : public Component
{
public:
    Opt<Button> button;       // selects the preset
    Ref<Sprite> spriteEnable; // shown for the active preset
    Opt<Label> labelName, labelPower;
    Opt<Input> inputName;
    Opt<Toggle> togglePVP; // on for the arena preset

    int32_t index = 0;
    Callback<void(int32_t)> onSetPreset;
    Callback<void(int32_t, const std::string&)> onSetPresetName;
    Callback<void(int32_t)> onSetArenaPreset;

    void Clear() { SetData(index, false, "", "", false); }
    void SetData(int32_t newIndex, bool enable, const UserText& name, const std::string& power, bool bPVP);
    void SetBattlePower(const std::string& power) { labelPower->setText(power); }
    void SetArenaDeck(bool bPVP) { togglePVP->setWithoutNotice(bPVP); }
    void EnableButton(bool enable);

    // ---- Widget handlers
    void OnSetPreset();
    void OnSetPresetName();
    void OnClickToggle();

    LAYOUT_FIELDS(button, spriteEnable, labelName, labelPower, inputName, togglePVP)
    LAYOUT_HANDLERS(On(button, OnSetPreset), On(inputName, OnSetPresetName), On(togglePVP, OnClickToggle))
};
