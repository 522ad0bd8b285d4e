/*
 * Lists owned costumes, costumes for sale or costume book entries, and shows the selected one in
 * detail. A change of tab, grade or preset runs UpdateData, which rebuilds the list, resizes the
 * row container and ends in Select; Select ends a preview, repaints the rows and fills the detail
 * area. The selection is kept only as selectIndex of the container, an index into the list, so the
 * two must change together. A purchase runs from confirmation to request to reply, and a
 * successful reply leads back to UpdateData.
 */
#include "features/shop/UIShopClothes.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "features/shop/InterShop.h"
#include "features/shop/InterShopClothes.h"
#include "features/shop/ShopItem.h"
#include "net/StartupServices.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/Purchases.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/PlayerBuildChar.h"

namespace
{
COMPONENT(UIShopClothes)

constexpr size_t robe = +eCOSTUMESLOT::COSTUMESLOT_ARMOR;

// An item without a table row gets grade 0, which the filter in UpdateData removes.
uint32_t gradeOf(const Cloth& cloth)
{
    const _TABLE_ITEM* const row = tables().mTableItem.Find(cloth.nItemID);
    return row ? static_cast<uint32_t>(row->dwGrade) : 0;
}
} // namespace

void UIShopClothes::created()
{
    uiReuseContainer->onResetData = {this, &UIShopClothes::OnResetData};
    uiReuseContainer->CalculateSize(
        {this, [this](const Ref<GameObject>& row) {
             // Reads the index from the row at the time of the click, because OnResetData assigns
             // rows to other list entries.
             row->get<ShopClothItem>()->onSelect = {this, [this](const auto& item) { Select(item->index); }};
         }});
    // The hide flag comes from the current deck, so another preset needs a full update.
    uiShopEquip->battleSetTab->onSetPreset = {this, [this](int32_t) { UpdateData(); }};
}

void UIShopClothes::Opening()
{
    uiClothBookGrade->object()->setActive(false);
    UICommon::Show(toggleTab[Book], GameData::CheckContentLimit(InterShopClothes::ContentLimit));
    CoroutineAgent::OnNextFrameRoutine({this, [this] {
                                            // Owns() ignores the grade filter, so one costume of
                                            // any grade is enough to stay on the first tab. Going
                                            // through the toggle keeps the highlighted tab and
                                            // nTableType in step.
                                            if (nTableType == Owned && Owns().empty()) toggleTab[Shop]->setValue(true);
                                        }});
}

void UIShopClothes::Closing()
{
    if (NGUIManager::Get()) CoroutineAgent::OnNextFrameRoutine({this, &UIShopClothes::EndPreview});
}

// ---- List

void UIShopClothes::UpdateData()
{
    // Without notice, because the handler of this toggle would send a hide request to the server.
    toggleHideCloth->setWithoutNotice(CurrentDeck(user()).nHideCostume[robe] == 1);
    CharacterDetail();

    // Copied before the list is replaced: the index and the pointer from Selected() fit only the
    // old contents.
    const int32_t selected = Selected() ? Selected()->nItemID : 0;
    list = nTableType == Owned ? Owns() : nTableType == Shop ? ForSale() : InBook();
    const auto isLeftOut = [this](const Cloth& cloth) {
        const uint32_t grade = gradeOf(cloth);
        // Grades outside 3 to 5 are dropped even with filter 0. With filter 4, a costume of grade
        // 5 goes too and only grade 4 stays.
        return grade < 3 || grade > 5 || (nGradeType != 0 && std::cmp_not_equal(grade, nGradeType));
    };
    std::erase_if(list, isLeftOut);
    // Highest grade first; grades 3, 5, 4, 5 become 5, 5, 4, 3. The sort is stable, so book
    // entries of one grade keep the order that InBook gave them.
    std::ranges::stable_sort(list, std::greater(), gradeOf);

    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(list.size()), false);
    UICommon::Show(labelNoHave, list.empty());
    // Finds the costume by item ID, since its position may have changed: if it moves from index 2
    // to 0, index 0 is selected. If it is gone, the first row is taken, and an empty list gives
    // -1. Of several copies with the same ID, the first is selected.
    const auto found = std::ranges::find(list, selected, &Cloth::nItemID);
    Select(list.empty() ? -1 : found == list.end() ? 0 : static_cast<int32_t>(found - list.begin()));
}

std::vector<Cloth> UIShopClothes::Owns() const
{
    std::vector<Cloth> costumes;
    for (size_t i = 0; i < user().ItemData.size(); ++i) {
        const Held<_ITEM_DATA> item = user().ItemData.held(i);
        // A serial of 0 marks an empty slot. It is skipped, and the search goes on behind it.
        const _TABLE_ITEM* const row = item->nSerial ? tables().mTableItem.Find(item->nItemID) : nullptr;
        if (row && row->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME)
            costumes.push_back({.nItemID = item->nItemID, .itemData = item});
    }
    return costumes;
}

// Takes the rows of one shop group that pass the shop's own condition for this store and class.
// dwBuyValue serves as the item ID, so grades and selection work as for owned costumes.
std::vector<Cloth> UIShopClothes::ForSale() const
{
    constexpr int32_t group = 8;
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    const auto shopClass = static_cast<uint32_t>(+GetShopClass(user()));
    std::vector<Cloth> goods;
    for (const _TABLE_SHOP* row : tables().Query("dwShopGroup == {0}", tables().mTableShop, group))
        if (UIShop::ConditionShopItem(service, shopClass, *row))
            goods.push_back({.nItemID = static_cast<int32_t>(row->dwBuyValue), .tblShop = row});
    return goods;
}

std::vector<Cloth> UIShopClothes::InBook() const
{
    std::vector<Cloth> registered;
    for (const _CLOTH_BOOK& entry : user().ClothBook) {
        // The first entry with ID 0 ends the book; entries behind it are not read, unlike the
        // empty slots in Owns().
        if (entry.nID == 0) break;
        const _TABLE_CLOTH_BOOK* const row = tables().mTableClothBook.Find(entry.nID);
        // The entry's ID is the key of the book row and also the item ID by which gradeOf looks up
        // the grade. A set tblBook is what makes ShowInfo choose the book view.
        if (row && row->dwVisible != 0)
            registered.push_back({.nItemID = entry.nID, .tblBook = row, .level = entry.nLevel});
    }
    std::ranges::stable_sort(registered, {}, [](const Cloth& cloth) { return cloth.tblBook->dwOrder; });
    return registered;
}

void UIShopClothes::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    if (index >= std::ssize(list)) return row->setActive(false);
    const auto item = row->get<ShopClothItem>();
    item->index = index;
    item->SetData(list[static_cast<size_t>(index)]);
    item->SetSelect(index == uiReuseContainer->selectIndex);
}

void UIShopClothes::OnTableType(TableType type)
{
    // Ignores the toggle that is being switched off, which would otherwise set the type of the tab
    // being left.
    if (!Toggle::current()->value()) return;
    nTableType = type;
    uiReuseContainer->selectIndex = -1; // selects the first costume
    UpdateData();
}

void UIShopClothes::OnClickGrade(int32_t grade)
{
    if (!Toggle::current()->value()) return;
    // Leaves selectIndex alone, unlike a tab change, so the costume stays selected if it passes
    // the new filter.
    nGradeType = grade;
    UpdateData();
}

// ---- Selected costume

const Cloth* UIShopClothes::Selected() const
{
    // An index of -1 becomes the largest size_t, so one comparison covers both no selection and an
    // index past the end. The pointer is valid until the list is next changed.
    const auto index = static_cast<size_t>(uiReuseContainer->selectIndex);
    return index < list.size() ? &list[index] : nullptr;
}

// The index must be set before Repaint and ShowInfo, as both read it. The preview ends first
// because it belongs to the costume being left.
void UIShopClothes::Select(int32_t index)
{
    EndPreview();
    uiReuseContainer->selectIndex = index;
    uiReuseContainer->Repaint();
    ShowInfo();
}

void UIShopClothes::ShowInfo()
{
    const Cloth* const cloth = Selected();
    goInfo->setActive(cloth && !cloth->tblBook);
    goBook->setActive(cloth && cloth->tblBook);
    if (!cloth) return;
    if (cloth->tblBook) return uiClothBookInfo->SetData(cloth->level, cloth->tblBook);

    // Only an owned costume has item data; one for sale is described by its item ID alone.
    if (cloth->itemData)
        itemInfoEquipPopup->SetData(cloth->itemData);
    else
        itemInfoEquipPopup->SetData(cloth->nItemID);
    itemInfoEquipPopup->uiReposition->onRepositionDone = {}; // fixed position, unlike other popups
    UICommon::Show(buttonLevelUp, cloth->itemData != nullptr);
    for (const Ref<Component>& part :
         {Ref<Component>(labelTime), Ref<Component>(togglePreview), Ref<Component>(buttonBuy)})
        UICommon::Show(part, cloth->tblShop != nullptr);
    if (!cloth->tblShop) return;
    itemInfoEquipPopup->UpdateAbilityCompare(itemInfoEquipPopup->itemData);
    labelTime->setText(ShopClothItem::SaleText(cloth->nItemID));
    const bool canPay = cloth->tblShop->fPriceValue <= static_cast<float>(user().nPoint[+ePOINT::RUBY]);
    buttonBuy->ShowPrice(cloth->tblShop->dwPriceType, cloth->tblShop->fPriceValue, 0, canPay);
    constexpr uint32_t needsRubies = 4, yours = 539;
    const bool isHis = GetItemData_ItemCount(user(), cloth->nItemID) != 0;
    // Ownership comes before the price: a player who has the costume and too few rubies is told
    // that it is already owned. For a price of 300 and 250 rubies, a player without it gets the
    // ruby message.
    EnableUnless(buttonBuy, isHis ? TableHelper::GetString(yours) : canPay ? "" : TableHelper::GetString(needsRubies));
}

void UIShopClothes::OnClothItemPreview()
{
    if (!togglePreview->value()) return EndPreview();
    Analytics::LogEvent("costume_preview");
    const auto entities = EntityMgr::Get();
    const auto model = entities ? entities->uiCharacter : nullptr;
    if (const Cloth* const cloth = Selected(); cloth && model && model->entityGO)
        model->_PBC->ChangeWearCalc(cloth->nItemID, Character::eEquipParts::ARMOR);
    // Set even if there was no model to dress; EndPreview checks for the model itself.
    triesOn = true;
}

/// Ends the preview: the model looks like the player's character again.
void UIShopClothes::EndPreview()
{
    // Without notice, so that OnClothItemPreview does not run and call this method again.
    togglePreview->setWithoutNotice(false);
    // Select calls this for each selection, so the model is rebuilt only if a preview was really
    // on. The flag is cleared at once, which makes a second call do nothing.
    if (!std::exchange(triesOn, false)) return;
    const auto entities = EntityMgr::Get();
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    if (entities && entities->uiCharacter && entities->uiCharacter->entityGO && own)
        entities->uiCharacter->_PBC->UpdateBaseInfo(own);
}

void UIShopClothes::OnClothItemBuy()
{
    const _TABLE_SHOP* const goods = Selected() ? Selected()->tblShop : nullptr;
    if (!goods) return;
    Analytics::LogEvent("costume_buy");
    // Keeps the table row and not the list entry, which UpdateData may replace before the reply
    // comes. The window is looked up again for the same reason: it may have been closed by then.
    const InterShop::Bought bought = [goods](bool ok, int32_t shopID, int32_t count) {
        if (ok && goods->dwTimeLimitType != eLIMITTYPE::eLIMITTYPE_NONE) UpdateShopData(user(), shopID, count);
        const auto shop = ok ? shownWindow<InterShopClothes>(NGType::ShopClothes) : nullptr;
        if (shop) shop->uiShopClothes->UpdateData();
    };
    const std::string price = ShopItem::PriceText(ShopItem::PriceOf(*goods, 0));
    ShopPriceButton::Ask(goods->ShopName(), goods->Description(), price, [goods, bought] {
        constexpr int32_t secondPrice = 1; // the button already checks the first price
        // Runs after the player has agreed, so the condition is tested at that moment and not when
        // the question was opened.
        if (!ShopItem::CheckBuyCondition(*goods, secondPrice)) return;
        InterShop::Send_ReqItemBuy(static_cast<int32_t>(goods->dwShopID), bought, goods->dwBuyType, true);
    });
}

void UIShopClothes::OnClothItemLevelUp()
{
    const auto smithy = NGUIManager::instance()->GetUI<InterItemUpgrade>(NGType::ItemUpgrade, true);
    // ShowInfo shows the level button only for owned costumes, so the popup was filled from real
    // item data.
    if (smithy) smithy->OnOpen(itemInfoEquipPopup->itemData, InterItemUpgrade::Enchant);
}

void UIShopClothes::OnClickBookGrade() { uiClothBookGrade->Open(uiClothBookInfo->GetSelectedBookTable()); }

// ---- Equipped costumes

void UIShopClothes::CharacterDetail()
{
    _ABILITY_INFO all;
    for (const auto& costume : GetItemData_EquipCostume(user())) {
        _ABILITY_INFO base, added;
        // Skips empty slots and costumes without abilities. If nothing is worn, the sum without
        // additions is still shown and replaces the previous totals.
        if (!costume || !TableHelper::GetItemAbility(*costume, base, added)) continue;
        all.Add(base);
        all.Add(added);
    }
    uiShopEquip->ShowAbilities(all);
}

void UIShopClothes::OnToggleHideCloth()
{
    // The same slot whose flag UpdateData reads back into the toggle.
    UIEquip::Send_ReqCostumeHide(eCOSTUMESLOT::COSTUMESLOT_ARMOR, toggleHideCloth->value(), {});
}

void UIShopClothes::OnClickInven()
{
    constexpr int32_t costumes = 5;
    open(NGType::Inventory);
    if (const auto bag = window<InterInventory>(NGType::Inventory)) bag->uiInventory->SetTab(costumes);
}
