#pragma once

#include "engine/ui/Button.h"
#include "features/growth/UIClothBookGradeItem.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether a costume shall go into the costume book, and shows what that would change.
class InterRegistClothBook : public NGUIBehaviour
{
public:
    Ref<UIClothBookGradeItem> currentGradeItem, nextGradeItem;
    Ref<Button> btnRegist;

    /// Hears the costume's item id when the player agrees. Of a costume that is not in his book, nothing shows.
    static void Set(int32_t id, Callback<void(int32_t)> ret);

    void OnClickRegist();

    LAYOUT_FIELDS(currentGradeItem, nextGradeItem, btnRegist)
    LAYOUT_HANDLERS(On(btnRegist, OnClickRegist))

private:
    void SetData(int32_t id, Callback<void(int32_t)> ret);

    Callback<void(int32_t)> retRegist;
    int32_t itemID = 0;
};
