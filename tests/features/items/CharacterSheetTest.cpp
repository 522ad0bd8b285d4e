// Equipment of characters: offers of better items, presets, and the equipment of other players.

#include "../../world/InZone.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "features/items/InterBattleSet.h"
#include "features/items/InterBetterItem.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "server/features/items/Rewards.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

#include <cmath>
#include <numeric>

// Tests what the client shows about equipment against the server's record. Items are often written
// straight into that record, so the client has to be told of them by a packet or by a new
// connection.
class CharacterSheetTest : public WithMei
{
protected:
    _DECK_DATA& deck(size_t preset = 0) { return player.record.DeckData[preset]; }
    // Gives the player an item and reports it to the client as a gain, which is what leads to an
    // offer of better equipment. The pause lets the packet arrive before the serial is used.
    int32_t find(int32_t item)
    {
        const std::array found{player.give(item)};
        server::Gains(player).tell(found);
        run(0.5);
        return found[0].nSerial;
    }
};

TEST_F(CharacterSheetTest, OffersBetterItemsOneByOne)
{
    constexpr int32_t sword = 1103, robe = 2003, ring = 2401;
    for (const int32_t item : {sword, robe, ring}) find(item);
    const auto popup = window<InterBetterItem>(NGType::BetterItem);
    ASSERT_TRUE(popup && popup->IsOpened());
    // The icon can be without an item, so this is checked before its ID is read.
    const auto offers = [&](int32_t item) {
        return popup->IsOpened() && popup->iconSlot->itemData && popup->iconSlot->itemData->nItemID == item;
    };
    EXPECT_TRUE(offers(sword));
    // Delays the server's answers, so that the window has to bridge the time between the tap and
    // the next offer.
    service.lag = 1;
    tap(popup->btnEquip);
    bool wasThere = true; // a second tap must not reach the windows below
    // The comma operator records in each poll whether the window is still open, and then waits for
    // the ring. A window that closed for a moment would leave wasThere false.
    EXPECT_TRUE(waitFor([&] { return wasThere &= popup->IsOpened(), offers(ring); }, 5)) << "newest of the other items";
    EXPECT_TRUE(wasThere);
    service.lag = 0;
    EXPECT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == sword; }, 3));
    run(0.5);
    // Robe and ring are left. Putting off the ring leads to the robe, and putting off the robe
    // leads back to the ring.
    tap(popup->btnNext);
    EXPECT_TRUE(offers(robe));
    run(0.5);
    tap(popup->btnNext);
    EXPECT_TRUE(offers(ring)) << "deferred items are offered again";
    run(0.5);
    tap(popup->btnEquip);
    run(1);
    EXPECT_TRUE(offers(robe));
    EXPECT_FALSE(popup->btnNext->object()->isActive()) << "no further item";

    Finger::key(Key::Escape);
    // Long enough to notice if the window opened again by itself.
    run(3);
    EXPECT_FALSE(popup->IsOpened());
    Finger::key(Key::Escape);
    run(0.5);
    EXPECT_FALSE(popup->IsOpened()) << "Back key works for other windows again";
}

TEST_F(CharacterSheetTest, OffersNewItemsBeforeDeclinedOnes)
{
    constexpr int32_t sword = 1103, robe = 2003, ring = 2401;
    const int32_t unwanted = find(sword);
    const auto popup = window<InterBetterItem>(NGType::BetterItem);
    ASSERT_TRUE(popup && popup->IsOpened());
    // Serial of the offered item, or 0 while the window is closed.
    const auto offer = [&] { return popup->IsOpened() ? popup->iconSlot->itemData->nSerial : 0; };
    run(0.5);
    // Closing declines the sword. It must not be offered again at once, but stays available behind
    // newer items.
    tap(popup->btnClose);
    ASSERT_EQ(offer(), 0);
    const int32_t newer = find(robe);
    EXPECT_EQ(offer(), newer);
    // The ring has to wait its turn, because a tap aimed at the robe could otherwise equip the
    // ring.
    const int32_t newest = find(ring);
    EXPECT_EQ(offer(), newer) << "offer must not change under the finger";
    run(1);
    tap(popup->btnNext);
    // The ring comes before the declined sword, although the sword was found first.
    EXPECT_EQ(offer(), newest);
    run(0.5);
    tap(popup->btnNext);
    EXPECT_EQ(offer(), unwanted) << "declined item is offered again";
}

TEST_F(CharacterSheetTest, HidesOfferDuringTutorial)
{
    find(1103);
    const auto popup = window<InterBetterItem>(NGType::BetterItem);
    ASSERT_TRUE(popup && popup->IsOpened());
    constexpr int32_t whyNot = 2600, atOnce = 2;
    TutorialManager::CheckTutorialButtonClick(whyNot, atOnce, nullptr);
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 2));
    run(0.2);
    EXPECT_FALSE(popup->IsOpened()) << "would be covered by the tutorial";
    Finger::key(Key::Escape); // this tutorial has no Skip button
    run(1.5);
    // No item was found in the meantime, so it is the hidden offer that returns after the
    // tutorial.
    EXPECT_TRUE(popup->IsOpened());
}

TEST_F(CharacterSheetTest, DelaysOfferUntilBossIsDefeated)
{
    constexpr int32_t id = 1'000'000, irontooth = 3004;
    // The boss is inserted directly into the client's entities. For this reason the test itself
    // sends the packet about its death further down.
    entities->InsertNPC(id, irontooth);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
    const auto boss = entities->FindID(id);
    // Placed 2 units beside the player for the attack that starts the fight.
    boss->SetPos(own->entityGO->worldPosition() + Vec3(2, 0, 0), {}, true);
    boss->SetVisible(true);
    Pilot::press("InterMainQuickSlot.attack");
    run(1);
    find(1103);
    const auto popup = window<InterBetterItem>(NGType::BetterItem);
    // The window may not exist yet, hence the check of the pointer. This wait is meant to run for
    // its full 4 seconds.
    EXPECT_FALSE(waitFor([&] { return popup && popup->IsOpened(); }, 4));
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = own->_ID, .nDeadID = id});
    EXPECT_TRUE(waitFor([&] { return popup && popup->IsOpened(); }, 3));
}

TEST_F(CharacterSheetTest, SkipsOfferedItemThatLeftTheBag)
{
    const int32_t sword = find(1103);
    find(2003);
    const auto popup = window<InterBetterItem>(NGType::BetterItem);
    ASSERT_TRUE(popup && popup->IsOpened());
    ASSERT_EQ(popup->iconSlot->itemData->nSerial, sword);
    // Empties the slot on the server while the sword is still on offer. The packet then replaces
    // the client's bag, and the window must move on to the robe instead of closing.
    player.item(sword) = {};
    player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
    run(2);
    EXPECT_TRUE(popup->IsOpened());
    EXPECT_EQ(popup->iconSlot->itemData->nItemID, 2003);
}

TEST_F(CharacterSheetTest, KeepsEquipmentAndNameOfEachPreset)
{
    Pilot::openWindow("BattleSet");
    const auto sets = window<InterBattleSet>(NGType::BattleSet);
    const auto& sheet = *sets->uiEquip;
    ASSERT_TRUE(waitFor([&] { return sheet.equipItem[0]->itemData != nullptr; }));

    // A typed name is saved when another preset is selected.
    Pilot::type("InterBattleSet.battleSetItems0.inputName", "Boars");
    tap(sets->battleSetItems[1]->button);
    ASSERT_TRUE(waitFor([&] { return player.record.nDeckPreset == 1; }));
    EXPECT_EQ(deck(0).szName, "Boars");
    // The sheet must follow the selection and not keep showing the weapon of the first preset.
    EXPECT_TRUE(waitFor([&] { return sheet.equipItem[0]->itemData == nullptr; })) << "empty preset";
    EXPECT_TRUE(waitFor([&] {
        return sheet.labelCharacterPower->text() == sets->battleSetItems[1]->labelPower->text();
    })) << sheet.labelCharacterPower->text()
        << ", " << sets->battleSetItems[1]->labelPower->text();

    // Neither name is followed by the selection of another preset, so they have to survive the
    // detour to the inventory in another way.
    Pilot::type("InterBattleSet.battleSetItems1.inputName", "Tigers");
    Pilot::type("InterBattleSet.battleSetItems2.inputName", "Herons");
    tap(sets->battleSetItems[2]->togglePVP);
    Pilot::press("InterBattleSet.OnInventory");
    run(1);
    EXPECT_FALSE(sets->IsActive());
    Finger::key(Key::Escape); // back to the presets
    run(1);
    EXPECT_EQ(sets->battleSetItems[1]->inputName->text(), "Tigers");
    EXPECT_TRUE(sets->battleSetItems[2]->togglePVP->value());
    // The connection is lost while the window is still open. Names and arena preset must have
    // reached the server once the window is closed after the return.
    service.dropConnections();
    run(1);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    Finger::key(Key::Escape);
    run(1);
    EXPECT_FALSE(sets->IsOpened());
    EXPECT_EQ(deck(1).szName, "Tigers");
    EXPECT_EQ(deck(2).szName, "Herons");
    EXPECT_EQ(player.record.nArenaDeckPreset, 2);
}

TEST_F(CharacterSheetTest, UpdatesPresetPowerAndKeepsTypedName)
{
    Pilot::openWindow("BattleSet");
    const auto& set = window<InterBattleSet>(NGType::BattleSet)->battleSetItems[0];
    run(1);
    const std::string before = set->labelPower->text();
    Pilot::type("InterBattleSet.battleSetItems0.inputName", "Boa");
    // Changes the power while the name is being typed. The label must follow, but refreshing the
    // preset must not overwrite the text.
    player.addExperience(5000);
    run(2);
    EXPECT_NE(set->labelPower->text(), before);
    EXPECT_EQ(set->inputName->text(), "Boa") << "name is still being edited";
    // Counts the requests for the power of presets. The client should ask after a change, not at
    // intervals, so a quiet minute must not add one.
    const auto asked = [&] { return service.count<_PACKET_REQUEST_DECK_BATTLE_POWER_INFO>(); };
    const int32_t times = asked();
    run(60);
    EXPECT_EQ(asked(), times) << "no change";
}

TEST_F(CharacterSheetTest, ShowsSameBattlePowerInWindowAndField)
{
    using enum eEQUIPSLOT;
    player.addExperience(120'000);
    // Equips improved items by writing to the server's record, without any request. Together with
    // the pet and its collar, the power then has several sources that client and server must add
    // up alike.
    for (const auto& [slot, item] : {std::pair(EQUIPSLOT_WEAPON, 1103),
                                     {EQUIPSLOT_ARMOR, 2003},
                                     {EQUIPSLOT_BOOTS, 2103},
                                     {EQUIPSLOT_GAUNTLET, 2203}})
    {
        _ITEM_DATA& piece = player.give(item);
        piece.nEnchant = 3;
        deck().nEquipItem[+slot] = piece.nSerial;
    }
    constexpr int32_t wolf = 5010, collar = 8600;
    UpdatePetData(player.record, {.nPetID = wolf, .nLevel = 1, .nEquipPetItem = {player.give(collar).nSerial}});
    // The client does not know about these changes yet. It receives them when it connects again.
    service.dropConnections();
    run(1);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    // Summoned after the return, so the abilities have to be announced once more.
    player.record.nSummonPet[0] = wolf;
    player.broadcastAbilityUpdate(true);
    run(3);
    Pilot::openWindow("Inventory");
    const auto& power = window<InterInventory>(NGType::Inventory)->uiEquip->labelCharacterPower;
    EXPECT_TRUE(waitFor([&] { return power->text() == UICommon::GetDigitNumber(own->nfightingPower()); }))
        << power->text() << ", " << own->nfightingPower();
    // The server keeps the power as a whole number.
    EXPECT_EQ(std::fmod(player.record.fAbility[+eABILITY::BATTLE_POWER], 1), 0);

    // The sum of the levels of all characters of the account gives a bonus, which the character selection shows, too.
    const auto& reckoned = PlayerAbilityTool::playerAbilityInfo;
    // Each level adds 0.0001, so a level of 30 would give 0.003. The player's own level is the
    // whole sum here.
    EXPECT_FLOAT_EQ(reckoned.playereffect, 0.0001f * static_cast<float>(player.point(ePOINT::LEVEL)));
    EXPECT_EQ(std::trunc(reckoned.charaterAbility.value[+eABILITY::HEALTH_POINT]),
              player.record.fAbility[+eABILITY::HEALTH_POINT]);
    for (const eABILITY each : {eABILITY::HEALTH_POINT, eABILITY::PHYSICAL_DEFENCE, eABILITY::BATTLE_POWER}) {
        const auto sources = PlayerAbilityTool::GetAbilityValues(each);
        // The sum is truncated, not its parts: 10.6 + 10.6 gives 21, while truncating first would
        // give 20.
        EXPECT_EQ(std::trunc(std::accumulate(sources.begin(), sources.end(), 0.0f)), player.record.fAbility[+each])
            << +each << ": sum of its sources";
    }
}

TEST_F(CharacterSheetTest, ShowsEquipmentOfAnotherPlayer)
{
    constexpr int32_t premium = 2601, costume = 2901;
    // Mei's equipment is written straight into her record. The client learns of it through the
    // answer to opening the window.
    mei.record.DeckData[0].nEquipItem[+eEQUIPSLOT::EQUIPSLOT_PREMIUM] = mei.give(premium).nSerial;
    mei.record.DeckData[0].nEquipCostume[1] = mei.give(costume).nSerial;
    const auto other = NGUIManager::instance()->GetUI<InterCharacterInfoOther>(NGType::CharacterInfoOther, true);
    other->OnOpen(static_cast<int32_t>(mei.record.dwPlayerID));
    // The window opens with a delay, and its fields are valid from then on.
    ASSERT_TRUE(waitFor([&] { return other->IsOpened(); }));
    const auto& sheet = *other->uiEquip;
    EXPECT_EQ(sheet.labelCharacterName->text(), "Mei");
    EXPECT_EQ(sheet.equipItem[+eEQUIPSLOT::EQUIPSLOT_PREMIUM]->itemData->nItemID, premium);
    EXPECT_EQ(sheet.costumeItem[1]->itemData->nItemID, costume);
    EXPECT_FALSE(sheet.toggleViewCostume[1]->object()->isActive()) << "switches belong to the player's own costumes";
    // The sheet is also used for the player's own equipment, where these controls are shown.
    EXPECT_FALSE(sheet.goButton->object()->isActive());
}

TEST_F(CharacterSheetTest, GenderChangeCompletesWhenInterrupted)
{
    constexpr int32_t flask = 6502;
    MessageBox::Inst();
    const eGENDER before = own->info->eGender;
    find(flask);
    Pilot::openWindow("Inventory");
    const auto bag = window<InterInventory>(NGType::Inventory);
    const int32_t serial = std::ranges::find(player.record.ItemData, flask, &_ITEM_DATA::nItemID)->nSerial;
    ASSERT_TRUE(waitFor([&] { return bag->uiInventory->GetSlot(serial) != nullptr; }));
    tap(bag->uiInventory->GetSlot(serial));
    tap(bag->uiInventory->uiItemInfo->buttons[0]);
    // The popup is optional here, so the test continues either way.
    if (Pilot::find("MessagePopup.buttonDatas1.button")) Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([&] { return player.record.eGender != before; }));
    // The server has already changed the gender, but the client waits for the dark screen before
    // it shows the new character.
    EXPECT_EQ(own->info->eGender, before) << "screen is not dark yet";
    // Interrupts the fade. The pending change must then be applied at once, or the client would
    // keep a gender that differs from the server's.
    Finger::key(Key::Escape);
    run(0.5);
    EXPECT_NE(own->info->eGender, before);
    EXPECT_EQ(user().eGender, player.record.eGender);
}
