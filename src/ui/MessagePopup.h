#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/ProgressBar.h"
#include "ui/BaseIconSlot.h"
#include "ui/MessageBox.h"

/// One box of the MessageBox.
class MessagePopup : public Component
{
public:
    struct ButtonData
    {
        Ref<Button> button;
        Opt<Label> label;
        Opt<GameObject> disable; // covers it
        Opt<BaseIconSlot> itemSlot;
        FIELDS(button, label, disable, itemSlot)
    };

    Ref<Label> labelTitle, labelMessage;
    Ref<ProgressBar> barTimer;
    Ref<Label> labelTimer;
    Ref<GameObject> uiblock; // nothing behind the box can be touched
    Ref<Input> inputMessage;
    std::array<ButtonData, 4>
        buttonDatas; // the only button; the first and the second; a mark beside buttons with items

    void SetMessage(const Held<const MessageBox::MessageData>& messageData);
    const MessageBox::MessageData& messageData() const { return *messageData_; }

    void ClickButton(bool answer);
    void OnClickOKCenter() { ClickButton(true); }
    void OnClickOKLeft() { ClickButton(true); }
    void OnClickCancel() { ClickButton(false); }
    /// Without an answer.
    void OnClose();

    LAYOUT_FIELDS(labelTitle, labelMessage, barTimer, labelTimer, uiblock, inputMessage, buttonDatas)
    LAYOUT_HANDLERS(OnClickOKCenter, OnClickOKLeft, OnClickCancel)

protected:
    void enabled() override;
    void updated() override;
    void disabled() override;

private:
    void UpdateButtonCustomizing(const ButtonData& data,
                                 const std::optional<MessageBox::MessageData::ButtonCustomizing>& customizing);
    bool isTimeOver() const;

    Held<const MessageBox::MessageData> messageData_;
    double endtime_ = 0; // 0: none
};
