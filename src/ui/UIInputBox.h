#pragma once

#include "engine/ui/Input.h"
#include "ui/UIInternalBase.h"

/// Text input dialog inside a window.
class UIInputBox : public UIInternalBase
{
public:
    Opt<Label> labelMessage;
    Ref<Input> input;

    /// Opens the dialog with the message `strMessage`. OnOkey() passes the entered text to `onOkey`, unless the text is empty.
    /// OnCancel() calls `onCancel`.
    void OnOpen(const std::string& strMessage, Callback<void(const std::string&)> onOkey, Action onCancel = {});
    void OnOkey();
    void OnCancel();

    LAYOUT_FIELDS(labelMessage, input)
    LAYOUT_HANDLERS(OnOkey, OnCancel)

private:
    void created() override;
    using UIInternalBase::OnOpen;
    Callback<void(const std::string&)> onOkey_;
    Action onCancel_;
};
LAYOUT_COMPILED_ONCE(UIInputBox)
