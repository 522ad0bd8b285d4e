// Layout tests of all windows.

#include "../engine/ui/Touchables.h"
#include "engine/Log.h"
#include "engine/ui/Toggle.h"
#include "ui/KeyButton.h"
#include "ui/WindowList.h"
#include "Windows.h"

namespace
{
struct Size
{
    int width, height;
};
// Common 16:9, wide 20:9 and narrow 4:3 screens, so that both kinds of deviation from the usual
// shape are covered.
constexpr Size sizes[] = {{1280, 720}, {2400, 1080}, {1024, 768}};

// Climbs from the part itself through its parents until it meets one whose recipe is a template.
// Past the root the reference is null, which gives false.
bool isInRow(Ref<GameObject> part)
{
    while (part && !(part->recipe && part->recipe->isTemplate)) part = part->parent();
    return static_cast<bool>(part);
}
} // namespace

// Collects log messages about layout files while the windows of a test are built, so that one
// check at the end can report them together with their texts.
class LookTest : public Windows
{
protected:
    LookTest()
    {
        Log::subscribe({&log_, [this](const std::string& text, const std::string&, Log::Type type) {
                            // Messages at the information level, and those that do not mention a
                            // ".prefab" file, are ignored.
                            if (type != Log::Information && text.find(".prefab") != text.npos) faults += text + '\n';
                        }});
    }
    std::string faults; // problems in layout files

private:
    Object log_;
};

TEST_F(LookTest, EveryWindowFitsEveryScreen)
{
    std::map<int, NGType> groups; // toggle groups are global, and must be unique for each window
    for (const auto& [width, height] : sizes) {
        Screen::setSize(width, height);
        for (const WindowKind& kind : windowList()) {
            auto& data = entry(kind.ngType);
            // Kinds of windows without a layout file cannot be built, so they are skipped.
            if (!Layouts::has(data.fileName)) continue;
            // A window that is already loaded would keep the state it got earlier, so it is
            // removed and built anew at the current size.
            if (data.IsLoaded()) windows->RemoveNGUI(data);
            data.Load(NGUIManager::NGUIData::LoadType::RealTime, true);
            ASSERT_TRUE(data.IsLoaded()) << data.fileName;
            run(0.3f);
            const std::string problems = problemsOfTouchables(data.ngui->object());
            EXPECT_EQ(problems, "") << enumName(kind.ngType) << " at " << width << " x " << height;
            for (const auto& toggle : data.ngui->object()->getAllBelow<Toggle>(true)) {
                // Group 0 stands for toggles that belong to no group, so many windows may share
                // it.
                if (toggle->group == 0) continue;
                // try_emplace() keeps the first window entered for a group and returns it on later
                // finds. The same window at another screen size therefore matches itself, while a
                // second window with that number fails.
                EXPECT_EQ(groups.try_emplace(toggle->group, kind.ngType).first->second, kind.ngType)
                    << toggle->group << " in " << enumName(kind.ngType);
            }
            for (const auto& button : data.ngui->object()->getAllBelow<Button>(true)) {
                const std::string text = button->label ? button->label->text() : "";
                const bool closes =
                    (text == "×" && button->spriteName(Control::State::Normal) == "sign") || text == "Cancel";
                // A button counts as closing if it is labelled "Cancel", or "×" on the "sign"
                // picture. It then needs a KeyButton so that the back key can press it. Buttons in
                // template rows are exempt, since they belong to one entry of a list and not to
                // the window.
                EXPECT_TRUE(!closes || isInRow(button->object()) || button->object()->get<KeyButton>())
                    << "the back key does not press " << button->object()->name << " of " << enumName(kind.ngType);
            }
            // Removed before the next one is built, so that no two of these windows overlap.
            windows->RemoveNGUI(data);
        }
    }
    EXPECT_EQ(faults, "");
}

/// Tests windows of the widget gallery, whose layouts are generated from the fields of their classes.
TEST_F(LookTest, GeneratedWindowsFollowTheScreen)
{
    for (const char* name : {"GalleryMail", "GalleryGuild", "GalleryBag", "GalleryRename"}) {
        // The window is built once at this size and then has to follow the changes while it stays
        // open, whereas the test above builds its windows anew for each size.
        Screen::setSize(1280, 720);
        const auto window = Layouts::make(std::string("Gallery/") + name + ".prefab", windows->managerCamera);
        run(0.3f);
        for (const auto& [width, height] : sizes) {
            Screen::setSize(width, height);
            run(0.3f);
            EXPECT_EQ(problemsOfTouchables(window), "") << name << " at " << width << " x " << height;
        }
        window->setActive(false);
        window->destroy();
    }
}
