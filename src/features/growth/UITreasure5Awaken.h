#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class UITreasureUpgrade;
struct _TABLE_GIBO_EVOLUTION;

/// Page for awakening a treasure: it evolves to the next stage, and starts again at the first level.
class UITreasure5Awaken : public UIInternalBase
{
public:
    void Clear();
    void OnButton1();
    void Send_ReqGiboEvolution();

    std::array<Ref<IconSlot>, 4> awakenSlots; // materials
    Ref<Label> labelNeed;                     // required level and enchantment of the treasure
    Ref<Label> labelPrice;
    Ref<Button> button;

    LAYOUT_FIELDS(awakenSlots, labelNeed, labelPrice, button)
    LAYOUT_HANDLERS(On(button, OnButton1))

protected:
    void Opening() override;

private:
    Ref<UITreasureUpgrade> upgrade() const;
    /// Returns the requirements of the treasure's next stage. Null if there is none.
    const _TABLE_GIBO_EVOLUTION* NextStage() const;
};
LAYOUT_COMPILED_ONCE(UITreasure5Awaken)
