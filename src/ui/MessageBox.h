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

/// Message boxes for questions and notices. A box opens shortly after the call, above the visible boxes:
///
///     MessageBox::Set(TableHelper::GetString(868));
///     MessageBox::Ask(TableHelper::GetString(oneMore), use);      // what "OK" does
///
///     MessageBox::MessageData data(news, {this, answered}, secondsToStay, MessageBox::BS_OKCANCEL);
///     data.button1 = {Localization::text("PartyStart.Come")};
///     MessageBox::Set(data);
///
/// Before the lobby, calls have no effect.
class MessageBox : public SingletonBase<MessageBox>
{
public:
    enum STATE : int32_t { BS_NONE, BS_OK, BS_OKCANCEL }; // buttons

    struct MessageData
    {
        /// Appearance of a button other than "OK" or "Cancel".
        struct ButtonCustomizing
        {
            bool red = false;     // leaves something, or cannot be paid
            bool disable = false; // only looks disabled
            std::string text;     // label, or the name of the item
            int32_t itemId = 0;   // item that the button costs or gives
            int32_t count = 0;
            int32_t price = 0; // replaces the count

            ButtonCustomizing(std::string text, bool disable = false, bool red = false, int32_t itemId = 0,
                              int32_t count = 0, int32_t price = 0)
                : red(red), disable(disable), text(std::move(text)), itemId(itemId), count(count), price(price)
            {
            }
        };

        std::string title; // empty: "Notice"
        std::string message;
        Callback<void(bool)> callback; // true: the first or only button
        Callback<bool()> funcClose;    // polled each frame: true closes the box without an answer
        Action actionTimeover;         // runs in place of `callback` when the time is over
        float timer = 0;               // seconds until the box answers itself; 0: no limit
        STATE state = BS_OK;
        NGType ngType = NGType::None; // window whose closing answers the box; _AlwaysTop: above all boxes
        Label::Alignment alignment = Label::Alignment::Center;
        int32_t fontSize = 22;
        std::optional<ButtonCustomizing> button1, button2;
        /// Control whose click led to the box, or null. While the box handles its answer, requests count as sent by this
        /// control: see TouchArea::awaitReply.
        Ref<TouchArea> pressed = Current<TouchArea>::get();
        /// Whether a user action opened the box.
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

    /// Message box with a text input.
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
    /// Asks with "OK" and "Cancel"; only "OK" calls `yes`. The box closes with `window`.
    static void Ask(const std::string& question, Action yes, const std::string& title = {},
                    NGType window = NGType::None);
    static void SetInputBox(Callback<void(bool, const std::string&)> ret);
    /// Returns the uppermost visible box, or null.
    static Ref<MessagePopup> top();
    /// Closes all visible boxes without an answer, except those with _AlwaysTop.
    static void Clear();

    /// Drops boxes that are not visible yet.
    void ClearMessageList() { listMessageData.clear(); }
    void LoadResource();

protected:
    void afterUpdated() override;

private:
    void SetMessage(Held<const MessageData> messageData);

    Held<ObjectTemplate> goBase;
    std::vector<Held<const MessageData>> listMessageData;
};
