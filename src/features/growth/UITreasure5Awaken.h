#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class UITreasureUpgrade;
struct _TABLE_GIBO_EVOLUTION;

/// Awakens a treasure: it becomes another one, which begins anew.
class UITreasure5Awaken : public UIInternalBase
{
public:
    void Clear();
    void OnButton1();
    void Send_ReqGiboEvolution();

    std::array<Ref<IconSlot>, 4> awakenSlots; // the materials
    Ref<Label> labelNeed;                     // what the treasure itself must have reached
    Ref<Label> labelPrice;
    Ref<Button> button;

    LAYOUT_FIELDS(awakenSlots, labelNeed, labelPrice, button)
    LAYOUT_HANDLERS(On(button, OnButton1))

protected:
    void Opening() override;

private:
    Ref<UITreasureUpgrade> upgrade() const;
    /// To the next stage; none after the last one.
    const _TABLE_GIBO_EVOLUTION* NextStage() const;
};
LAYOUT_COMPILED_ONCE(UITreasure5Awaken)
