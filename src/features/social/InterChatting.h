#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Input.h"
#include "engine/ui/Toggle.h"
#include "features/social/ChatItem.h"
#include "features/social/UIChatConsole.h"
#include "features/social/UIChatLines.h"
#include "features/social/UIChatNameList.h"
#include "packets/Covered.h"
#include "ui/CooltimeItem.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Chat window, with the text input. Shows the messages that InterChattingMini stores.
class InterChatting : public NGUIBehaviour
{
public:
    static constexpr int32_t ItemID_Speaker = 5005; // loudspeaker

    /// Adds a line to the developer console in the chat window. Does nothing if that window is not loaded.
    static void AddDevText(const std::string& text, bool log);
    /// Chat activity of the player, which can delay interruptions such as notifications.
    enum Writer {
        Away,    // chat closed, no text
        Began,   // chat closed, with unsent text for the current recipients
        Left,    // chat open, but idle: blocks nothing
        HasSent, // message sent, the next one may follow: blocks windows that take the keyboard
        Writes   // typing, or about to: blocks notifications and automatic movement, too
    };
    static Writer Now();
    /// Handles a tap on a link in a message: shows an item's tooltip, or answers a friend request.
    static void LinkToolTip(const std::string& link);

    std::array<Ref<Toggle>, 6> toggleTab; // all, region, party, guild, whisper; blocked players
    Template<ChatItem> baseChatItem;
    Ref<UIChatLines> uiReuseContainer;
    Ref<Label> labelWhisperName;
    Ref<Input> uiInput;
    Ref<GameObject> goEmoticon; // emoticon picker
    Ref<Table> tableEmoticon;
    Template<Button> baseEmoticon;
    Opt<Label> labelSpeaker; // number of loudspeakers
    Ref<CooltimeItem> cooltimeItemSpeaker;
    Ref<UIChatNameList> chatNameList_Whisper, chatNameList_Block;
    Ref<UIInputBox> uiInputBox_Speaker;
    Ref<UIChatConsole> goDev;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;
    /// Selects the tab of the current channel, and sets the recipients of the text in the input field.
    void SetFilterType();
    void UpdateFilterAdd(const Held<ChatData>& chatData);
    /// Enables or disables the tab of a channel. Does not change the selected tab, so that text for a party or guild that is
    /// gone is not sent to other players.
    void EnableToggleTab(eCHATTYPE filterType, bool bEnable);

    void OnChange();
    void OnSubmit();
    void OnButton1(); // emoticons
    void OnButton2(); // loudspeaker
    void OnBackWhisperList();
    void OnBlockList();

    LAYOUT_FIELDS(toggleTab, baseChatItem, uiReuseContainer, labelWhisperName, uiInput, goEmoticon, tableEmoticon,
                  baseEmoticon, labelSpeaker, cooltimeItemSpeaker, chatNameList_Whisper, chatNameList_Block,
                  uiInputBox_Speaker, goDev)
    LAYOUT_HANDLERS(On(uiInput, OnSubmit), OnButton1, OnButton2)

protected:
    void created() override;

private:
    /// Recipients of a message: the channel, and the id of the party or guild.
    struct Hearers
    {
        eCHATTYPE channel{};
        uint32_t id = 0;
        bool operator==(const Hearers&) const = default;
    };
    static Hearers NowThere();
    std::optional<double> Pause() const;
    void Touched();
    void InitEmoticons();
    void InitWhisper();
    void InitBlock();
    void UpdateFilter();
    void UpdateSpeaker();
    void ShowRecipients();
    void Speak(int32_t serial, const std::string& text);
    void SetWhisperer(const UserText& name);

    Hearers hearers_;           // recipients of the text in the input
    eCHATTYPE beforeWhisper_{}; // channel to restore after whispering
    UserText whisperer;         // partner of the whisper
    struct
    {
        UserText partner;
        std::string text;
    } whisper_;             // unsent whisper of the closed window; kept apart, since the HUD has no whisper channel
    AwaitedReply speaking_; // pending loudspeaker request
    double touched_ = 0;    // real time of the last input
    bool hasSent_ = false;  // nothing typed since the last message
};
