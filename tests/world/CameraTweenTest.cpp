/*
 * Checks how cut-scene files are packed and read back, then plays cut-scenes in a running zone.
 * The file tests pack JSON into bytes and load them through a reader that returns those bytes, so
 * they need no files. The zone tests share one fixture, whose callbacks append a letter to a
 * string when a cut-scene ends; that string shows which ones ended and in what order. After a zone
 * change, the fixture's reference to the tween manager must be fetched again before its helpers
 * are used.
 */
#include "world/CameraTween.h"
#include "../SampleIds.h"
#include "engine/Camera.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/ui/TouchHandler.h"
#include "InZone.h"
#include "world/CameraTweenManager.h"
#include "world/EntityMyself.h"

namespace
{
/// Reads a cut-scene file with the content `bytes`.
Held<CameraTweenFile> load(const std::string& bytes)
{
    return CameraTweenFile::from([&](const std::string&) { return bytes; }, "CameraTween.bytes");
}
} // namespace

TEST(CameraTweenFileTest, ReadsWrittenFiles)
{
    const std::string longName(200, 'x');
    const std::string bytes = CameraTweenFile::pack(Json::parse(R"({
        "Gate": [
            {"type": "Warp", "target": "GameObjectName", "targetname": ")" +
                                                                longName + R"(", "warpPos": [1, 2.5, -3]},
            {"type": "Fadeout", "tweenTime": 0.75},
            {"type": "Path", "tweenTime": 2, "nodes": [[1, 2, 3], [4, 5, 6]], "targetPos": [0.5, 0, 7],
                "targetData": {"tweenTime": 1.5, "nodes": [[7, 8, 9]]}}
        ],
        "Nothing": []
    })"));
    // A step takes 529 bytes apart from its variable part. The 200-letter name needs two length
    // bytes, while "Gate" and "Nothing" need one each. The sum is 4 + 9 + 1587 + 202 + 10 + 12 =
    // 1824 bytes.
    constexpr size_t step = 529, none = 1 + 4;
    EXPECT_EQ(bytes.size(), 4 + (1 + 4 + 4) + 3 * step + (2 + longName.size()) + 2 * none + (1 + 7 + 4));

    const auto file = load(bytes);
    ASSERT_EQ(file->tweens.size(), 2);
    std::string text;
    // SaveData appends, so the three steps end up in one text in file order. The fade-out has
    // neither target nor nodes and yields two lines only, and nodes are numbered from 1.
    for (const CameraTweenData& data : file->tweens.at("Gate").CameraDataList) data.SaveData(text);
    EXPECT_EQ(text, "\t\tTweenType: Warp,\n"
                    "\t\tTarget: GameObjectName,\n"
                    "\t\t\tTargetName: " +
                        longName +
                        ",\n"
                        "\t\tWarpPos: \"1, 2.5, -3\",\n"
                        "\t\tTweenType: Fadeout,\n"
                        "\t\tTweenTime: 0.75,\n"
                        "\t\tTweenType: Path,\n"
                        "\t\tTarget: TweenObject,\n"
                        "\t\t\tTargetPos: \"0.5, 0, 7\",\n"
                        "\t\tTweenTime: 2,\n"
                        "\t\tNodeCount: 2,\n"
                        "\t\t\tNode_1: \"1, 2, 3\",\n"
                        "\t\t\tNode_2: \"4, 5, 6\",\n"
                        "\t\tTargetPath: True,\n"
                        "\t\t\tTargetTweenTime: 1.5,\n"
                        "\t\t\tTargetNodeCount: 1,\n"
                        "\t\t\tiTargetNode_1: \"7, 8, 9\",\n");
}

TEST(CameraTweenFileTest, KeepsCutScenesBeforeADamagedOne)
{
    const std::string bytes = CameraTweenFile::pack(
        Json::parse(R"({"First": [{"type": "Fadein"}], "Second": [{"type": "Path", "nodes": [[1, 2, 3]]}]})"));
    // The second cut-scene holds a single step at the end of the file, so the offset is counted
    // backwards: 529 - 36 = 493 bytes before the end. The assertion below stops the test if the
    // layout changes and another byte would be damaged.
    const size_t nodeCount = bytes.size() - 529 + 4 + 4 + 12 + 12 + 4; // offset of the second cut-scene's node count
    ASSERT_EQ(bytes[nodeCount], 1);
    // A file with 21 nodes is as invalid here as it is for pack() in the next test. The plus sign
    // in the failure message prints the character as a number.
    for (const char count : {char(21), char(-1)}) {
        std::string damaged = bytes;
        damaged[nodeCount] = count;
        const auto file = load(damaged);
        ASSERT_EQ(file->tweens.size(), 1) << +count;
        EXPECT_TRUE(file->tweens.contains("First"));
    }
    // The list has 100,001 steps. Such a cut-scene is dropped when it is read, although pack()
    // writes it.
    std::string endless = R"({"type": "Warp"})";
    for (int i = 0; i < 100'000; ++i) endless += R"(, {"type": "Warp"})";
    const Json films = Json::parse(R"({"First": [{"type": "Fadein"}], "Second": [)" + endless + "]}");
    EXPECT_EQ(load(CameraTweenFile::pack(films))->tweens.size(), 1);
    // One missing byte at the end costs the last cut-scene only, and an empty file gives an empty
    // list instead of an error.
    EXPECT_EQ(load(bytes.substr(0, bytes.size() - 1))->tweens.size(), 1);
    EXPECT_EQ(load("")->tweens.size(), 0);
}

TEST(CameraTweenFileTest, RejectsInvalidSteps)
{
    // One node and twenty more make 21.
    std::string tooLong = "[0, 0, 0]";
    for (int i = 0; i < 20; ++i) tooLong += ", [0, 0, 0]";
    // The steps have an unknown type, a key in the wrong case, a node with one coordinate, and too
    // many nodes in each of the two paths. The first three are wrapped in std::string because all
    // elements of the list must have the same type.
    for (const std::string& step :
         {std::string(R"("type": "Wrap")"), std::string(R"("tweentime": 3)"), std::string(R"("nodes": [[1]])"),
          R"("nodes": [)" + tooLong + "]", R"("targetData": {"nodes": [)" + tooLong + "]}"})
        EXPECT_THROW(CameraTweenFile::pack(Json::parse(R"({"Gate": [{)" + step + "}]}")), JsonError) << step;
}

namespace
{
class CutSceneTest : public InZone
{
protected:
    Ref<CameraTweenManager> tweens = Scenes::findComponent<CameraTweenManager>();
    std::string told; // letters of the cut-scenes that have ended

    void start(const std::string& name, const std::string& tells)
    {
        // The name of the letter is copied into the callback, which can run long after start() has
        // returned.
        tweens->TweenStart(name, [this, tells] { told += tells; });
    }
    Ref<Camera> camera() const { return tweens->goTweenCamera->getBelow<Camera>(); } // null while it is inactive
    bool showsField() const
    {
        const auto windows = NGUIManager::instance();
        return !tweens->isPlaying() && Camera::main() && !camera() && !windows->IsLoadedOpened(NGType::CameraTween) &&
               !windows->IsLoadedOpened(NGType::CameraFade) && windows->IsLoadedActive(NGType::MainJoystick);
    }
    bool showsCutScene() const
    {
        return tweens->isPlaying() && !Camera::main() && camera() &&
               !NGUIManager::instance()->IsLoadedActive(NGType::MainJoystick);
    }
};
} // namespace

TEST_F(CutSceneTest, CutSceneStartsInItsAreaAndPlaysOnce)
{
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return hasArrived() && GameData::Inst()->curZoneID == forest; }));
    // The manager found by the fixture belonged to the previous zone.
    tweens = Scenes::findComponent<CameraTweenManager>();
    const auto own = entities->_MyChar;
    const auto walkTo = [&](float z) { return own->MoveToPos(*Navigation::nearest({91, 3, z}, 3), false); };
    own->_navAgent->warp(*Navigation::nearest({93, 3, 125}, 3));
    run(0.3);

    ASSERT_TRUE(walkTo(142));
    ASSERT_TRUE(waitFor([&] { return showsCutScene(); }, 5));
    const Vec3 place = own->entityGO->worldPosition();
    float longestWay = 0;
    ASSERT_TRUE(waitFor(
        [&] {
            // This must come first, because camera() is null once the cut-scene has ended.
            if (!tweens->isPlaying()) return true;
            const Vec3 now = camera()->object()->worldPosition();
            longestWay = std::max(longestWay, (now - place).length());
            // A ray straight down from the camera must hit something, otherwise the camera has
            // sunk below the terrain.
            const auto ground = Physics::ray({now, {0, -1, 0}}, 100, 1);
            EXPECT_TRUE(ground) << "below the ground at " << now.x << ", " << now.y << ", " << now.z;
            return false;
        },
        30));
    EXPECT_GT(longestWay, 50);
    EXPECT_TRUE(showsField());
    EXPECT_LT((own->entityGO->worldPosition() - place).length(), 1) << "the character moves during the cut-scene";

    // The character leaves the area and enters it a second time, which must not start the
    // cut-scene again.
    ASSERT_TRUE(walkTo(120));
    run(4);
    ASSERT_TRUE(walkTo(142));
    run(4);
    EXPECT_FALSE(tweens->isPlaying());
}

TEST_F(CutSceneTest, CharacterPausesDuringACutSceneAndContinues)
{
    // While hunting, the character does not attack during the cut-scene.
    const auto own = entities->_MyChar;
    const auto blows = [&] { return service.count<_PACKET_REQUEST_PLAYER_ATTACK>(); };
    own->Warp(*Navigation::nearest({109, 3, 150}, 3));
    Pilot::press("InterMainJoystick.toggleAuto");
    ASSERT_TRUE(waitFor([&] { return blows() > 0; }));
    start("MistWolves", "a");
    // The count is taken a moment after the start, so that an attack sent in between does not
    // count as one during the cut-scene.
    run(0.2);
    const int before = blows();
    const Vec3 place = own->entityGO->worldPosition();
    run(3);
    // If the cut-scene had already ended, the comparisons below would say nothing about the pause.
    ASSERT_TRUE(showsCutScene());
    EXPECT_EQ(blows(), before);
    EXPECT_LT((own->entityGO->worldPosition() - place).length(), 0.01f);
    Pilot::press("InterCameraTween.BtnSkip");
    EXPECT_TRUE(waitFor([&] { return blows() > before; }));
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);

    // Auto-travel through the area of a cut-scene.
    std::vector<EntityMyself::eAutoMove> reports;
    const Vec3 goal(93, 3, 145);
    own->AutoMove(
        forest, goal, [&](EntityMyself::eAutoMove report) { reports.push_back(report); }, {}, "", 0,
        EntityMyself::CurrentBehaviour::Normal);
    ASSERT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedOpened(NGType::CameraTween); }, 120));
    ASSERT_TRUE(waitFor([&] { return !reports.empty(); }));
    // Exactly one report must arrive: the cut-scene interrupts the journey without ending or
    // repeating it.
    EXPECT_EQ(reports, std::vector{EntityMyself::eAutoMove::_Done});
    EXPECT_TRUE(own->distanceCheck(goal, 1.8f));
}

TEST_F(CutSceneTest, CutSceneEndsAfterSkipReplacementAndZoneChange)
{
    start("no such one", "a");
    // No frame has run since the start, so an unknown name calls the callback at once.
    EXPECT_EQ(told, "a");
    EXPECT_TRUE(showsField());

    start("MistWolves", "b");
    run(3);
    EXPECT_TRUE(showsCutScene());
    Pilot::press("InterCameraTween.BtnSkip");
    run(0.3);
    EXPECT_EQ(told, "ab");
    EXPECT_TRUE(showsField());

    // The back key skips the cut-scene, also during the fade.
    start("MistWolves", "c");
    run(0.2);
    Finger::key(Key::Back);
    run(0.3);
    EXPECT_EQ(told, "abc");
    EXPECT_TRUE(showsField());

    // A new cut-scene replaces the running one.
    start("MistWolves", "d");
    run(1);
    start("MistWolves", "e");
    // The callback of "d" runs within the start of "e", which itself has not ended yet.
    EXPECT_EQ(told, "abcd");
    run(1);
    EXPECT_TRUE(showsCutScene());

    // A cut-scene starts when another one ends.
    tweens->ForceSkip();
    // The callback starts "f" while ForceSkip() is still ending this cut-scene. Ending the old one
    // must not clear away the new one.
    tweens->TweenStart("MistWolves", [&] { start("MistWolves", "f"); });
    EXPECT_EQ(told, "abcde");
    tweens->ForceSkip();
    run(1.1);
    EXPECT_TRUE(showsCutScene());

    // The player leaves the zone.
    const Ref<CameraTweenManager> before = tweens;
    Pilot::goTo(102);
    // The old reference becomes null when its zone goes. Waiting for hasArrived() alone could
    // succeed while the character is still in the old zone.
    ASSERT_TRUE(waitFor([&] { return !before && hasArrived(); }));
    tweens = Scenes::findComponent<CameraTweenManager>();
    EXPECT_EQ(told, "abcdef");
    EXPECT_TRUE(showsField());
}
