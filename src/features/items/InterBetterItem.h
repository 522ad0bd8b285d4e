#pragma once

#include "engine/ui/Button.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"

/// Offers what the player has found and does not wear yet, though it is better: one thing after the other, as long as
/// GameData has any. It gives way to whatever the player reads or listens to.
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
    /// For now: what it would have offered stays.
    void Close_CancelInvoke();

    LAYOUT_FIELDS(iconSlot, btnEquip, btnNext, btnClose)
    LAYOUT_HANDLERS(On(btnEquip, OnClickEquip), On(btnNext, OnNext), On(btnClose, Close_CancelInvoke))

protected:
    void updated() override;

private:
    /// Forgets those that are not better any more.
    static bool NextItem();
    void Show();
    void Invoke_CheckList();
};
