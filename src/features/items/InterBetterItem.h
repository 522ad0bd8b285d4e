#pragma once

#include "engine/ui/Button.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

/// Window that offers better equipment from the inventory, one item at a time. The window stays hidden while it would disturb
/// the player, for example during boss fights.
class InterBetterItem : public NGUIBehaviour
{
public:
    Ref<IconSlot> iconSlot;
    Ref<Button> btnEquip, btnNext, btnClose;

    InterBetterItem();
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void ClearUI() override;
    void Repaint() override;

    void OnClickEquip();
    void OnNext();
    /// Hides the window, but keeps the list of offers.
    void Close_CancelInvoke();

    LAYOUT_FIELDS(iconSlot, btnEquip, btnNext, btnClose)
    LAYOUT_HANDLERS(On(btnEquip, OnClickEquip), On(btnNext, OnNext), On(btnClose, Close_CancelInvoke))

protected:
    void updated() override;

private:
    /// Removes offers from the front of the list until the first one is better than the equipped item. Returns false if no
    /// offer is left.
    static bool NextItem();
    void Show();
    void Invoke_CheckList();
};
