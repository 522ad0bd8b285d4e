#pragma once

#include "features/growth/UISkillBaseInfo.h"
#include "features/growth/UISkillCombineResult.h"
#include "features/items/FxSkillItemUpgrade.h"
#include "features/items/UIInventory.h"
#include "ui/UIInternalBase.h"

struct _PACKET_RESPONSE_COMBINE;
struct _TABLE_COMBINE;

/// Panel for crafting skill books from materials in the inventory.
class UISkillCombine : public UIInternalBase
{
public:
    enum class STATE : int32_t { NONE, NOTENOUGH, READY };

    /// Selects a material for crafting a skill book. Shows the skill of the book, or the required number if the player has too
    /// few materials.
    void RegistCombineItem(const Held<_ITEM_DATA>& item);
    void OnClickCombine();

    Ref<UIInventory> uiInventory;
    Ref<IconSlot> itemSlot;
    Ref<Label> labelMessage, labelCount; // instruction; number of materials if there are too few
    Ref<UISkillBaseInfo> uiSkillInfo;    // skill of the book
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

    const _TABLE_COMBINE* tblCombine = nullptr; // recipe of the selected material
    STATE state = STATE::NONE;
};
