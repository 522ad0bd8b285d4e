#pragma once

#include "engine/ui/Sprite.h"
#include "features/guild/UIGuildMenu.h"

/// Dialog that confirms the purchase of a manor or of more dungeon time.
class UIGuildMenu9 : public UIGuildMenu
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelGold, labelText1, labelText2;
    Ref<Button> btnOK, btnCancel;

    /// Opens the dialog. `nType`: 0 buys a manor, 1 dungeon time for the player's guild gold, 2 dungeon time for rubies.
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
