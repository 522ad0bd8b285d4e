// Tests of icon generation, with the game's items.

#include "developers/IconImageGenerate.h"

#include "../ui/Windows.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "Pilot.h"

#include <fstream>

namespace
{
// Prepares the game's tables and windows, and collects logged errors for comparison. The tests
// write a list of item numbers, let the capture scene generate icons from it, and examine the
// files.
class IconPictures : public Windows
{
protected:
    IconPictures()
    {
        makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
        open();
        create_directories(lists);
        Log::subscribe(logged);
    }
    // The subscriber uses this object, so it is removed before the members are destroyed.
    ~IconPictures() override { Log::unsubscribe(logged); }

    /// Writes `items` into the file `list`, and presses `button` to generate their icons. Returns the names of all icon files.
    std::set<std::string> take(const char* list, const std::string& items, const char* button)
    {
        // The temporary stream is closed at the end of the statement, so the complete list is on
        // disk before the scene loads.
        std::ofstream(lists / list) << items;
        const auto loading = Scenes::load("IconImageCapture");
        Pilot::until([&] { return loading->done; });
        Pilot::press(std::string("IconImageCapture.") + button);
        const auto tool = Scenes::findComponent<IconImageGenerate>();
        // Capturing goes on over many frames, so the files are listed only after the tool reports
        // its end.
        EXPECT_TRUE(Pilot::until([&] { return !tool->isCaptureProcess; }));
        EXPECT_TRUE(Pilot::find(std::string("IconImageCapture.") + button)) << "the button is enabled again";
        std::set<std::string> files;
        // The folder may be missing if nothing was captured; iterating over it would then throw.
        if (exists(RenderCamera::GetTargetPath()))
            for (const auto& file : std::filesystem::directory_iterator(RenderCamera::GetTargetPath()))
                files.insert(file.path().filename());
        return files;
    }
    /// Returns the share of an icon's pixels that are not fully transparent.
    static float covered(const char* name)
    {
        const auto picture = Picture::load(RenderCamera::GetTargetPath() / name);
        EXPECT_EQ(picture->pixels().size(), 512u * 512u) << name;
        // The top byte is the opacity: 0x01000000 counts as seen, 0x00FFFFFF does not.
        const auto seen = std::ranges::count_if(picture->pixels(), [](uint32_t pixel) { return pixel >> 24 != 0; });
        return static_cast<float>(seen) / (512 * 512);
    }

    const std::filesystem::path lists = App::dataPath() / "Datas/Work/IconImageCapture";
    std::string problems;
    // Initialised before the constructor body subscribes it, although it is declared last.
    const Log::Subscriber logged = [this](const std::string& text, const std::string&, Log::Type type) {
        if (type == Log::Type::Error) problems += text + "\n";
    };
};
} // namespace

TEST_F(IconPictures, ArmourHasFrontAndSideIcons)
{
    ASSERT_TRUE(Window::openOffscreen(640, 360));
    // The list mixes both kinds of line ends, a blank line and two wrong entries. Only 2001 and
    // 2003 are items, and each gives a front (F) and a side (S) icon; the wrong entries are logged
    // and do not stop the rest.
    EXPECT_EQ(take("itemlist_armor.txt", "2001\r\nabc\n99\n\n2003\n", "btnArmor"),
              (std::set<std::string>{"Hemp_Robe_F.png", "Hemp_Robe_S.png", "Crane_Robe_F.png", "Crane_Robe_S.png"}));
    EXPECT_EQ(problems, "There is no item abc.\nThere is no item 99.\n");
    const float ahead = covered("Crane_Robe_F.png"), side = covered("Crane_Robe_S.png");
    EXPECT_GT(ahead, 0.1f);
    EXPECT_LT(ahead, 0.6f);
    EXPECT_GT(side, 0.05f);
    // A figure seen from the side is narrower than from the front, so equal shares would mean that
    // it was not turned.
    EXPECT_LT(side, ahead);
}

TEST_F(IconPictures, WeaponIconShowsOnlyTheWeapon)
{
    ASSERT_TRUE(Window::openOffscreen(640, 360));
    // Item 2001 is armour and is refused here. The last line has no line end and must still be
    // read.
    EXPECT_EQ(take("itemlist_weapon.txt", "2001\n1303", "btnWeapon"), std::set<std::string>{"Spear_03_F.png"});
    EXPECT_EQ(problems, "Item 2001 is no weapon.\n");
    // A spear is thin: half a percent is about 1310 of the 262144 pixels.
    EXPECT_GT(covered("Spear_03_F.png"), 0.005f);
    EXPECT_TRUE(std::filesystem::exists(lists / "itemlist_armor.txt")) << "an empty list was created";
    // Drops the earlier message, so that only the one caused by the empty armour list is compared.
    problems = "";
    Pilot::press("IconImageCapture.btnArmor");
    EXPECT_EQ(problems, "itemListArmor.Count is zero !!!!\n");
}
