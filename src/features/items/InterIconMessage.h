#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/ItemInfoEquipPopup.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"
#include "ui/SkillSlot.h"

#include <array>
#include <span>
#include <string>
#include <vector>

/// Message box with items or skills. The window IconMessage only shows them; in IconMessageSelect, the player chooses some of
/// them.
///
///     const auto message = NGUIManager::instance()->GetUI<InterIconMessage>(NGType::IconMessage, true);
///     message->SetItemMessage(TableHelper::GetString(98), received, 0);
///
/// The callback runs once, even if the window closes without a choice or shows another message. For level rewards, it also runs
/// after each OK. An empty list of items opens no window, and its callback does not run.
class InterIconMessage : public NGUIBehaviour
{
public:
    /// Parameters: whether the player has confirmed, and the indices of the chosen entries, in the order of choice.
    using Callback = ::Callback<void(bool, const std::vector<int32_t>&)>;

    /// Shows items with a message. `nSelect`: how many the player must choose, or 0. Entries without an item are not shown, but
    /// count in the callback's indices.
    void SetItemMessage(const std::string& message, std::span<const int32_t> itemIDs, int32_t nSelect,
                        Callback callback = {});
    void SetItemMessage(const std::string& message, const std::vector<_ITEM_DATA>& itemDatas, int32_t nSelect,
                        Callback callback = {});
    void SetSkillMessage(const std::string& message, const std::vector<int32_t>& skillDatas, int32_t nSelect,
                         Callback callback = {});
    /// Shows a level reward. Each OK runs `callback` and leaves the window open: the callback shows the next reward or closes
    /// the window.
    void SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable, int32_t itemID,
                             int32_t itemCount, int32_t nSelect, Callback callback);
    void SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable,
                             const std::vector<_ITEM_DATA>& itemDatas, int32_t nSelect, Callback callback);
    /// Adds items to the open window. Items added within one second appear together.
    void AddItemMessage(const std::vector<_ITEM_DATA>& itemDatas);

    void OnClickOK();
    void OnClickCancel() { OnClose(false); }
    void OnClose(bool bBack) override;

    Ref<Sprite> spriteFrame; // background with the scroll view; the layout sets its maximum size
    Ref<Label> title, subTitle;
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    Template<SkillSlot> baseSkillSlot;
    std::array<Ref<Button>, 2> buttons;         // OK, cancel
    Ref<ItemInfoEquipPopup> itemInfoEquipPopup; // the equipped item, for comparison with the chosen one
    Opt<Label> labelQuantity;                   // number of chosen entries

    LAYOUT_FIELDS(spriteFrame, title, subTitle, scrollView, uiTable, baseIconSlot, baseSkillSlot, buttons,
                  itemInfoEquipPopup, labelQuantity)
    LAYOUT_HANDLERS(On(buttons, OnClickOK, OnClickCancel))

protected:
    void created() override;

private:
    void Open(const std::string& message, const std::string& under, int32_t count, Callback newCallback);
    void InvokeReposition();
    void Reposition();
    void OnClickItem(const Ref<IconSlot>& icon);
    void OnClickSkill(const Ref<SkillSlot>& icon);
    void ShowChosen();
    void CompareWithWorn(const IconSlot& icon);

    Callback callback;
    std::vector<int32_t> listSelect;
    int32_t nSelect = 0;
    bool levelGift = false, receivable = true;
    std::vector<_ITEM_DATA> addItem; // waiting to be shown
    Vec2 largestView, largestFrame;
};
