#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/UIScrollView.h"
#include "ui/BaseIconSlot.h"
#include "ui/MessageBox.h"

#include <array>

/// Message box on the screen, created by MessageBox.
class MessagePopup : public Component
{
public:
    struct ButtonData
    {
        Ref<Button> button;
        Opt<GameObject> disable; // covers a disabled button
        Opt<BaseIconSlot> itemSlot;
        FIELDS(button, disable, itemSlot)
    };

    Ref<Label> labelTitle, labelMessage;
    Ref<UIScrollView> scrollMessage; // around the message
    Ref<Widget> spriteFrame;
    Ref<ProgressBar> barTimer;
    Ref<Label> labelTimer;
    Ref<Input> inputMessage;
    std::array<ButtonData, 3> buttonDatas; // single button; first and second of two
    Ref<GameObject> itemMark; // visible if a button costs or gives items; contains a × that closes without an answer

    void SetMessage(Held<const MessageBox::MessageData> messageData);
    const MessageBox::MessageData& messageData() const { return *messageData_; }

    void ClickButton(bool answer);
    void OnClickOKCenter() { ClickButton(true); }
    void OnClickOKLeft() { ClickButton(true); }
    void OnClickCancel() { ClickButton(false); }
    /// Closes the box without calling its callback.
    void OnClose();

    LAYOUT_FIELDS(spriteFrame, labelTitle, scrollMessage, labelMessage, barTimer, labelTimer, inputMessage, buttonDatas,
                  itemMark)
    LAYOUT_HANDLERS(OnClickOKCenter, OnClickOKLeft, OnClickCancel, OnClose)

protected:
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    using ButtonCustomizing = MessageBox::MessageData::ButtonCustomizing;
    void fitToMessage();
    void ShowButton(const ButtonData& data, const char* term, const std::optional<ButtonCustomizing>& custom);
    bool isTimeOver() const;

    Held<const MessageBox::MessageData> messageData_;
    double endtime_ = 0; // game time; 0: no limit
};
