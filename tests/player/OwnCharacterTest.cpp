// Tests of features, servers, better items and notifications that depend on the own character.

#include "../ui/Windows.h"
#include "net/CommonSocket.h"
#include "net/MemoryTransport.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/PacketType.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "world/EntityMgr.h"

namespace
{
// Puts the game in the state it has when a character is in the world: the entity manager points at
// the fixture's own entity, which has a fresh creature record, and GameData holds the fixture's
// user record. Tests change these records directly and then ask GameData, so no login is needed.
class OwnCharacter : public Windows
{
protected:
    OwnCharacter()
    {
        MessageBox::Inst();
        character.info = std::make_shared<_CREATURE_PC>();
        EntityMgr::instance()->_MyChar = &character;
        game->SetUserData(user);
    }

    /// Returns the texts of the open message boxes, and closes the boxes.
    std::string told()
    {
        // Frames run before the boxes are read, so that one requested by the preceding call can be
        // found, and again after closing, so that the next call does not read it a second time.
        // The texts are joined without a separator. An empty result means that nothing was told.
        run(0.1f);
        std::string texts;
        for (const auto& box : windows->managerCamera->getAllBelow<MessagePopup>()) {
            texts += box->labelMessage->text();
            box->OnClose();
        }
        run(0.1f);
        return texts;
    }

    // These members are initialised before the constructor's body runs, which already passes user
    // to game and the address of character to the entity manager.
    const Ref<GameData> game = GameData::Inst();
    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
    EntityMyself character;
};
} // namespace

TEST_F(OwnCharacter, FeaturesOpenByServiceLevelAndGuild)
{
    makeAndOpen(
        "[tb_mobile_content_limit]\n"
        "dwID | dwServiceStep | szErrorText | dwReqLevel | dwReqQuest | dwReqGuild\n"
        "1 | 5 | Later | 0 | 0 | 0\n2 | 0 | From level {0} on | 30 | 0 | 0\n3 | 0 | Not in a guild | 0 | 0 | 1\n"
        "4 | 0 | Only in a guild | 0 | 0 | 2\n5 | 0 | After a quest | 0 | 700 | 0\n6 | 0 | Never | 0 | 0 | 3\n");
    // Passing true asks for the explanation, which told() then collects. The check near the end of
    // the test leaves the argument out and expects no text.
    const auto check = [&](int id) { return GameData::CheckContentLimit(id, true) ? "open" : told(); };
    game->dwServiceStep = 4;
    character.info->nLevel = 29;
    // Row 1 needs service step 5 and the step is 4. The feature is closed, but unlike the other
    // limits this one does not show its szErrorText.
    EXPECT_EQ(check(1), "");
    EXPECT_EQ(check(2), "From level 30 on");
    EXPECT_EQ(check(3), "open");
    EXPECT_EQ(check(4), "Only in a guild");
    EXPECT_EQ(check(5), "After a quest");
    // A dwReqGuild of 1 asks for no guild and 2 asks for one. The value 3 sets no condition, so
    // the text of row 6 is not shown. An id without a row, such as 99, is open too.
    EXPECT_EQ(check(6), "open");
    EXPECT_EQ(check(99), "open");

    // Both limits are inclusive: step 5 meets the required 5, and level 30 meets the required 30.
    // The guild id swaps the answers of rows 3 and 4.
    game->dwServiceStep = 5;
    character.info->nLevel = 30;
    character.info->dwMunpaID = 7;
    EXPECT_EQ(check(1), "open");
    EXPECT_EQ(check(2), "open");
    EXPECT_FALSE(GameData::CheckContentLimit(3));
    EXPECT_EQ(told(), "");
    EXPECT_EQ(check(4), "open");

    // Without an own character the answer is no, even for id 99, which was open before.
    EntityMgr::instance()->_MyChar = nullptr;
    EXPECT_FALSE(GameData::CheckContentLimit(99, true));
}

TEST_F(OwnCharacter, ExplainsFullAndClosedServers)
{
    makeAndOpen("[tb_mobile_string]\ndwIndex | szText\n381 | Closed\n382 | Full\n");
    // Each case has traffic, active and the expected answer. Traffic of 100 means full and is
    // tested before the active flag, so {100, 0} gives "Full" and not "Closed", while 99 is still
    // open.
    const std::tuple<int, int, std::string> servers[] = {
        {99, 1, "open"}, {100, 1, "Full"}, {100, 0, "Full"}, {0, 0, "Closed"}};
    for (const auto& [traffic, active, answer] : servers) {
        game->GameServerList = {
            {.serverid = 3, .name = "", .gameaddr = "", .webaddr = "", .traffic = traffic, .active = active}};
        EXPECT_EQ(game->ServerInChecker(3) ? "open" : told(), answer);
    }
    // A server id that is not in the list is refused without a message.
    EXPECT_FALSE(game->ServerInChecker(4));
    EXPECT_EQ(told(), "");
}

TEST_F(OwnCharacter, InvalidCameraDistanceIsReset)
{
    EXPECT_EQ(game->curCamZoom(), 9);
    makeAndOpen("[tb_mobile_creature]\ndwID | fZoom | fLongZoom\n1 | 9 | 15\n");
    character.info->nTableID = 1;
    EXPECT_EQ(game->maxCamZoom(), 15);
    // Values outside the range fall back to 9 and are not clamped to the nearest limit: 16 exceeds
    // the maximum of 15 and gives 9, not 15.
    for (auto [set, got] : {std::pair(3, 9), {12, 12}, {16, 9}}) {
        game->SetCurCamZoom(set);
        EXPECT_EQ(game->curCamZoom(), got);
    }
    // The distance is read once while row 1 still applies, so the invalid 3 is handled before the
    // id changes. Creature 2 has no row, yet the distance is still 9 and the maximum still 15.
    game->SetCurCamZoom(3);
    game->curCamZoom();
    character.info->nTableID = 2;
    EXPECT_EQ(game->curCamZoom(), 9);
    EXPECT_EQ(game->maxCamZoom(), 15);
}

TEST_F(OwnCharacter, BagIsSortedASecondAfterItsLastChange)
{
    user->ItemData[9] = {.nSerial = 5, .nItemID = 1, .nCount = 1, .StoneData = {}, .dtExpireTime = {}};
    GameData::updateItemData();
    run(0.6f);
    // The second change restarts the wait. The first check comes 1.4 seconds after the first
    // change but only 0.8 after the second, so the item must still be in slot 9. At 1.1 seconds
    // after the second it has moved to slot 0.
    GameData::updateItemData();
    run(0.8f);
    EXPECT_EQ(user->ItemData[9].nSerial, 5);
    run(0.3f);
    EXPECT_EQ(user->ItemData[0].nSerial, 5);
}

TEST_F(OwnCharacter, EquipmentIsAppliedAtOnceAndShownOncePerSecond)
{
    EntityUIChar model(nullptr, {}, {}); // without a model: tells whether its equipment has changed
    EntityMgr::instance()->uiCharacter = &model;
    // A reference, so that it follows each later update of the preset.
    const int32_t& worn = user->DeckData[0].nEquipItem[0];
    // Sets the model's flag to bEquip before the update. If the flag differs right after the call,
    // the equipment was shown at once.
    const auto isShown = [&](int serial, bool bEquip) {
        auto creature = std::make_shared<_CREATURE_PC>();
        creature->EquipItem[0].nSerial = serial;
        model.bEffectSkip = bEquip;
        game->UpdateMyCreaturePC(creature, bEquip);
        return model.bEffectSkip != bEquip;
    };
    EXPECT_TRUE(isShown(1, true));
    EXPECT_EQ(worn, 1);
    run(0.4f);
    EXPECT_FALSE(isShown(2, true));
    EXPECT_EQ(worn, 2);
    // With bEquip false the preset is left alone, so it keeps serial 2 although the record has 3.
    EXPECT_FALSE(isShown(3, false));
    EXPECT_EQ(worn, 2);
    // The flag is set again to catch the postponed display. It is unchanged 0.8 seconds after
    // serial 1 was shown, and changed at 1.1 seconds.
    model.bEffectSkip = true;
    run(0.4f);
    EXPECT_TRUE(model.bEffectSkip);
    run(0.3f);
    EXPECT_FALSE(model.bEffectSkip) << "the last update, with its equipment";
    run(2);
    EXPECT_TRUE(isShown(4, false));
    EXPECT_EQ(worn, 2);
}

TEST_F(OwnCharacter, RequestsTheRecordFromTheServer)
{
    std::vector<Held<_CREATURE_PC>> answers;
    const Callback<void(const Held<_CREATURE_PC>&)> answer = [&](const auto& creature) { answers.push_back(creature); };
    GameData::Send_ReqMyPcInfo(answer);
    run(0.2f);
    EXPECT_EQ(answers, (std::vector<Held<_CREATURE_PC>>{nullptr})) << "null without a connection";

    std::shared_ptr<MemoryTransport> line;
    MemoryTransport::setServer([&](const std::string&, const std::shared_ptr<MemoryTransport>& opened) {
        line = opened;
        return true;
    });
    PacketManager& packets = *SocketMng::Inst()->PacketManager;
    CommonSocket socket("memory", packets);
    socket.Open(
        {}, [] {}, [] {});
    packets.Open(&socket);
    // The test's own socket has to be updated by hand. Three rounds give a packet time to arrive
    // and its handler time to run.
    const auto frames = [&] {
        for (int i = 0; i < 3; ++i) {
            socket.Update();
            run(0.1f);
        }
    };
    frames();
    // Return code 0 must reach the callback as null, and only code 1 delivers the record. Together
    // with the attempt without a connection this makes three answers.
    for (int code : {0, 1}) {
        GameData::Send_ReqMyPcInfo(answer);
        _PACKET_RESPONSE_MYPC_INFO reply;
        reply.nReturnCode = code;
        reply.CreaturePC.szName = " Hero ";
        reply.CreaturePC.EquipItem[0].nSerial = 77;
        line->Send(ProtocolProcessor::Frame(reply));
        frames();
    }
    ASSERT_EQ(answers.size(), 3u);
    EXPECT_EQ(answers[1], nullptr);
    EXPECT_EQ(answers[2]->szName, "hero");
    EXPECT_EQ(user->DeckData[0].nEquipItem[0], 77);

    EntityUIChar model(nullptr, {}, {}); // without a model
    EntityMgr::instance()->uiCharacter = &model;
    run(1);
    game->UpdateMyCreaturePC(answers[2], false);
    frames();
    EXPECT_TRUE(model.bEffectSkip) << "the update waits for the abilities";
    line->Send(ProtocolProcessor::Frame(_PACKET_RESPONSE_ABILITY_INFO()));
    frames();
    EXPECT_FALSE(model.bEffectSkip);
    // The handler refers to the local variable line and the packet manager to the local socket, so
    // both are detached before these go out of scope.
    MemoryTransport::setServer(nullptr);
    packets.Close();
}

TEST_F(OwnCharacter, OffersBetterItems)
{
    makeAndOpen("[tb_mobile_item]\ndwID | dwItemType | dwEquipItemType | dwItem_Ability_index\n"
                "1 | 1 | 1 | 10\n2 | 1 | 1 | 20\n3 | 1 | 7 | 10\n4 | 1 | 7 | 20\n5 | 3 | 10 | 20\n"
                "[tb_mobile_item_ability]\ndwID | info\n10 | BATTLE_POWER=100\n20 | BATTLE_POWER=200\n");
    const auto item = [](int serial, int id) {
        _ITEM_DATA item;
        item.nSerial = serial;
        item.nItemID = id;
        item.nCount = 1;
        return item;
    };
    // The list is emptied first, so the answer depends on this item alone.
    const auto offered = [&](const _ITEM_DATA& item) {
        game->ClearBetterItem();
        game->AddBetterItem(item);
        return !game->listBetterItem.empty();
    };
    // Adds an item to the inventory, the character and the current preset, as the server's updates do.
    const auto wear = [&](int slot, const _ITEM_DATA& item) {
        user->ItemData[slot] = character.info->EquipItem[slot] = item;
        user->DeckData[0].nEquipItem[slot] = item.nSerial;
        // The character's power is the sum over everything worn. With item 2 in slot 0 and items 4
        // and 3 in slots 6 and 7 it is 200 + 200 + 100 = 500.
        character.info->fAbility[+eABILITY::BATTLE_POWER] = 0;
        for (const _ITEM_DATA& worn : character.info->EquipItem)
            if (const auto ability = PlayerAbilityTool::GetItemDataAbility(worn))
                character.info->fAbility[+eABILITY::BATTLE_POWER] += ability->power;
        PlayerAbilityTool::ClearItemDataAbility();
    };
    EXPECT_TRUE(offered(item(50, 1))) << "the slot is empty";
    wear(0, item(51, 1));
    EXPECT_FALSE(offered(item(50, 1))) << "not better than the equipped item";
    EXPECT_TRUE(offered(item(50, 2)));
    EXPECT_FALSE(offered(item(51, 1))) << "already equipped";
    wear(0, item(51, 2));
    EXPECT_FALSE(offered(item(50, 1)));

    // Slots 6 and 7 both take equipment type 7. Item 3 has power 100 against the 200 in slot 6,
    // but is offered because slot 7 is free. Once both are taken, the weaker one, with 100, has to
    // be beaten.
    wear(6, item(52, 4));
    EXPECT_TRUE(offered(item(53, 3))) << "one ring slot is empty";
    wear(7, item(54, 3));
    EXPECT_FALSE(offered(item(53, 3)));
    EXPECT_TRUE(offered(item(53, 4))) << "better than the weaker ring";
    EXPECT_FALSE(offered(item(55, 5))) << "a costume";
    EXPECT_FALSE(offered({}));
    game->AddBetterItem(item(53, 4));
    game->RemoveFirstBetterItem();
    // The second removal meets an empty list and must do nothing.
    game->RemoveFirstBetterItem();
    EXPECT_TRUE(game->listBetterItem.empty());
}
