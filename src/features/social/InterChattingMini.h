#pragma once

#include "engine/Math.h"
#include "engine/text/UserText.h"
#include "engine/ui/Toggle.h"
#include "features/social/UIChatLines.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UIEmojiLabel.h"

#include <array>
#include <map>

struct _PACKET_BROADCAST_PLAYER_CHAT;

/// Chat panel of the HUD. Also stores the last messages for the chat window.
class InterChattingMini : public NGUIBehaviour
{
public:
    // ---- Messages
    /// Colour and name of a channel.
    struct ChatTypeData
    {
        Color color;
        std::string typeName;
    };
    inline static std::map<eCHATTYPE, ChatTypeData> dicChatColor{
        {eCHATTYPE::CHATTYPE_NOTICE, {Color::rgb(0xFCD03C), "NOTICE"}},
        {eCHATTYPE::CHATTYPE_REGION, {Color::rgb(0xFFB249), "REGION"}},
        {eCHATTYPE::CHATTYPE_PARTY, {Color::rgb(0x4AADFF), "PARTY"}},
        {eCHATTYPE::CHATTYPE_MUNPA, {Color::rgb(0x8DDF55), "GUILD"}},
        {eCHATTYPE::CHATTYPE_WHISPER, {Color::rgb(0xC43FFF), "WHISPER"}},
        {eCHATTYPE::CHATTYPE_PROMOTE, {Color::rgb(0xFF5D21), "PROMOTE"}},
        {eCHATTYPE::CHATTYPE_EMOTION, {Color::rgb(0xFFFFFF), "EMOTION"}}};
    /// Text of a whisper that tells the receiving client to check for new requests, such as friend requests.
    static constexpr std::string_view InviteWhisper = "[InviteWhisper]";

    /// Adds a message. `whisperer`: partner of a whisper, else empty.
    static void AddChatData(eCHATTYPE eChatType, int32_t nSenderID, eCLASS eClass, const UserText& strNickName,
                            const std::string& strMessage, const UserText& whisperer);
    static void AddChatData(const Held<_PACKET_BROADCAST_PLAYER_CHAT>& chat);
    /// Adds a notice from the client itself.
    static void AddNotice(const std::string& text);
    /// Shows chat notices of new requests from other players, such as friend requests.
    template <class Rows> static void NotifyRequests(const char* text, const Rows& rows)
    {
        std::vector<Asker> askers;
        for (const auto& row : rows) {
            askers.push_back({row.playerid, row.nickname, {}});
            if constexpr (requires { row.registtime; }) askers.back().since = row.registtime; // may be repeated
        }
        TellNewAskers(text, askers);
    }
    static void ClearChatData();
    /// Hides the whispers with this partner, except where all messages are shown.
    static void RemoveWhisper(const UserText& whisperer);

    /// Selected channel of this panel and of the chat window. CHATTYPE_NOTICE: all messages.
    inline static eCHATTYPE nFilterType = eCHATTYPE::CHATTYPE_NOTICE;
    /// Whether the party channel was selected automatically. The party channel then shows all messages.
    inline static bool isChosenByItself = false;
    static ChatLines Filtered();
    static bool Shows(eCHATTYPE channel) { return ShowsAll() || nFilterType == channel; }
    /// Enables or disables a tab. A tap on a disabled one shows that the player has no party or guild.
    static void EnableChannel(const Ref<Toggle>& tab, eCHATTYPE channel, bool enable);

    // ---- Panel
    std::array<Ref<Toggle>, 4> toggleTab; // all, region, party, guild
    Template<UIEmojiLabel> baseChat;
    Ref<UIChatLines> uiReuseContainer;
    Ref<Label> labelEmpty;                    // visible while there are no messages
    Ref<UIEmojiLabel> tempChatMini, tempChat; // hidden labels that measure messages for the panel and the window

    void SetFilterType(eCHATTYPE filterType);
    void UpdateFilterAdd(const Held<ChatData>& chatData);
    void EnableToggleTab(eCHATTYPE filterType, bool bEnable);
    void OnOpenMain();
    void ClearUI() override { ClearChatData(); }
    void UpdateLanguage() override;

    LAYOUT_FIELDS(toggleTab, baseChat, uiReuseContainer, labelEmpty, tempChatMini, tempChat)

protected:
    void created() override;
    void started() override;
    void enabled() override;

private:
    struct Asker
    {
        uint32_t id = 0;
        UserText name;
        DateTime since;
    };
    static void TellNewAskers(const char* text, const std::vector<Asker>& askers);
    static bool ShowsAll();
    static ChatLines Store(const Held<ChatData>& line);
    void Measure(ChatData& line) const;
    void Show(const ChatLines& lines);
    void InvokeCheckTab();
    /// Whether this key or tap opens the chat. Handler for Input::opensOne.
    static bool OpensChat(int key, Vec2 pixel);
    void SpeakToParty();

    inline static ChatLines listChatData;
    inline static std::map<eCHATTYPE, ChatLines> channels; // messages by channel
    inline static uint32_t lastMunpaID = 0;                // guild of the stored guild messages
    int32_t curParty = 0, curGuild = 0;                    // party and guild of the enabled tabs
    int32_t spokenTo_ = 0;                                 // party of the automatically selected channel
    eCHATTYPE before_{};                                   // channel before that
};
