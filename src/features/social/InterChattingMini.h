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

/// The chat on the field. The last lines of the chat are kept here, whether it is loaded or not.
class InterChattingMini : public NGUIBehaviour
{
public:
    // ---- The lines
    /// How a channel shows.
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
    /// Asks whether somebody can be whispered to, or tells him that somebody wants to be his friend; nobody sees it.
    static constexpr std::string_view InviteWhisper = "[InviteWhisper]";

    /// `whisperer`: with whom the player whispers.
    static void AddChatData(eCHATTYPE eChatType, int32_t nSenderID, eCLASS eClass, const UserText& strNickName,
                            const std::string& strMessage, const UserText& whisperer);
    static void AddChatData(const Held<_PACKET_BROADCAST_PLAYER_CHAT>& chat);
    /// Something that the player should know, and nobody has said.
    static void AddNotice(const std::string& text);
    /// Once for each of those who want something of the player now, such as to be his friends.
    template <class Rows> static void TellWhoAsks(const char* text, const Rows& rows)
    {
        std::vector<Asker> askers;
        for (const auto& row : rows) {
            askers.push_back({row.playerid, row.nickname, {}});
            if constexpr (requires { row.registtime; }) askers.back().since = row.registtime; // he may ask again
        }
        TellNewAskers(text, askers);
    }
    static void ClearChatData();
    /// From now on they show only among all lines.
    static void RemoveWhisper(const UserText& whisperer);

    /// What both views show: a channel, or with CHATTYPE_NOTICE all lines.
    inline static eCHATTYPE nFilterType = eCHATTYPE::CHATTYPE_NOTICE;
    /// The party's channel, since the player has joined it: he has not chosen any yet. He speaks to the party, and hears all.
    inline static bool isChosenByItself = false;
    static ChatLines Filtered();
    static bool Shows(eCHATTYPE channel) { return ShowsAll() || nFilterType == channel; }
    /// Who is in no party or guild hears that when he touches its channel.
    static void EnableChannel(const Ref<Toggle>& tab, eCHATTYPE channel, bool enable);

    // ---- The panel
    std::array<Ref<Toggle>, 4> toggleTab; // all, region, party, guild
    Template<UIEmojiLabel> baseChat;
    Ref<UIChatLines> uiReuseContainer;
    Ref<UIEmojiLabel> tempChatMini, tempChat; // measure the lines of the panel and of the window

    void SetFilterType(eCHATTYPE filterType);
    void UpdateFilterAdd(const Held<ChatData>& chatData);
    void EnableToggleTab(eCHATTYPE filterType, bool bEnable);
    void OnOpenMain();
    void ClearUI() override { ClearChatData(); }
    void UpdateLanguage() override;

    LAYOUT_FIELDS(toggleTab, baseChat, uiReuseContainer, tempChatMini, tempChat)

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
    void InvokeCheckTab();
    /// For Input::opensOne.
    static bool OpensChat(int key, Vec2 pixel);
    void SpeakToParty();

    inline static ChatLines listChatData;
    inline static std::map<eCHATTYPE, ChatLines> channels; // the same lines
    inline static uint32_t lastMunpaID = 0;                // whose lines the guild's are
    int32_t curParty = 0, curGuild = 0;                    // whose tabs are on
    int32_t spokenTo_ = 0;                                 // the party whose channel has been chosen by itself
    eCHATTYPE before_{};                                   // what the player had chosen then
};
