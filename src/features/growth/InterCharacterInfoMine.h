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

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) override { uiEquip->SetCreaturePC(own); }
    void UpdateMyAbilities() override;
    void UpdateInfoMine();

    LAYOUT_FIELDS(uiTitlebar, uiEquip, spriteBackground, uiInforMine)

protected:
    void created() override;
    void started() override;
};
