#pragma once

#include "engine/ui/Button.h"
#include "features/growth/UIClothBookGradeItem.h"
#include "ui/NGUIBehaviour.h"

/// Confirmation dialog for registering a costume in the costume book. Shows the abilities of the costume's current and next
/// level.
class InterRegistClothBook : public NGUIBehaviour
{
public:
    Ref<UIClothBookGradeItem> currentGradeItem, nextGradeItem;
    Ref<Button> btnRegist;

    /// Asks the player to confirm the registration of costume `id`. If the player agrees, calls `ret` with `id`. Does nothing
    /// if the player has no record of the costume.
    static void Set(int32_t id, Callback<void(int32_t)> ret);

    void OnClickRegist();

    LAYOUT_FIELDS(currentGradeItem, nextGradeItem, btnRegist)
    LAYOUT_HANDLERS(On(btnRegist, OnClickRegist))

private:
    void SetData(int32_t id, Callback<void(int32_t)> ret);

    Callback<void(int32_t)> retRegist;
    int32_t itemID = 0;
};
