/*
 * Checks the promotion to the next grade from two sides. With the window, the previewed hair and
 * health must match what the server then grants; with bare requests of a second player, the
 * server's own conditions are tested, and the first player's client must show the new figure. A
 * figure's grade is recognized by the file name of its hair model, which hairOf() takes from the
 * equipment key. The preview figure and the figure in the world are separate objects, so both are
 * examined.
 */
#include "features/growth/InterReceiving.h"
#include "../../world/InZone.h"
#include "features/growth/UIReceiving.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/Pets.h"
#include "player/UserItems.h"
#include "server/player/Abilities.h"
#include "tables/rows/GrowthRows.h"
#include "Typing.h"
#include "ui/UITitlebar.h"
#include "world/EntityUIChar.h"
#include "world/PlayerBuildChar.h"

namespace
{
using enum Character::eEquipParts;

class InterReceivingTest : public WithMei
{
protected:
    static constexpr int32_t seal = 5131, fang = 4003;
    Ref<UIReceiving> panel;

    void open()
    {
        Pilot::openWindow("Receiving");
        panel = window<InterReceiving>(NGType::Receiving)->receiving;
    }
    static void close() { tap(window<InterReceiving>(NGType::Receiving)->uiTitlebar->buttonBack); }
    // Covers one promotion, as the first test shows for the player: of 2,500 gold 500 remain, of
    // 12 fangs 2, and the 3 seals are needed in full.
    void prepare(server::Player& who) const
    {
        who.point(ePOINT::LEVEL) = 12;
        who.point(ePOINT::GOLD) = 2500;
        who.give(seal, 3);
        who.give(fang, 12);
    }
    static std::string hairOf(const Held<PlayerBuildChar>& figure)
    {
        // Without a slash rfind() returns npos, and npos + 1 wraps to 0, so the whole key is
        // returned.
        const std::string& key = figure->_character->_equipItem[+HAIR]._key;
        return key.substr(key.rfind('/') + 1);
    }
    Held<PlayerBuildChar> shown() const { return entities->uiCharacter->_PBC; }
    /// Returns the file name of the preview figure's hair model, with the prefix "(black) " if the figure is a silhouette.
    /// Empty while the figure is hidden.
    std::string looks() const
    {
        // The face model stands for the whole figure here: it decides whether the figure counts as
        // hidden or as a silhouette, while the name comes from the hair.
        const auto model = shown()->_character->_equipItem[+FACE]._item->getBelow<Model>(true);
        if (!model->shows) return "";
        return (model->look.flash.a > 0 ? "(black) " : "") + hairOf(shown());
    }
};
} // namespace

TEST_F(InterReceivingTest, PromotionRaisesAbilitiesAndChangesHair)
{
    open();
    run(1);
    EXPECT_EQ(panel->labelTitle->text(), "Grade 2");
    EXPECT_EQ(panel->itemCnt[0]->text(), "[ff0000]0/3");
    EXPECT_EQ(panel->btnValue->text(), "[ff0000]2,000");
    EXPECT_FALSE(panel->btnReceiving->isEnabled());
    // The preview already wears the hair of the next grade, while the figure in the world keeps
    // the old one.
    EXPECT_EQ(looks(), "Hair_Grade2.prefab");
    EXPECT_EQ(hairOf(own->_PBC), "Hair.prefab");
    close();

    // The seals come in portions of 1 and 2, which together must meet the price of 3.
    type({"/level 10", "/gold 2500", "/item 5131 1", "/item 5131 2", "/item 4003 12"});
    EXPECT_TRUE(UIReceiving::CanRise());
    open();
    run(1);
    // Both values have to be read before the tap: the power to see it rise, and the previewed
    // health to compare it with the server's result. After the tap the panel already describes the
    // next grade.
    const float power = player.record.fAbility[+eABILITY::BATTLE_POWER];
    const std::string health = panel->nameValueBaseAbility[0]->labelValue->text();
    tap(panel->btnReceiving);
    EXPECT_EQ(player.point(ePOINT::GRADE), 2);
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::GOLD], 500);
    EXPECT_EQ(GetItemData_ItemCount(*GameData::Inst()->_UserData, fang), 2);
    EXPECT_GT(player.record.fAbility[+eABILITY::BATTLE_POWER], power);
    // The cast drops the fraction, because the label shows a whole number.
    EXPECT_EQ(std::to_string(static_cast<int>(player.record.fAbility[+eABILITY::HEALTH_POINT])), health)
        << "as shown in the preview";
    EXPECT_TRUE(panel->baseNGUI->object()->find("FX_UI_InterReceiving_01(Clone)"));

    EXPECT_EQ(panel->labelTitle->text(), "Grade 3");
    EXPECT_FALSE(panel->btnReceiving->isEnabled());
    run(1);
    // Closing the window early must not leave either figure with its old hair, so both are checked
    // after another 3 seconds.
    close(); // during the effect
    run(3);
    EXPECT_EQ(looks(), "Hair_Grade2.prefab");
    EXPECT_EQ(hairOf(own->_PBC), "Hair_Grade2.prefab");
}

TEST_F(InterReceivingTest, PreviewedHealthIncludesPetEquipment)
{
    constexpr int32_t wolf = 5010, collar = 8600;
    prepare(player);
    // The pet refers to its equipment by the serial number of the collar in the bag, not by the
    // item id.
    UpdatePetData(player.record, {.nPetID = wolf, .nLevel = 1, .nEquipPetItem = {player.give(collar).nSerial}});
    service.dropConnections(); // reloads the record in the client
    run(1);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    // The pet is written straight into the record, so the ability update has to be started by hand
    // before the window can preview the right health.
    player.record.nSummonPet[0] = wolf;
    player.broadcastAbilityUpdate(true);
    run(3);
    open();
    run(1);
    const std::string health = panel->nameValueBaseAbility[0]->labelValue->text();
    tap(panel->btnReceiving);
    EXPECT_EQ(player.point(ePOINT::GRADE), 2);
    EXPECT_EQ(std::to_string(static_cast<int>(player.record.fAbility[+eABILITY::HEALTH_POINT])), health);
}

TEST_F(InterReceivingTest, LockedItemsDoNotCountForPromotion)
{
    type({"/level 10", "/gold 2500", "/item 5131 3", "/item 4003 12"});
    // Locks or unlocks the fangs in the server's record. CanRise() judges by the client's data, so
    // the changed inventory has to be sent, and needs a moment to arrive.
    const auto lock = [this](int32_t locked) {
        GetItemData_ItemID(player.record, fang, 1)->nLock = locked;
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(0.5);
    };
    lock(1);
    EXPECT_FALSE(UIReceiving::CanRise());
    lock(0);
    EXPECT_TRUE(UIReceiving::CanRise());
}

TEST_F(InterReceivingTest, PromotionIsVisibleToOtherPlayers)
{
    // The figure must be in view before the promotion; otherwise it could simply appear with the
    // new hair, and the test would not prove that a visible figure changes.
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->entityGO; }));
    prepare(mei);
    // `fangs` refers to the entry in the server's record, so the lock takes effect for the next
    // request without any message.
    const Held<_ITEM_DATA> fangs = GetItemData_ItemID(mei.record, fang, 1);
    fangs->nLock = 1;
    // A promotion that succeeds returns 1; refusals give smaller codes.
    EXPECT_LT(client.ask<_PACKET_RESPONSE_GRADE_UP>(_PACKET_REQUEST_GRADE_UP{})->nReturnCode, 1);
    fangs->nLock = 0;
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_GRADE_UP>(_PACKET_REQUEST_GRADE_UP{})->nReturnCode, 1);
    EXPECT_TRUE(waitFor([&] { return hairOf(figureOf(mei)->_PBC) == "Hair_Grade2.prefab"; }, 10));
    EXPECT_EQ(figureOf(mei)->info->eGrade, eGRADE::GRADE_2);
    // The first promotion has used up the material, so the same request is refused now.
    EXPECT_LT(client.ask<_PACKET_RESPONSE_GRADE_UP>(_PACKET_REQUEST_GRADE_UP{})->nReturnCode, 1);
}

TEST_F(InterReceivingTest, PromotionWithTwoEqualItemsNeedsBoth)
{
    prepare(mei);
    // The row is changed in the table that the server itself reads, hence the reference and the
    // const_cast; a copy would have no effect on the request.
    auto& next = const_cast<_TABLE_GradeUp&>(*server::gradeUp(service.tables, mei.record.eClass, 2));
    next._srcItem[1].id = next._srcItem[0].id;
    // If the row asks for 3 and 10, both amounts add up to 13, and 10 are missing after the 3
    // seals from prepare(). With 9 more the player owns 12, enough for either entry alone but not
    // for both, so the request must fail until the last one is added.
    const int32_t missing =
        next._srcItem[0].value + next._srcItem[1].value - static_cast<int32_t>(GetItemData_ItemCount(mei.record, seal));
    const auto rise = [&] { return client.ask<_PACKET_RESPONSE_GRADE_UP>(_PACKET_REQUEST_GRADE_UP{})->nReturnCode; };
    mei.give(seal, missing - 1);
    EXPECT_EQ(rise(), ErrorCode::ERROR_NEED_ITEM);
    mei.give(seal, 1);
    EXPECT_EQ(rise(), 1);
    EXPECT_EQ(GetItemData_ItemCount(mei.record, seal), 0);
}

TEST_F(InterReceivingTest, RestoresFigureWhenWindowCloses)
{
    struct
    {
        int32_t grade;
        double seconds; // seconds with the open window
        std::string whileOpen, afterwards;
    } cases[] = {
        {1, 0, "", "Hair.prefab"},                                  // the hair model is still loading
        {4, 1, "(black) Hair_Grade3.prefab", "Hair_Grade3.prefab"}, // above the highest available grade
        {7, 1, "", "Hair_Grade3.prefab"},                           // grade without a model
    };
    // All cases use the same player and window, so each starts from the figure that the previous
    // one left behind.
    for (const auto& [grade, seconds, whileOpen, afterwards] : cases) {
        SCOPED_TRACE(grade);
        player.point(ePOINT::GRADE) = grade;
        player.broadcastAbilityUpdate(true);
        run(4);
        open();
        run(seconds);
        EXPECT_EQ(looks(), whileOpen);
        // From grade 4 on no further promotion is available, and a message says so.
        EXPECT_EQ(panel->labelMessage->object()->isActive(), grade >= 4);
        close();
        run(2);
        EXPECT_EQ(looks(), afterwards);
    }
}
