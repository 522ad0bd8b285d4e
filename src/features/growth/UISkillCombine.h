#pragma once

#include "features/growth/UISkillBaseInfo.h"
#include "features/growth/UISkillCombineResult.h"
#include "features/items/FxSkillItemUpgrade.h"
#include "features/items/UIInventory.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_COMBINE;
struct _TABLE_COMBINE;

/// Makes skill books out of materials. The player chooses a material in the bag beside it.
class UISkillCombine : public UIInternalBase
{
public:
    enum class STATE : int32_t { NONE, NOTENOUGH, READY };

    /// Shows what can be made of it.
    void RegistCombineItem(const Held<_ITEM_DATA>& item);
    void OnClickCombine();

    Ref<UIInventory> uiInventory;
    Ref<IconSlot> itemSlot;
    Ref<Label> labelMessage, labelCount; // what to do, and how many there are when they are too few
    Ref<UISkillBaseInfo> uiSkillInfo;    // what the book teaches
    Ref<Sprite> spriteCost;
    Ref<Label> labelCost;
    Ref<Button> buttonCombine;
    Ref<FxSkillItemUpgrade> fxSkillItemUpgrade;
    Ref<UISkillCombineResult> uiSkillCombineResult;

    LAYOUT_FIELDS(uiInventory, itemSlot, labelMessage, labelCount, uiSkillInfo, spriteCost, labelCost, buttonCombine,
                  fxSkillItemUpgrade, uiSkillCombineResult)
    LAYOUT_HANDLERS(On(buttonCombine, OnClickCombine))

protected:
    void created() override;
    void Opening() override;
    void Closing() override;

private:
    void Clear();
    void SetState(STATE newState);
    void onCombine(const Held<_PACKET_RESPONSE_COMBINE>& reply);

    const _TABLE_COMBINE* tblCombine = nullptr; // what the chosen material is for
    STATE state = STATE::NONE;
};
