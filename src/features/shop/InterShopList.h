#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The way to the shops of costumes and effects.
class InterShopList : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnClothes, btnEffect;
    Ref<GameObject> goLock; // over the second one

    void OnOpen() override;
    void OnClose(bool bBack) override;

    // ---- For buttons
    void OnClothes();
    void OnEffect();

    LAYOUT_FIELDS(uiTitlebar, btnClothes, btnEffect, goLock)
    LAYOUT_HANDLERS(On(btnClothes, OnClothes), On(btnEffect, OnEffect))

protected:
    void started() override;
};
