/*
 * Fills the crafting panel from the recipe table and crafts the selected recipe one item at a
 * time. A tab leads to a sub-tab, whose job type selects the recipes in `listItemCombine`; the row
 * that is pressed sets `tblItemCombine`. UpdataMakingItem then draws the recipe: ShowMaterials
 * sets `maxCount`, the first slot is blocked if something is missing, and UpdateCount reads both
 * to set the price and the button. Crafting sends a request per item, and each reply has to run
 * its action before the series goes on. `isMaking` is true during a series, and clearing it makes
 * late replies harmless to the display.
 */
#include "features/items/UIItemMaking.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Toggle.h"
#include "features/items/InterItemMaking.h"
#include "features/items/ItemTexts.h"
#include "features/shop/InterShop.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/FilterComponent.h"
#include "ui/InterMessage.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"

#include <charconv>
#include <set>

namespace
{
PART("UI/Parts/UIItemMaking.json", UIItemMaking)

constexpr uint32_t madeText = 370, failedText = 371;
// Has two uses: the limit of a recipe whose materials set none, and the value of a typed number
// too large for int32_t.
constexpr int32_t unlimited = std::numeric_limits<int32_t>::max();

// Counts as no gold while there is no user data.
int32_t gold()
{
    const auto& user = GameData::Inst()->_UserData;
    return user ? user->nPoint[+ePOINT::GOLD] : 0;
}

/// Whether an error code ends a crafting series, because the error would repeat for each remaining item.
bool endsSeries(int32_t code)
{
    return code == ErrorCode::ERROR_MAX_INVENTORY || code == ErrorCode::ERROR_MAX_ITEM ||
           code == ErrorCode::ERROR_NEED_GOLD || code == ErrorCode::ERROR_NEED_ITEM;
}

/// Returns a line for each upgraded item that crafting `count` items would consume.
std::string improvedMaterials(const _TABLE_ITEM_COMBINE& recipe, int32_t count)
{
    // Walks the stacks in the order of UsableItems until the need is covered, so a later upgraded
    // stack is not reported. With 2 units per item and a count of 3, 6 are missing; stacks of 4
    // and 5 leave 2 and then -3, and a third stack is not looked at.
    std::string lines;
    for (size_t i = 0; i < recipe.materialID.size(); ++i) {
        int64_t missing = int64_t(recipe.materialValue[i]) * count;
        for (const auto& item : UsableItems(*GameData::Inst()->_UserData, recipe.materialID[i])) {
            if (missing <= 0) break;
            missing -= item->nCount;
            if (IsImproved(*item)) lines += "\n" + ItemTexts::Improved(*item);
        }
    }
    return lines;
}

std::vector<Ref<FilterComponent2>> subTabsOf(const Ref<GameObject>& tab)
{
    return tab->getAllBelow<FilterComponent2>(true);
}
} // namespace

void UIItemMaking::created()
{
    uiItemMakingFx = object()->getOrAdd<UIItemMakingFX>();
    // Restores the choice from the static `showFx`, which outlives the panel. No notice is given,
    // because nothing has changed.
    if (const auto toggle = object()->find("OnShowFx")) toggle->get<Toggle>()->setWithoutNotice(showFx);
    uiReuseContainer->onResetData = {this, &UIItemMaking::OnResetData};
    // The click handler is added here and not in OnResetData, which runs again when a row gets
    // another recipe and would add it a second time.
    uiReuseContainer->CalculateSize({this, [this](const Ref<GameObject>& row) {
                                         row->get<MakingItem>()->onClick.add(this, &UIItemMaking::OnSelectItem);
                                     }});
    inputCount->onChange.add(this, &UIItemMaking::OnCountChange);
    // The events are listed by address, because a braced list of the events themselves would hold
    // copies.
    if (const auto connection = SocketMng::Get())
        for (auto* const lost : {&connection->OnClose, &connection->OnError}) lost->add(this, &UIItemMaking::LineLost);
}

// ---- Tabs

/// Hides tabs without recipes, and opens the first remaining one.
void UIItemMaking::started()
{
    // A panel without a tab column has nothing to open here; its list is filled by a call of
    // UpdateMakingList.
    if (!uiReposition) return;
    const auto tables = TableManager::instance();
    // Job types with at least one recipe that the current service step has released.
    std::set<int32_t> jobTypes;
    for (const auto* recipe :
         tables->Query("dwServiceStep <= {0}", tables->mTableItemCombine, GameData::Inst()->dwServiceStep))
        jobTypes.insert(recipe->dwjob_type);

    Ref<Toggle> first;
    for (const auto& tab : uiReposition->object()->children()) {
        bool hasRecipes = false;
        for (const auto& filter : subTabsOf(tab)) {
            const bool shows = jobTypes.contains(filter->filter1);
            filter->object()->setActive(shows);
            // Only a tab with a visible sub-tab can become the first one.
            if (shows && !first) first = tab->getBelow<Toggle>(true);
            hasRecipes = hasRecipes || shows;
        }
        tab->setActive(hasRecipes);
    }
    uiReposition->bDirty = true;
    // Uses setValue, which gives notice, so that the toggle's handler opens the tab and fills the
    // list.
    if (first) first->setValue(true);
}

// Runs for the tab that goes off as well as for the one that goes on. Both empty the list and the
// selection, but only the latter goes on to open a sub-tab.
void UIItemMaking::OnToggleTab()
{
    uiReposition->bDirty = true;
    const auto tab = Toggle::current();
    if (!tab) return;
    ClearCurrentList();
    ClearCurrentItem();
    if (!tab->value()) return;
    for (const auto& filter : subTabsOf(tab->object()->parent()))
        if (const auto subTab = filter->object()->get<Toggle>(); subTab && filter->object()->isOn()) {
            // The sub-tab may still be on from an earlier visit, and then setting it to true would
            // be no change. Switching it off silently first makes the next line run
            // OnToggleSubTab.
            subTab->setWithoutNotice(false);
            return subTab->setValue(true);
        }
}

void UIItemMaking::OnToggleSubTab()
{
    const auto subTab = Toggle::current();
    if (!subTab || !subTab->value()) return;
    // The other sub-tabs go off without notice, so their handlers do not run in the middle of this
    // change.
    ToggleOff(subTab->group);
    if (const auto filter = subTab->object()->get<FilterComponent2>()) UpdateMakingList(filter->filter1);
}

void UIItemMaking::ToggleOff(int32_t group)
{
    for (const auto& toggle : object()->getAllBelow<Toggle>(true))
        if (toggle->group == group && toggle != Toggle::current()) toggle->setWithoutNotice(false);
}

// ---- Recipes

void UIItemMaking::UpdateMakingList(int32_t jobType)
{
    // Cleared before the checks below, so an early return leaves an empty list and not the recipes
    // of the previous job type.
    ClearCurrentList();
    ClearCurrentItem();
    const auto window = NGUIManager::instance()->GetUI<InterItemMaking>(NGType::ItemMaking, false);
    // Still -1 afterwards if no job type has been opened yet; the next line then leaves the list
    // empty.
    if (jobType == -1) jobType = this->jobType;
    if (!window || jobType == -1) return;
    this->jobType = jobType;

    const auto tables = TableManager::instance();
    listItemCombine = tables->Query("dwjob_type == {0} and dwServiceStep <= {1}", tables->mTableItemCombine, jobType,
                                    GameData::Inst()->dwServiceStep);
    std::erase_if(listItemCombine, [&](const auto* recipe) { return !window->CheckFilter(recipe->item_id); });
    // Must follow the filtering, because row i shows `listItemCombine[i]`.
    uiReuseContainer->Resize(1, static_cast<int32_t>(listItemCombine.size()), false);
}

void UIItemMaking::ClearCurrentList()
{
    listItemCombine.clear();
    uiReuseContainer->Clear();
}

void UIItemMaking::ClearCurrentItem()
{
    // Stopping the animation first brings back the slots that it has hidden. The recipe must be
    // null before UpdataMakingItem, which then draws the empty state.
    uiItemMakingFx->Stop();
    tblItemCombine = nullptr;
    itemInfoTable->Clear();
    UpdataMakingItem();
}

void UIItemMaking::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    // A negative index turns into a huge size_t, so this comparison rejects it too.
    if (static_cast<size_t>(index) >= listItemCombine.size()) return;
    const auto item = row->get<MakingItem>();
    item->SetData(*listItemCombine[static_cast<size_t>(index)]);
    // A reused row still has the highlight of its former recipe, so the highlight is set either
    // way.
    item->SetSelect(item->tblItemCombine == tblItemCombine);
}

void UIItemMaking::OnSelectItem()
{
    const auto pressed = Button::current().as<MakingItem>();
    if (!pressed) return;
    Analytics::LogEvent("making_selectitem");
    tblItemCombine = pressed->tblItemCombine;
    UpdataMakingItem();
    // Goes through the existing rows to move the highlight, without rebuilding the list. Rows
    // compare table pointers, so the row selected before loses its highlight.
    uiReuseContainer->GetData({this, [this](int32_t, const Ref<GameObject>& row) {
                                   const auto item = row->get<MakingItem>();
                                   item->SetSelect(item->tblItemCombine == tblItemCombine);
                               }});
}

// ---- Selected recipe

void UIItemMaking::UpdataMakingItem()
{
    // Stays 1 without a recipe; otherwise ShowMaterials replaces it.
    maxCount = 1;
    for (const auto& slot : iconSlots) slot->Clear();
    labelRate->object()->parent()->setActive(tblItemCombine != nullptr);
    labelName->setText(Localization::text("UIItemMaking.Choose"));
    bool canMake = false;
    if (tblItemCombine) {
        itemInfoTable->SetData(tblItemCombine->item_id);
        iconSlots[0]->SetItemIcon(tblItemCombine->item_id, 1);
        if (iconSlots[0]->tblItem) labelName->setText(iconSlots[0]->tblItem->ItemName());
        // The table holds hundredths of a percent, and the division drops the fraction: 7550 is
        // shown as 75%.
        labelRate->setText(std::to_string(tblItemCombine->dwprobability / 100) + "%");
        // ShowMaterials comes first because it also fills the slots; after a failed gold check it
        // would be skipped.
        canMake = ShowMaterials() && gold() >= tblItemCombine->dwgold;
    }
    // Must be set before UpdateCount, which reads the block to decide about the button.
    iconSlots[0]->SetBlock(!canMake, false);
    iconSlots[0]->SetFX(canMake);
    UpdateCount(1);
}

bool UIItemMaking::ShowMaterials()
{
    bool enough = true;
    int64_t most = unlimited;
    const auto& ids = tblItemCombine->materialID;
    // Slot 0 holds the crafted item, so material i goes to slot i + 1, and the loop ends at
    // whichever array runs out first.
    for (size_t i = 0; i < ids.size() && i + 1 < iconSlots.size(); ++i) {
        // An unused material leaves its slot empty; the ones after it do not move up.
        if (ids[i] == 0) continue;
        const int64_t held = CountUsable(*GameData::Inst()->_UserData, ids[i]);
        const int32_t needed = tblItemCombine->materialValue[i];
        const auto& slot = iconSlots[i + 1];
        slot->SetItemIcon(ids[i], static_cast<int32_t>(held), needed);
        // A material without a needed amount sets no limit, and would divide by zero below.
        if (needed <= 0) continue;
        // The scarcest material decides: 7 held with 2 needed allow 3 items, 5 held with 5 needed
        // allow 1, so `most` becomes 1. It is 0 if any material is short.
        most = std::min(most, held / needed);
        if (held < needed)
            slot->SetColor(Color{0.4f, 0.4f, 0.4f});
        else
            slot->SetFX(true);
        enough = enough && held >= needed;
    }
    maxCount = most == unlimited ? 1 : static_cast<int32_t>(most);
    return enough;
}

int32_t UIItemMaking::typedCount() const
{
    // The whole text must be a number: "12" gives 12, while "12a" and an empty field give 1. Zero
    // and negative numbers are returned as typed, for the callers to handle.
    const std::string& text = inputCount->text();
    int32_t count = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    if (error == std::errc::result_out_of_range) return unlimited;
    return error == std::errc() && end == text.data() + text.size() ? count : 1;
}

void UIItemMaking::UpdateCount(int32_t count)
{
    // `maxCount` is 0 when materials are short, and std::clamp requires an upper bound that is not
    // below the lower one.
    count = std::clamp(count, 1, std::max(maxCount, 1));
    // Written only if different, and without notice, because OnCountChange would call this method
    // again.
    if (inputCount->text() != std::to_string(count)) inputCount->setWithoutNotice(std::to_string(count));
    const int64_t total = tblItemCombine ? int64_t(tblItemCombine->dwgold) * count : 0;
    labelPrice->setText(UICommon::GetPrice(total, total <= gold()));
    // The block covers the materials and the gold for one item; `total` covers the gold for all.
    // At a price of 300 with 1000 gold, 3 items cost 900 and are allowed, but 4 cost 1200 and
    // disable the button.
    const bool canMake = tblItemCombine && total <= gold() && !iconSlots[0]->IsBlock();
    const char* const missing = tblItemCombine ? "WhyNot.RedIsMissing" : "UIItemMaking.Choose";
    EnableUnless(uiButton, canMake ? "" : Localization::text(missing));
}

// Limited before adding, because typedCount() may return the largest int32_t, and adding 1 to that
// would overflow.
void UIItemMaking::OnCountAdd() { UpdateCount(std::min(typedCount(), maxCount) + 1); }
void UIItemMaking::OnCountRemove() { UpdateCount(typedCount() - 1); }

void UIItemMaking::OnCountChange()
{
    // Read before UpdateCount, which writes "1" into an empty field. Price and button are then
    // those for one item.
    const bool isEmpty = inputCount->text().empty();
    UpdateCount(typedCount());
    if (isEmpty) inputCount->setWithoutNotice(""); // leaves the field empty while the player types a new number
}

void UIItemMaking::OnShowFx()
{
    if (const auto toggle = Toggle::current()) showFx = toggle->value();
}

// ---- Crafting

void UIItemMaking::OnMaking()
{
    Analytics::LogEvent("making_combine");
    const int32_t count = typedCount();
    // The field can show 0, as Make counts it down to that after the last item.
    if (!tblItemCombine || count == 0) return;
    if (EmptyInvenSlot(*GameData::Inst()->_UserData) == -1) return InterShop::ShortInvenWarning();
    const std::string improved = improvedMaterials(*tblItemCombine, count);
    // Holds the recipe's ID and the count by value, because the player may answer the question
    // after the selection has changed.
    const Action make(this, [this, recipe = tblItemCombine->dwID, count] { Make(recipe, count); });
    if (improved.empty()) return make();
    MessageBox::Ask(StringMng::Format(Localization::text("UIItemMaking.OnlyImproved"), improved), make, {},
                    NGType::ItemMaking);
}

void UIItemMaking::Make(int32_t recipe, int32_t count)
{
    uiButton->setEnabled(false);
    isMaking = true;
    remaining = count;
    // The time given to the overlay grows with the series: 3 items give 30.
    InterWait::Show(true, static_cast<float>(count) * 10, {}, false);
    const auto makeOne = [this, recipe](const Action& next) {
        const auto made = [this, next] {
            // A reply that arrives after a cancellation must neither change the field nor start
            // the next item.
            if (!isMaking) return;
            // Counts attempts, not successes: the listener also runs this action after a refusal.
            inputCount->setWithoutNotice(std::to_string(--remaining));
            startTask(UICommon::WaitSeconds(1, next));
        };
        Send_ReqItemCombineMaking(recipe, 1, {this, made});
    };
    const auto done = [this] {
        isMaking = false;
        InterWait::Show(false);
        // Reads the materials again, sets the count back to 1, and decides anew whether the button
        // is enabled.
        UpdataMakingItem();
    };
    series = startTask(PacketManager::Repeat(count, {this, makeOne}, {this, done}));
}

/// Cancels the items that are still to be crafted.
void UIItemMaking::Closing()
{
    // Tests and clears the flag in one step. Clearing it matters beyond stopping the series,
    // because a request already sent can still be answered.
    if (!std::exchange(isMaking, false)) return;
    series.stop();
    InterWait::Show(false);
}

/// Cancels crafting after the connection is lost. The loading overlay closes by itself.
void UIItemMaking::LineLost()
{
    if (!std::exchange(isMaking, false)) return;
    series.stop();
    uiItemMakingFx->Stop();
    UpdataMakingItem();
}

void UIItemMaking::Send_ReqItemCombineMaking(int32_t nCombineIndex, int32_t nCount, Action actionResponse)
{
    using Reply = _PACKET_RESPONSE_ITEM_COMBINE_MAKING;
    // The window does not own the listener: crafted items reach the inventory even if the window has closed.
    const PacketListener<Reply> listener = [panel = Ref(this), actionResponse](const Held<Reply>& reply) {
        // A positive code means that the server has processed the request. The craft itself may
        // still have failed, which `nResult` tells in OnMade.
        if (reply->nReturnCode > 0) {
            _USER_DATA& user = *GameData::Inst()->_UserData;
            UpdateItemData(user, reply->MaterialItemData); // first, because this may free slots
            UpdateItemData(user, reply->ResultItemData);
            // If the panel is not active, the action does not run, and so no further item is
            // started from here.
            if (panel && panel->isActive()) panel->OnMade(*reply, actionResponse);
        } else {
            // Must be set before the action runs, because the action lets the series go on.
            if (endsSeries(reply->nReturnCode)) PacketManager::repeatState = PacketManager::RepeatState::Break;
            actionResponse();
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqItemCombineMaking(listener, nCombineIndex, nCount);
}

void UIItemMaking::OnMade(const _PACKET_RESPONSE_ITEM_COMBINE_MAKING& reply, const Action& actionResponse)
{
    std::string message = labelName->text();
    if (reply.nCount > 1) message += " × " + UICommon::GetDigitNumber(reply.nCount);
    message += "\n" + TableHelper::GetString(reply.nResult == 1 ? madeText : failedText);
    // Copies the text and the action, because the animation may finish long after this method has
    // returned. The action comes after the message, so the next item waits for both.
    const auto tell = [message, actionResponse] {
        InterMessage::Set(message, 1);
        actionResponse();
    };
    if (showFx)
        uiItemMakingFx->ShowFx({this, tell});
    else
        tell();
}
