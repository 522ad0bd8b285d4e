#pragma once

#include "features/growth/UIInfoMine.h"
#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// What the own character wears, and how strong it is.
class InterCharacterInfoMine : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Opt<Sprite> spriteBackground; // behind the figure; none: the one that the equipment has
    Ref<UIInfoMine> uiInforMine;
    NGType ngTypePopup = NGType::None; // where the player has gone from here

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateInfoMine();
    void SetNGTypePopupUI(NGType ngType) { ngTypePopup = ngType; }

    LAYOUT_FIELDS(uiTitlebar, uiEquip, spriteBackground, uiInforMine)

protected:
    void created() override;
    void started() override;
    void enabled() override;
};
