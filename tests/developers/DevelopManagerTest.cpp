/*
 * Operates the developer panel through simulated keys and taps, as a person would. Typed commands
 * go to the game service, whose answers change the player's data, while the option fields act on
 * settings and managers in the client. After input the tests let the game run for a while, so that
 * answers arrive and the interface catches up before anything is checked.
 */
#include "developers/DevelopManager.h"
#include "../features/Playing.h"
#include "core/FileLogManager.h"
#include "developers/OptionsPanel.h"
#include "developers/SROptions.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/System.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "ui/MessageBox.h"
#include "world/CameraManager.h"
#include "world/GameMain.h"

/// Tests of the developer panel. The constructor opens it with F12.
class DevelopManagerTest : public Playing
{
protected:
    // The Mail window shows the gold that a command changes, and the InGame scene has the camera
    // that an option turns. Both are there before the panel opens.
    DevelopManagerTest()
    {
        Pilot::openWindow("Mail");
        Scenes::add("InGame");
        run(0.3);
        Finger::key(f12);
        run(0.2);
    }

    // Empties the field before the tap, since typed text would join the old content. Enter is left
    // out so that a test can check other ways of finishing an input.
    static void typeInto(const std::string& field, const std::string& text)
    {
        const auto input = Pilot::find("OptionsPanel." + field)->getBelow<Input>();
        input->setText("");
        Finger().tap(input->object());
        Finger::type(text);
    }
    static void enter(const std::string& field, const std::string& text)
    {
        typeInto(field, text);
        Finger::key(Key::Enter);
        // Gives the service time to answer a command before the caller looks at the result.
        run(0.5);
    }
    static void command(const std::string& text) { enter("inputCommand", text); }
    static std::string commandField() { return Pilot::find("OptionsPanel.inputCommand")->get<Input>()->text(); }

    static constexpr int f12 = 0x40000045;
};

TEST_F(DevelopManagerTest, CommandsChangeThePlayer)
{
    const auto game = GameData::Inst();
    const int32_t tea = 10002;
    command("/gold 1234");
    command("/item 10002 5");
    command("/level 5");
    EXPECT_EQ(game->_UserData->nPoint[+ePOINT::GOLD], 1234);
    EXPECT_EQ(Pilot::text("InterMail.uiTitlebar.Gold"), "1,234");
    EXPECT_EQ(GetItemData_ItemCount(*game->_UserData, tea), 5);
    EXPECT_EQ(game->_UserData->nPoint[+ePOINT::LEVEL], 5);
    EXPECT_EQ(player.point(ePOINT::LEVEL), 5);
    // A command that was carried out clears the field, whereas the plain text further down stays
    // in it.
    EXPECT_EQ(commandField(), "");

    command("/warp 102");
    EXPECT_EQ(player.record.Pos.nZone, 102);
    // Taken before both "hello" and "/packet", so the unchanged count shows that neither was sent.
    const int sent = service.count<_PACKET_REQUEST_COMMAND>();
    command("hello");
    EXPECT_EQ(commandField(), "hello") << "plain text is no command";
    command("/packet");
    EXPECT_EQ(service.count<_PACKET_REQUEST_COMMAND>(), sent) << "the client executes this command itself";
    // The slashes are removed wherever they stand, not only at the start.
    command("//get /item 7");
    EXPECT_EQ(service.last<_PACKET_REQUEST_COMMAND>()->szCommand.str(), "get item 7");
    EXPECT_EQ(game->_UserData->nPoint[+ePOINT::GOLD], 1234) << "the empty record of the refusal was applied";

    MessageBox::Inst();
    // The service reads this option while it runs, so the next command is already refused.
    service.options.commands = server::GameService::Options::Commands::ForNobody;
    command("/gold 77");
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").starts_with("Only somebody who plays on the host"));
    Pilot::press("MessagePopup.buttonDatas0.button"); // closes the message, which would cover the panel
}

TEST_F(DevelopManagerTest, ClampsAndAppliesOptions)
{
    const auto develop = DevelopManager::Inst();
    enter("tableOptions.ServiceStep", "12");
    EXPECT_EQ(GameData::Inst()->dwServiceStep, 12);
    enter("tableOptions.WarpZoneID______________", "999");
    // The input 999 is limited to 200.
    EXPECT_EQ(SROptions::Current().WarpZoneID______________.read(), 200);
    enter("tableOptions.DevOrderID______________", "7");
    // Entering the number only stores the option; the button hands it to the manager.
    Pilot::press("OptionsPanel.tableOptions.SetDevelopOrder.btnRun");
    EXPECT_EQ(develop->devOrderID, 7);
    enter("tableOptions.Pow", "0.5");
    EXPECT_EQ(develop->Pow, 0.5f);
    typeInto("tableOptions.Pow", "0.75");
    // Moving to another field ends the input in Pow and applies 0.75, which binary floating point
    // holds exactly.
    typeInto("tableOptions.Speed", "30");
    EXPECT_EQ(develop->Pow, 0.75f) << "without Enter";

    const auto turn = [] { Pilot::press("OptionsPanel.tableOptions.Camera_Rotation.toggleOn"); };
    turn();
    EXPECT_TRUE(GameData::Inst()->gamemain->cameramanager->CameraRotation);
    // With the scene gone there is no camera to turn, so pressing the toggle must leave it off.
    Scenes::unload("InGame");
    run(0.2);
    turn();
    EXPECT_FALSE(Pilot::find("OptionsPanel.tableOptions.Camera_Rotation.toggleOn")->get<Toggle>()->value());

    // Returns the size of the first file whose name starts this way, or 0 if there is none, so a
    // missing and an empty file look alike.
    const auto written = [](const std::string& name) {
        for (const auto& file : std::filesystem::directory_iterator(App::dataPath()))
            if (file.path().filename().string().starts_with(name)) return file_size(file);
        return uintmax_t(0);
    };
    // The first press switches the log on and the second off. The command in each round causes
    // network traffic.
    for (const bool on : {true, false}) {
        Pilot::press("OptionsPanel.tableOptions.NetworkLog.toggleOn");
        EXPECT_EQ(FileLogManager::IsNetworkLog, on);
        command("/gold 5");
    }
    EXPECT_GT(written("network.log"), 100u);
    // No report exists before the button is pressed, so the size found later must come from that
    // press.
    EXPECT_EQ(written("ErrorLog_"), 0u);
    MessageBox::Inst();
    Pilot::press("OptionsPanel.tableOptions.WriteErrorReport.btnRun");
    run(0.5);
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);
    EXPECT_GT(written("ErrorLog_"), 100u);

    typeInto("tableOptions.Speed", "40");
    // Closing the panel must apply the 40 that was typed without Enter.
    Finger::key(Key::Back);
    run(0.2);
    EXPECT_FALSE(Pilot::find("OptionsPanel"));
    EXPECT_EQ(develop->Speed, 40);
}
