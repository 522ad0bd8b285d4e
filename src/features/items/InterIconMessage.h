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

/// Things to look at, in the window IconMessage, or to choose from, in IconMessageSelect.
///
///     const auto message = NGUIManager::instance()->GetUI<InterIconMessage>(NGType::IconMessage, true);
///     message->SetItemMessage(TableHelper::GetString(98), received, 0);
///
/// Whoever gives a callback hears exactly once how it ends, also when the window closes by itself or shows something
/// else. Without anything to show, it stays closed.
class InterIconMessage : public NGUIBehaviour
{
public:
    /// Hears whether the player has confirmed, and the places of what was chosen, in that order.
    using Callback = ::Callback<void(bool, const std::vector<int32_t>&)>;

    /// The player has to choose so many, or just looks at them with `nSelect` 0. Places without an item stay empty.
    void SetItemMessage(const std::string& message, std::span<const int32_t> itemIDs, int32_t nSelect,
                        Callback callback = {});
    void SetItemMessage(const std::string& message, const std::vector<_ITEM_DATA>& itemDatas, int32_t nSelect,
                        Callback callback = {});
    void SetSkillMessage(const std::string& message, const std::vector<int32_t>& skillDatas, int32_t nSelect,
                         Callback callback = {});
    /// It stays open when the player takes the gift, and calls again when he does so once more: the caller shows the
    /// next gift, or closes it.
    void SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable, int32_t itemID,
                             int32_t itemCount, int32_t nSelect, Callback callback);
    void SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable,
                             const std::vector<_ITEM_DATA>& itemDatas, int32_t nSelect, Callback callback);
    /// More of them, into the open window. Those that come within a second show together.
    void AddItemMessage(const std::vector<_ITEM_DATA>& itemDatas);

    void OnClickOK();
    void OnClickCancel() { OnClose(false); }
    void OnClose(bool bBack) override;

    Ref<Sprite> spriteFrame; // with the scroll view in it, as large as it may become
    Ref<Label> title, subTitle;
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;
    Template<SkillSlot> baseSkillSlot;
    std::array<Ref<Button>, 2> buttons;         // OK, cancel
    Ref<ItemInfoEquipPopup> itemInfoEquipPopup; // what the player wears, beside what he chooses
    Opt<Label> labelQuantity;                   // how many are chosen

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
    std::vector<_ITEM_DATA> addItem; // that wait to be shown
    Vec2 largestView, largestFrame;
};
