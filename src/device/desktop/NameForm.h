#pragma once

#include "engine/Json.h"
#include "engine/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

#include <functional>

/// Where the player signs in with a name and a pass phrase, or takes a name that nobody has there yet. PassPhrase tells what
/// becomes of them.
class NameForm : public Component
{
public:
    /// What he signs in with at the game service from now on, and his name; both are empty when he has left the form.
    using Answer = std::function<void(const std::string& account, const std::string& name)>;
    /// How a player has signed in until now, and the host does not know that any more. Otherwise it is empty.
    struct Before
    {
        std::string name, account;
    };
    /// `isNewcomer`: he is not signed in yet. Whoever has played on this computer before can take his characters along.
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
    /// The game service's reply is in `reply_` then; null without one.
    Task AskService(std::string action, Json body);
    /// The player's answer is in `agrees_` then.
    Task AskPlayer(std::string question);
    void Say(const std::string& message);
    void WriteAgain(const char* reason);
    void ShowAgain(bool shows);
    void OnNameChange();
    void Finish(const std::string& account, const std::string& name);

    bool isNewcomer_ = false;
    Before before_;
    Answer answer_;
    TaskHandle signingIn_;
    Json reply_;
    std::optional<bool> agrees_;
};
