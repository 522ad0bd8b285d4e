/*
 * Asks the player for a quantity and passes it, with the item's serial, to the callback given to
 * Open(). The slider, the text field and the buttons all lead to SetAmount(), which limits the
 * value and writes it back to every widget. It does so without notifications, so the widgets do
 * not trigger each other. The message type decides the texts, the prices shown, the lowest
 * quantity and the initial one.
 */
#include "features/items/InterSubQuestMsg02.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <charconv>

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterQuestMessage_02.prefab", InterSubQuestMsg02)

constexpr uint32_t levelText = 717;
struct Texts
{
    uint32_t title, there, number, button;
};
constexpr Texts usualTexts{2001, 2002, 2003, 2004}, rewardTexts{179, 180, 181, 179};
} // namespace

void InterSubQuestMsg02::created() { inputAmount->onChange.add(this, &InterSubQuestMsg02::OnChangeInputAmount); }

void InterSubQuestMsg02::Open(MessageType messageType, const Held<_ITEM_DATA>& Data,
                              Callback<void(int32_t, int32_t)> callbackResult, int32_t maxCount,
                              int32_t exchangeMoneyPiece)
{
    // Read first, while the touch that opened the dialog is still the current one.
    pressed_ = Current<TouchArea>::get();
    OnOpen();
    itemData = std::make_shared<_ITEM_DATA>(*Data);
    this->messageType = messageType;
    this->callbackResult = std::move(callbackResult);
    // At least 1, because SetAmount() divides by it and std::clamp needs a lower limit that is not
    // above the upper one.
    this->maxCount = std::max(maxCount == 0 ? Data->nCount : maxCount, 1);

    const Texts& texts = messageType == Reward ? rewardTexts : usualTexts;
    labelTitle->setText(TableHelper::GetString(texts.title));
    labelText1->setText(TableHelper::GetString(texts.there));
    labelText2->setText(TableHelper::GetString(texts.number));
    btnSell->label->setText(TableHelper::GetString(texts.button));

    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(Data->nItemID);
    std::string name = row ? row->ItemName() : "";
    if (row && row->dwItemType == eITEMTYPE::ITEMTYPE_QUESTSCROLL)
        name = StringMng::Format(TableHelper::GetString(levelText), row->dwReqgrade) + " " + name;
    labelInfo->setText(name);
    iconSlot->SetItemIcon(itemData);
    const auto& user = GameData::Inst()->_UserData;
    // An exchange shows how many units the player owns in total, which can differ from both this
    // stack and `maxCount`.
    const int64_t own = messageType == Exchange && user ? GetItemData_ItemCount(*user, Data->nItemID) : Data->nCount;
    labelAmount->setText(UICommon::GetDigitNumber(own));

    nSellPrice = messageType == Exchange ? exchangeMoneyPiece : row ? static_cast<int32_t>(row->dwSellPriceGold) : 0;
    labelExchangeMoneyPiece->setText(UICommon::GetDigitNumber(nSellPrice));
    goSell->setActive(messageType == Sell);
    goExchangeBuy->setActive(messageType == Exchange);
    goSell->getAbove<Table>()->repositionLater();

    // One step for each quantity including 0: a maximum of 4 gives the 5 positions 0, 0.25, 0.5,
    // 0.75 and 1.
    slider->setSteps(this->maxCount + 1);
    SetAmount(messageType == Sell ? this->maxCount : 1);
}

void InterSubQuestMsg02::SetAmount(int32_t amount)
{
    // A reward can be set to 0, which disables the button.
    nAmount = std::clamp(amount, messageType == Reward ? 0 : 1, maxCount);
    btnSell->setEnabled(nAmount > 0);
    slider->setWithoutNotice(static_cast<float>(nAmount) / static_cast<float>(maxCount));
    inputAmount->setWithoutNotice(std::to_string(nAmount));
    // Multiplied in 64 bits: 50,000 units at a price of 100,000 make 5,000,000,000, which does not
    // fit into int32_t.
    const std::string price = UICommon::GetDigitNumber(int64_t(nSellPrice) * nAmount);
    labelMoney->setText(price);
    labelExchangeMoney->setText(price);
}

void InterSubQuestMsg02::OnSell()
{
    // Makes the button that opened the dialog the current one again while the callback runs, so a
    // request sent there is tied to that button and not to this dialog's.
    const Current<TouchArea> pressed(pressed_);
    OnClose(false);
    callbackResult(itemData->nSerial, nAmount);
}

void InterSubQuestMsg02::OnMax() { SetAmount(maxCount); }
void InterSubQuestMsg02::OnMinus() { SetAmount(nAmount - 1); }
void InterSubQuestMsg02::OnPlus() { SetAmount(nAmount + 1); }
void InterSubQuestMsg02::OnChange()
{
    // Rounds because the float product can miss the whole number slightly. At position 0 the
    // result is 0, which SetAmount() raises to 1 unless this is a reward.
    SetAmount(static_cast<int32_t>(std::nearbyint(slider->value() * static_cast<float>(maxCount))));
}

void InterSubQuestMsg02::OnChangeInputAmount()
{
    const std::string text = inputAmount->text();
    int32_t amount = 1;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), amount);
    // from_chars leaves `amount` unchanged on overflow but still moves `end` past the digits. So a
    // huge number becomes the maximum, and a huge negative one becomes 1.
    if (error == std::errc::result_out_of_range) amount = text[0] == '-' ? 1 : maxCount;
    // Text with anything after the number counts as 1: "12" gives 12, "12a" gives 1.
    SetAmount(end == text.data() + text.size() ? amount : 1);
    if (text.empty()) inputAmount->setWithoutNotice(text); // leaves the field empty while the player types a new number
}
