#pragma once

#include "engine/Json.h"
#include "engine/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

#include <functional>

/// Sign-in form with name and pass phrase, also for new names. See PassPhrase for the use of the pass phrase.
class NameForm : public Component
{
public:
    /// Called with the account id for the game service and the name; both empty if cancelled.
    using Answer = std::function<void(const std::string& account, const std::string& name)>;
    /// The last sign-in, if the game service no longer knows its account; otherwise empty.
    struct Before
    {
        std::string name, account;
    };
    /// Shows the form. `isNewcomer`: not signed in yet; a guest's characters on this device can be taken over.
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
