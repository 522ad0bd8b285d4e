/*
 * Tests loading of assets by path from packed bundles, from the program's own files and from a
 * host that serves bundles on demand. The fixture writes a small set of source files, packs them
 * in start() and hands the manager to the test. Background requests are answered only while frames
 * run, so the tests alternate between requests, a number of frames and a look at what has arrived.
 * The last two tests do without the fixture and read the program's real content, where the time
 * needed is not known and they wait in real time.
 */
#include "assets/ResourceManager.h"

#include "../engine/Glb.h"
#include "assets/AssetBundleOptions.h"
#include "assets/CacheFileEntry.h"
#include "engine/Animator.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/Sound.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Texture.h"
#include "PackedContent.h"

namespace
{
/// Part of the test window Cabinet.
class Drawer : public Component
{
public:
    std::string wood;
    LAYOUT_FIELDS(wood)
};
PART("UI/Parts/Drawer.json", Drawer)
class Cabinet : public Component
{
public:
    // Filled from the layout entry of the same name, which also gives the part's object its name.
    Ref<Drawer> drawer;
    LAYOUT_FIELDS(drawer)
};
TEMPLATE("UI/Cabinet.prefab", Cabinet)

class ResourceManagerTest : public PackedContent
{
protected:
    ResourceManagerTest()
    {
        // The window refers to an atlas, a picture and a mesh. Later tests rely on these three
        // dependencies: with the layout itself they make four bundles to download.
        write("UI/Window.json", R"({"children": {
            "icon": {"type": "Sprite", "atlas": "UI/Common.png", "spriteName": "check"},
            "map": {"type": "Texture", "picture": "Images/Map.png"},
            "figure": {"components": {"Model": {"mesh": "Models/Stone.glb#Flat"}}}}})");
        Glb stone{R"({"asset": {"version": "2.0"}, "nodes": [{"name": "Flat", "mesh": 0}],
                      "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}]})"};
        // Three corners of three floats each, one triangle. It is the first accessor, number 0,
        // which POSITION refers to above.
        stone.add<float>("VEC3", 3, {0, 0, 0, 1, 0, 0, 0, 0, 1});
        write("Models/Stone.glb", stone.file());
        write("Models/Wolf.controller", R"({"while": [{"clip": "Wait"}]})");
        writePicture("UI/Common.png", 32);
        write("UI/Common.json", R"({"check": {"width": 8, "height": 4}})");
        writePicture("Images/Map.png", 16);
        write("_ExtraBundles/ShopTab.json", R"(["tab"])");
        write("scenes/House.json", R"({"children": {"door": {}}})");
        copyFile("Sounds/Voice/greeting.wav");
    }
    void copyFile(const std::string& path) const
    {
        // Copying does not create the target's folder, so that comes first.
        create_directories((content / path).parent_path());
        copy(programContent / path, content / path);
    }
    void start(bool withBundles = true)
    {
        // Without bundles the library starts empty, and they have to come from the host. The files
        // must be installed before Setup runs.
        install(withBundles);
        resources = ResourceManager::instance();
        resources->Setup("http://patch/");
    }
    static void frames(int count)
    {
        while (count--) Frame::run();
    }

    Ref<ResourceManager> resources;
};
} // namespace

TEST_F(ResourceManagerTest, LoadsAllAssetTypesByPath)
{
    start();
    const auto window = resources->Load<ObjectTemplate>("UI/Window.prefab");
    ASSERT_TRUE(window);
    const auto made = window->make();
    EXPECT_EQ(made->name, "Window");
    const auto icon = made->find("icon")->get<Sprite>();
    EXPECT_TRUE(icon->atlasSprite());
    // Paths ignore case, and the picture's path leads to the same atlas object that the sprite
    // uses. The .asset path below is another name for it.
    EXPECT_EQ(resources->Load<Atlas>("ui/COMMON.png"), icon->atlas());
    EXPECT_EQ(resources->Load<Atlas>("UI/Common.asset")->picture()->width(), 32);
    EXPECT_EQ(resources->LoadAll("UI/Common.asset").size(), 2u);
    EXPECT_EQ(resources->Load<Picture>("Images/Map.png"), made->find("map")->get<Texture>()->picture());
    EXPECT_EQ(resources->Load<TextAsset>("_ExtraBundles/ShopTab.json")->bytes, "[\"tab\"]");
    EXPECT_NEAR(resources->Load<AudioClip>("Sounds/Voice/Greeting.wav")->length(), 0.6f, 0.1f);
    EXPECT_TRUE(std::dynamic_pointer_cast<AnimatorController>(resources->Load("Models/Wolf.controller")));
    // A mesh keeps its file loaded.
    EXPECT_EQ(resources->Load<ModelFile>("Models/Stone.glb")->whole(), made->find("figure")->get<Model>()->mesh);

    EXPECT_FALSE(resources->Load("UI/Missing.prefab"));
    // An asset of another type than the one asked for gives null, not a wrong cast.
    EXPECT_FALSE(resources->Load<Picture>("UI/Window.prefab"));
    EXPECT_TRUE(resources->Exists("Images/map.PNG"));
    EXPECT_FALSE(resources->Exists("UI/Missing.prefab"));
    // The path is that of the packed bundle, not of a plain picture, hence its header. An unknown
    // asset gives an empty string.
    EXPECT_EQ(readFile(resources->GetAssetPath("Images/Map.png")).substr(0, 6), "BUNDLE");
    EXPECT_EQ(resources->GetAssetPath("Images/Missing.png"), "");
}

TEST_F(ResourceManagerTest, LoadsFilesMissingFromTheCatalogueFromTheProgram)
{
    // Neither install nor Setup is called, so the catalogue is empty. Load falls back to the
    // content folder, still ignoring case, while Exists and GetGroupInAssets look only at the
    // catalogue.
    resources = ResourceManager::instance();
    App::setContentPath(content);
    EXPECT_TRUE(resources->Load<ObjectTemplate>("ui/window.prefab"));
    EXPECT_TRUE(resources->Load<Picture>("IMAGES/map.png"));
    EXPECT_FALSE(resources->Exists("Images/Map.png"));
    EXPECT_TRUE(resources->GetGroupInAssets(0).empty());
}

TEST_F(ResourceManagerTest, WindowsFitThisVersionAtAnyHost)
{
    // These layouts go into the bundles and differ from what this program expects. The Drawer.json
    // written to the content folder after start() must win, so the wood is "pine" and the object
    // keeps the field's name, "drawer".
    write("UI/Cabinet.json", R"({"drawer": {"name": "of another version"}})");
    write("UI/Parts/Drawer.json", R"({"wood": "old"})");
    start();
    create_directories(App::contentPath() / "UI/Parts");
    std::ofstream(App::contentPath() / "UI/Parts/Drawer.json") << R"({"wood": "pine"})";
    const auto drawer = resources->Load<ObjectTemplate>("UI/Cabinet.prefab")->make()->get<Cabinet>()->drawer;
    EXPECT_EQ(drawer->object()->name, "drawer");
    EXPECT_EQ(drawer->wood, "pine");
}

TEST_F(ResourceManagerTest, LoadsALayoutWithItsDependenciesInTheBackground)
{
    start();
    std::string heard;
    auto listen = [&](const char* name) {
        return ResourceManager::AssetListener([&heard, name](const Held<Asset>& asset) {
            heard += std::string(name) + (asset ? " " : "(none) ");
            // Each listener throws after noting its call. The later ones must be called all the
            // same, or the text below would end early.
            throw std::runtime_error("a broken window");
        });
    };
    resources->LoadAsync("UI/Window.prefab", [&](const Held<Asset>& window) {
        heard += "window ";
        // Dependencies are already loaded.
        EXPECT_TRUE(resources->GetFileEntry("ui/common.png")->IsAlive());
        EXPECT_TRUE(resources->GetFileEntry("images/map.png")->IsAlive());
        EXPECT_TRUE(resources->GetFileEntry("models/stone.glb")->IsAlive());
        // This puts a Window into the scene, which has to be destroyed before its files can be
        // unloaded further down.
        EXPECT_TRUE(std::dynamic_pointer_cast<ObjectTemplate>(window)->make()->find("icon"));
    });
    resources->LoadAsync("UI/Missing.prefab", listen("missing"));
    resources->LoadAsync("Images/Map.png", listen("map"));
    resources->LoadAsync("Images/Map.png", listen("map"));
    resources->LoadAllAsync("UI/Common.asset",
                            [&](const std::vector<Held<Asset>>& all) { heard += std::to_string(all.size()); });
    // Nothing is called from within LoadAsync, not even for a path that does not exist.
    EXPECT_EQ(heard, "");
    frames(2);
    // The answers come in the order of the requests, and a missing asset is answered with null.
    // The final 2 is the number of assets in the atlas file.
    EXPECT_EQ(heard, "window missing(none) map map 2");

    // A damaged dependency makes the request fail.
    heard.clear();
    // As long as the window lives, its picture stays loaded and the shortened file would not be
    // read again. So the object goes first, a frame completes that, and the collection then
    // unloads the files.
    Scenes::findObject("Window")->destroy();
    frames(1);
    resources->GarbageCollection();
    std::filesystem::resize_file(resources->GetAssetPath("Images/Map.png"), 10);
    resources->LoadAsync("UI/Window.prefab", listen("window"));
    frames(2);
    EXPECT_EQ(heard, "window(none) ");
}

TEST_F(ResourceManagerTest, ScenesReplaceOthersOrJoinThem)
{
    start();
    std::vector<std::string> told;
    resources->beforChangeOfSceen.add([&](const std::string& name) { told.push_back("before " + name); });
    resources->afterChangeOfScene.add([&](const std::string& name) {
        told.push_back("after " + name + (Scenes::findObject("door") ? " door" : ""));
    });
    // The callback hands over the load when it starts; keeping it lets the test look at its result
    // afterwards.
    Held<SceneLoad> load;
    resources->LoadSceneAsync(
        "House", [&](const Held<SceneLoad>& started) { load = started; }, false);
    frames(2);
    ASSERT_TRUE(load && load->done && !load->failed);
    EXPECT_EQ(Scenes::active()->name, "House");
    // House is not replaced this time: its door is still found in the last event. Both events are
    // sent although the fixture writes no scene of this name.
    resources->LoadScene("Missing", true);
    frames(1);
    EXPECT_EQ(told,
              (std::vector<std::string>{"before House", "after House door", "before Missing", "after Missing door"}));
}

TEST_F(ResourceManagerTest, UnloadsUnusedAssets)
{
    start();
    // The listed extensions are exempt from unloading. The capitals here must also match
    // images/map.png.
    resources->Setup("http://patch", {".PNG"});
    resources->LoadScene("House", true);
    // Holding the result keeps this asset in use. The results of the next two loads are dropped at
    // once, so nothing but the rules for unloading decides about them.
    const auto tab = resources->Load("_ExtraBundles/ShopTab.json");
    resources->Load("Images/Map.png");
    resources->Load("UI/Window.prefab");
    // Looks up the entry without loading the file, so that asking does not bring it back. The keys
    // are in lower case.
    auto known = [&](const char* path) { return resources->GetFileEntry(path) != nullptr; };

    // Ten frames after this jump the scene is still within its half minute; twenty more take it
    // past. The window has a longer time and needs the second jump.
    Time::advance(28);
    frames(10);
    EXPECT_TRUE(known("scenes/house.prefab"));
    frames(20);
    EXPECT_FALSE(known("scenes/house.prefab")); // scenes are unloaded after half a minute
    EXPECT_TRUE(known("ui/window.prefab"));
    Time::advance(330);
    frames(100);
    EXPECT_FALSE(known("ui/window.prefab"));
    EXPECT_TRUE(known("images/map.png"));             // never unloaded
    EXPECT_TRUE(known("_extrabundles/shoptab.json")); // still in use
    EXPECT_EQ(resources->AssetCount(), 2);

    resources->Load("UI/Window.prefab");
    // Collecting by hand does not wait for any time to pass: the window, loaded just now and not
    // held, goes at once. The picture and the held tab remain.
    resources->GarbageCollection();
    EXPECT_FALSE(known("ui/window.prefab"));
    EXPECT_EQ(resources->fileCount(), 2);
}

TEST_F(ResourceManagerTest, StreamsBundlesOnFirstUse)
{
    AssetBundleOptions::setMode(aMode::Streaming);
    start(false);
    std::vector<std::string> errors;
    Callback<void(bool)> answer;
    resources->onErrorOfAssertDownload.add(
        [&](int32_t status, const std::string&, const std::string& file, int64_t size, Callback<void(bool)> decide) {
            errors.push_back(std::to_string(status) + " " + file + (size > 0 ? " some" : " nothing"));
            // The decision is kept and given later, which lets the test change the host between
            // the error and the retry.
            answer = decide;
        });

    // Each bundle is downloaded once, with its dependencies, and kept for the next start.
    int windows = 0;
    auto count = [&](const Held<ObjectTemplate>& window) { windows += window != nullptr; };
    resources->LoadAsync<ObjectTemplate>("UI/Window.prefab", count);
    resources->LoadAsync<ObjectTemplate>("UI/Window.prefab", count);
    frames(5);
    EXPECT_EQ(windows, 2);
    // The window and its three dependencies, once each: the second request shares the downloads of
    // the first.
    EXPECT_EQ(host->asked.size(), 4u);
    EXPECT_TRUE(resources->Load("Images/Map.png"));
    // Setup stands for a new start of the program. The bundles are found in the library, so the
    // count stays at four.
    resources->Setup("http://patch");
    EXPECT_TRUE(resources->Load("UI/Window.prefab"));
    EXPECT_EQ(host->asked.size(), 4u);

    // A synchronous request for a file in a bundle that is being downloaded.
    int house = 0;
    resources->LoadAsync("scenes/House.json", [&](const Held<Asset>& scene) { house += scene != nullptr; });
    // One frame gets the background download going. The synchronous load must not wait for it, and
    // the listener must still be called exactly once.
    frames(1);
    EXPECT_TRUE(resources->Load("scenes/House.prefab"));
    frames(5);
    EXPECT_EQ(house, 1);
    EXPECT_TRUE(errors.empty());

    // Damaged downloads are deleted. The player decides about a retry.
    host->change = [](std::string& file) { file.back() ^= 1; };
    // Only the lowest bit of the last byte differs, so the size is right and the status is 200.
    // The damage shows in the contents alone.
    EXPECT_FALSE(resources->Load("_ExtraBundles/ShopTab.json"));
    EXPECT_EQ(errors, std::vector<std::string>{"200 _extrabundles/shoptab.json some"});
    // The host must serve good files again before the answer, as a retry may start from it.
    host->change = nullptr;
    answer(true);
    EXPECT_TRUE(resources->Load("_ExtraBundles/ShopTab.json"));
    // Four for the window and its dependencies, the other four for the scene and the shop tab.
    EXPECT_EQ(host->asked.size(), 8u);

    host->folder = "/nowhere";
    int voices = 0;
    // Success adds 10 and null adds 1, so a final 10 means one successful call and no failed one
    // before it.
    resources->LoadAsync("Sounds/Voice/greeting.wav", [&](const Held<Asset>& voice) { voices += voice ? 10 : 1; });
    frames(5);
    EXPECT_EQ(errors.back(), "404 sounds/voice/greeting.wav nothing");
    host->folder = folder.path / "host";
    answer(true);
    frames(5);
    // The request stays open while the player decides and until the retry is through. Its listener
    // hears nothing of the 404.
    EXPECT_EQ(voices, 0); // waits for a second
    frames(10);
    EXPECT_EQ(voices, 10);
}

TEST(ResourceManager, ReadsOnOtherThreadsWhileTheGameGoesOn)
{
    int arrived = 0;
    for (int i = 0; i < 20; ++i)
        for (const char* path : {"Sounds/Musics/Login.ogg", "Sounds/Musics/Field1.ogg", "scenes/Gallery.prefab"})
            ResourceManager::instance()->LoadAsync(path,
                                                   [&](const Held<Asset>& asset) { arrived += asset != nullptr; });
    // 20 rounds of 3 paths make 60 answers, repeated paths included. The limit of 20 real seconds
    // keeps a lost answer from hanging the test.
    for (const double end = Time::real() + 20; arrived < 60 && Time::real() < end; Frame::waitForNext()) Frame::run();
    EXPECT_EQ(arrived, 60);
}

TEST(ResourceManager, SynchronousLoadCompletesABackgroundLoad)
{
    const auto resources = ResourceManager::instance();
    Held<Asset> arrived;
    resources->LoadAsync("Sounds/Musics/Login.ogg", [&](const Held<Asset>& asset) { arrived = asset; });
    Frame::run();
    const auto atOnce = resources->Load("Sounds/Musics/Login.ogg");
    // The synchronous load returns the asset without calling the waiting listener. That follows in
    // a later frame, with the same object.
    ASSERT_TRUE(atOnce && !arrived);
    for (const double end = Time::real() + 20; !arrived && Time::real() < end; Frame::waitForNext()) Frame::run();
    EXPECT_EQ(arrived, atOnce);
}
