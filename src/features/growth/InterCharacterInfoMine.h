#pragma once

#include "features/growth/UIInfoMine.h"
#include "features/items/UIEquip.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Character window: the equipment, abilities and growth of the player's own character.
class InterCharacterInfoMine : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Opt<Sprite> spriteBackground; // behind the model; null: the equipment panel's own background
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
