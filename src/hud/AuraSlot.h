#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Items.h"

struct _TABLE_AURA;

/// Icon of an aura (buff or debuff). A tap shows its tooltip.
class AuraSlot : public Control
{
public:
    Ref<Sprite> buffIcon;
    Callback<void(const Ref<AuraSlot>&)> onClickItem; // replaces the tooltip
    _AURA_DATA auraData;
    const _TABLE_AURA* tblAura = nullptr;

    void SetData(const _AURA_DATA& data);
    void clicked() override { OnClick(); }
    void OnClick();

    LAYOUT_FIELDS(buffIcon)
    void buildParts(LayoutBuilder& builder) override { buildBody(builder); }
};
