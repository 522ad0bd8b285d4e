/*
 * Shows one message box and delivers its answer. SetMessage() has to come first, because the other
 * methods read the data that it stores. Each frame, updated() checks whether the box should close
 * or answer by itself. Clicks and automatic answers both go through ClickButton(), which runs the
 * matching callback and then OnClose(); calling OnClose() directly closes the box without an
 * answer.
 */
#include "ui/MessagePopup.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "engine/Time.h"
#include "engine/ui/TapGuard.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIScrollView.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/KeyButton.h"
#include "ui/MessageOffer.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/MessagePopup.prefab", MessagePopup)
}

void MessagePopup::enabled() { NGUIManager::instance()->AddFocusObject(object()); }

void MessagePopup::disabled()
{
    // The window manager may already be gone at this point, so it is fetched with Get() and
    // tested.
    if (const auto windows = NGUIManager::Get()) windows->RemoveFocusObject(object());
}

void MessagePopup::SetMessage(Held<const MessageBox::MessageData> messageData)
{
    messageData_ = std::move(messageData);
    const auto& data = *messageData_;
    labelTitle->setText(data.title.empty() ? Localization::text("Notice") : data.title);
    labelMessage->setText(data.message);
    labelMessage->setAlignment(data.alignment);
    labelMessage->setFontSize(data.fontSize);
    labelMessage->setSpacingY(8);
    // Measures the label, so the text, font size and spacing have to be set before.
    fitToMessage();

    // Hides everything first; ShowButton() then turns on what the state needs. With BS_NONE, no
    // button appears.
    for (const ButtonData& button : buttonDatas) {
        button.button->object()->setActive(false);
        button.itemSlot->object()->setActive(false);
    }
    itemMark->setActive(false);
    const auto& [center, first, second] = buttonDatas;
    const bool asksForText = dynamic_cast<const MessageBox::InputData*>(messageData_.get());
    // Inserts at the front because KeyButton takes its letter and its hint from the first entry.
    const auto addKey = [](const ButtonData& button, KeyFor use) {
        auto& keys = button.button->object()->get<KeyButton>()->keys;
        keys.insert(keys.begin(), use);
    };
    if (!asksForText) { // a box that opens by itself ignores the attack key
        // With the default keys, Space or F reaches the first button of a box that the player
        // asked for, but only F if the box came by itself. A text input gets neither, since the
        // player types there.
        addKey(first, data.isAsked ? KeyFor::GoOn : KeyFor::Offer);
        if (data.isAsked) addKey(center, KeyFor::GoOn);
    }
    if (data.state == MessageBox::BS_OK) {
        ShowButton(center, "Ok", data.button1);
    } else if (data.state == MessageBox::BS_OKCANCEL) {
        ShowButton(first, "Ok", data.button1);
        ShowButton(second, "Cancel", data.button2);
    }

    // A disabled KeyButton leaves the list that KeyButton::Reached() searches. The keys bound to
    // "OK" therefore work only for offers and text inputs; other questions with two buttons need a
    // touch to accept.
    const bool isHarmless = asksForText || dynamic_cast<const MessageOffer*>(messageData_.get());
    first.button->object()->get<KeyButton>()->setEnabled(isHarmless);
    // Has to follow the ShowButton() calls, which turn on `itemMark`.
    second.button->object()->get<KeyButton>()->setEnabled(!data.button2 && !itemMark->isOn()); // custom: any meaning
    inputMessage->object()->setActive(asksForText);
    scrollMessage->object()->setActive(!asksForText); // would cover the input
    if (asksForText) inputMessage->setSelected(true);

    endtime_ = data.timer != 0 ? Time::game() + data.timer : 0;
    barTimer->object()->setActive(data.timer != 0);
}

/// Resizes the box to its message, up to a limit; longer messages scroll.
void MessagePopup::fitToMessage()
{
    // `around` is the height of the frame outside the text: a text area of 60 gives a frame of
    // 266, and one of 500 gives 706.
    constexpr float lowest = 60, highest = 500, around = 206;
    const float height = scrollMessage->growAround(labelMessage, {0, 10}, lowest, highest);
    spriteFrame->setHeight(static_cast<int>(height + around));
}

void MessagePopup::ShowButton(const ButtonData& data, const char* term, const std::optional<ButtonCustomizing>& custom)
{
    data.button->object()->setActive(true);
    data.button->label->setText(Localization::text(term));
    data.disable->setActive(custom && custom->disable);
    if (!custom) return;

    data.button->label->setText(custom->text);
    if (custom->red) {
        data.button->setSpriteNames("danger");
        data.button->label->setColor(Theme::color("rose"));
    }
    if (custom->itemId == 0 && custom->price == 0) return;

    // Set before the lookup: even if the table lacks the item and the button keeps its text, the
    // box counts as one with items and does not answer by itself.
    itemMark->setActive(true);
    const _TABLE_ITEM* item = TableManager::instance()->mTableItem.TryGetValue(static_cast<uint32_t>(custom->itemId));
    if (!item) return;
    data.button->label->object()->setActive(false);
    data.itemSlot->object()->setActive(true);
    data.itemSlot->SetDataItem(item->dwIcon_index, custom->text, 0);
    // A count takes precedence: with a count of 3, the slot shows "x3" and no price.
    if (custom->count != 0) {
        data.itemSlot->labelCount->setText(StringMng::Format("x{0}", custom->count));
    } else if (custom->price != 0) {
        data.itemSlot->labelName->object()->setActive(false);
        data.itemSlot->labelCount->setText(UICommon::GetDigitNumber(custom->price));
        const auto price = data.itemSlot->labelCount->object();
        price->setPosition({price->position().x, 0}); // centred without the name
    }
}

// An `endtime_` of 0 means no limit and has to be excluded, since the game time would already be
// past it.
bool MessagePopup::isTimeOver() const { return endtime_ != 0 && Time::game() >= endtime_; }

void MessagePopup::updated()
{
    const auto& data = *messageData_;
    // Comes before everything else, so it also closes boxes with items or without buttons. No
    // callback runs.
    if (data.funcClose && data.funcClose()) return OnClose();
    // With items on the buttons, "Cancel" also buys something: never answers automatically.
    if (itemMark->isOn()) return;

    if (endtime_ != 0) {
        const double left = endtime_ - Time::game();
        // With a timer of 10 and 4 seconds left, the bar is at 0.4 and the label reads "4". The
        // division is safe because `endtime_` is set only for a timer other than 0.
        barTimer->setValue(static_cast<float>(left) / data.timer);
        labelTimer->setText(std::to_string(std::lrint(left)));
    }
    const auto owner = NGUIManager::instance()->GetUI(data.ngType, false);
    // Answers when the time is over or the window of the box is no longer active. The automatic
    // answer confirms a notice with a single button, but declines a question with two.
    if (data.state != MessageBox::BS_NONE && (isTimeOver() || (owner && !owner->IsActive())))
        ClickButton(data.state == MessageBox::BS_OK);
}

// Exactly one of the three callbacks runs at most. After the time is over, `actionTimeover`
// replaces the normal answer. An InputData hides the `callback` of its base with its own and
// leaves the base one empty, so it reaches the last branch, which also passes on the text.
void MessagePopup::ClickButton(bool answer)
{
    const auto& data = *messageData_;
    Guard("the answer to a message box", [&] {
        const Current<TouchArea> pressed(data.pressed);
        if (data.actionTimeover && isTimeOver())
            data.actionTimeover();
        else if (data.callback)
            data.callback(answer);
        else if (const auto* input = dynamic_cast<const MessageBox::InputData*>(&data))
            input->callback(answer, inputMessage->text());
    });
    // Follows the callback, which therefore still finds this box open. A box that the callback
    // requests is only queued and opens later.
    OnClose();
}

/// Closes the box. Reports the next visible box to TapGuard, because a second tap could hit that box by accident.
void MessagePopup::OnClose()
{
    TapGuard::goesByItself(object());
    UICommon::HideDestroy(object());
    // Asked only after this box has been hidden, to get the one below it.
    const auto below = MessageBox::top();
    if (!below) return;
    const auto& data = below->messageData();
    // A question with two buttons that no user action opened gets the stricter treatment of having
    // to be read; a notice, or a question the player asked for, does not.
    const bool isQuestionOfOthers = data.state == MessageBox::BS_OKCANCEL && !data.isAsked;
    isQuestionOfOthers ? TapGuard::hasToBeRead(below->object()) : TapGuard::comesByItself(below->object());
}
