#pragma once

#include "engine/Json.h"
#include "engine/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

#include <functional>

/// Form to sign in or register with a name and a pass phrase. See also PassPhrase.
class NameForm : public Component
{
public:
    /// Callback for the result: the account id and the player's name, or two empty texts if the form was cancelled.
    using Answer = std::function<void(const std::string& account, const std::string& name)>;
    /// Earlier sign-in, such as one that the game service has lost. The form suggests its name, and sends its account, so that
    /// the player can keep the characters. Both members are empty if there is none.
    struct Before
    {
        std::string name, account;
    };
    /// Shows the form. `isNewcomer`: whether the player can take over the characters of a guest on this device.
    static void show(bool isNewcomer, Before before, Answer answer);

    Ref<Widget> box;
    Ref<Label> labelMessage;
    Ref<Input> inputName, inputPhrase, inputAgain;
    Ref<Button> btnContinue, btnCancel;

    void OnName() { inputPhrase->setSelected(true); }
    void OnPhrase() { inputAgain->isActive() ? inputAgain->setSelected(true) : OnContinue(); }
    void OnContinue();
    void OnCancel() { Finish("", ""); }

    LAYOUT_FIELDS(box, labelMessage, inputName, inputPhrase, inputAgain, btnContinue, btnCancel)
    LAYOUT_HANDLERS(On(inputName, OnName), On(inputPhrase, OnPhrase), On(inputAgain, OnContinue),
                    On(btnContinue, OnContinue), On(btnCancel, OnCancel))

protected:
    void created() override;
    void destroyed() override { Finish("", ""); }

private:
    Task SignIn();
    /// Sends a request to the game service. Stores the reply in `reply_`: an empty object after an error of the service, null
    /// without a reply.
    Task AskService(std::string action, Json body);
    /// Asks the player, and stores the answer in `agrees_`.
    Task AskPlayer(std::string question);
    void Say(const std::string& message);
    void WriteAgain(const char* reason);
    void ShowSecondPhrase(bool shows);
    void OnNameChange();
    void Finish(const std::string& account, const std::string& name);

    bool isNewcomer_ = false;
    Before before_;
    Answer answer_;
    TaskHandle signingIn_;
    Json reply_;
    std::optional<bool> agrees_;
};
