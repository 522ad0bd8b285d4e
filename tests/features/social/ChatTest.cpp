/*
 * Tests chat from both ends: the player's mini panel and large window on one side, and what Mei's
 * client receives through the service on the other. Helpers named hear() and whisper() send as
 * Mei, say() submits as the player, and heard() and lines() flatten the results into strings that
 * can be compared. The selected channel, unsent text and message history outlive the closing of a
 * window, so many tests close and reopen it and depend on the order of these steps. Each helper
 * runs the game for a moment to let packets travel, and tests raise service.lag to act while a
 * request is pending.
 */
#include "net/protocol/packets/Chat.h"
#include "../../world/InZone.h"
#include "engine/Animator.h"
#include "engine/text/Markup.h"
#include "engine/ui/TouchArea.h"
#include "features/social/FriendItem.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/items/RareItems.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "ui/InterMessageWhy.h"
#include "ui/MessageBox.h"
#include "world/AnimationMgr.h"

using enum eCHATTYPE;

/// Fixture for the chat windows. The player can chat with a second player, Mei.
class ChatTest : public WithMei
{
protected:
    // Fetched once, when the fixture is built. A test that leaves the zone has to look the window
    // up again, as ShowsWhispersReceivedWhileFirstZoneLoads does.
    const Ref<InterChattingMini> panel = window<InterChattingMini>(NGType::ChattingMini);

    ChatTest()
    {
        GameData::InitBannedWord(); // as the lobby does
        MessageBox::Inst();
    }
    Ref<InterChatting> openWindow() const
    {
        // A tap on the message area of the mini panel opens the large window, so the panel must be
        // visible at this point.
        tap(panel->uiReuseContainer);
        return window<InterChatting>(NGType::Chatting);
    }
    // Submits in whatever channel is selected at the moment. The half second is enough for the
    // round trip without lag; with service.lag above that, the answer is still on its way when
    // this returns.
    static void say(const std::string& text)
    {
        const auto chat = window<InterChatting>(NGType::Chatting);
        chat->uiInput->setText(text);
        chat->uiInput->submit();
        run(0.5);
    }
    void hear(eCHATTYPE type, const std::string& text)
    {
        client.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = type, .szMessage = text});
        run(0.3);
    }
    void whisper(const std::string& text)
    {
        // Takes the name from the player's record at the time of the call.
        client.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = player.record.szNickName, .szMessage = text});
        run(0.3);
    }
    /// Returns the chat messages in `client.received` as one string: the type and text of each message, followed by "|".
    std::string heard() const
    {
        std::string texts;
        // Unary plus turns the channel into a number: "Good day" in the region channel becomes
        // "1Good day|", a whisper starts with 4 and a party message with 2. Messages add up until
        // a test clears client.received.
        for (const auto& line : client.all<_PACKET_BROADCAST_PLAYER_CHAT>())
            texts += std::to_string(+line->eChatType) + line->szMessage.str() + "|";
        return texts;
    }
    /// Returns the messages of `view` without the colour code at their beginning, each followed by "|".
    static std::string lines(const Ref<UIChatLines>& view)
    {
        std::string texts;
        // A colour code such as "[ffb249]" has 8 characters. A message shorter than that would
        // make substr throw, so each line in the view has to start with such a code.
        for (const auto& line : view->lines) texts += line->chatMessage.message.substr(8) + "|";
        return texts;
    }
    // Works for the whisper list and the block list alike, and also enters commands such as "/dev"
    // in the latter. The pause leaves time for the service to look up the name.
    static void choose(const Ref<UIChatNameList>& list, const std::string& name)
    {
        tap(list->uiButtonAdd);
        tap(list->uiInputBox->input);
        Finger::type(name);
        Finger::key(Key::Enter);
        run(0.5);
    }
};

TEST_F(ChatTest, MessagesDoNotOverlap)
{
    const auto& view = panel->uiReuseContainer;
    EXPECT_TRUE(panel->labelEmpty->isActive());
    std::string text = "Bring me";
    for (int i = 0; i < 25; ++i) {
        // The text grows by one or two characters each time: "Bring mei", "Bring mei i", "Bring
        // mei ii". Small steps bring it close to the point where a line wraps, where a wrong
        // height estimate would show.
        hear(CHATTYPE_REGION, text += i % 2 ? " i" : "i");
        view->GetData([&](int32_t, const Ref<GameObject>& row) {
            // Rows are matched to messages by their text, not by index. Inactive rows and rows
            // with no matching message are skipped.
            const auto label = row->get<Label>();
            const auto line = std::ranges::find(view->lines, label->text(),
                                                [](const auto& each) { return each->chatMessageMini.message; });
            if (!row->isActive() || line == view->lines.end()) return;
            // The height stored with the message must be at least the height of the printed label,
            // or the next row would cover its end.
            EXPECT_GE(static_cast<float>((*line)->chatMessageMini.height), label->printedSize().y) << label->text();
        });
    }
    EXPECT_FALSE(panel->labelEmpty->isActive());
}

TEST_F(ChatTest, ZoneChatFiltersTextAndRunsEmotes)
{
    // The emote below needs Mei's figure and its animation manager, which exist some time after
    // the zone has loaded.
    ASSERT_TRUE(waitFor([this] { return figureOf(mei) && figureOf(mei)->_animationMgr; }));
    hear(CHATTYPE_REGION, "Hello! (인사)");
    EXPECT_EQ(figureOf(mei)->_animationMgr->_animator->state(), "Bow");
    ASSERT_EQ(panel->uiReuseContainer->lines.size(), 1u) << "first message stays";
    const auto line = panel->uiReuseContainer->lines[0];
    // The mini panel drops the emote command from the text, while the large window's version of
    // the same message keeps it.
    EXPECT_EQ(line->chatMessageMini.message, "[Region] \uE002Mei : [ffb249]Hello! ");
    EXPECT_EQ(line->chatMessage.message, "[ffb249]Hello! (인사)");
    EXPECT_FALSE(line->bMy);

    const auto chat = openWindow();
    EXPECT_FALSE(panel->IsActive());
    client.received.clear();
    say("Good day");
    EXPECT_EQ(heard(), "1Good day|") << "messages to all go to the region channel";
    EXPECT_EQ(lines(chat->uiReuseContainer), "Hello! (인사)|Good day|");
    EXPECT_TRUE(chat->uiReuseContainer->lines[1]->bMy);

    client.received.clear();
    say("");
    say("/gold 1000");
    say("da[b]mn");
    say("[ff00[b]00]Red");
    say(std::string(31, 'a'));
    // Five inputs give three messages. The empty text and the command are not broadcast. "da[b]mn"
    // loses its markup before the word filter runs, or the banned word would slip through.
    // Removing "[b]" from "[ff00[b]00]Red" leaves a new colour code, which must go as well. A run
    // of 31 letters gets a thin space after the 30th, so that it can wrap.
    EXPECT_EQ(heard(), "1****|1Red|1" + std::string(30, 'a') + "\u2009a|");
    EXPECT_EQ(player.point(ePOINT::GOLD), 1000);

    // Two messages in one frame, each with its own height, and one of an unknown channel.
    const size_t before = chat->uiReuseContainer->lines.size();
    player.send(_PACKET_BROADCAST_PLAYER_CHAT{.eChatType = CHATTYPE_REGION, .szMessage = std::string(300, 'w')});
    player.send(_PACKET_BROADCAST_PLAYER_CHAT{.eChatType = eCHATTYPE(7), .szMessage = "lost"});
    player.send(_PACKET_BROADCAST_PLAYER_CHAT{.eChatType = CHATTYPE_REGION, .szMessage = "short"});
    run(0.3);
    const auto& last = chat->uiReuseContainer->lines;
    // Two of the three packets add a line; the one with channel 7 is dropped without disturbing
    // its neighbours.
    ASSERT_EQ(last.size(), before + 2);
    EXPECT_GT(last[before]->chatMessage.height, last[before + 1]->chatMessage.height);

    chat->OnClose(true);
    run(0.3);
    EXPECT_TRUE(panel->toggleTab[0]->value());
    EXPECT_EQ(panel->uiReuseContainer->uiScrollView->verticalScrollBar->value(), 1)
        << "scrolled to the latest messages";
    // Without a party, the party tab answers with a message.
    tap(panel->toggleTab[2]);
    EXPECT_EQ(Pilot::text("InterMessage.labelMessage"), "You are in no party.");
}

TEST_F(ChatTest, WhispersUntilSenderIsBlocked)
{
    whisper("Psst");
    const auto chat = openWindow();
    tap(chat->toggleTab[4]);
    EXPECT_FALSE(chat->uiInput->object()->isActive()) << "no recipient selected";
    ASSERT_EQ(chat->chatNameList_Whisper->names, std::vector<UserText>{"Mei"});
    const auto row = chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>();
    tap(row->buttonSelect);
    EXPECT_EQ(lines(chat->uiReuseContainer), "Psst|");

    // The player changes the tab while the whisper is on its way.
    client.received.clear();
    // say() returns after half a second, so the tab changes below while the whisper is still under
    // way. The whisper must still be filed under Mei, not under the channel selected when the
    // answer arrives.
    service.lag = 2;
    say("What is it?");
    InterChattingMini::nFilterType = CHATTYPE_NOTICE;
    chat->SetFilterType();
    run(3);
    service.lag = 0;
    EXPECT_EQ(heard(), "4What is it?|");
    EXPECT_EQ(lines(chat->uiReuseContainer), "Psst|What is it?|");
    EXPECT_EQ(chat->uiReuseContainer->lines[1]->whisperer, "Mei");

    tap(chat->toggleTab[4]);
    choose(chat->chatNameList_Whisper, "Nobody");
    EXPECT_EQ(chat->chatNameList_Whisper->names.size(), 1u);
    EXPECT_TRUE(MessageBox::top()) << "no such player";
    // Without this, the next check of MessageBox::top() could pass because of the old box.
    MessageBox::Clear();
    run(0.3);

    tap(chat->toggleTab[5]);
    EXPECT_TRUE(chat->chatNameList_Block->names.empty());
    // This name begins with the name of an existing player, so a search by prefix would wrongly
    // find Mei.
    choose(chat->chatNameList_Block, "Meimei");
    EXPECT_TRUE(chat->chatNameList_Block->names.empty()) << "no character has this name";
    EXPECT_TRUE(MessageBox::top());
    MessageBox::Clear();
    run(0.3);
    const auto none = player.record.ChatBlock;
    // Fills every entry of the block list to reach its limit. The copy in none restores the empty
    // list afterwards.
    for (int i = 0; auto& each : player.record.ChatBlock) each.szNickName = "Hua" + std::to_string(++i);
    choose(chat->chatNameList_Block, "Mei");
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").starts_with("You have blocked as many players as you can."));
    MessageBox::Clear();
    run(0.3);
    player.record.ChatBlock = none;
    // Spaces around the name and its case do not matter, but the list stores the name as the
    // character bears it.
    choose(chat->chatNameList_Block, " mei ");
    EXPECT_EQ(player.record.ChatBlock[0].szNickName, "Mei");
    EXPECT_EQ(chat->chatNameList_Block->names, std::vector<UserText>{"Mei"});
    tap(chat->toggleTab[0]);
    whisper("Are you there?");
    hear(CHATTYPE_REGION, "Where is he?");
    // While Mei is blocked, neither her whisper nor her zone message appears, and the lines
    // received earlier stay.
    EXPECT_EQ(lines(chat->uiReuseContainer), "Psst|What is it?|");

    tap(chat->toggleTab[5]);
    tap(chat->chatNameList_Block->uiButtonRemove);
    tap(chat->chatNameList_Block->uiTable->items().at(0)->get<ChatNameItem>()->buttonRemove);
    EXPECT_TRUE(chat->chatNameList_Block->names.empty());
    // This text is the signal that opens a conversation, so it must not appear as a message. The
    // expected lines below also show that messages sent during the block do not turn up later.
    whisper("[InviteWhisper]");
    whisper("At last");
    tap(chat->toggleTab[0]);
    EXPECT_EQ(lines(chat->uiReuseContainer), "Psst|What is it?|At last|");

    chat->OnClose(true);
    run(0.3);
    EXPECT_TRUE(panel->IsActive());
    EXPECT_TRUE(panel->toggleTab[0]->value());
}

/// Checks the caret at the end of a text with emoji, and after a tap on the right edge of an emoji.
TEST_F(ChatTest, CaretStandsBesideEmoji)
{
    const auto input = openWindow()->uiInput;
    input->setText("😀🇯🇵ab");
    tap(input);
    const auto letters = input->label->characters();
    // The flag consists of two code points but counts as one character, so the text has four:
    // face, flag, a and b.
    ASSERT_EQ(letters.size(), 4u);
    // Converts a point at mid-height of a character's box from label to world coordinates, which
    // the caret and the finger use.
    const auto place = [&](const Rect& box, float x) {
        return Vec2(input->label->object()->toWorld({x, box.centre().y}));
    };
    Finger::key(Key::End);
    EXPECT_NEAR(input->caretBox().centre().x, place(letters[3].box, letters[3].box.x1).x, 2);
    const Rect flag = letters[1].box;
    // Two units inside the right edge is still on the flag but nearer to its end, so the caret
    // must go behind it and not between its two code points.
    Finger().pressAt(place(flag, flag.x1 - 2));
    Finger::type("!");
    EXPECT_EQ(input->text(), "😀🇯🇵!ab");
}

TEST_F(ChatTest, MegaphoneMessageReachesAllZones)
{
    const auto chat = openWindow();
    const auto speaker = chat->object()->find("speaker")->get<Button>();
    tap(speaker);
    ASSERT_TRUE(MessageBox::top()) << "no megaphone in the bag";
    MessageBox::Clear();
    player.give(InterChatting::ItemID_Speaker, 2);
    say("/gold 1"); // reloads the inventory
    // Mei is in another zone from here on, so a message that reaches her has crossed zones.
    mei.changeZone(102);
    client.received.clear();
    tap(speaker);
    EXPECT_EQ(chat->uiInputBox_Speaker->labelMessage->text(), "To everybody");
    chat->uiInputBox_Speaker->input->setText("Fresh dumplings!");
    service.lag = 2;
    chat->uiInputBox_Speaker->OnOkey();
    // The run is shorter than the lag, so the tap below falls into the time when the first request
    // has no answer yet. A second one could spend another megaphone.
    run(1);
    tap(speaker);
    EXPECT_FALSE(chat->uiInputBox_Speaker->isActive()) << "request is pending";
    service.lag = 0;
    run(1);
    const auto notices = client.all<_PACKET_BROADCAST_NOTICE>();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0]->szParam[0], player.record.szNickName.view());
    // One of the two megaphones has been used up.
    EXPECT_EQ(chat->labelSpeaker->text(), "1");
    ASSERT_TRUE(waitFor([&] { return !chat->uiReuseContainer->lines.empty(); }, 10));
    EXPECT_EQ(chat->uiReuseContainer->lines[0]->nameInfo, "[To everybody] " + player.record.szNickName.str());
    tap(speaker);
    EXPECT_FALSE(chat->uiInputBox_Speaker->isActive()) << "cooldown";
}

TEST_F(ChatTest, DropsOldMessagesAndKeepsWhispers)
{
    // Sends from the service to the player directly, 1500 numbered messages in batches of 100
    // between runs. The numbers reveal which messages the view has kept.
    const auto talk = [this] {
        for (int i = 1; i <= 1500; ++i) {
            player.send(_PACKET_BROADCAST_PLAYER_CHAT{.eChatType = CHATTYPE_REGION, .szMessage = std::to_string(i)});
            if (i % 100 == 0) run(0.2);
        }
    };
    const auto expectTheLast = [](const Ref<UIChatLines>& view) {
        // The view may hold 490 to 610 lines, far fewer than the 1500 sent, so old zone messages
        // have been dropped. The whisper came before them all and still stands first.
        EXPECT_NEAR(view->lines.size(), 550, 60);
        EXPECT_TRUE(lines(view).starts_with("Psst|")) << "zone messages do not displace a whisper";
        EXPECT_TRUE(lines(view).ends_with("|1499|1500|"));
        EXPECT_EQ(view->uiScrollView->verticalScrollBar->value(), 1);
    };
    whisper("Psst");
    talk();
    expectTheLast(panel->uiReuseContainer);
    const auto chat = openWindow();
    talk();
    expectTheLast(chat->uiReuseContainer);

    tap(chat->toggleTab[5]);
    // The message view is hidden during this round. It has to show the latest messages and the
    // right scroll position when its tab is selected again.
    talk();
    EXPECT_FALSE(chat->uiReuseContainer->isActive()) << "tab of blocked players";
    tap(chat->toggleTab[0]);
    expectTheLast(chat->uiReuseContainer);
}

TEST_F(ChatTest, PartyChatReachesOtherZones)
{
    const auto chat = openWindow();
    EXPECT_FALSE(chat->toggleTab[2]->isEnabled());
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    // Mei has created the party, and the matching puts the player into it.
    service.parties->match(player, 0);
    run(2);
    ASSERT_TRUE(chat->toggleTab[2]->isEnabled());
    mei.changeZone(102);
    ASSERT_NE(&mei.zone(), &player.zone());

    tap(chat->toggleTab[2]);
    client.received.clear();
    say("Where are you?");
    EXPECT_EQ(heard(), "2Where are you?|");
    // The region message stays in Mei's zone, while the party message that follows crosses over.
    // The expected ending has the party message directly after the player's own.
    hear(CHATTYPE_REGION, "Nobody hears this there");
    hear(CHATTYPE_PARTY, "In the bamboo");
    EXPECT_TRUE(lines(chat->uiReuseContainer).ends_with("Where are you?|In the bamboo|"));

    // Leaving locks the tab again and moves the input to another channel, as its placeholder no
    // longer mentions a party.
    PartyManager::instance()->SendLeavePacket(player.record.dwPlayerID);
    run(2);
    EXPECT_FALSE(chat->toggleTab[2]->isEnabled());
    EXPECT_EQ(chat->uiInput->placeholder().find("party"), std::string::npos);
}

TEST_F(ChatTest, JoiningPartySelectsItsChannelWhenIdle)
{
    const auto joins = [this] { // the player is the leader, and alone at first
        service.parties->join(*service.parties->of(player), mei);
        run(2);
    };
    service.parties->create(player, 0);
    run(2);
    Finger::key(Key::Escape); // closes the party window
    run(0.5);
    const auto chat = openWindow();
    EXPECT_EQ(chat->uiInput->placeholder(), "To everybody in this zone");
    tap(chat->uiInput);
    Finger::type("Who comes");
    // Mei joins while a text is being written. Switching the channel now would send a half-written
    // zone message to the party.
    joins();
    EXPECT_TRUE(chat->toggleTab[0]->value()) << "channel must not change while typing";
    EXPECT_EQ(chat->uiInput->text(), "Who comes");
    say("Who comes?");
    run(12);
    EXPECT_TRUE(chat->toggleTab[0]->value()) << "nor for the next message";
    tap(chat->uiInput);
    Finger::type("By the way");
    // Unsent text survives closing and keeps its channel, so the finished message still goes to
    // region channel 1 although the party exists.
    chat->OnClose(true);
    run(2);
    openWindow();
    EXPECT_EQ(chat->uiInput->text(), "By the way");
    say("By the way, who sells tea?");
    EXPECT_TRUE(heard().ends_with("1Who comes?|1By the way, who sells tea?|")) << heard();

    // This time the input is empty at closing, so nothing holds the old channel and the panel
    // moves on to the party tab.
    chat->OnClose(true);
    run(2);
    EXPECT_TRUE(panel->toggleTab[2]->value());
    hear(CHATTYPE_REGION, "Old Lin does");
    EXPECT_TRUE(lines(panel->uiReuseContainer).ends_with("Old Lin does|")) << "shows zone messages, too";
    openWindow();
    EXPECT_EQ(chat->uiInput->placeholder(), "To your party");
    say("Here");
    EXPECT_TRUE(heard().ends_with("2Here|")) << heard();
    whisper("And to you alone");
    EXPECT_TRUE(lines(chat->uiReuseContainer).ends_with("And to you alone|"));

    tap(chat->toggleTab[4]);
    tap(chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>()->buttonSelect);
    hear(CHATTYPE_REGION, "Tea!");
    EXPECT_TRUE(lines(chat->uiReuseContainer).ends_with("And to you alone|")) << "whisper tab shows whispers only";
    // An unfinished whisper is kept with its recipient. The panel goes back to the party tab
    // meanwhile, but the reopened window is addressed to Mei again.
    chat->uiInput->setText("I thank");
    chat->OnClose(true);
    run(2);
    EXPECT_TRUE(panel->toggleTab[2]->value());
    EXPECT_TRUE(lines(panel->uiReuseContainer).ends_with("Tea!|")) << "shows all messages again";
    openWindow();
    EXPECT_EQ(chat->uiInput->placeholder(), "To Mei");
    // Once the whisper is sent, no unsent text ties the window to Mei, so the next opening returns
    // to the party: type 4 is followed by type 2.
    say("I thank you");
    chat->OnClose(true);
    run(2);
    openWindow();
    say("Where were we?");
    EXPECT_TRUE(heard().ends_with("4I thank you|2Where were we?|")) << heard();

    // A tab tapped by the player outranks the automatic choice and remains when Mei leaves. Only
    // after the window is closed does her next joining select the party tab, and her leaving
    // brings tab 1 back.
    tap(chat->toggleTab[1]);
    run(3);
    EXPECT_TRUE(chat->toggleTab[1]->value()) << "channel chosen by the player stays";
    service.parties->leave(mei);
    run(2);
    EXPECT_TRUE(chat->toggleTab[1]->value());
    chat->OnClose(false);
    joins();
    EXPECT_TRUE(panel->toggleTab[2]->value());
    service.parties->leave(mei);
    run(2);
    EXPECT_TRUE(panel->toggleTab[1]->value()) << "previous channel is restored";
}

TEST_F(ChatTest, AnswersFriendRequestsInChat)
{
    const uint32_t own = player.record.dwPlayerID, meisID = mei.record.dwPlayerID;
    // The number is the index of the link in the message: 1 declines, 0 accepts. Declining must
    // not prevent a second request from being shown and accepted.
    for (const size_t answer : {1, 0}) { // first declines by mistake
        // Empties the chat so that row 0 below is the message about the request sent in this
        // round.
        InterChattingMini::ClearChatData();
        client.web("invitefriends", {{"playerid", meisID}, {"friendids", "{" + std::to_string(own) + "}"}});
        run(2);
        const auto row = panel->uiReuseContainer->GetData(0);
        EXPECT_TRUE(row->get<Label>()->processedText().find("Mei wants to be your friend") != std::string::npos);
        const auto link = row->getAll<TouchArea>().at(answer);
        Finger finger;
        finger.pressAt(Vec2(link->object()->toWorld(Vec3(link->rect().centre()))));
        finger.release();
        run(1);
    }
    EXPECT_TRUE(service.sharedState->areFriends(player, mei));

    for (const auto& [answer, line] : {std::pair("kickoutfriends", "Mei has not agreed to be your friend.|"),
                                       {"allowfriends", "Mei is your friend now.|"}})
    { // now the player sends the request
        // Replaces the whole list with one open request from the player to Mei. The update lets
        // the client learn of it, so that it can recognise the answer that follows.
        service.sharedState->friendships = {{.players = {own, meisID}}};
        entities->UpdateFriendList();
        run(1);
        client.web(answer, {{"playerid", meisID}, {"friendids", "{" + std::to_string(own) + "}"}});
        run(2);
        EXPECT_TRUE(lines(panel->uiReuseContainer).ends_with(line)) << answer;
    }
}

TEST_F(ChatTest, AnnouncesRepeatedFriendRequest)
{
    for (const char* action : {"invitefriends", "kickoutfriends", "invitefriends"}) {
        // The chat is cleared before each action, so the single message expected at the end stems
        // from the third. The client has to forget the first request when it is withdrawn, or it
        // would take the last one for a repetition and stay silent.
        InterChattingMini::ClearChatData();
        client.web(action, {{"playerid", mei.record.dwPlayerID},
                            {"friendids", "{" + std::to_string(player.record.dwPlayerID) + "}"}});
        run(2);
    }
    ASSERT_EQ(InterChattingMini::Filtered().size(), 1u);
    EXPECT_NE(InterChattingMini::Filtered()[0]->chatMessage.message.find("Mei wants to be your friend"),
              std::string::npos);
}

TEST_F(ChatTest, DroppedOldestRequestIsNotReportedAsRefused)
{
    const uint32_t own = player.record.dwPlayerID, meisID = mei.record.dwPlayerID;
    // Fills the player's list with 50 open requests, which is as many as the service keeps.
    for (int i = 0; i < 50; ++i)
        service.sharedState->friendships.push_back(
            {.players = {own, service.addPlayer(1000 + i, "P" + std::to_string(i)).record.dwPlayerID}});
    entities->UpdateFriendList();
    run(1);
    FriendItem::RequestInviteFriend(meisID, {});
    run(1);
    entities->UpdateFriendList();
    run(1);
    // The size is still 50 with Mei at the end, so the request to her has pushed out the oldest
    // one.
    ASSERT_EQ(service.sharedState->friendships.size(), 50u);
    ASSERT_EQ(service.sharedState->friendships.back().players[1], meisID);
    // To the client, the dropped request vanishes from the list just as a refused one would. It
    // must not be reported, while Mei's real refusal below must be.
    EXPECT_EQ(lines(panel->uiReuseContainer).find("has not agreed"), std::string::npos);
    client.web("kickoutfriends", {{"playerid", meisID}, {"friendids", "{" + std::to_string(own) + "}"}});
    run(2);
    EXPECT_TRUE(lines(panel->uiReuseContainer).ends_with("Mei has not agreed to be your friend.|"));
}

TEST_F(ChatTest, UnsentPartyMessageReachesNoOtherChannel)
{
    const auto join = [&] {
        service.parties->match(player, 0);
        run(2);
        Finger::key(Key::Escape); // closes the party window
        run(1.5);
    };
    const auto leave = [&] {
        PartyManager::instance()->SendLeavePacket(player.record.dwPlayerID);
        run(2);
    };
    client.send(_PACKET_REQUEST_PARTY_CREATE{});
    join();
    const auto chat = openWindow();
    EXPECT_TRUE(chat->toggleTab[2]->value());
    Finger::type("The key is under the ");
    // The party ends in the middle of the sentence. Enter must then keep the text and explain why,
    // and sending works again once the player has picked a channel.
    leave();
    Finger::type("third stone");
    Finger::key(Key::Enter);
    run(1);
    EXPECT_EQ(heard().find("stone"), std::string::npos);
    EXPECT_NE(Pilot::text("InterMessage.labelMessage").find("have gone"), std::string::npos);
    tap(chat->toggleTab[1]);
    Finger::key(Key::Enter);
    run(1);
    EXPECT_TRUE(heard().ends_with("1The key is under the third stone|")) << "channel chosen by the player";

    // With a closed chat, the unsent message is deleted, even if the player joins another party.
    for (const bool finds : {false, true}) {
        chat->OnClose(true);
        join();
        openWindow();
        EXPECT_TRUE(chat->toggleTab[2]->value());
        chat->uiInput->setText("Between us:");
        // Closing alone keeps the draft, as the reopening shows. It is leaving the party while the
        // chat is closed that deletes it.
        chat->OnClose(true);
        run(1);
        openWindow();
        EXPECT_EQ(chat->uiInput->text(), "Between us:");
        chat->OnClose(true);
        leave();
        if (finds) {
            // Mei is still in the old party and has to leave it before she can create another. The
            // player then meets her in a new party, to which the old draft must not be carried
            // over.
            service.parties->leave(mei);
            client.send(_PACKET_REQUEST_PARTY_CREATE{});
            run(1);
            join();
        }
        openWindow();
        EXPECT_TRUE(chat->toggleTab[finds ? 2 : 1]->value());
        EXPECT_EQ(chat->uiInput->text(), "");
    }
}

TEST_F(ChatTest, KeepsTextOfFailedWhisper)
{
    whisper("Psst");
    const auto chat = openWindow();
    tap(chat->toggleTab[4]);
    tap(chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>()->buttonSelect);
    // With Mei offline, each whisper below fails.
    service.disconnect(client.connection);
    const auto write = [&](const auto& meanwhile) {
        service.lag = 1;
        say("Where are you?");
        // Runs half a second after sending, with a lag of 1, so before the failure is known. The
        // returned text shows what the input holds after the failure.
        meanwhile();
        run(2);
        service.lag = 0;
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "This player is not here.");
        MessageBox::Clear();
        run(0.5);
        return chat->uiInput->text();
    };
    // Three cases: an untouched input gets the failed text back, newly typed text is not
    // overwritten, and after a change of channel the input stays empty.
    EXPECT_EQ(write([] {}), "Where are you?");
    EXPECT_EQ(write([&] { chat->uiInput->setText("Hm"); }), "Hm") << "text typed meanwhile stays";
    const auto turnToAll = [&] {
        InterChattingMini::nFilterType = CHATTYPE_NOTICE;
        chat->SetFilterType();
    };
    EXPECT_EQ(write(turnToAll), "") << "whisper must not appear in another channel";
}

/// Given: Mei sends two whispers to the player before the client has finished loading the zone.
TEST_F(ChatTest, ShowsWhispersReceivedWhileFirstZoneLoads)
{
    returnToCharacters();
    const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(Pilot::find(start)); }));
    Pilot::press(start);
    ASSERT_TRUE(waitFor([&] { return player.connection != nullptr; }));
    // The player is connected but not yet in the zone, which is the moment this test is about. The
    // check of hasArrived() after the whispers confirms that they were not sent too late.
    ASSERT_FALSE(player.isInZone);
    for (const char* const text : {"Psst", "Are you there?"}) whisper(text);
    ASSERT_FALSE(hasArrived());
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    run(1);
    EXPECT_EQ(lines(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer), "Psst|Are you there?|");
}

TEST_F(ChatTest, ClearsGuildMessagesAfterGuildChange)
{
    const auto join = [&](uint32_t guild) {
        // Sets the guild in both service records and in the client's own data, as no packet
        // announces the change here.
        mei.record.MunpaData.dwMunpaID = player.record.MunpaData.dwMunpaID = user().MunpaData.dwMunpaID = guild;
    };
    hear(CHATTYPE_MUNPA, "Mei is in none");
    join(7);
    // Guild messages must arrive from another zone, too.
    mei.changeZone(102);
    hear(CHATTYPE_MUNPA, "Welcome");
    hear(CHATTYPE_MUNPA, "Sit down");
    const auto chat = openWindow();
    EXPECT_EQ(lines(chat->uiReuseContainer), "Welcome|Sit down|");
    join(8);
    hear(CHATTYPE_MUNPA, "Who are you?");
    tap(chat->toggleTab[0]);
    // The first message after the change to guild 8 comes alone: those of guild 7 are gone. The
    // message sent before either belonged to a guild never arrived.
    EXPECT_EQ(lines(chat->uiReuseContainer), "Who are you?|");
}

/// Earlier versions allowed markup in character names.
TEST_F(ChatTest, ShowsMarkupInPlayerNameAsText)
{
    // The bracket is left open, so without escaping the name could swallow the text after it as
    // part of a tag.
    mei.record.szNickName = "[url=x";
    hear(CHATTYPE_REGION, "Bring me gold");
    whisper("Quick");
    // This name hides the fixture's function lines() for the rest of the test.
    const auto& lines = panel->uiReuseContainer->lines;
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(parseMarkup(lines[0]->chatMessageMini.message).plain, "[Region] \uE002[url=x : Bring me gold");

    const auto chat = openWindow();
    tap(chat->toggleTab[4]);
    const auto row = chat->chatNameList_Whisper->uiTable->items().at(0)->get<ChatNameItem>();
    tap(row->buttonSelect);
    client.received.clear();
    say("No");
    EXPECT_EQ(heard(), "4No|") << "whisper reaches this name";
}

TEST_F(ChatTest, ItemLinkOpensTooltip)
{
    player.send(_PACKET_BROADCAST_PLAYER_CHAT{
        .eChatType = CHATTYPE_REGION,
        .szMessage = "[url=ItemID.1102][u]Look[/u][/url]"}); // only the service may send links
    run(0.3);
    const auto link = panel->uiReuseContainer->GetData(0)->get<TouchArea>();
    Finger finger;
    finger.pressAt(Vec2(link->object()->toWorld(Vec3(link->rect().centre()))));
    finger.release();
    run(0.3);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::ToolTip));
    // A tap elsewhere on the panel opens the chat window. A tap on a link must not do both.
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::Chatting));
}

TEST_F(ChatTest, AnnouncesRareItemWithLink)
{
    constexpr int32_t dryThunder = 1206;
    server::announceRareItem(mei, server::ItemSource::Drawn, std::array{_ITEM_DATA{.nItemID = dryThunder}});
    run(0.5);
    const auto running = [] { return window<InterMessageWhy>(NGType::MessageWhy)->noticeAlertLabel; };
    ASSERT_TRUE(waitFor([&] { return running()->isActive() && !running()->text().empty(); }, 10));
    EXPECT_EQ(stripMarkup(running()->text()), "Mei has drawn Dry Thunder!");
    const auto link = panel->uiReuseContainer->GetData(0)->get<TouchArea>();
    const Rect words = link->rect();
    const auto showsItem = [] { return NGUIManager::instance()->IsLoadedActive(NGType::ToolTip); };
    // The link covers just part of the text, so the loop taps from left to right in steps of 20
    // until the tooltip appears. A tap beside the link opens the chat window, which is closed
    // before the next try.
    for (float x = words.x0; x < words.x1 && !showsItem(); x += 20) {
        Finger finger;
        finger.pressAt(Vec2(link->object()->toWorld(Vec3(x, words.centre().y, 0))));
        finger.release();
        run(0.3);
        if (const auto chat = window<InterChatting>(NGType::Chatting); chat && chat->IsActive()) chat->OnClose(false);
    }
    EXPECT_TRUE(showsItem());
}

TEST_F(ChatTest, BlockListCommandOpensDeveloperConsole)
{
    const auto chat = openWindow();
    tap(chat->toggleTab[5]);
    // The command works in capitals as well and must not end up as a blocked name.
    choose(chat->chatNameList_Block, "/DEV");
    EXPECT_TRUE(chat->chatNameList_Block->names.empty());
    ASSERT_TRUE(chat->goDev->isActive());
    chat->goDev->devInput->setText("AppInfo");
    chat->goDev->devInput->submit();
    run(0.3);
    ASSERT_EQ(chat->goDev->devTable->items().size(), 1u);
    EXPECT_TRUE(chat->goDev->devTable->items()[0]->get<Label>()->text().starts_with("[startup url]"));
}

TEST_F(ChatTest, ReportsFullHealthOnPotionUse)
{
    tap(window<InterMainQuickSlot>(NGType::MainQuickSlot)->potionItem[0]);
    EXPECT_EQ(lines(panel->uiReuseContainer), "Your HP is full.|");
}

TEST_F(ChatTest, LargeEmoticonsAreSentAlone)
{
    const auto chat = openWindow();
    chat->uiInput->setText("a⚀b");
    // An emoticon of this kind is removed from a text with other letters.
    EXPECT_EQ(chat->uiInput->text(), "ab");
    chat->uiInput->setSelected(true);
    Finger::key(Key::Home);
    Finger::type("x");
    Finger::type("y");
    // With the caret at the start, "x" must move it on by one. If it stayed at 0, the result would
    // be "yxab".
    EXPECT_EQ(chat->uiInput->text(), "xyab") << "caret stays at the insertion point";
    chat->uiInput->setText("");
    chat->OnButton1();
    run(0.2);
    // The third entry of the table is ⚂. Choosing it closes the table and puts the emoticon into
    // the input without sending it.
    tap(chat->tableEmoticon->items().at(2)->get<Button>());
    EXPECT_FALSE(chat->goEmoticon->isActive());
    EXPECT_EQ(chat->uiInput->text(), "⚂");
    chat->uiInput->submit();
    run(0.5);
    ASSERT_EQ(chat->uiReuseContainer->lines.size(), 1u);
    EXPECT_EQ(chat->uiReuseContainer->lines[0]->chatMessage.fontSize, 50);

    chat->uiInput->setText("⚂");
    chat->uiInput->setSelected(true);
    Finger::key(Key::End);
    for (const char* const letter : {"h", "i"}) Finger::type(letter);
    // The first letter replaces the emoticon, and the second is added to the first.
    EXPECT_EQ(chat->uiInput->text(), "hi") << "typed text replaces the emoticon";
    chat->OnButton1();
    run(0.3);
    EXPECT_FALSE(chat->goEmoticon->isActive());
    EXPECT_NE(Pilot::text("InterMessage.labelMessage").find("of its own"), std::string::npos);
}

TEST_F(ChatTest, StartsAndRemovesWhisperConversation)
{
    const auto chat = openWindow();
    const auto& list = chat->chatNameList_Whisper;
    tap(chat->toggleTab[4]);
    client.received.clear();
    choose(list, "mei");
    // Naming a player is enough to start a conversation: the client sends the signal to Mei
    // without any visible text.
    EXPECT_EQ(heard(), "4[InviteWhisper]|");
    EXPECT_EQ(list->names, std::vector<UserText>{"Mei"});
    EXPECT_FALSE(list->isActive());
    say("Hi");
    EXPECT_EQ(lines(chat->uiReuseContainer), "Hi|");

    // A removed conversation returns with the next whisper.
    tap(chat->toggleTab[4]);
    tap(list->uiButtonRemove);
    tap(list->uiTable->items().at(0)->get<ChatNameItem>()->buttonRemove);
    tap(chat->toggleTab[0]);
    // Removing the conversation takes it off the list but leaves its lines in the general tab. The
    // conversation that returns later starts afresh, without "Hi".
    EXPECT_EQ(lines(chat->uiReuseContainer), "Hi|");
    tap(chat->toggleTab[4]);
    EXPECT_TRUE(list->names.empty());
    whisper("Still there?");
    tap(list->uiTable->items().at(0)->get<ChatNameItem>()->buttonSelect);
    EXPECT_EQ(lines(chat->uiReuseContainer), "Still there?|");
}

TEST_F(ChatTest, ReopensWithoutPreviousDialogs)
{
    const auto chat = openWindow();
    // Closes and opens the same window object, so chat stays valid and any dialog still open would
    // be carried over.
    const auto reopen = [&] {
        chat->OnClose(true);
        run(0.3);
        openWindow();
    };
    player.give(InterChatting::ItemID_Speaker, 1);
    say("/gold 1"); // reloads the inventory
    tap(chat->object()->find("speaker")->get<Button>());
    EXPECT_TRUE(chat->uiInputBox_Speaker->isActive());
    reopen();
    EXPECT_FALSE(chat->uiInputBox_Speaker->isActive());

    tap(chat->toggleTab[5]);
    tap(chat->chatNameList_Block->uiButtonAdd);
    reopen();
    tap(chat->toggleTab[5]);
    // The window reopens on a usable tab, but the box for entering a name must not still be
    // waiting there.
    EXPECT_FALSE(chat->chatNameList_Block->uiInputBox->isActive());

    choose(chat->chatNameList_Block, "/dev");
    EXPECT_TRUE(chat->goDev->isActive());
    reopen();
    EXPECT_FALSE(chat->goDev->isActive());
}
