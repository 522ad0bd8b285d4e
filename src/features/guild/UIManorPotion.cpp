/*
 * Lists potion recipes, works out how many potions the ingredients allow and requests the brewing.
 * Tab 0 takes ingredients from the inventory, tab 1 from the guild storage, which has to be loaded
 * first. Control runs from SetGroup through SetList and Choose to SetPotion, which sets the limit,
 * and then to SetAmount, which refreshes cost and button. Each change of the amount ends in
 * SetAmount, and each reply to a brewing request returns to Choose, so that the counts follow the
 * new stock.
 */
#include "features/guild/UIManorPotion.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/UIScrollView.h"
#include "features/guild/InterGuildStorage.h"
#include "features/guild/ManorIngredients.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/MunpaStorage.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorPotion.json", UIManorPotion)
PART("UI/Parts/UIManorPotionItem.json", UIManorPotionItem)

const _TABLE_AGIT_POTION* recipeOf(int32_t id) { return TableManager::instance()->mTableAgitPotion.Find(id); }
} // namespace

void UIManorPotionItem::SetData(int32_t _potionId, int32_t _itemId, Callback<void(int32_t)> callback)
{
    // An unknown item leaves the row as copied from the template, without a callback.
    const _TABLE_ITEM* const item = TableManager::instance()->mTableItem.Find(_itemId);
    if (!item) return;
    potionId = _potionId;
    AtlasLink::UISprite(spriteIcon, item->dwIcon_index);
    labelName->setText(item->ItemName());
    labelExplain->setText(item->ItemComment());
    OnSelect = std::move(callback);
}

// ---- Recipes

void UIManorPotion::OnClose()
{
    // Makes the next opening request the storage again.
    knowsStorage_ = false;
    UICommon::DestroyActiveChild(table->object());
    UIInternalBase::OnClose();
}

void UIManorPotion::OnGroup(int32_t group)
{
    // Ignores the toggle that was switched off and the tab that is already selected, so the list
    // is not rebuilt for nothing.
    if (toggle[group]->value() && group != selectedToggle) SetGroup(group);
}

void UIManorPotion::SetGroup(int32_t group)
{
    // Must be set first: SetList, Choose and SetPotion all read the tab from it.
    selectedToggle = group;
    SetList();
    Choose(selectedPotion[group]);
}

/// Lists the recipes of the selected tab, and selects the one with the lowest id.
void UIManorPotion::SetList()
{
    auto& tables = *TableManager::instance();
    // Tabs count from 0, the potion groups in the table from 1.
    const auto recipes = tables.Query("dwPotionGroup = {0}", tables.mTableAgitPotion, selectedToggle + 1);
    if (recipes.empty()) return;
    UICommon::DestroyActiveChild(table->object());
    for (const auto* const recipe : recipes) {
        const auto row = baseItem.copy(table->object());
        row->object()->name = "potion_" + std::to_string(recipe->dwID);
        row->SetData(recipe->dwID, recipe->dwPotion, {this, &UIManorPotion::Choose});
        // Starts from INT32_MAX, so the first recipe always replaces it. With ids 12, 11 and 13
        // the result is 11. A refresh also moves an earlier choice back to the lowest id.
        selectedPotion[selectedToggle] = std::min(selectedPotion[selectedToggle], recipe->dwID);
    }
    table->repositionLater();
    if (const auto list = table->object()->getAbove<UIScrollView>()) list->resetPosition();
}

// Shows a recipe at once on the inventory tab. On the storage tab the display waits for the
// callback of InterGuildStorage.
void UIManorPotion::Choose(int32_t recipe)
{
    if (IsOfBag()) return SetPotion(recipe);
    // The player may have closed the panel or changed the tab before the storage arrives, and the
    // recipe would then be stored for the wrong tab.
    const Action choose{this, [this, recipe] {
                            if (isActive() && !IsOfBag()) SetPotion(recipe);
                        }};
    // Other members change the storage, so it is requested at each opening of the panel.
    if (std::exchange(knowsStorage_, true)) return InterGuildStorage::SetMunpaStorage(choose);
    InterGuildStorage::Send_ReqMunpaStorageInfo(choose);
}

void UIManorPotion::SetPotion(int32_t id)
{
    const auto* const recipe = recipeOf(id);
    if (!recipe) return;
    selectedPotion[selectedToggle] = id;
    // OnMake reads these amounts again when it builds the request.
    consumeItem = {_ConsumeItem{recipe->dwConSumeItem01, recipe->dwConSumeItem01Value},
                   {recipe->dwConSumeItem02, recipe->dwConSumeItem02Value}};
    slotMake[0]->SetDataItem(recipe->dwPotion, 0);
    const _MUNPA_STORAGE* const storage = InterGuildStorage::Storage();
    int64_t most = INT32_MAX;
    // The scarcest ingredient sets the limit. Example: 50 owned at 20 each allow 2 potions, 90
    // owned at 10 each allow 9, so most becomes 2. A needed count of 0 yields 0 instead of a
    // division by zero. A storage that is not there counts as empty.
    for (size_t i = 0; i < consumeItem.size(); ++i) {
        const auto& [item, needed] = consumeItem[i];
        const int64_t own = IsOfBag() ? CountUsable(user(), item) : storage ? GetItemData_ItemCount(*storage, item) : 0;
        slotMake[i + 1]->SetDataItem(item, static_cast<int32_t>(own), needed);
        most = std::min(most, needed > 0 ? own / needed : 0);
    }
    // The request carries the amount as uint16_t, so a larger one would be cut off in the cast.
    constexpr int64_t ofOneRequest = UINT16_MAX;
    maxCount = static_cast<int32_t>(std::min(most, ofOneRequest) / sliderStep);
    SetAmount(1);
}

// ---- Amount

void UIManorPotion::SetAmount(int32_t amount)
{
    // Keeps the amount between 1 and maxCount, or at 0 if nothing can be made. With maxCount 9,
    // the plus button at 9 stays at 9 and the minus button at 1 stays at 1.
    nAmount = maxCount < 1 ? 0 : std::clamp(amount, 1, maxCount);
    // Set without notice, as OnChange would otherwise call SetAmount again.
    slider->setWithoutNotice(UICommon::Rate(0, static_cast<float>(maxCount), static_cast<float>(nAmount)));
    labelCount->setText(UICommon::GetDigitNumber(CurAmount()));
    const auto* const recipe = recipeOf(selectedPotion[selectedToggle]);
    // Widened before the multiplication, because price times amount can exceed 32 bits.
    const int64_t cost = recipe ? int64_t(recipe->dwConSumeValue) * CurAmount() : 0;
    labelCost->setText(UICommon::GetDigitNumber(cost));
    const auto* const brewer = TableManager::instance()->mTableAgitAdmin.Find(user().AgitData.nPotionNpcID);
    // Also false without a brewer or a recipe, so the hint appears in these cases too.
    const bool isGood = recipe && brewer && brewer->dwGrade >= recipe->dwAdminGrade;
    UICommon::Show(labelKeeper, !isGood);
    UICommon::SetEnable(btnMake, isGood && maxCount > 0 && user().nPoint[+ePOINT::MUNPAGOLD] >= cost);
}

void UIManorPotion::OnChange()
{
    // Rounds to the nearest whole amount: 0.3 of 9 is 2.7 and gives 3.
    SetAmount(static_cast<int32_t>(std::nearbyint(slider->value() * static_cast<float>(maxCount))));
}

void UIManorPotion::OnMake()
{
    const auto* const recipe = recipeOf(selectedPotion[selectedToggle]);
    // Room is checked for the inventory tab alone, since potions of the other tab go to the
    // storage.
    if (IsOfBag() && recipe && !HasRoomFor(user(), recipe->dwPotion, CurAmount()))
        return InterMessage::Set(TableHelper::GetString(428), 1);
    std::array<int32_t, 2> materials{};
    for (size_t i = 0; i < materials.size(); ++i) {
        const auto& [item, needed] = consumeItem[i];
        // The inventory tab sends the serial found for the whole required amount, the storage tab
        // sends the item id.
        materials[i] = IsOfBag() ? IngredientSerial(user(), item, needed * CurAmount()) : item;
    }
    const auto made = [self = Ref(this)](const Held<_PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE>& reply) {
        constexpr int32_t bag = 1, storage = 2;
        if (reply->nInventory == storage) {
            InterGuildStorage::Take(reply->MunpaStorage);
            InterMessage::Set(TableHelper::GetString(972), 1);
        } else if (reply->nInventory == bag) {
            for (const auto& item : {reply->ItemMaterial01, reply->ItemMaterial02, reply->ItemData})
                UpdateItemData(user(), item);
            InterMessage::Set(TableHelper::GetString(971), 1);
        }
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        // The next frame lets those changes be counted. Choose then recomputes the limit and puts
        // the amount back to 1.
        CoroutineAgent::OnNextFrameRoutine([self] { // other inventory changes arrive separately
            if (self && self->isActive()) self->Choose(self->selectedPotion[self->selectedToggle]);
        });
    };
    const auto refused = [self = Ref(this)](int32_t) { // the storage has changed
        if (!self || !self->isActive()) return;
        // Forces Choose to request the storage instead of reusing the known one.
        self->knowsStorage_ = false;
        self->Choose(self->selectedPotion[self->selectedToggle]);
    };
    packets().Send_ReqMunpaAgitPotionMake(covered(made, refused), static_cast<int32_t>(user().MunpaData.dwMunpaID),
                                          selectedPotion[selectedToggle], materials[0], materials[1],
                                          static_cast<uint16_t>(CurAmount()));
}
