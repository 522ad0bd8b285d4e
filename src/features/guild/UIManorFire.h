#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"
#include "world/CreaturePicture.h"

#include <array>

/// The great stove: as long as its fire burns, the members are stronger.
class UIManorFire : public UIInternalBase
{
public:
    Ref<Label> labelRemainTime, labelMember, labelOut; // the last one: while it does not burn
    std::array<Ref<Toggle>, 3> toggleTime;             // how long it is to burn
    Ref<Button> btnFire;
    Ref<Label> labelCost;
    Ref<CreaturePicture> go3DFx; // while it burns
    int32_t selectedToggle = 0;
    DateTime fireTime; // when it goes out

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
