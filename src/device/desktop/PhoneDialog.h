#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/UIScrollView.h"

#include <functional>

/// Dialog that replaces a phone's system dialog on the desktop. Can also be answered on the console, with the number of a
/// button: 0 or 1.
class PhoneDialog : public Component
{
public:
    /// Shows a dialog with one or two buttons: `second` can be empty. Calls `answer` once, with the number of the chosen
    /// button: 0 or 1. Dismissing the dialog chooses the last button.
    static void show(const std::string& title, const std::string& message, const std::string& first,
                     const std::string& second, bool cancelable, std::function<void(int button)> answer);

    Ref<Widget> box;
    Ref<UIScrollView> scrollMessage; // contains the message
    Ref<Label> labelTitle, labelMessage;
    Ref<Button> button0, button1;

    void OnButton0() { Answer(0); }
    void OnButton1() { Answer(1); }

    LAYOUT_FIELDS(box, scrollMessage, labelTitle, labelMessage, button0, button1)
    LAYOUT_HANDLERS(On(button0, OnButton0), On(button1, OnButton1))

protected:
    void updated() override;
    void destroyed() override { Answer(lastButton); }

private:
    void Answer(int button);

    int lastButton = 0;
    std::function<void(int)> answer;
};
