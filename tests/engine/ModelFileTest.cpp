/*
 * Reads a small glTF figure and checks the bones, meshes and clips made from it, then damages the
 * figure in many ways and checks that it is refused. foreignFigure builds the file in memory, and
 * read passes its bytes to ModelFile without touching the disk. The last test replaces pieces of
 * the same JSON text and loads the results through Assets and Layouts. Its search texts must match
 * foreignFigure exactly, so a change there has to be repeated below.
 */
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Log.h"
#include "engine/Model.h"
#include "engine/render/Picture.h"
#include "engine/Skeleton.h"
#include "Glb.h"
#include "TemporaryFolder.h"

#include <gtest/gtest.h>

namespace
{
// The picture is saved to a path, so its bytes take a detour through a temporary folder.
std::string png(uint32_t color)
{
    const TemporaryFolder folder;
    Picture picture(2, 2);
    std::ranges::fill(picture.pixels(), color);
    picture.savePng(folder.path / "a.png");
    return readFile(folder.path / "a.png");
}

/// Returns a glTF file with unusual features, such as a skeleton in centimetres, two skins, and splines.
Glb foreignFigure()
{
    Glb glb;
    // The order of these calls gives the accessors their numbers, which the JSON below uses. A new
    // one belongs at the end, or the later numbers shift.
    glb.add<float>("VEC3", 3, {0, 150, 0, 10, 150, 0, 0, 160, 0});           // 0: positions
    // The numbers are positions in the "joints" list of the skin, where 0 is the hand and 1 the
    // hips. The first vertex follows the hand, the second the hips, and the third both.
    glb.add<uint8_t>("VEC4", 4, {0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0});       // 1: joints
    glb.add<float>("VEC4", 4, {1, 0, 0, 0, 1, 0, 0, 0, 0.25f, 0.75f, 0, 0}); // 2: weights
    glb.add<float>("VEC2", 2, {0, 0, 1, 0, 0, 1});                           // 3: texture coordinates
    glb.add<uint16_t>("SCALAR", 1, {0, 1, 2});                               // 4: indices
    // Matrices are stored column by column, so the translation is in the last four numbers. The
    // hand is 50 above the hips at 100, hence -150 and -100.
    glb.add<float>("MAT4", 16,
                   {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -150, 0, 1, // 5: inverse bind matrices of hand and hips
                    1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -100, 0, 1});
    glb.add<float>("SCALAR", 1, {0, 1});                                                  // 6: key times
    // A spline has three vectors per key: incoming tangent, value and outgoing tangent. With zero
    // tangents, the height goes from 50 to 150 and is flat at both ends.
    glb.add<float>("VEC3", 3, {0, 0, 0, 0, 50, 0, 0, 0, 0, 0, 0, 0, 0, 150, 0, 0, 0, 0}); // 7: a spline
    // Quaternions in the order x, y, z, w: no rotation, then half a turn about y.
    glb.add<float>("VEC4", 4, {0, 0, 0, 1, 0, 1, 0, 0});                                  // 8: half a rotation
    const size_t red = glb.addBytes(png(0xFF0000FF));
    // References are positions in the lists, counted from 0. Hips has the nodes 0 and 4 as
    // children, so the hand is listed before its parent. The armature scales everything below it
    // by 0.01, which turns centimetres into metres.
    glb.text = R"({
        "asset": {"version": "2.0"},
        "nodes": [
            {"name": "Hand", "translation": [0, 50, 0]},
            {"name": "Hips", "translation": [0, 100, 0], "children": [0, 4]},
            {"name": "Armature", "scale": [0.01, 0.01, 0.01], "children": [1, 3, 5]},
            {"name": "Body", "mesh": 0, "skin": 0},
            {"name": "dummy_weapon", "translation": [20, 0, 0]},
            {"name": "Head", "mesh": 1, "skin": 1},
            {"name": "Stone", "mesh": 1, "matrix": [0.01, 0, 0, 0, 0, 0.01, 0, 0, 0, 0, 0.01, 0, -3, 0, 0, 1]}
        ],
        "skins": [{"joints": [0, 1], "inverseBindMatrices": 5}, {"joints": [0, 1], "inverseBindMatrices": 5}],
        "meshes": [
            {"primitives": [
                {"attributes": {"POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2, "TEXCOORD_0": 3}, "indices": 4, "material": 0},
                {"attributes": {"POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2}, "material": 1}]},
            {"primitives": [{"attributes": {"POSITION": 0, "JOINTS_0": 1, "WEIGHTS_0": 2}}]}
        ],
        "materials": [
            {"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}, "alphaMode": "MASK"},
            {"pbrMetallicRoughness": {"baseColorFactor": [0.2140, 0, 1, 1]}}
        ],
        "textures": [{"source": 0}],
        "images": [{"bufferView": )" +
               std::to_string(red) + R"(, "mimeType": "image/png"}],
        "animations": [{
            "name": "Armature|Wave",
            "samplers": [{"input": 6, "output": 7, "interpolation": "CUBICSPLINE"}, {"input": 6, "output": 8, "interpolation": "STEP"},
                         {"input": 6, "output": 8}],
            "channels": [{"sampler": 0, "target": {"node": 0, "path": "translation"}}, {"sampler": 1, "target": {"node": 1, "path": "rotation"}},
                         {"sampler": 2, "target": {"node": 4, "path": "rotation"}}],
            "extras": {"events": [{"time": 0.5, "function": "second", "data": {"_hitList": []}}, {"time": 0, "function": "first", "text": "a"}]}
        }]
    })";
    return glb;
}

Held<ModelFile> read(const std::string& bytes)
{
    // The callback returns the same bytes whatever path is asked for; the file name is just a
    // label.
    return ModelFile::from([&](const std::string&) { return bytes; }, "Figure.glb");
}

void expectNear(Vec3 value, Vec3 expected)
{
    // Scaling and rotation round their results, so exact equality would be too strict.
    EXPECT_LT((value - expected).length(), 1e-4f) << value.x << " " << value.y << " " << value.z;
}
} // namespace

TEST(ModelFileTest, ReadsFilesOfOtherTools)
{
    const auto file = read(foreignFigure().file());
    // The armature does not become a bone; its scale is worked into the others, whose own scale is
    // 1. dummy_weapon is one, although no skin lists it.
    ASSERT_EQ(file->bones.size(), 3u);
    // Places are relative to the parent. The weapon's x of 20 becomes -0.2, as reading mirrors the
    // x axis.
    for (const auto& [name, parent, place] : {std::tuple("Hips", "", Vec3(0, 1, 0)),
                                              {"Hand", "Hips", {0, 0.5f, 0}},
                                              {"dummy_weapon", "Hips", {-0.2f, 0, 0}}})
    {
        const auto& bone = file->bones[static_cast<size_t>(file->findBone(name))];
        // For the hips the parent name is empty, so this also requires that findBone gives the
        // value that marks a bone without a parent.
        EXPECT_EQ(bone.parent, file->findBone(parent)) << name;
        expectNear(bone.rest.position, place);
        expectNear(bone.rest.scale, {1, 1, 1});
    }

    // In the bind pose, skinning does not move the meshes. A moved hand moves its vertices.
    const auto skeleton = GameObject::createInactive("figure")->add<Skeleton>();
    skeleton->file = file;
    // The object was created inactive so that the skeleton has its file before it becomes active.
    skeleton->object()->setActive(true);
    const auto& body = file->meshes.at("Body");
    // Both primitives of the mesh are joined, with three vertices each. The second has no indices
    // and uses its vertices in order.
    ASSERT_EQ(body->vertices.size(), 6u);
    expectNear(body->vertices[1].position, {-0.1f, 1.5f, 0});
    // The heaviest bone comes first, although the file lists 0.25 before 0.75. Of 255, the shares
    // are about 191 and 64, which add up to 255 again.
    EXPECT_EQ(body->vertices[2].weights, (std::array<uint8_t, 4>{191, 64, 0, 0}));
    const size_t hand = body->vertices[0].bones[0], hips = body->vertices[1].bones[0];
    expectNear(skeleton->matrices(body->skin)[hand].point({-0.1f, 1.5f, 0}), {-0.1f, 1.5f, 0});
    // The pose is changed in place, so posed() has to follow before the matrices are read again.
    // The hips are the parent of the hand and stay where they are.
    skeleton->pose()[static_cast<size_t>(file->findBone("Hand"))].position.y += 1;
    skeleton->posed();
    expectNear(skeleton->matrices(body->skin)[hand].point({-0.1f, 1.5f, 0}), {-0.1f, 2.5f, 0});
    expectNear(skeleton->matrices(body->skin)[hips].point({-0.1f, 1.5f, 0}), {-0.1f, 1.5f, 0});
    // The node's matrix gives 10 * 0.01 - 3 = -2.9, which mirroring turns into 2.9.
    expectNear(file->meshes.at("Stone")->vertices[1].position, {2.9f, 1.5f, 0});
    EXPECT_EQ(file->whole()->vertices.size(), 9u); // without the stone, which has no skin

    // The textured and the coloured material share one texture. The colour is converted to sRGB.
    const Picture& picture = *body->picture;
    auto colorAt = [&](const MeshVertex& v) {
        // The rows of the picture run against the v coordinate, hence 1 - v.
        const auto x = static_cast<size_t>(v.uv.x * static_cast<float>(picture.width())),
                   y = static_cast<size_t>((1 - v.uv.y) * static_cast<float>(picture.height()));
        return picture.pixels()[y * static_cast<size_t>(picture.width()) + x];
    };
    // The vertices with the plain material point at white, so that multiplying by the texture
    // leaves their own colour unchanged.
    for (size_t i = 0; i < 6; ++i) EXPECT_EQ(colorAt(body->vertices[i]), i < 3 ? 0xFF0000FF : 0xFFFFFFFF) << i;
    // A linear 0.2140 is about 0.5 in sRGB, or 127 of 255. 0 and 1 stay the same.
    EXPECT_EQ(body->vertices[3].color, (std::array<uint8_t, 4>{127, 0, 255, 255}));
    // The material names no cutoff, so the glTF default for "MASK" applies.
    EXPECT_EQ(body->cutoff, 0.5f);
}

TEST(ModelFileTest, ClipsKeepSplinesStepsAndEvents)
{
    const auto file = read(foreignFigure().file());
    // The clip is called "Armature|Wave" in the file; the part up to the bar is dropped.
    const Clip* wave = file->findClip("Wave");
    ASSERT_TRUE(wave);
    EXPECT_EQ(wave->length, 1);
    EXPECT_FALSE(wave->loops);
    // One second has 30 steps and therefore 31 moments, counting both ends. Each moment stores one
    // place per bone, which the index in the lambda below follows.
    ASSERT_EQ(wave->places.size(), 31 * file->bones.size());
    auto at = [&](const char* bone, size_t moment) {
        return wave->places[moment * file->bones.size() + static_cast<size_t>(file->findBone(bone))];
    };
    expectNear(at("Hand", 15).position, {0, 1, 0});
    // Moment 6 is at t = 0.2, where 3t² - 2t³ = 0.104. From 50 to 150 that gives 60.4 centimetres;
    // a straight line would give 70.
    expectNear(at("Hand", 6).position, {0, 0.604f, 0}); // eased at the start
    // "STEP" holds the first rotation until the second key, so the half turn appears at the last
    // moment and not before.
    EXPECT_EQ(at("Hips", 29).rotation, Quat());
    expectNear(at("Hips", 30).rotation * Vec3(1, 0, 0), {-1, 0, 0});
    // Without a named interpolation the rotation is even: 10 of 30 steps are a third of 180
    // degrees. The angle is negative because of the mirrored axis.
    expectNear(at("dummy_weapon", 10).rotation * Vec3(0, 0, 1), Quat::about({0, 1, 0}, -60) * Vec3(0, 0, 1));

    // The file lists the later event first, so they are sorted by time. An event with "data"
    // instead of "text" gets it as JSON text.
    ASSERT_EQ(wave->events.size(), 2u);
    EXPECT_EQ(wave->events[0].function + wave->events[0].text, "firsta");
    EXPECT_EQ(wave->events[1].text, R"({"_hitList":[]})"); // an empty list is kept
}

/// Checks that damaged model files are logged, and that a model with such a file becomes a simple box.
TEST(ModelFileTest, RefusesDamagedFiles)
{
    const Glb whole = foreignFigure();
    std::map<std::string, std::string> files;
    // Works on a copy and replaces the first match, so each file has a single fault. The key
    // describes the change and appears in the message when a check fails.
    auto change = [&](const std::string& from, const std::string& to) {
        Glb glb = whole;
        const size_t at = glb.text.find(from);
        ASSERT_NE(at, std::string::npos) << from;
        glb.text.replace(at, from.size(), to);
        files[from + " → " + to] = glb.file();
    };
    change(R"("indices": 4)", R"("indices": 0)"); // floats
    change(R"("indices": 4)", R"("indices": 99)");
    change(R"("POSITION": 0)", R"("POSITION": -1)");
    // Accessor 4 holds single numbers, where four joints per vertex are needed.
    change(R"("JOINTS_0": 1)", R"("JOINTS_0": 4)");
    change(R"("joints": [0, 1])", R"("joints": [0, 77])");
    change(R"("joints": [0, 1])", R"("joints": [0])");
    change(R"("joints": [0, 1])", R"("joints": [0, 1, 1])");     // matrices for two joints
    change(R"("children": [0, 4])", R"("children": [0, 4, 2])"); // a cycle
    change(R"("children": [0, 4])", R"("children": [0, 4, 3])"); // two parents
    change(R"("skin": 0)", R"("skin": 5)");
    change(R"("mesh": 0)", R"("mesh": 1000000)");
    change(R"("source": 0)", R"("source": 4)");
    // Accessor 6 has two single numbers, where the spline needs six vectors.
    change(R"("output": 7)", R"("output": 6)");
    change(R"("sampler": 1)", R"("sampler": 9)");
    change(R"("node": 4)", R"("node": 44)");
    for (const auto& [name, value] : {std::pair("count", Json(4'000'000'000)), {"byteOffset", Json(1'000'000)}}) {
        Glb glb = whole;
        Json changed = Json::array();
        // The loop changes copies, so they are collected in a new list that then replaces the old
        // one.
        for (Json accessor : glb.accessors.items()) {
            accessor.set(name, value);
            changed.add(accessor);
        }
        glb.accessors = changed;
        files[name + value.text()] = glb.file();
    }
    Glb deep = whole;
    deep.extras = std::string(50'000, '[') + std::string(50'000, ']');
    files["lists in lists"] = deep.file();
    Glb endless = whole;
    // These bytes are an infinite float and overwrite the first number of the data. The length is
    // given because the text contains zeros, at which it would otherwise end.
    endless.data.replace(0, 4, "\0\0\x80\x7F", 4);
    files["an endless number"] = endless.file();
    const std::string bytes = whole.file();
    // The cuts leave nothing, a part of the headers, half of the file, and a file that lacks its
    // last 8 bytes.
    for (const size_t length : {size_t(0), size_t(15), bytes.size() / 2, bytes.size() - 8})
        files["cut off at " + std::to_string(length)] = bytes.substr(0, length);

    std::string problems;
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type) { problems += text; });
    Log::subscribe(logged);
    for (const auto& [what, content] : files) {
        // Cleared for each file, so that an earlier message cannot pass for a report about this
        // one.
        problems.clear();
        // A request for a .json file gets a layout that shows the mesh "Body"; other paths get the
        // damaged bytes.
        Assets::setFiles([&](const std::string& path) {
            const char* layout = R"({"components": {"Model": {"mesh": "Figure.glb#Body"}}})";
            return std::optional(path.ends_with(".json") ? layout : content);
        });
        const auto model = Layouts::make("Figure.prefab")->get<Model>();
        // A box has 6 faces with 4 vertices each, whereas the body of the intact figure has 6
        // vertices.
        EXPECT_EQ(model->mesh->vertices.size(), 24u) << what;
        EXPECT_NE(problems, "") << what;
        // All files share the name Figure.glb, so the model has to be unloaded before the next
        // content can be read.
        model->object()->destroy();
        Frame::run(); // unloads the model
    }
    // The last callback refers to a text in files, so it is removed before that map goes away.
    Assets::setFiles(nullptr);
    Log::unsubscribe(logged);
}
