/*
 * Drives the terrain editor with simulated pointer, wheel and key input, and checks the outcome in
 * the row data of the markers and in the text of ChangedRows(). The fixture opens a zone and runs
 * a first frame. A test then aims the camera at a place, converts ground coordinates to pixels,
 * and presses, drags or sends a key there. Pixels depend on the current camera, so the view has to
 * be aimed before a place is converted. Input takes effect while frames run, so the helpers run
 * some after what they send.
 */
#include "developers/TerrainEditor.h"

#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "tables/ContentTables.h"
#include "tables/SqliteDatabase.h"

#include <gtest/gtest.h>
#include <regex>

namespace
{
// These are key positions, not characters. press() sends the character 'x' with both, so the
// editor can tell the keys apart by their position alone.
constexpr int keyN = 17, keyX = 27;

/// Fixture that opens the terrain editor for `zone`, with simulated mouse and keyboard.
class TerrainEditorTest : public testing::Test
{
protected:
    // Opens the zone before the body of a test runs, and keeps the editor that was found for the
    // whole test. A derived fixture can pass another zone, by name or by number.
    explicit TerrainEditorTest(const std::string& zone = "WillowFord")
    {
        App::setDataPath(folder.path);
        // A fixed step makes the simulated time of a frame independent of the speed of the
        // computer.
        Time::setFrameStep(0.05);
        TerrainEditor::Open(zone);
        editor = Scenes::findComponent<TerrainEditor>();
        Frame::run();
    }

    // Places the camera 30 above the ground point and 15 towards lower z, so that it looks down
    // steeply along positive z with the point in the centre of the view. The tests also use this
    // to choose where a copied marker will land.
    void lookAt(float x, float z)
    {
        const Vec3 ground(x, TECommon::GetHeightAll(x, z), z), from = ground + Vec3(0, 30, -15);
        Camera::main()->object()->setWorldPosition(from);
        Camera::main()->object()->setWorldRotation(Quat::looking(ground - from));
        Frame::run();
    }
    // The result is used without a check for a place that has no pixel, so callers aim the camera
    // at the surroundings first.
    static Vec2 pixelOf(Vec3 place) { return Camera::main()->toScreen(place).value(); }
    static Vec2 pixelOf(float x, float z) { return pixelOf({x, TECommon::GetHeightAll(x, z), z}); }
    // Presses and releases the key before the next frame starts, then runs three frames in which
    // the editor can react.
    static void press(int place)
    {
        TouchInput::key('x', true, place);
        TouchInput::key('x', false, place);
        for (int frame = 0; frame < 3; ++frame) Frame::run();
    }
    /// Drags the marker at `from` to `to`. Both positions are x and z coordinates on the ground. `wheel`: steps of the mouse
    /// wheel before the release.
    void drag(Vec2 from, Vec2 to, float wheel = 0)
    {
        // Both ends are converted with the camera aimed at `from`, so `to` must be visible from
        // there. If both are the same place, the drag is a mere tap, which selects a marker
        // without moving it.
        lookAt(from.x, from.y);
        TouchInput::down(0, pixelOf(from.x, from.y));
        Frame::run();
        TouchInput::move(0, pixelOf(to.x, to.y));
        Frame::run();
        // The wheel turns while the pointer is still down, so it acts on the marker that is being
        // held. The tests use it to resize a gate and to turn a villager.
        if (wheel != 0) TouchInput::wheel(pixelOf(to.x, to.y), wheel);
        Frame::run();
        TouchInput::up(0, pixelOf(to.x, to.y));
        Frame::run();
    }

    // Looks only at the root objects of the active scene. The id is compared by value even if one
    // side is signed and the other is not. Callers that use the result at once rely on the marker
    // being there.
    template <class Marker> static Ref<Marker> markerOf(int32_t id)
    {
        for (const auto& root : Scenes::active()->roots())
            if (const auto marker = root->get<Marker>(); marker && std::cmp_equal(marker->data.dwID, id)) return marker;
        return nullptr;
    }

    /// Returns the highlighted name, which belongs to the selected marker. Empty if no marker is selected.
    static std::string golden()
    {
        // The names of all labels that are not white are joined, so a comparison with one name
        // also fails if a second label is highlighted.
        std::string names;
        for (const auto& label : UIRoot::find()->object()->getAllBelow<Label>())
            if (label->color() != Color{1, 1, 1}) names += label->text();
        return names;
    }

    // Members are destroyed in reverse order, so the folder outlives the reference to the editor.
    const TemporaryFolder folder;
    Ref<TerrainEditor> editor;
};
} // namespace

// The copies are checked by a round trip: the text of ChangedRows() has to be accepted by
// makeTables() and come back from the database as rows.
TEST_F(TerrainEditorTest, AddsCopiesOfTheSelectedSpawnArea)
{
    lookAt(115, 90);
    press(keyN);
    EXPECT_EQ(editor->ChangedRows(), "") << "no marker is selected";
    drag({112, 155}, {112, 155});
    EXPECT_EQ(golden(), "14 Old Sow") << "the wrong marker is selected";
    // Selecting a second marker must release the first: golden() would otherwise return both
    // names.
    drag({109, 147}, {109, 147});
    EXPECT_EQ(golden(), "11 Wild Boar ×6");
    // Turned like this, the view offers no ground on which a copy could stand, so the key must add
    // nothing although a marker is selected.
    Camera::main()->object()->setWorldRotation(Quat::euler({-60, 0, 0}));
    press(keyN);
    EXPECT_EQ(editor->ChangedRows(), "") << "a tap changes no row, and markers need ground";
    // Each copy lands where the camera looks, which gives three herds at z = 90 that are 6 apart.
    for (const float x : {112.0f, 118.0f, 124.0f}) {
        lookAt(x, 90);
        press(keyN);
    }

    // The changed rows work in a file of a host's own.
    const auto content = folder.path / "tables";
    // The new file is added to a full copy of the existing tables, so its rows have to fit
    // together with all of them, including their ids.
    std::filesystem::copy(App::contentPath() / "tables", content, std::filesystem::copy_options::recursive);
    SafeFile file(content / "mine.txt");
    file.write(editor->ChangedRows());
    file.commit();
    ASSERT_NO_THROW(makeTables(content, folder.path / "new.db", folder.path / "texts.txt")) << editor->ChangedRows();
    SqliteDatabase database;
    database.Open(folder.path / "new.db");
    // The range of 2 on both sides of z = 90 allows for the inexact place of a copy. The order by
    // x is needed because the loop below derives the expected position from the index.
    const auto herds =
        database.ExecuteQueryList<_TABLE_POSITION>("SELECT * FROM tb_mobile_position WHERE nZone_Number = 101 AND "
                                                   "fCoordinate01Z BETWEEN 88 AND 92 AND npcID1 = 3001"
                                                   " ORDER BY fCoordinate01X");
    ASSERT_EQ(herds.size(), 3u) << editor->ChangedRows();
    for (const auto& herd : herds) {
        // The difference of the addresses is the index of the herd: 112, 118 and 124 for the
        // indices 0, 1 and 2.
        EXPECT_NEAR(herd.fCoordinate01X, 112 + 6 * static_cast<float>(&herd - herds.data()), 1);
        // These values come from the selected area, whose label showed ×6 above.
        EXPECT_EQ(herd.npc_count, 6);
        EXPECT_EQ(herd.fradius, 6);
        EXPECT_EQ(herd.Regen_time, 20);
    }
}

TEST_F(TerrainEditorTest, ListsRowsOfMovedMarkers)
{
    drag({92, 102}, {94, 100}); // a villager
    drag({92, 102}, {92, 102}); // the marker has moved
    // The gate stays at its centre (100, 191) and only changes its size. The expected row below is
    // symmetric around it: 95 to 105 in x, and 187 to 195 in z.
    drag({100, 191}, {100, 191}, 2);
    const std::string rows = editor->ChangedRows();
    std::smatch person;
    // Only the id and the changed columns may be listed. The line number is left open so that
    // edits of zones.txt do not break the test, and the two groups catch the new coordinates.
    ASSERT_TRUE(std::regex_search(rows, person,
                                  std::regex("^# Into the row that is in zones.txt:\\d+:\n\\[tb_mobile_position\\]\n\n"
                                             "dwID \\| fCoordinate01X \\| fCoordinate01Z\n"
                                             "2    \\| (\\S+) +\\| (\\S+)\n")))
        << rows;
    // The tolerance is needed because the target was reached by way of a pixel.
    EXPECT_NEAR(std::stof(person[1]), 94, 0.3f);
    EXPECT_NEAR(std::stof(person[2]), 100, 0.3f);
    EXPECT_TRUE(rows.ends_with("\ndwID | fBoxMinX | fBoxMinZ | fBoxMaxX | fBoxMaxZ\n"
                               "1    | 95       | 187      | 105      | 195\n"))
        << rows;

    // The tables accept no positions outside the zone.
    const auto gate = Scenes::findObject("trgEventObject")->get<TriggerEventData>();
    // The gate is 10 wide, so its centre may not come closer than 5 to the edge of the zone. At x
    // = 6 the box starts at 1, which is accepted.
    gate->object()->setWorldPosition({7, 0, 190});
    Frame::run();
    drag({7, 190}, {6, 190});
    EXPECT_NEAR(gate->data.fBoxMinX, 1, 0.3f);
    // At x = 3 the box would start at -2, so the whole move is refused. The next line tries to
    // cross the same edge by growing.
    drag({6, 190}, {3, 190});
    drag({6, 190}, {6, 190}, 5);
    EXPECT_NEAR(gate->data.fBoxMinX, 1, 0.3f) << "position and size are unchanged";
    EXPECT_NEAR(gate->data.fBoxMaxX, 11, 0.3f);
    gate->object()->setWorldPosition({192, 0, 190});
    Frame::run();
    // The box reaches from 187 to 197 here. With its centre at 197 it would end at 202, so the
    // gate has to stay where it was.
    drag({192, 190}, {197, 190});
    EXPECT_NEAR(gate->data.fBoxMaxX, 197, 0.3f) << "the gate has left the zone";
}

TEST_F(TerrainEditorTest, MarkerFollowsThePointerOnSlopes)
{
    // Selects a villager whose copy is then placed at the slope. The copy gets the id 4, by which
    // it is found below.
    drag({92, 102}, {92, 102});
    lookAt(32, 120);
    press(keyN);
    const auto person = markerOf<NPCPositionData>(4)->object();
    // The marker is held at its top, so this is the point that has to stay under the pointer, not
    // the foot on the ground.
    const auto head = [&] { return pixelOf(person->worldPosition() + Vec3(0, TECommon::ObjHeight, 0)); };
    Vec2 finger = head();
    const float low = person->worldPosition().y;
    TouchInput::down(0, finger);
    Frame::run();
    // The path has three legs of 12 steps each. The first leads 12 × 18 = 216 pixels to the left.
    // The distance is checked after each step, because an error that grows on the slope could
    // cancel out by the end.
    for (const Vec2 way : {Vec2{-18, 0}, {0, 14}, {9, -7}})
        for (int step = 0; step < 12; ++step) {
            finger = finger + way;
            TouchInput::move(0, finger);
            Frame::run();
            EXPECT_LT((head() - finger).length(), 12) << person->worldPosition().x << ", " << person->worldPosition().z;
        }
    TouchInput::up(0, finger);
    // Makes sure that the path really led uphill. On level ground the checks above would prove
    // little.
    EXPECT_GT(person->worldPosition().y, low + 2);
}

/// The visible effect of a gate must move with its marker.
TEST_F(TerrainEditorTest, SealsFollowTheirMarkers)
{
    // The effect is found by its name, which ends with the id of the gate. The marker with this id
    // must exist, because its position is read before the effect is checked.
    const auto isSealed = [](int32_t way) {
        const auto seal = Scenes::findObject("FX_zone_" + std::to_string(way));
        const Vec3 place = markerOf<TriggerEventData>(way)->object()->worldPosition();
        return seal && (seal->worldPosition() - place).length() < 0.1f;
    };
    // The drag also leaves the gate selected, so that the key N below copies it. The copy has the
    // id 6.
    drag({100, 191}, {110, 180});
    EXPECT_NEAR(markerOf<TriggerEventData>(1)->object()->worldPosition().x, 110, 2);
    EXPECT_TRUE(isSealed(1));
    lookAt(96, 170);
    press(keyN);
    EXPECT_TRUE(isSealed(6));
    press(keyX);
    // isSealed() cannot be used here, since it needs the marker that the undo takes away.
    EXPECT_FALSE(Scenes::findObject("FX_zone_6"));
}

TEST_F(TerrainEditorTest, UndoRestoresMovedAndCopiedMarkers)
{
    press(keyX); // nothing to undo
    // The move and the turn change the same marker, and a single X has to take back both.
    drag({98, 112}, {102, 108});
    drag({102, 108}, {102, 108}, 3); // turns the marker
    EXPECT_NE(editor->ChangedRows(), "");
    press(keyX);
    EXPECT_EQ(editor->ChangedRows(), "");

    lookAt(105, 100);
    press(keyN);
    const std::string copied = editor->ChangedRows();
    EXPECT_NE(copied, "");
    // A copy takes over the values of its original except for this column.
    EXPECT_EQ(copied.find("dwMovesTo"), copied.npos) << "the copy would move with the story:\n" << copied;
    press(keyX);
    // Only one copy was added, so the second press also checks that a surplus undo does no harm.
    press(keyX);
    EXPECT_EQ(editor->ChangedRows(), "");
    EXPECT_EQ(golden(), "");
}

class SharedSceneTest : public TerrainEditorTest
{
protected:
    // The zone is given by its number here, and the help text shows its name as well.
    SharedSceneTest() : TerrainEditorTest("222") {}
};

/// Several dungeons share a scene.
TEST_F(SharedSceneTest, HelpListsZonesWithTheSameScene)
{
    const std::string help = UIRoot::find()->object()->getBelow<Label>()->text();
    EXPECT_TRUE(help.starts_with("[b]The Flooded Shaft, Deeper[/b], 222. The same place is also: 221, ")) << help;
}

TEST_F(TerrainEditorTest, CameraMovesWithKeysAndMouse)
{
    constexpr int keyW = 26;
    lookAt(100, 100);
    const auto eye = Camera::main()->object();
    // Returns how far the camera moves while `how` and two more frames run. The keys need no extra
    // frames, but the wheel does, since press() runs its own.
    const auto moves = [&](const std::function<void()>& how) {
        const Vec3 before = eye->worldPosition();
        how();
        Frame::run();
        Frame::run();
        return eye->worldPosition() - before;
    };
    const Vec3 walked = moves([] { press(keyW); }), wheeled = moves([] { TouchInput::wheel({600, 300}, 2); });
    // The camera looks steeply down, yet walking must keep its height. The wheel, in contrast,
    // moves along the view, and therefore mostly down.
    EXPECT_GT(walked.z, 0.5f);
    EXPECT_NEAR(walked.y, 0, 0.01f);
    EXPECT_LT(wheeled.y, -5) << "in the direction of view";
    const float before = eye->worldRotation().toEuler().y;
    TouchInput::turn({100, 0});
    Frame::run();
    // A mouse movement of 100 turns the view by 25 degrees, which is a quarter of a degree for
    // each unit.
    EXPECT_NEAR(eye->worldRotation().toEuler().y - before, 25, 0.1f);
}

TEST_F(TerrainEditorTest, MarkerReadsAndWritesItsRow)
{
    const auto area = GameObject::create("area")->add<NPCPositionData>();
    // Values are assigned in the order of the columns and may be text or numbers. The list may end
    // early: the radius is missing here and gets its minimum.
    area->LoadData({"7", "101", "1", 3001});
    EXPECT_EQ(area->data.fradius, 0.5f) << "the minimum";
    area->data.fPatrolWait = 1.23456f;
    area->data.fCoordinate02X = 5;
    // The result has as many values as were asked for. Positions without a field are null, and
    // fractions are rounded to three decimals, so 1.23456 becomes 1.235.
    const auto values = area->SaveData(60);
    ASSERT_EQ(values.size(), 60u);
    EXPECT_EQ(values[0], Json(7));
    EXPECT_EQ(values[13], Json(1.235));
    EXPECT_TRUE(values[59].isNull());

    const auto other = GameObject::create("other")->add<NPCPositionData>();
    other->LoadData({8, 102});
    // The id 8 has to survive the copying, because it identifies the row of the target.
    other->SetDataCopy(*area);
    EXPECT_EQ(other->data.dwID, 8u);
    EXPECT_EQ(other->data.npcID1, 3001);
    EXPECT_EQ(other->data.fCoordinate02X, 0) << "copies keep their own positions";

    // Markers of other zones are hidden, and do not change.
    other->data.nZone_Number = 102;
    // The open zone is 101. If the editor still wrote the new position into this row, x would
    // become 50 instead of staying 0.
    other->object()->setWorldPosition({50, 0, 50});
    Frame::run();
    EXPECT_FALSE(other->object()->get<Model>()->shows);
    EXPECT_EQ(other->data.fCoordinate01X, 0);

    // A villager keeps the direction of its row. Positions in the river are marked in red.
    const auto person = GameObject::create("person")->add<NPCPositionData>();
    person->data = {.dwID = 9, .nZone_Number = 101, .DirectY = 200, .fCoordinate01X = 92, .fCoordinate01Z = 102};
    // The direction goes from the row to the object and must still be 200 after PutDown(). The
    // tolerance covers the conversion to a rotation and back.
    person->SetVauleToTransform();
    person->PutDown();
    EXPECT_NEAR(person->data.DirectY, 200, 0.01f);
    EXPECT_EQ(person->GetObjectColor(), (Color{1, 1, 1, TECommon::ObjMtrlAlpha}));
    person->object()->setWorldPosition({130, 0, 73});
    // The colour is checked after PutDown() has run at the new place.
    person->PutDown();
    EXPECT_EQ(person->GetObjectColor(), (Color{1, 0, 0, TECommon::ObjMtrlAlpha}));
}

// Works without the fixture, whose constructor would open an existing zone. The name differs only
// slightly from a real one, and still must not be accepted in its place.
TEST(TerrainEditorNamesTest, UnknownZoneErrorListsExistingZones)
{
    const TemporaryFolder folder;
    App::setDataPath(folder.path);
    try {
        TerrainEditor::Open("WillowFort");
        FAIL();
    } catch (const std::invalid_argument& problem) {
        EXPECT_NE(std::string(problem.what()).find("WillowFord"), std::string::npos) << problem.what();
    }
}
