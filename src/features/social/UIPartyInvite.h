#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// Whom the leader can invite to the party.
class UIPartyInvite : public UIInternalBase
{
public:
    /// The action leads back.
    void OnOpen(Action back) { UNBUILT(); }
    void OnBackWnd() { UNBUILT(); }
    /// The party has changed.
    void SetData() { UNBUILT(); }

private:
    using UIInternalBase::OnOpen;
};
