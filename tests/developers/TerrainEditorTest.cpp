#include "developers/TerrainEditor.h"

#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/TouchInput.h"
#include "tables/ContentTables.h"
#include "tables/SqliteDatabase.h"

#include <gtest/gtest.h>

namespace
{
/// With the mouse and the keyboard, in Willow Ford.
class TerrainEditorTest : public testing::Test
{
protected:
    TerrainEditorTest()
    {
        App::setDataPath(folder.path);
        Time::setFrameStep(0.05);
        TerrainEditor::Open("WillowFord");
        editor = Scenes::findComponent<TerrainEditor>();
        Frame::run();
    }

    void lookAt(float x, float z)
    {
        const Vec3 ground(x, TECommon::GetHeightAll(x, z), z), from = ground + Vec3(0, 30, -15);
        Camera::main()->object()->setWorldPosition(from);
        Camera::main()->object()->setWorldRotation(Quat::looking(ground - from));
        Frame::run();
    }
    static Vec2 pixelOf(Vec3 place) { return Camera::main()->toScreen(place).value(); }
    static Vec2 pixelOf(float x, float z) { return pixelOf({x, TECommon::GetHeightAll(x, z), z}); }
    static void press(int place)
    {
        TouchInput::key('x', true, place);
        TouchInput::key('x', false, place);
        for (int frame = 0; frame < 3; ++frame) Frame::run();
    }
    /// Takes what stands on the ground there to another place. The wheel turns meanwhile.
    void drag(Vec2 from, Vec2 to, float wheel = 0)
    {
        lookAt(from.x, from.y);
        TouchInput::down(0, pixelOf(from.x, from.y));
        Frame::run();
        TouchInput::move(0, pixelOf(to.x, to.y));
        Frame::run();
        if (wheel != 0) TouchInput::wheel(pixelOf(to.x, to.y), wheel);
        Frame::run();
        TouchInput::up(0, pixelOf(to.x, to.y));
        Frame::run();
    }

    const TemporaryFolder folder;
    Ref<TerrainEditor> editor;
};
} // namespace

TEST_F(TerrainEditorTest, PutsThreeMoreHerdsBesideTheBridge)
{
    constexpr int keyN = 17;
    lookAt(115, 90);
    press(keyN);
    EXPECT_EQ(editor->ChangedRows(), "") << "like what?";
    drag({109, 147}, {109, 147});
    EXPECT_EQ(editor->ChangedRows(), "") << "it was only touched";
    for (const float x : {112.0f, 118.0f, 124.0f}) {
        lookAt(x, 90);
        press(keyN);
    }

    // Whoever copies the rows into a file of his own has them in the game.
    const auto content = folder.path / "tables";
    std::filesystem::copy(App::contentPath() / "tables", content, std::filesystem::copy_options::recursive);
    SafeFile file(content / "mine.txt");
    file.write(editor->ChangedRows());
    file.commit();
    ASSERT_NO_THROW(makeTables(content, folder.path / "new.db", folder.path / "texts.txt")) << editor->ChangedRows();
    SqliteDatabase database;
    database.Open(folder.path / "new.db");
    const auto herds = database.ExecuteQueryList<_TABLE_POSITION>(
        "SELECT * FROM tb_mobile_position WHERE nZone_Number = 101 AND fCoordinate01Z BETWEEN 88 AND 92 AND npcID1 = 3001"
        " ORDER BY fCoordinate01X");
    ASSERT_EQ(herds.size(), 3u) << editor->ChangedRows();
    for (const auto& herd : herds) {
        EXPECT_NEAR(herd.fCoordinate01X, 112 + 6 * static_cast<float>(&herd - herds.data()), 1);
        EXPECT_EQ(herd.npc_count, 6);
        EXPECT_EQ(herd.fradius, 6);
        EXPECT_EQ(herd.Regen_time, 20);
    }
}

TEST_F(TerrainEditorTest, TellsWhatHasBeenMoved)
{
    drag({92, 102}, {94, 100});
    std::cout << editor->ChangedRows();
    drag({89, 142}, {89, 140}, 2);
    drag({100, 191}, {100, 180}, 2);
    std::cout << editor->ChangedRows();
}
