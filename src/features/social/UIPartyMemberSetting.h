#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "ui/UIInternalBase.h"

/// Dialog in which the leader sets the minimum level and power of players who join without an invitation.
class UIPartyMemberSetting : public UIInternalBase
{
public:
    Ref<Input> _inputLevel, _inputBattle;
    Ref<Button> _btnOk, _btnClose;

    void OnOpen() override;
    void onOK();
    void onClose() { OnClose(); }

    LAYOUT_FIELDS(_inputLevel, _inputBattle, _btnOk, _btnClose)
    LAYOUT_HANDLERS(On(_btnOk, onOK), On(_btnClose, onClose))
};
