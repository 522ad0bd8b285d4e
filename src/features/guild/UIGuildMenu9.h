#pragma once

#include "engine/ui/Sprite.h"
#include "features/guild/UIGuildMenu.h"

/// Confirmation dialog for buying a manor or more time in the guild dungeon.
class UIGuildMenu9 : public UIGuildMenu
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelGold, labelText1, labelText2;
    Ref<Button> btnOK, btnCancel;

    /// Opens the dialog. `nType`: 0 for a manor, 1 for dungeon time paid in guild coins, 2 for dungeon time paid in rubies.
    void OnOpen(Action update, int32_t nType, int32_t nPrice);

    LAYOUT_FIELDS(spriteIcon, labelGold, labelText1, labelText2, btnOK, btnCancel)
    LAYOUT_HANDLERS(On(btnOK, OnOk), On(btnCancel, OnCancel))

private:
    void ShowManor();
    void OnOk();
    void OnCancel() { OnClose(); }
    void ReqCreate();

    int32_t _nType = 0;
};
