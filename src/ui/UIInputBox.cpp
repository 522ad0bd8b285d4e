/*
 * Shows a message with a text field, and keeps the callbacks from OnOpen() until OnOkey() or
 * OnCancel() runs one and closes the dialog.
 */
#include "ui/UIInputBox.h"

#include "engine/LayoutBuilder.h"

LAYOUT_COMPILED_HERE(UIInputBox)

namespace
{
PART("UI/Parts/UIInputBox.json", UIInputBox)
}

void UIInputBox::created()
{
    input->onSubmit.add(this, &UIInputBox::OnOkey);
    input->waitsForLetters = true;
}

void UIInputBox::OnOpen(const std::string& strMessage, Callback<void(const std::string&)> onOkey, Action onCancel)
{
    UIInternalBase::OnOpen();
    labelMessage->setText(strMessage);
    input->setText("");
    onOkey_ = std::move(onOkey);
    onCancel_ = std::move(onCancel);
}

void UIInputBox::OnOkey()
{
    // An empty text leaves the dialog open, so the player can still type or cancel.
    if (input->text().empty()) return;
    onOkey_(input->text());
    OnClose();
}

void UIInputBox::OnCancel()
{
    onCancel_();
    OnClose();
}
