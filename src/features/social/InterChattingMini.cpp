/*
 * Builds one stored line from each accepted chat packet or local notice, and shows it in the small
 * chat panel and, if open, in the chat window. A packet passes the block check, is formatted,
 * measured with the panel's hidden labels, stored, and then added to the views whose current
 * filter accepts it. `listChatData` and `channels` share the same line objects, so both have to be
 * changed together. The panel must exist before a line is built, because creating it sets the
 * channel names and clears the store. Once per second, the panel also compares party and guild ids
 * to update its tabs and the selected channel.
 */
#include "features/social/InterChattingMini.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Task.h"
#include "engine/Timed.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/Touch.h"
#include "engine/Utf8.h"
#include "features/guild/InterGuild.h"
#include "features/social/InterChatting.h"
#include "features/social/InterCouple.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/ChatHyperlink.h"
#include "ui/Keys.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"

#include <charconv>
#include <set>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterChattingMini.prefab", InterChattingMini)

constexpr int32_t fontSize = 20, emoticonSize = 50; // in the window

/// Returns the chat panel. Null before the UI exists, or if loading fails.
Ref<InterChattingMini> chatPanel()
{
    Ref<InterChattingMini> panel;
    if (const auto windows = NGUIManager::Get())
        Guard("the chat", [&] { panel = windows->GetUI<InterChattingMini>(NGType::ChattingMini, true); });
    return panel;
}

std::map<std::string, std::set<std::pair<uint32_t, DateTime>>>
    told; // requests already shown, with their time, by message text

// Requests are known by id and time only, so entries left from one character could hide the
// requests of the next.
ON_CHARACTER_LEFT { told.clear(); }

/// Waits until the player has entered the first zone, then runs the action.
Task whenThereIsAChat(Action action)
{
    co_await Until([] { return !GameData::Inst()->isFirstZoneEntering; });
    action();
}

/// Loads pending friend, couple and guild requests after an InviteWhisper, and shows new ones.
void loadPendingRequests()
{
    static TaskHandle loading; // one request for several whispers
    if (loading) return;
    loading = GameData::Inst()->startTask([]() -> Task {
        // Whispers that arrive during this second are covered by the same round of requests.
        co_await Seconds(1);
        EntityMgr::instance()->UpdateFriendList();
        InterCouple::NotifyRequests();
        InterGuild::NotifyRequests();
    });
}

// Returns false for an empty nickname or before the user data exists, so messages without a sender
// name always pass.
bool isBlocked(const UserText& nickname)
{
    const auto& user = GameData::Inst()->_UserData;
    return user && !nickname.empty() && std::ranges::any_of(user->ChatBlock, [&](const _CHAT_BLOCK& blocked) {
               return blocked.szNickName == nickname;
           });
}

// Returns the class icon as UTF-8, from the hexadecimal code point in `szIcon`: "41" gives "A".
// Returns an empty string if the row is missing or the code is not valid.
std::string signOf(eCLASS wclass)
{
    const _TABLE_Emoticon* const row = TableManager::instance()->mTableEmoticon.Find(+wclass);
    if (!row) return "";
    const std::string_view digits = trimmed(row->szIcon);
    uint32_t character = 0;
    // Without the check of `end` below, trailing characters would go unnoticed: "0x41" parses as 0
    // and stops at the "x".
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), character, 16);
    // Excludes 0 and the surrogates D800 to DFFF, which are not characters and have no valid UTF-8
    // form.
    const bool isCharacter = character > 0 && character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
    if (error != std::errc() || end != digits.data() + digits.size() || !isCharacter) return "";
    return toUtf8(std::u32string(1, character));
}

// A notice that has a sender is a loudspeaker message and gets that name instead. `type` must be a
// key of `dicChatColor`, or `at` throws; AddChatData() checks this first.
std::string channelName(eCHATTYPE type, bool hasSender)
{
    constexpr int32_t loudspeaker = 375;
    const std::string name = type == eCHATTYPE::CHATTYPE_NOTICE && hasSender
                                 ? TableHelper::GetString(loudspeaker)
                                 : InterChattingMini::dicChatColor.at(type).typeName;
    return name.empty() ? "" : StringMng::Format("[{0}]", name);
}

/// Plays the emotion animation for an emote code in the message. Removes emote codes from the text for the chat panel.
void playEmotion(ChatData& line)
{
    const int32_t emotion = TableHelper::GetEmotionIndex(line.chatMessageMini.message);
    if (emotion < 1) return;
    if (const auto sender = EntityMgr::instance()->FindID(line.nSenderID))
        sender->_animationMgr->SetEmotion(emotion, false);
}
} // namespace

// ---- Messages

void InterChattingMini::AddChatData(const Held<_PACKET_BROADCAST_PLAYER_CHAT>& chat)
{
    // Has to come before the comparisons with the blocked nicknames and InviteWhisper, which
    // leftover NULs could make fail.
    chat->szNickName.removeNuls();
    chat->szMessage.removeNuls();
    const UserText nickname = chat->szNickName;
    const bool isWhisper = chat->eChatType == eCHATTYPE::CHATTYPE_WHISPER;
    // Comes before the InviteWhisper check, so that a blocked player cannot trigger the loading of
    // requests. Blocked messages are not stored, so they do not appear after the player is
    // unblocked.
    if (isBlocked(nickname)) return;
    if (isWhisper && chat->szMessage == InviteWhisper) return loadPendingRequests();
    AddChatData(chat->eChatType, chat->nSenderID, chat->eClass, nickname, chat->szMessage.str(),
                isWhisper ? nickname : UserText());
}

// Sender 0 and the empty nickname mark a message without a sender: it never counts as the player's
// own, and it gets the channel's own name rather than that of the loudspeaker.
void InterChattingMini::AddNotice(const std::string& text)
{
    AddChatData(eCHATTYPE::CHATTYPE_NOTICE, 0, eCLASS::CLASS_NONE, "", text, "");
}

// Replaces the remembered requests for `text` with the current ones, and announces those that were
// not there last time. A request that disappears is forgotten, and one that returns with the same
// id but another time counts as new.
void InterChattingMini::TellNewAskers(const char* text, const std::vector<Asker>& askers)
{
    constexpr size_t most = 5; // limit for requests received while offline
    const auto known = std::exchange(told[text], {});
    std::vector<std::string> lines;
    // The `emplace` runs for known requests, too, because the set was emptied above and has to be
    // complete for the next call.
    for (const auto& [id, name, since] : askers)
        if (told[text].emplace(id, since); !known.contains({id, since}))
            lines.push_back(StringMng::Format(Localization::text(text), name, id));
    // Keeps the last five lines: of 8, the first 3 are erased; of 2, none. The erased ones are
    // already in `told`, so they are not announced later, either.
    lines.erase(lines.begin(), lines.end() - std::min(most, lines.size()));
    if (!lines.empty())
        GameData::Inst()->startTask(whenThereIsAChat([lines] { std::ranges::for_each(lines, AddNotice); }));
}

void InterChattingMini::AddChatData(eCHATTYPE eChatType, int32_t nSenderID, eCLASS eClass, const UserText& strNickName,
                                    const std::string& strMessage, const UserText& whisperer)
{
    const auto type = dicChatColor.find(eChatType);
    if (type == dicChatColor.end()) return;
    // Also needed before formatting, since created() calls UpdateLanguage(), which sets the
    // channel names used below.
    const auto panel = chatPanel(); // loading the panel clears the stored messages
    const auto game = GameData::Inst();

    const auto line = std::make_shared<ChatData>();
    line->chatType = eChatType;
    line->nSenderID = nSenderID;
    // The test for 0 keeps notices from counting as the player's own while SequenceID is 0.
    line->bMy = nSenderID != 0 && nSenderID == game->SequenceID;
    // For sender Ann in a channel named Party, without a class sign, this gives "[Party] Ann", and
    // the panel text becomes "[Party] Ann : " plus the colored message. Without a nickname, the
    // text ends in the space after the channel name, so the message follows directly.
    line->nameInfo =
        StringMng::Format("{0} {1}{2}", channelName(eChatType, !strNickName.empty()), signOf(eClass), strNickName);
    line->time = StringMng::Format("{0:t}", game->GetClientDateTimeNow());
    line->chatMessage.message = StringMng::Format("[{0}]{1}", UICommon::ColorCode(type->second.color), strMessage);
    line->chatMessage.fontSize = UICommon::IsSpecialEmoticon(strMessage) ? emoticonSize : fontSize;
    line->chatMessageMini.message =
        StringMng::Format(strNickName.empty() ? "{0}{1}" : "{0} : {1}", line->nameInfo, line->chatMessage.message);
    if (eChatType == eCHATTYPE::CHATTYPE_WHISPER) line->whisperer = whisperer;

    // Has to run before Measure(), because removing emote codes changes the panel text and
    // possibly its height.
    Guard("an emotion", [&] { playEmotion(*line); });
    if (panel) panel->Measure(*line);
    const ChatLines forgotten = Store(line);
    if (!panel) return;
    panel->UpdateFilterAdd(line);
    // Store() drops old lines only from the stored lists, so each view has to remove them from its
    // own container.
    panel->uiReuseContainer->Forget(forgotten);
    if (const auto window = shownWindow<InterChatting>(NGType::Chatting)) {
        window->UpdateFilterAdd(line);
        window->uiReuseContainer->Forget(forgotten);
    }
}

/// Stores a message. If its channel is full, removes and returns the oldest messages.
ChatLines InterChattingMini::Store(const Held<ChatData>& line)
{
    constexpr size_t most = 600, kept = 500; // per channel, so that a busy channel does not displace whispers
    const auto& user = GameData::Inst()->_UserData;
    const uint32_t guild = user ? user->MunpaData.dwMunpaID : 0;
    // Checked only when a guild message arrives, before it is stored, so the new message itself is
    // kept. Both lists are cleared of the old guild's lines, since they share them.
    if (line->chatType == eCHATTYPE::CHATTYPE_MUNPA && lastMunpaID != guild) { // drops the last guild's messages
        lastMunpaID = guild;
        std::erase_if(listChatData, [](const auto& old) { return old->chatType == eCHATTYPE::CHATTYPE_MUNPA; });
        channels[line->chatType].clear();
    }
    listChatData.push_back(line);
    ChatLines& channel = channels[line->chatType];
    channel.push_back(line);
    if (channel.size() <= most) return {};
    // The 601st message moves out the oldest 101 and leaves 500, so the next trimming comes only
    // after 101 more. The copy is needed because the lines are then erased from `channel`, and the
    // caller passes them on to the views.
    const ChatLines old(channel.begin(), channel.end() - kept);
    forget(old, channel);
    forget(old, listChatData);
    return old;
}

void InterChattingMini::ClearChatData()
{
    listChatData.clear();
    channels.clear();
}

// Only marks the lines, and does not refresh a view. Filtered() then omits them from the whisper
// channel, while the list of all messages ignores the mark. Later whispers from the same partner
// are new lines and are shown.
void InterChattingMini::RemoveWhisper(const UserText& whisperer)
{
    for (const auto& line : channels[eCHATTYPE::CHATTYPE_WHISPER])
        if (line->whisperer == whisperer) line->hide = true;
}

ChatLines InterChattingMini::Filtered()
{
    if (ShowsAll()) return listChatData;
    ChatLines lines = channels[nFilterType];
    std::erase_if(lines, [](const auto& line) { return line->hide; });
    return lines;
}

// If SpeakToParty() selected the party channel, the panel continues to show every channel. After
// the player clicks the party tab, it shows party messages only.
bool InterChattingMini::ShowsAll()
{
    return nFilterType == eCHATTYPE::CHATTYPE_NOTICE || (isChosenByItself && nFilterType == eCHATTYPE::CHATTYPE_PARTY);
}

// ---- Panel

void InterChattingMini::created()
{
    for (size_t i = 0; i < toggleTab.size(); ++i)
        toggleTab[i]->onClick.add(this, [this, i] {
            // Has to be reset before SetFilterType(), which reads it through ShowsAll() to choose
            // the lines. The tab index is also the channel's enum value, so the order of the
            // toggles matters.
            isChosenByItself = false;
            SetFilterType(static_cast<eCHATTYPE>(i));
        });
    uiReuseContainer->heightOf = [](const ChatData& line) { return line.chatMessageMini.height; };
    // Fills a row with the line at `index` of the container's current `lines`, not of the stored
    // messages, which may include other channels.
    uiReuseContainer->onResetData = {this, [this](int32_t index, const Ref<GameObject>& row) {
                                         const auto& line = uiReuseContainer->lines[static_cast<size_t>(index)];
                                         row->get<Label>()->setText(line->chatMessageMini.message);
                                     }};
    uiReuseContainer->CalculateSize(
        [](const Ref<GameObject>& row) { row->get<ChatHyperlink>()->onLink = InterChatting::LinkToolTip; });
    uiReuseContainer->object()->add<Button>()->onClick.add(this, &InterChattingMini::OnOpenMain);
    Input::opensOne = OpensChat;

    // Both tabs start disabled; InvokeCheckTab() enables them when it sees a party or guild id.
    EnableToggleTab(eCHATTYPE::CHATTYPE_PARTY, false);
    EnableToggleTab(eCHATTYPE::CHATTYPE_MUNPA, false);
    CallEvery(1, 1, {this, &InterChattingMini::InvokeCheckTab});
    CallEvery(0.2f, 0.2f,
              {this, [this] { object()->find("key")->setActive(OpensChat(Keys::all()[+KeyFor::Enter].place, {})); }});
    // Comes last because it calls Show() on the container set up above, and reads the enabled
    // states of the party and guild tabs.
    UpdateLanguage();
}

/// Hides the labels that measure messages. They have to be active at first, so that their components are initialized.
void InterChattingMini::started()
{
    for (const auto& label : {tempChatMini, tempChat}) label->object()->setActive(false);
}

/// Selects the tab of the current channel in the next frame, or the "all" tab if the panel has no enabled tab for that channel.
void InterChattingMini::enabled()
{
    startTask([this]() -> Task {
        co_await NextFrame();
        const auto tab = static_cast<size_t>(nFilterType);
        const bool hasTab = tab < toggleTab.size() && toggleTab[tab]->isEnabled();
        SetFilterType(hasTab ? nFilterType : eCHATTYPE::CHATTYPE_NOTICE);
    });
}

void InterChattingMini::UpdateLanguage()
{
    // Stored lines contain channel names in the previous language as finished text, so they are
    // dropped rather than translated.
    ClearChatData();
    // The position is the channel's enum value: 278 names channel 0, 231 channel 1, and 235
    // channel 5.
    constexpr int32_t names[] = {278, 231, 232, 233, 234, 235};
    for (int32_t i = 0; const int32_t name : names)
        dicChatColor[static_cast<eCHATTYPE>(i++)].typeName = TableHelper::GetString(name);
    Show({});
    // Sets the same state again, so that the reason attached to a disabled tab is fetched in the
    // new language.
    for (const auto channel : {eCHATTYPE::CHATTYPE_PARTY, eCHATTYPE::CHATTYPE_MUNPA})
        EnableToggleTab(channel, toggleTab[static_cast<size_t>(channel)]->isEnabled());
}

void InterChattingMini::Measure(ChatData& line) const
{
    const auto measure = [](ChatData::ChatMessage& message, Label& label) {
        label.setText(message.message);
        // Rounds up so that a fraction of a pixel is not cut off: 23.2 becomes 24.
        message.height = static_cast<int32_t>(std::ceil(label.printedSize().y));
    };
    measure(line.chatMessageMini, *tempChatMini);
    line.chatMessageMini.height += tempChatMini->spacingY(); // spacing to the next message
    // The label is shared by all messages, so it still has the size of the previous one, which may
    // be an emoticon's 50 instead of 20.
    tempChat->setFontSize(line.chatMessage.fontSize);
    measure(line.chatMessage, *tempChat);
}

// `filterType` must have a tab in the panel, since the index is not checked here; enabled() checks
// it first. The field is set before Filtered() reads it.
void InterChattingMini::SetFilterType(eCHATTYPE filterType)
{
    nFilterType = filterType;
    toggleTab[static_cast<size_t>(filterType)]->setValue(true);
    Show(Filtered());
}

void InterChattingMini::Show(const ChatLines& lines)
{
    uiReuseContainer->Show(lines);
    labelEmpty->object()->setActive(lines.empty());
}

void InterChattingMini::UpdateFilterAdd(const Held<ChatData>& chatData)
{
    if (!IsActive()) return; // enabled() shows all messages
    if (!Shows(chatData->chatType)) return;
    uiReuseContainer->Add(chatData);
    labelEmpty->object()->setActive(false);
}

// An empty reason enables the tab. Each channel other than the party gets the guild's reason, so
// pass only these two.
void InterChattingMini::EnableChannel(const Ref<Toggle>& tab, eCHATTYPE channel, bool enable)
{
    const char* const whyNot = channel == eCHATTYPE::CHATTYPE_PARTY ? "WhyNot.NoParty" : "WhyNot.NoGuild";
    EnableUnless(tab, enable ? "" : Localization::text(whyNot));
}

void InterChattingMini::EnableToggleTab(eCHATTYPE filterType, bool bEnable)
{
    EnableChannel(toggleTab[static_cast<size_t>(filterType)], filterType, bEnable);
    // While the panel is inactive, the selection stays as it is; enabled() falls back to the "all"
    // tab when the panel is shown again.
    if (!bEnable && nFilterType == filterType && IsActive()) SetFilterType(eCHATTYPE::CHATTYPE_NOTICE);
}

/// Enables or disables the party and guild tabs after the player has joined or left a party or guild.
void InterChattingMini::InvokeCheckTab()
{
    // Runs before the checks, so that a channel selected by itself can be restored before the
    // party tab is disabled, which would otherwise select the "all" tab first.
    SpeakToParty();
    const auto check = [this](int32_t& current, int32_t now, eCHATTYPE filterType) {
        // Stores the new id and stops if it is unchanged. From 0 to 7 the tab is enabled, from 7
        // to 0 disabled.
        if (std::exchange(current, now) == now) return;
        if (const auto window = shownWindow<InterChatting>(NGType::Chatting))
            window->EnableToggleTab(filterType, now != 0);
        EnableToggleTab(filterType, now != 0);
    };
    const auto party = PartyManager::instance();
    check(curParty, party->IsParty() ? party->_selfParty->nPartyID : 0, eCHATTYPE::CHATTYPE_PARTY);
    const auto game = GameData::Inst();
    check(curGuild, game->bIsMunpaMember() ? static_cast<int32_t>(user().MunpaData.dwMunpaID) : 0,
          eCHATTYPE::CHATTYPE_MUNPA);
}

/// Selects the party channel when the player gains the first fellow party member. When none is left, restores the previous
/// channel if `isChosenByItself` is still set. Both wait until the player is away from the chat (InterChatting::Away).
void InterChattingMini::SpeakToParty()
{
    const auto party = PartyManager::instance();
    // A party without other members counts as 0 here, although InvokeCheckTab() enables the party
    // tab for it.
    const int32_t now = party->HasJoinedOthers() ? party->_selfParty->nPartyID : 0;
    const bool turns = now != 0 || isChosenByItself;
    // While the player is busy with the chat, `spokenTo_` keeps its old value, so the change is
    // noticed again at the next check. If nothing has to be switched, there is no need to wait.
    if (now == spokenTo_ || (turns && InterChatting::Now() != InterChatting::Away)) return;
    const bool hadNone = std::exchange(spokenTo_, now) == 0;
    if (!turns) return;
    // Moving straight from party 7 to party 9 must not save the channel again, since it is already
    // the party channel and the player's own choice would be lost. If the player has clicked a tab
    // in between, that choice is saved instead.
    if (now != 0 && (hadNone || !isChosenByItself)) before_ = nFilterType;
    // Set before SetFilterType(), which reads it through ShowsAll(). Example: on the region tab,
    // joining saves region and selects party; leaving selects region again. If the player clicked
    // the guild tab meanwhile, the flag is already false, and the guild tab stays.
    isChosenByItself = now != 0;
    SetFilterType(now != 0 ? eCHATTYPE::CHATTYPE_PARTY : before_);
    // If the restored channel is the party channel itself and the party is gone, this selects the
    // "all" tab in an active panel.
    EnableToggleTab(eCHATTYPE::CHATTYPE_PARTY, party->IsParty());
}

void InterChattingMini::OnOpenMain() { open(NGType::Chatting); }

// Tells whether a key, or a tap at `pixel` if `key` is 0, would open the chat. Keys other than the
// two places of Enter never do. The object that receives the press must be the message list
// itself, so the result is false if something else receives it.
bool InterChattingMini::OpensChat(int key, Vec2 pixel)
{
    const auto panel = NGUIManager::Get() ? shownWindow<InterChattingMini>(NGType::ChattingMini) : nullptr;
    if (!panel) return false;
    const Keys::Row& enter = Keys::all()[+KeyFor::Enter];
    if (key != 0 && key != enter.place && key != enter.other) return false;
    const auto pressed = key == 0 ? Touch::objectAt(pixel) : Keys::Presses(KeyFor::Enter);
    return pressed && pressed == panel->uiReuseContainer->object();
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_PLAYER_CHAT, News::FromLogin)
{
    // Until the first zone is entered, the message waits in a task, and the captured `data` keeps
    // the packet alive. Its displayed time is taken when it is added, not when it arrives.
    if (GameData::Inst()->isFirstZoneEntering)
        GameData::Inst()->startTask(whenThereIsAChat([data] { InterChattingMini::AddChatData(data); }));
    else
        InterChattingMini::AddChatData(data);
    return 0;
}
