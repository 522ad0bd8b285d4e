#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Menu that opens the costumes window or the effects window.
class InterShopList : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnClothes, btnEffect;
    Ref<GameObject> goLock; // covers the effects

    void OnOpen() override;
    void OnClose(bool bBack) override;

    // ---- Widget handlers
    void OnClothes();
    void OnEffect();

    LAYOUT_FIELDS(uiTitlebar, btnClothes, btnEffect, goLock)
    LAYOUT_HANDLERS(On(btnClothes, OnClothes), On(btnEffect, OnEffect))

protected:
    void started() override;
};
