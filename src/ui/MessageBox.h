#pragma once

#include "core/SingletonBase.h"
#include "engine/Layout.h"
#include "engine/ui/Current.h"
#include "engine/ui/Label.h"
#include "engine/UserActivation.h"
#include "ui/NGType.h"

#include <optional>
#include <string>
#include <vector>

class MessagePopup;
class TouchArea;

/// Questions, and notices that the player has to close. Each comes in a box of its own, after this frame's updates, on
/// top of those that are there.
///
///     MessageBox::Set(TableHelper::GetString(868));
///     MessageBox::Ask(TableHelper::GetString(oneMore), use);      // what "OK" does
///
///     MessageBox::MessageData data(news, {this, answered}, secondsToStay, MessageBox::BS_OKCANCEL);
///     data.button1 = {Localization::text("PartyStart.Come")};
///     MessageBox::Set(data);
///
/// Before the lobby there are no boxes, and nobody hears of these calls.
class MessageBox : public SingletonBase<MessageBox>
{
public:
    enum STATE : int32_t { BS_NONE, BS_OK, BS_OKCANCEL }; // the buttons

    struct MessageData
    {
        /// How a button looks that is more than "OK" or "Cancel".
        struct ButtonCustomizing
        {
            bool red = false;     // it leaves, or cannot be paid
            bool disable = false; // it only looks so
            std::string text;     // or the name of the item
            int32_t itemId = 0;   // what the button costs, or gives
            int32_t count = 0;
            int32_t price = 0; // shows in the place of a count

            ButtonCustomizing(std::string text, bool disable = false, bool red = false, int32_t itemId = 0,
                              int32_t count = 0, int32_t price = 0)
                : red(red), disable(disable), text(std::move(text)), itemId(itemId), count(count), price(price)
            {
            }
        };

        std::string title; // empty: "Notice"
        std::string message;
        Callback<void(bool)> callback; // true: the first button, or the only one
        Callback<bool()> funcClose;    // asked in each frame: true closes the box without an answer
        Action actionTimeover;         // in the place of an answer, once the time is up
        float timer = 0;               // seconds until the box answers itself; 0: none
        STATE state = BS_OK;
        NGType ngType = NGType::None; // the box answers itself when this window closes; _AlwaysTop: it lies above all
        Label::Alignment alignment = Label::Alignment::Center;
        int32_t fontSize = 22;
        std::optional<ButtonCustomizing> button1, button2;
        /// Whose press asks this. It awaits the reply to what the answer requests: see TouchArea::awaitReply.
        Ref<TouchArea> pressed = Current<TouchArea>::get();
        /// Or else it comes by itself.
        bool isAsked = UserActivation::now();

        explicit MessageData(std::string message, Callback<void(bool)> callback = {}, float timer = 0,
                             STATE state = BS_OK, std::string title = {}, NGType ngType = NGType::None,
                             Label::Alignment alignment = Label::Alignment::Center, int32_t fontSize = 22)
            : title(std::move(title)), message(std::move(message)), callback(std::move(callback)), timer(timer),
              state(state), ngType(ngType), alignment(alignment), fontSize(fontSize)
        {
        }
        virtual ~MessageData() = default;
        MessageData(const MessageData&) = default;
    };

    /// Asks for a text.
    struct InputData : MessageData
    {
        Callback<void(bool, const std::string&)> callback;

        explicit InputData(Callback<void(bool, const std::string&)> callback)
            : MessageData({}, {}, 0, BS_OKCANCEL), callback(std::move(callback))
        {
        }
    };

    static void Set(const std::string& message, NGType ngType);
    static void Set(const std::string& message, Callback<void(bool)> ret = {}, float timer = 0, STATE state = BS_OK,
                    const std::string& title = {}, NGType ngType = NGType::None,
                    Label::Alignment alignment = Label::Alignment::Center, int32_t fontSize = 22);
    static void Set(const MessageData& messageData);
    /// "OK" and "Cancel"; only "OK" calls `yes`. The box closes with the window.
    static void Ask(const std::string& question, Action yes, const std::string& title = {},
                    NGType window = NGType::None);
    static void SetInputBox(Callback<void(bool, const std::string&)> ret);
    /// The uppermost one that shows; none when none does.
    static Ref<MessagePopup> top();
    /// Closes all that show, without an answer, but for those above all.
    static void Clear();

    /// Forgets those that do not show yet.
    void ClearMessageList() { listMessageData.clear(); }
    void LoadResource();

protected:
    void afterUpdated() override;

private:
    void SetMessage(Held<const MessageData> messageData);

    Held<ObjectTemplate> goBase;
    std::vector<Held<const MessageData>> listMessageData;
};
