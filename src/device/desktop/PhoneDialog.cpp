#include "device/desktop/PhoneDialog.h"

#include "engine/LayoutBuilder.h"
#include "engine/Terminal.h"
#include "ui/KeyButton.h"

#include <iostream>
#include <poll.h>
#include <unistd.h>

namespace
{
TEMPLATE("Device/PhoneDialog.prefab", PhoneDialog)

/// Returns a character typed on the console; 0 if there is none.
char typedCharacter()
{
    pollfd input{STDIN_FILENO, POLLIN, 0};
    char typed = 0;
    const bool inBackground = isatty(STDIN_FILENO) && tcgetpgrp(STDIN_FILENO) != getpgrp();
    if (inBackground || poll(&input, 1, 0) != 1 || read(STDIN_FILENO, &typed, 1) != 1) return 0;
    return typed;
}
} // namespace

void PhoneDialog::show(const std::string& title, const std::string& message, const std::string& first,
                       const std::string& second, bool cancelable, std::function<void(int button)> answer)
{
    const auto dialog = Layouts::make("Device/PhoneDialog.prefab")->get<PhoneDialog>();
    dialog->object()->keepAcrossScenes();
    dialog->labelTitle->setText(title);
    dialog->labelMessage->setText(message);
    constexpr float lowest = 60, highest = 500, around = 206;
    const float height = dialog->scrollMessage->growAround(dialog->labelMessage, {0, 10}, lowest, highest);
    dialog->box->setHeight(static_cast<int>(height + around));
    dialog->button0->label->setText(first);
    dialog->button1->label->setText(second);
    if (second.empty()) { // centre the only button
        dialog->button1->object()->setActive(false);
        dialog->button0->object()->setPosition({0, dialog->button0->object()->position().y});
        dialog->button0->object()->add<KeyButton>()->keys = {KeyFor::Enter};
    }
    dialog->lastButton = second.empty() ? 0 : 1;
    const auto& last = second.empty() ? dialog->button0 : dialog->button1;
    if (cancelable) last->object()->getOrAdd<KeyButton>()->keys.push_back(KeyFor::Back);
    dialog->answer = std::move(answer);

    std::cout << printable(title + ": " + message) << "\n  0: " << printable(first)
              << (second.empty() ? "" : "\n  1: " + printable(second)) << std::endl;
}

void PhoneDialog::updated()
{
    const int typed = typedCharacter() - '0';
    if (typed == 0 || (typed == 1 && lastButton == 1)) Answer(typed);
}

void PhoneDialog::Answer(int button)
{
    if (answer) std::exchange(answer, nullptr)(button);
    object()->destroy();
}
