#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

#include <any>

/// List item of a place or a creature, used by several windows. All widgets are optional.
class MonsterArea : public Component
{
public:
    int32_t tblId = 0;
    std::string zoneName;
    std::any data; // context of the window that uses the item
    /// Called five times a second while the item is selected and visible.
    Callback<void(const Ref<MonsterArea>&)> actionInvoke;

    Opt<Label> labelAreaName, labelPercent, labelLevel;
    Opt<Button> subButton; // action of the window that uses the item
    Opt<ProgressBar> sliderTime;
    Opt<Sprite> completeStemp;
    Opt<Toggle> toggle;

    void SetData(int32_t tblId, const std::string& name, const std::string& level);
    int32_t GetTblId() const { return tblId; }
    void UpdateAreaName(const std::string& name) { labelAreaName->setText(name); }
    void UpdatePercent(int32_t percent) { labelPercent->setText(std::to_string(percent) + "%"); }
    void UpdateSubButtonText(const std::string& text) { subButton->label->setText(text); }
    /// Shows the time until a field boss spawns, in place of the level.
    void UpdateRemainTime(int32_t adventID);

    void SetToggleActive(bool bActive) { toggle->object()->setActive(bActive); }
    /// Switches the toggle on or off in the next frame.
    void SetToggleState(bool state);
    /// Sets whether the item can be selected. If not, shows `strLevel`, the required level.
    void SetEnable(bool bEnable, const std::string& strLevel);
    bool IsEnableCollider() const;
    void SetInvokeRepeatingToggle();

    LAYOUT_FIELDS(labelAreaName, labelPercent, labelLevel, subButton, sliderTime, completeStemp, toggle)
    LAYOUT_HANDLERS(On(toggle, SetInvokeRepeatingToggle))

protected:
    void enabled() override { SetInvokeRepeatingToggle(); }

private:
    Task Invoke();
    TaskHandle invoking_;
};
