/*
 * Checks what the back key does on top of a running game. The fixture opens the Mail window and
 * adds the InGame scene, so that a test starts with a window the key can close. The tests send the
 * key through `back()` and read the effect from the window states: a message box goes before the
 * window below it, and the question whether to quit comes only after these are closed.
 */
#include "frontend/InGame.h"
#include "../features/Playing.h"
#include "engine/Scene.h"
#include "engine/ui/TouchHandler.h"
#include "features/arena/ArenaManager.h"
#include "player/GameData.h"
#include "ui/InterExitMessage.h"
#include "ui/MessageBox.h"

class InGameTest : public Playing
{
protected:
    InGameTest()
    {
        Pilot::openWindow("Mail");
        Scenes::add("InGame");
        run(0.3);
    }

    static bool shows(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }
    static bool asks() { return shows(NGType::ExitMessage); }
    static void back()
    {
        Finger::key(Key::Back);
        run(0.2);
    }
};

TEST_F(InGameTest, BackKeyClosesWindowsThenAsksToQuit)
{
    ASSERT_TRUE(GameData::Inst()->gamemain->cameramanager);
    std::string answer;
    MessageBox::Inst();
    MessageBox::Set("The server closes.", [&](bool yes) { answer = yes ? "yes" : "no"; });
    run(0.1);
    back();
    EXPECT_EQ(answer, "yes") << "back key confirms the message, so that its callback runs";
    EXPECT_TRUE(shows(NGType::Mail));
    back();
    EXPECT_FALSE(shows(NGType::Mail));
    EXPECT_FALSE(asks());

    back();
    EXPECT_EQ(Pilot::text("InterExitMessage.labelMessage"), "Do you want to leave the game?");
    back();
    EXPECT_FALSE(asks());
    // Cancelling is tried before leaving, because `hasQuit()` has to be false here and true at the
    // end.
    back();
    Pilot::press("InterExitMessage.cards.question.answers.cancel");
    EXPECT_FALSE(asks());
    EXPECT_FALSE(Frame::hasQuit());
    back();
    Pilot::press("InterExitMessage.cards.question.answers.exit");
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(InGameTest, BackKeyDuringLoadingAndInArena)
{
    // While the loading screen is open the key has no effect: Mail stays open and no question
    // appears.
    const auto loading = NGUIManager::instance()->GetUI(NGType::Loading, true);
    loading->OnOpen();
    back();
    EXPECT_TRUE(shows(NGType::Loading) && shows(NGType::Mail) && !asks());
    loading->OnClose(false);

    ArenaManager::arenaType = ArenaManager::ARENATYPE::SINGLE;
    back();
    EXPECT_TRUE(!shows(NGType::Mail) && !asks());
    back();
    EXPECT_TRUE(asks());
    back();
    EXPECT_FALSE(asks());
    NGUIManager::instance()->GetUI(NGType::ArenaTeamResult, true)->OnOpen();
    run(0.6);
    back();
    EXPECT_TRUE(!shows(NGType::ArenaTeamResult) && !asks()) << "result table can be closed";
}
