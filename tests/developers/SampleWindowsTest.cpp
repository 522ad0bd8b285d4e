#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "local/SampleGame.h"
#include "Pilot.h"
#include "ui/MessageBox.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

#include <gtest/gtest.h>

/// The character of the sample game is removed, because the character selection shows another one at the same position.
TEST(SampleWindows, CharacterSelectionShowsOneFigure)
{
    const TemporaryFolder folder;
    App::setDataPath(folder.path / "data");
    Time::setFrameStep(0.1);
    Scenes::load("Empty");
    const server::SampleGame game(folder.path / "service", server::SampleGame::Character::Rich);
    ASSERT_TRUE(EntityMgr::instance()->_MyChar);
    MessageBox::Inst();
    Pilot::openWindow("CharacterSelect");
    EXPECT_FALSE(EntityMgr::instance()->_MyChar);
}
