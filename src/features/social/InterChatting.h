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

/// The large view of the chat, and where the player writes. It shows the lines that InterChattingMini keeps.
class InterChatting : public NGUIBehaviour
{
public:
    static constexpr int32_t ItemID_Speaker = 5005; // the loudspeaker

    /// A line for developers, if it is loaded.
    static void AddDevText(const std::string& text, bool log);
    /// What the player is at here. The later one of these it is, the more has to wait for him.
    enum Writer {
        Away,    // the chat is closed
        Began,   // so it is, with something that is not sent yet, for those who were to hear it
        Left,    // it is open, and he has done nothing there for a while: all goes on
        HasSent, // he may go on with the next line: what would take his keys waits
        Writes   // or is about to begin: what comes by itself waits, too, and nothing carries his character off
    };
    static Writer Now();
    /// Shows what a link in a line leads to, or answers a question there.
    static void LinkToolTip(const std::string& link);

    std::array<Ref<Toggle>, 6> toggleTab; // all, region, party, guild, whisper; and whom the player has blocked
    Template<ChatItem> baseChatItem;
    Ref<UIChatLines> uiReuseContainer;
    Ref<Label> labelWhisperName;
    Ref<Input> uiInput;
    Ref<GameObject> goEmoticon; // to choose one from
    Ref<Table> tableEmoticon;
    Template<Button> baseEmoticon;
    Opt<Label> labelSpeaker; // how many the player has
    Ref<CooltimeItem> cooltimeItemSpeaker;
    Ref<UIChatNameList> chatNameList_Whisper, chatNameList_Block;
    Ref<UIInputBox> uiInputBox_Speaker;
    Ref<UIChatConsole> goDev;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;
    /// Shows the channel that both views are on: from now on, he writes for those who are there.
    void SetFilterType();
    void UpdateFilterAdd(const Held<ChatData>& chatData);
    /// The channel stays, also when those who were there have gone: nobody hears him until he chooses one.
    void EnableToggleTab(eCHATTYPE filterType, bool bEnable);

    void OnChange();
    void OnSubmit();
    void OnButton1(); // emoticons
    void OnButton2(); // the loudspeaker
    void OnBackWhisperList();
    void OnBlockList();

    LAYOUT_FIELDS(toggleTab, baseChatItem, uiReuseContainer, labelWhisperName, uiInput, goEmoticon, tableEmoticon,
                  baseEmoticon, labelSpeaker, cooltimeItemSpeaker, chatNameList_Whisper, chatNameList_Block,
                  uiInputBox_Speaker, goDev)
    LAYOUT_HANDLERS(On(uiInput, OnSubmit), OnButton1, OnButton2)

protected:
    void created() override;

private:
    /// Whom a line of the present channel reaches: a party or guild has a number.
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
    void ShowWhoHears();
    void Speak(int32_t serial, const std::string& text);
    void SetWhisperer(const UserText& name);

    Hearers hearers_;           // for whom he writes
    eCHATTYPE beforeWhisper_{}; // the channel that he is on again afterwards
    UserText whisperer;         // with whom the player whispers
    struct
    {
        UserText partner;
        std::string text;
    } whisper_; // one that was not finished when the window closed: the field has no whispers, and all would hear it
    AwaitedReply speaking_; // the loudspeaker's
    double touched_ = 0;    // real time: the player has opened it, chosen a channel, written or sent something
    bool hasSent_ = false;  // and has done nothing since
};
