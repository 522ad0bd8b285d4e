/*
 * Takes the name colour window through one full use of an item, by the same taps a player makes.
 * The fixture's open() puts the dyes into the bag, uses one there and keeps the window in
 * `colors`; choose() and confirm() act on that window, so open() has to come first. The results
 * are read from the window, the client's item data, the name above the character and the news that
 * the other player's client receives.
 */
#include "features/growth/InterNicknameColor.h"
#include "../../world/InZone.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Player.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "ui/MessageBox.h"
#include "world/overhead/UIEntityText.h"

class NicknameColorTest : public WithMei
{
protected:
    static constexpr int32_t dyes = 8211;
    Ref<InterNicknameColor> colors;

    /// Opens the colour selection from the inventory.
    void open()
    {
        MessageBox::Inst();
        const std::array found{player.give(dyes, 3)};
        server::Gains(player).tell(found);
        run(0.5);
        Pilot::openWindow("Inventory");
        const auto bag = window<InterInventory>(NGType::Inventory)->uiInventory;
        ASSERT_TRUE(waitFor([&] { return bag->GetSlot(found[0].nSerial) != nullptr; }));
        tap(bag->GetSlot(found[0].nSerial));
        tap(bag->uiItemInfo->buttons[0]);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(0.5);
        colors = window<InterNicknameColor>(NGType::NicknameColor);
        ASSERT_TRUE(colors && colors->IsOpened());
    }
    void choose(const std::string& color) { tap(colors->dicPalette.at(color)); }
    void confirm() { tap(colors->object()->find("OnConfirm")->get<Button>()); }
};

TEST_F(NicknameColorTest, ChangesNameAndOutlineColorForOneItem)
{
    own->info->szName = "Facade"; // the name is also a valid colour code
    open();
    // "Facade" consists of hexadecimal digits only, so a label that took it for a colour code
    // would draw fewer than its 6 characters.
    EXPECT_EQ(colors->labelColor1->characterCount(), colors->labelColor1->text().size());
    EXPECT_TRUE(colors->goForeColor->isActive()) << "white is selected";
    confirm();
    EXPECT_TRUE(MessageBox::top()) << "no change";
    Pilot::press("MessagePopup.buttonDatas0.button");

    choose("d3202f");
    EXPECT_TRUE(colors->goChangeMessage->isActive());
    choose("ffffff");
    EXPECT_FALSE(colors->goChangeMessage->isActive());
    choose("d3202f");
    // From here on choose() sets the outline; the colour chosen on the first tab must survive the
    // change of tabs.
    tap(colors->toggleTab[1]);
    EXPECT_FALSE(colors->goForeColor->isActive());
    choose("f2c14e");
    EXPECT_EQ(colors->labelColor1->color(), Color::rgb(0xD3202F));
    EXPECT_EQ(colors->labelColor1->effectColor(), Color::rgb(0xF2C14E));

    // The first request gets no reply, which blocks a second one until the 10 seconds below have
    // passed.
    service.script<_PACKET_REQUEST_NICKNAME_COLOR_CHANGE>(server::silent());
    confirm();
    EXPECT_THROW(confirm(), std::logic_error) << "reply is pending";
    run(10);
    confirm();
    ASSERT_TRUE(waitFor([&] { return !colors->IsOpened(); }, 5));
    // Of 3 dyes 2 remain, so the unanswered request has cost nothing.
    EXPECT_EQ(GetItemData_ItemCount(*GameData::Inst()->_UserData, dyes), 2);
    const auto& name = own->entityText->entityInfo->textName;
    EXPECT_EQ(name->color(), Color::rgb(0xD3202F));
    EXPECT_EQ(name->effectColor(), Color::rgb(0xF2C14E));
    const auto news = client.all<_PACKET_BROADCAST_NICKNAME_COLOR_CHANGE>();
    ASSERT_EQ(news.size(), 1u) << "other players are notified";
    EXPECT_EQ(news[0]->szNickNameColor, "d3202f");
}
