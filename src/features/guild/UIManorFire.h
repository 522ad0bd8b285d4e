#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"
#include "world/CreaturePicture.h"

#include <array>

/// Panel of the great stove. While its fire burns, the members have a buff.
class UIManorFire : public UIInternalBase
{
public:
    Ref<Label> labelRemainTime, labelMember, labelOut; // labelOut: visible without a fire
    std::array<Ref<Toggle>, 3> toggleTime;             // duration of the fire
    Ref<Button> btnFire;
    Ref<Label> labelCost;
    Ref<CreaturePicture> go3DFx; // visible while the fire burns
    int32_t selectedToggle = 0;
    DateTime fireTime; // end of the fire

    void OnOpen() override;
    void OnClose() override;
    void UpdateFire(int32_t remaintime);

    LAYOUT_FIELDS(labelRemainTime, labelMember, labelOut, toggleTime, btnFire, labelCost, go3DFx)
    LAYOUT_HANDLERS(On(toggleTime, OnTime, OnTime, OnTime), On(btnFire, OnFire))

protected:
    void created() override;

private:
    void OnTime();
    void SetFireData(int32_t timeSec);
    void ShowTime();
    void SetButton();
    void OnFire();
    bool burns_ = false;
};
