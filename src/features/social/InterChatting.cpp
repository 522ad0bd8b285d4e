/*
 * Runs the chat window with its channel tabs, text input, emoticons, loudspeaker, whisper partners
 * and blocked players. The chosen channel is InterChattingMini::nFilterType, which the small chat
 * panel shares. Opening the window or choosing a channel calls SetFilterType, which notes the
 * recipients in hearers_ and goes on through SetWhisperer to UpdateFilter, which fills the list.
 * OnSubmit compares hearers_ with the current recipients, tries the developer commands, and sends
 * the cleaned text as chat or whisper. Replies may arrive after the window has gone, so handlers
 * that use it test their reference first.
 */
#include "features/social/InterChatting.h"

#include "core/StringMng.h"
#include "developers/DevelopManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/text/Markup.h"
#include "engine/Time.h"
#include "engine/ui/Touch.h"
#include "engine/Utf8.h"
#include "features/guild/FactionAlarm.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "features/social/UIFriend.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/InterToolTip.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

#include <charconv>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterChatting.prefab", InterChatting)

using enum eCHATTYPE;
using Name = const UserText&;

// Accepts only a complete number: "42" gives 42, while "42a", an empty text, a leading space or a
// value too large for int32_t gives no value.
std::optional<int32_t> toNumber(std::string_view digits)
{
    int32_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return error == std::errc() && end == digits.data() + digits.size() ? std::optional(number) : std::nullopt;
}

/// Returns the text without markup, and with asterisks in place of banned words.
std::string decent(std::string_view text) { return GameData::ChangeBannedText(stripMarkup(text)); }

/// Changes the times of the faction war in this client if the text is a complete developer command "/set factiontime 1601 …".
void changeFactionTimes(std::string_view text)
{
    // The prefix has 21 characters and a space follows, so the first time starts at 22. Each takes
    // six characters and a space, which puts the next ones at 29, 36 and 43. The fourth ends at 43
    // + 6 = 49, the minimum length. A time that is not a number becomes 0.
    if (!text.starts_with("/set factiontime 1601") || text.size() < 49) return;
    const auto time = [text](size_t at) { return toNumber(text.substr(at, 6)).value_or(0); };
    if (const auto war = FactionAlarm::Get())
        war->ChangeDevelopeTime(time(22), time(29), time(36), time(43), text.size() > 62 ? time(50) : 0);
}

void changeBlocked(eCHATBLOCK change, Name name, const UIChatNameList::Result& result)
{
    // Although name is a reference, the capture stores a copy of the text, which the later reply
    // needs.
    const auto onReply = [result, name](const Held<_PACKET_RESPONSE_CHAT_BLOCK>& reply) {
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        UserText written = name;
        user().ChatBlock = reply->ChatBlock;
        for (_CHAT_BLOCK& blocked : user().ChatBlock) {
            // Must precede the comparison, since leftover NULs would make equal names differ. The
            // loop variable is a reference, so the stored list is cleaned as well.
            blocked.szNickName.removeNuls();
            // Prefers the spelling in the block list: for a typed "anna" and a listed "Anna", the
            // result is "Anna". A name that is not in the list is passed on as typed.
            if (lowerCase(blocked.szNickName.view()) == lowerCase(name.view())) written = blocked.szNickName;
        }
        result(written);
        return reply->nReturnCode;
    };
    packets().Send_ReqChatBlock(onReply, change, name.view());
}
} // namespace

/// Returns the seconds since the player last edited unsent text or moved its caret. No value without unsent text.
std::optional<double> InterChatting::Pause() const
{
    const auto boxes = object()->getAllBelow<UIInputBox>(); // an open dialog for a name or a loudspeaker text
    return (boxes.empty() ? uiInput : boxes.front()->input)->restsFor();
}

void InterChatting::Touched()
{
    touched_ = Time::real();
    hasSent_ = false;
}

InterChatting::Writer InterChatting::Now()
{
    constexpr double inSentence = 60, beforeFirstLetter = 10;
    const auto chat = NGUIManager::instance()->GetUI<InterChatting>(NGType::Chatting, false);
    if (!chat) return Away;
    // Text for a party or guild that the player has since left or changed does not count, because
    // OnSubmit would refuse to send it.
    const bool hasText = !chat->uiInput->text().empty() && chat->hearers_ == NowThere();
    if (!chat->IsActive()) return hasText || !chat->whisper_.text.empty() ? Began : Away;
    const auto pause = chat->Pause();
    // Unsent text allows a pause of 60 seconds, an empty input only 10 since the last touch. After
    // 30 seconds, a player in the middle of a sentence still counts as writing, and one with an
    // empty input has left.
    if (pause ? *pause >= inSentence : Time::real() - chat->touched_ >= beforeFirstLetter) return Left;
    return pause || !chat->hasSent_ ? Writes : HasSent;
}

InterChatting::Hearers InterChatting::NowThere()
{
    const eCHATTYPE channel = InterChattingMini::nFilterType;
    const auto party = PartyManager::instance();
    const auto game = GameData::Inst();
    // The id of the party or guild is part of the result, so a change of party makes the
    // recipients differ although the channel stays the same.
    if (channel == CHATTYPE_PARTY)
        return {channel, party->IsParty() ? static_cast<uint32_t>(party->_selfParty->nPartyID) : 0};
    if (channel == CHATTYPE_MUNPA) return {channel, game->bIsMunpaMember() ? user().MunpaData.dwMunpaID : 0};
    // Text written in the "all" channel goes to the region, so a switch between these two leaves
    // the recipients equal.
    return {channel == CHATTYPE_NOTICE ? CHATTYPE_REGION : channel};
}

void InterChatting::AddDevText(const std::string& text, bool)
{
    if (const auto window = NGUIManager::instance()->GetUI<InterChatting>(NGType::Chatting, false))
        window->goDev->addDevText(text);
}

void InterChatting::LinkToolTip(const std::string& link)
{
    // A link consists of a kind, a dot and a number: "ItemID.1234" shows the tooltip of item 1234,
    // and "Accept.77" answers the request of player 77. Links without a dot or a valid number do
    // nothing.
    const size_t dot = link.find('.');
    const std::string_view kind = std::string_view(link).substr(0, dot);
    const auto id = dot != link.npos ? toNumber(std::string_view(link).substr(dot + 1)) : std::nullopt;
    if (id && (kind == "Accept" || kind == "Refuse"))
        return UIFriend::Answer(static_cast<uint32_t>(*id), kind == "Accept");
    if (!id || kind != "ItemID") return;
    // The position is read now and stored, so the tooltip stays where the link was tapped when the
    // finger moves on.
    InterToolTip::onPosition = [place = Vec3(Touch::current()->world())] { return place; };
    InterToolTip::ShowItem(*id);
}

// ---- Window

void InterChatting::created()
{
    // The tabs stand in the order of eCHATTYPE, so the index is the channel. The last tab is left
    // out because it opens the block list.
    for (size_t i = 0; i + 1 < toggleTab.size(); ++i)
        toggleTab[i]->onClick.add(this, [this, i] {
            auto& channel = InterChattingMini::nFilterType;
            const auto chosen = static_cast<eCHATTYPE>(i);
            if (chosen != CHATTYPE_WHISPER)
                InterChattingMini::isChosenByItself = false;
            else if (channel != CHATTYPE_WHISPER)
                beforeWhisper_ = channel;
            channel = chosen;
            SetFilterType();
        });
    toggleTab.back()->onClick.add(this, &InterChatting::OnBlockList);
    uiInput->onChange.add(this, &InterChatting::OnChange);
    for (const auto& list : {chatNameList_Whisper, chatNameList_Block})
        list->uiButtonAdd->onClick.add(this, &InterChatting::Touched);

    // Must match the layout of ChatItem: a text 40 high takes up 40 + 50 = 90.
    uiReuseContainer->heightOf = [](const ChatData& line) { return line.chatMessage.height + ChatItem::headHeight; };
    uiReuseContainer->onResetData = {this, [this](int32_t index, const Ref<GameObject>& row) {
                                         row->get<ChatItem>()->SetData(
                                             uiReuseContainer->lines[static_cast<size_t>(index)]);
                                     }};
    if (const auto* const speaker = TableManager::instance()->mTableItem.Find(ItemID_Speaker)) {
        cooltimeItemSpeaker->coolTimeKey = speaker->CoolTimeKey();
        cooltimeItemSpeaker->coolTimeMax = static_cast<int32_t>(speaker->dwitemcooltime);
    }
    InitEmoticons();
    InitWhisper();
    InitBlock();
    UpdateLanguage();
}

void InterChatting::UpdateLanguage()
{
    chatNameList_Whisper->strAddMessage = TableHelper::GetString(8);
    chatNameList_Block->strAddMessage = TableHelper::GetString(9);
    // Sets the same partner again to rewrite the label and the placeholder in the current
    // language.
    SetWhisperer(whisperer);
}

void InterChatting::OnOpen()
{
    NGUIBehaviour::OnOpen();
    NGUIManager::instance()->PushHideUI(NGType::Chatting, {NGType::ChattingMini});
    // If the player has left the party or guild, its channel cannot stay chosen. This has to be
    // settled before NowThere() is read below.
    const auto enable = [this](eCHATTYPE channel, bool isThere) {
        EnableToggleTab(channel, isThere);
        if (!isThere && InterChattingMini::nFilterType == channel) InterChattingMini::nFilterType = CHATTYPE_NOTICE;
    };
    enable(CHATTYPE_PARTY, PartyManager::instance()->IsParty());
    enable(CHATTYPE_MUNPA, GameData::Inst()->bIsMunpaMember());
    // Comes before SetFilterType, which overwrites hearers_. The input changes without notice
    // because OnChange would discard the saved whisper.
    uiInput->setWithoutNotice(hearers_ == NowThere() ? uiInput->text() : ""); // same recipients
    if (!Touch::isByFinger()) uiInput->setSelected(true);
    auto& channel = InterChattingMini::nFilterType;
    // A saved whisper returns only if the channel is "all" or the one from before the whisper.
    // Another channel chosen in the meantime takes precedence.
    const bool whispers = !whisper_.text.empty() && (channel == CHATTYPE_NOTICE || channel == beforeWhisper_);
    if (whispers) channel = CHATTYPE_WHISPER;
    SetFilterType();
    if (!whispers) return;
    // Moves the saved whisper into local variables first, because setting the text leads to
    // OnChange, which clears whisper_.
    const auto [partner, text] = std::exchange(whisper_, {});
    chatNameList_Whisper->onSelect(partner);
    uiInput->setText(text);
}

void InterChatting::OnClose(bool bBack)
{
    // Keeps the partner together with the text. A saved whisper with an empty text counts as none
    // in OnOpen and Now.
    if (IsOpened() && !whisperer.empty()) whisper_ = {whisperer, uiInput->text()};
    // Whispering needs the partner list of this window, so the shared channel goes back to the one
    // from before.
    if (InterChattingMini::nFilterType == CHATTYPE_WHISPER) InterChattingMini::nFilterType = beforeWhisper_;
    uiInputBox_Speaker->OnClose();
    goDev->OnClose();
    NGUIManager::instance()->PopHideUI(NGType::Chatting);
    NGUIBehaviour::OnClose(bBack);
}

void InterChatting::EnableToggleTab(eCHATTYPE filterType, bool bEnable)
{
    InterChattingMini::EnableChannel(toggleTab[static_cast<size_t>(filterType)], filterType, bEnable);
    ShowRecipients();
}

void InterChatting::SetFilterType()
{
    // Must come first: UpdateFilter, which is reached from both branches below, shows "ToNobody"
    // if hearers_ is outdated.
    hearers_ = NowThere();
    toggleTab[static_cast<size_t>(InterChattingMini::nFilterType)]->setValue(true);
    chatNameList_Block->OnClose();
    goEmoticon->setActive(false);
    if (InterChattingMini::nFilterType == CHATTYPE_WHISPER) return OnBackWhisperList();
    chatNameList_Whisper->OnClose();
    // Also refills the list, so no separate call of UpdateFilter is needed.
    SetWhisperer("");
}

void InterChatting::UpdateFilter()
{
    const bool whispers = InterChattingMini::nFilterType == CHATTYPE_WHISPER, hasPartner = !whisperer.empty();
    ChatLines lines = InterChattingMini::Filtered();
    if (whispers) {
        // Collects the partners from all whispers before the next line drops those of other
        // partners; in reverse order, only the current partner would reach the list.
        for (const auto& line : lines) chatNameList_Whisper->AddItem(line->whisperer);
        std::erase_if(lines, [this](const auto& line) { return line->whisperer != whisperer; });
    }
    uiInput->object()->setActive(!whispers || hasPartner);
    uiReuseContainer->object()->setActive(!whispers || hasPartner);
    uiReuseContainer->Show(std::move(lines));
    UpdateSpeaker();
    ShowRecipients();
}

void InterChatting::ShowRecipients()
{
    const auto terms = std::to_array<const char*>({"ToZone", "ToZone", "ToParty", "ToGuild", "ToOne"});
    const auto channel = static_cast<size_t>(InterChattingMini::nFilterType);
    // The recipients differ if the party or guild has changed since the channel was set. OnSubmit
    // refuses the text in the same case.
    const char* const term = hearers_ == NowThere() ? terms.at(channel) : "ToNobody";
    const std::string text = Localization::text(std::string("InterChatting.") + term);
    uiInput->setPlaceholder(StringMng::Format(text, whisperer.str()));
}

void InterChatting::UpdateFilterAdd(const Held<ChatData>& chatData)
{
    if (!InterChattingMini::Shows(chatData->chatType)) return;
    // With Anna as the current partner, a whisper from Ben only adds his name to the list of
    // partners, and his text appears once he is chosen.
    if (InterChattingMini::nFilterType != CHATTYPE_WHISPER || chatData->whisperer == whisperer)
        return uiReuseContainer->Add(chatData);
    chatNameList_Whisper->AddItem(chatData->whisperer);
    if (chatNameList_Whisper->isActive()) chatNameList_Whisper->UpdateChatNameItem();
}

// ---- Text input

void InterChatting::OnChange()
{
    Touched();
    // Special emoticons are sent alone, so other text removes them. The space makes the filter treat the input as text.
    const std::string words = UICommon::GetSpecialEmoticonFilter(" " + uiInput->text()).substr(1);
    // The input is also empty after OnSubmit has cleared it. That counts as a touch, but leaves a
    // saved whisper alone.
    if (words.empty()) return;
    whisper_ = {}; // replaced by the new text
    goEmoticon->setActive(false);
    // Replaces the text only if the filter has removed something; otherwise the caret would jump
    // to the end at each edit.
    if (words != uiInput->text()) uiInput->setWithoutNotice(words); // also moves the caret to the end
}

void InterChatting::OnSubmit()
{
    const std::string text = uiInput->text();
    if (text.empty() && Touch::hasKeyMoved() && !Touch::current())
        return OnClose(true); // the key that opens the chat also closes it
    // Tested before the input is cleared, so the player keeps the text and can choose another
    // channel.
    if (!text.empty() && hearers_ != NowThere()) return InterMessage::Set(Localization::text("InterChatting.ToNobody"));
    uiInput->setText("");
    // Must follow the clearing of the input, because that runs OnChange, and Touched sets this
    // flag to false.
    hasSent_ = true;
    changeFactionTimes(text);
    // Commands get the raw text, since the cleaning below could change them.
    if (text.empty() || DevelopManager::Inst()->DevelopeOrder(text)) return;
    const std::string message = UICommon::InsertSpace(decent(text));
    // Text that consists of markup alone is empty after cleaning and is not sent.
    if (message.empty()) return;
    if (InterChattingMini::nFilterType != CHATTYPE_WHISPER)
        return packets().Send_ReqPlayerChat(InterChattingMini::nFilterType, message);

    // The player's own whisper is added here once the reply confirms it. The partner is copied,
    // because another one may be chosen before the reply arrives.
    const auto sent = [message, whisperer = whisperer](const auto&) {
        InterChattingMini::AddChatData(CHATTYPE_WHISPER, GameData::Inst()->SequenceID, user().eClass, user().szNickName,
                                       message, whisperer);
    };
    const auto refused = [window = Ref(this), text, whisperer = whisperer](int32_t) { // the partner has gone offline
        // Returns the original text, but only into an empty input with the same partner, so it
        // neither overwrites newer text nor reaches someone else.
        if (window && window->uiInput->text().empty() && InterChattingMini::nFilterType == CHATTYPE_WHISPER &&
            window->whisperer == whisperer)
            window->uiInput->setText(text);
    };
    packets().Send_ReqPlayerWhisper(covered(sent, refused), whisperer.view(), message);
}

/// Creates the buttons of the emoticon picker.
void InterChatting::InitEmoticons()
{
    // Creates 16 buttons. The character code in hexadecimal, such as "2680", is both the name of
    // the object and that of its sprite.
    for (char32_t character = 0x2680; character <= 0x268F; ++character) {
        const auto button = baseEmoticon.copy(tableEmoticon->object());
        button->object()->name = StringMng::Format("{0:x}", static_cast<uint32_t>(character));
        button->setSpriteNames(button->object()->name);
        button->onClick.add(this, [this, character] {
            uiInput->setText(uiInput->text() + toUtf8(std::u32string(1, character)));
            goEmoticon->setActive(false);
        });
    }
    tableEmoticon->reposition();
    goEmoticon->setActive(false);
}

void InterChatting::OnButton1()
{
    // A special emoticon is sent alone, so the picker opens only if the input is empty or already
    // holds one.
    if (!uiInput->text().empty() && !UICommon::IsSpecialEmoticon(uiInput->text()))
        return InterMessage::Set(Localization::text("InterChatting.FaceAlone"));
    goEmoticon->setActive(!goEmoticon->isOn());
}

void InterChatting::OnButton2()
{
    const auto speaker = GetItemData_ItemID(user(), ItemID_Speaker, 1, true);
    if (!speaker) return MessageBox::Set(TableHelper::GetString(376));
    // speaking_ covers the time until the reply, before the cooldown starts, so a second tap
    // cannot use another loudspeaker.
    if (cooltimeItemSpeaker->IsCoolTime() || speaking_) return;
    Touched();
    // The serial number is fixed when the dialog opens, so the text goes out with the item that
    // was found now.
    uiInputBox_Speaker->OnOpen(
        TableHelper::GetString(375),
        {this, [this, serial = speaker->nSerial](const std::string& text) { Speak(serial, text); }});
}

void InterChatting::Speak(int32_t serial, const std::string& text)
{
    const std::string message = decent(text);
    if (message.empty()) return;
    const auto onReply = [window = Ref(this),
                          mark = speaking_.begin()](const Held<_PACKET_RESPONSE_USE_SPEAKER>& reply) {
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        // The item data belongs to the player, not to the window, so it is updated even if the
        // window has gone.
        UpdateItemData(user(), reply->ItemData);
        if (window) {
            window->cooltimeItemSpeaker->Set();
            window->UpdateSpeaker();
        }
        return reply->nReturnCode;
    };
    packets().Send_ReqUseSpeaker(onReply, serial, 1, message);
}

void InterChatting::UpdateSpeaker()
{
    const int64_t count = GetItemData_ItemCount(user(), ItemID_Speaker);
    // Without a loudspeaker the label is empty instead of showing 0.
    labelSpeaker->setText(count > 0 ? std::to_string(count) : "");
}

// ---- Whispering

void InterChatting::InitWhisper()
{
    const auto& list = chatNameList_Whisper;
    list->onSelect = {this, [this](Name name) {
                          chatNameList_Whisper->OnClose();
                          SetWhisperer(name);
                      }};
    // Checks a new partner by sending the InviteWhisper text to that name. Without a positive
    // code, result does not run. The name in the reply replaces the typed one unless it is empty.
    list->onAddRespons = [](Name name, const UIChatNameList::Result& result) {
        const auto onReply = [result, name](const Held<_PACKET_RESPONSE_PLAYER_WHISPER>& reply) {
            reply->szRecvPlayer.removeNuls();
            if (reply->nReturnCode > 0) result(reply->szRecvPlayer.empty() ? name : UserText(reply->szRecvPlayer));
            return reply->nReturnCode;
        };
        packets().Send_ReqPlayerWhisper(onReply, name.view(), InterChattingMini::InviteWhisper);
    };
    // Needs no request: the whispers are removed in this client, and the result follows at once.
    list->onRemoveRespons = [](Name name, const UIChatNameList::Result& result) {
        InterChattingMini::RemoveWhisper(name);
        result(name);
    };
    list->OnClose();
}

void InterChatting::SetWhisperer(const UserText& name)
{
    whisperer = name;
    Touched();
    labelWhisperName->setText(name.empty() ? "" : StringMng::Format("{0}: {1}", TableHelper::GetString(234), name));
    UpdateFilter();
}

void InterChatting::OnBackWhisperList()
{
    // Clearing the partner runs UpdateFilter, which adds the partners of stored whispers to the
    // list before it opens.
    SetWhisperer("");
    chatNameList_Whisper->OnOpen();
}

// ---- Blocked players

void InterChatting::InitBlock()
{
    const auto& list = chatNameList_Block;
    list->onAddRespons = {this, [this](Name name, const UIChatNameList::Result& result) {
                              // This name opens the developer panel. No request is sent and result
                              // does not run, so it is not added as a blocked player.
                              if (lowerCase(name.str()) == "/dev") return goDev->OnOpen();
                              changeBlocked(eCHATBLOCK::eCHATBLOCK_ADD, name, result);
                          }};
    list->onRemoveRespons = [](Name name, const UIChatNameList::Result& result) {
        changeBlocked(eCHATBLOCK::eCHATBLOCK_DELETE, name, result);
    };
    list->OnClose();
}

void InterChatting::OnBlockList()
{
    chatNameList_Whisper->OnClose();
    goEmoticon->setActive(false);
    labelWhisperName->setText("");
    // UpdateFilter shows the input and the messages again when the player chooses a channel.
    uiInput->object()->setActive(false);
    uiReuseContainer->object()->setActive(false);
    // Rebuilt from the player's data at each opening, without the empty entries, so changes from
    // the last reply are included.
    chatNameList_Block->names.clear();
    for (const _CHAT_BLOCK& blocked : user().ChatBlock)
        if (!blocked.szNickName.empty()) chatNameList_Block->names.push_back(blocked.szNickName);
    chatNameList_Block->OnOpen();
}
