#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"

#include <any>

/// A row of a list of places, or of who is there. It can be chosen. Windows leave out what they do not need.
class MonsterArea : public Component
{
public:
    int32_t tblId = 0;
    std::string zoneName;
    std::any data; // whatever the row stands for
    /// Five times a second while the row is chosen and shows.
    Callback<void(const Ref<MonsterArea>&)> actionInvoke;

    Opt<Label> labelAreaName, labelPercent, labelLevel;
    Opt<Button> subButton; // does something with what the row stands for
    Opt<ProgressBar> sliderTime;
    Opt<Sprite> completeStemp;
    Opt<Toggle> toggle;

    void SetData(int32_t tblId, const std::string& name, const std::string& level);
    int32_t GetTblId() const { return tblId; }
    void UpdateAreaName(const std::string& name) { labelAreaName->setText(name); }
    void UpdatePercent(int32_t percent) { labelPercent->setText(std::to_string(percent) + "%"); }
    void UpdateSubButtonText(const std::string& text) { subButton->label->setText(text); }
    /// The hours and minutes until a boss of the field comes, in the place of the level.
    void UpdateRemainTime(int32_t adventID);

    void SetToggleActive(bool bActive) { toggle->object()->setActive(bActive); }
    /// From the next frame on.
    void SetToggleState(bool state);
    /// Whether the player can choose it. If not, it says from which level on.
    void SetEnable(bool bEnable, const std::string& strLevel);
    bool IsEnableCollider() const;
    void SetInvokeRepeatingToggle();

    LAYOUT_FIELDS(labelAreaName, labelPercent, labelLevel, subButton, sliderTime, completeStemp, toggle)
    LAYOUT_HANDLERS(On(toggle, SetInvokeRepeatingToggle))

private:
    Task Invoke();
    TaskHandle invoking_;
};
