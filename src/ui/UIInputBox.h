#pragma once

#include "engine/ui/Input.h"
#include "ui/UIInternalBase.h"

/// Asks for a name or a number, inside a window.
class UIInputBox : public UIInternalBase
{
public:
    Opt<Label> labelMessage;
    Ref<Input> input;

    /// It stays open until there is a text, or the player cancels.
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
