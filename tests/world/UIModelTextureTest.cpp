// Tests of character models in windows, with the game's tables and models.

#include "world/UIModelTexture.h"

#include "../ui/Windows.h"
#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/ui/Finger.h"
#include "engine/ui/TouchEvents.h"
#include "engine/ui/UIRoot.h"
#include "net/protocol/records/Creatures.h"
#include "player/Effects.h"
#include "world/EntityMgr.h"
#include "world/EntityUINpc.h"
#include "world/PlayerBuildChar.h"
#include "world/RenderTextureMng.h"

namespace
{
// Smallest window that can show a model: its layout has the one UIModelTexture that the tests look
// at, so they need none of the game's own windows.
class ModelWindow : public NGUIBehaviour
{
public:
    Ref<UIModelTexture> uiModelTexture;
    LAYOUT_FIELDS(uiModelTexture)
};
TEMPLATE("Test/ModelWindow.prefab", ModelWindow)

class WindowModels : public Windows
{
protected:
    // The character's record has to be complete before a window opens, because the model is built
    // from the record of `_MyChar`.
    WindowModels()
    {
        makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
        open();
        own.info = record(eCLASS::CLASS_1);
        entities->_MyChar = &own;
    }
    // Undoes the file source that ShowsTheLastChosenNpc replaces. It is static and would outlive
    // the fixture, so later tests would find no files if that test ended early.
    ~WindowModels() override { Assets::setFiles(nullptr); }

    // Each call makes a new record that differs only in the class, so a changed model can only
    // come from the class or from what a test adds itself.
    static Held<_CREATURE_PC> record(eCLASS wclass)
    {
        const auto made = std::make_shared<_CREATURE_PC>();
        made->eClass = wclass;
        made->eGender = eGENDER::GENDER_MALE;
        made->eFaction = eFACTION::FACTION_ORDER;
        made->eGrade = eGRADE::GRADE_1;
        return made;
    }
    Ref<UIModelTexture> openWindow() { return openAs(window); }
    // Creates the window at the first call only. Later calls activate the same object again, which
    // lets the tests tell reopening a window from making a new one. The caller's reference decides
    // which window is meant.
    Ref<UIModelTexture> openAs(Ref<GameObject>& window) const
    {
        if (!window) window = Layouts::make("Test/ModelWindow.prefab", windows->managerCamera);
        window->setActive(true);
        return window->get<ModelWindow>()->uiModelTexture;
    }
    // Looks the window up at each call instead of keeping it, since ClosedWindowReleasesItsTexture
    // removes it and a kept reference would lead to the old one.
    static Ref<InterModelCamera> camera()
    {
        return NGUIManager::instance()->GetUI<InterModelCamera>(NGType::ModelCamera, true);
    }

    const Ref<EntityMgr> entities = EntityMgr::instance();
    EntityMyself own;
    Ref<GameObject> window;
};
} // namespace

TEST_F(WindowModels, CharacterBlinksAndTurnsByDragging)
{
    int loaded = 0;
    entities->LoadUICharacter([&] { ++loaded; });
    const auto panel = openWindow(); // while the model loads
    run(1);
    EXPECT_EQ(loaded, 1);
    const Ref<GameObject> figure = entities->uiCharacter->entityGO;
    EXPECT_EQ(figure->parent(), camera()->goModel);
    EXPECT_TRUE(figure->isActive());
    // The widget shows the camera's own render target, not a copy, so whatever the camera draws
    // next appears in the window.
    EXPECT_EQ(panel->uiTexture->picture(), camera()->cameraModel->target);

    const auto& face = entities->uiCharacter->_PBC->_character->_equipItem[+Character::eEquipParts::FACE]._item;
    int closed = 0;
    // Samples ten seconds in steps of 0.1 s. The eyes count as closed while the visible part of
    // the face's texture starts right of its left edge. These are samples, not blinks: a blink
    // that spans two steps counts twice, hence the range from 2 to 6.
    for (int i = 0; i < 100; ++i) {
        run(0.1f);
        closed += face->getBelow<Model>()->look.part.x0 > 0;
    }
    EXPECT_GE(closed, 2);
    EXPECT_LE(closed, 6);

    int clicks = 0;
    TouchEvents::of(panel->uiTexture->object())->onClick.add([&] { ++clicks; });
    // Comparing directions instead of angles makes the check independent of the rotation the model
    // starts with.
    const Vec3 before = figure->rotation() * Vec3(0, 0, 1);
    Finger().drag(panel->uiTexture->object(), {40, 0});
    // Half a degree for each unit dragged, with the opposite sign: 40 to the right give -20
    // degrees about the vertical axis. The drag must not count as a click as well.
    const Vec3 turned = Quat::about({0, 1, 0}, -20) * before;
    EXPECT_NEAR(((figure->rotation() * Vec3(0, 0, 1)) - turned).length(), 0, 1e-4f);
    EXPECT_EQ(clicks, 0);

    // A character of another class has other models.
    int updated = 0;
    entities->UpdateUICharacter(record(eCLASS::CLASS_4), [&] { ++updated; });
    // The callback must wait for the new models, so it may not run inside the call itself.
    EXPECT_EQ(updated, 0);
    run(1);
    EXPECT_EQ(updated, 1);
    EXPECT_NE(entities->uiCharacter->_PBC->_character->_equipItem[+Character::eEquipParts::ARMOR]._key.find("PC_A"),
              std::string::npos);
}

TEST_F(WindowModels, ModelAndBackgroundAreAligned)
{
    const auto panel = openWindow();
    // The sprite is moved and resized after the first check, so aligning once would not be enough
    // here.
    panel->runOnlyOnce = false;
    const auto& sprite = panel->spriteBackground;
    // Projects two opposite corners of the quad, which is one unit wide, and compares them with
    // the sprite's corners inside the picture. For example, a picture 400 wide and a sprite 300
    // wide, 30 right of its middle, give 200 + 30 - 150 = 80 and 200 + 30 + 150 = 380. Two
    // opposite corners fix both place and size.
    const auto expectAligned = [&] {
        const auto& view = *camera();
        const Vec3 middle = sprite->object()->position() - panel->uiTexture->object()->position();
        const auto half = [](int size) { return static_cast<float>(size) / 2; };
        for (const Vec2 side : {Vec2{-1, -1}, Vec2{1, 1}}) {
            const auto seen = view.cameraModel->toScreen(view.quad->object()->toWorld({side.x / 2, side.y / 2}));
            // An assertion, because the next lines read the point. It leaves only the lambda, not
            // the test.
            ASSERT_TRUE(seen);
            EXPECT_NEAR(seen->x, half(panel->uiTexture->width()) + middle.x + side.x * half(sprite->width()), 0.1f);
            EXPECT_NEAR(seen->y, half(panel->uiTexture->height()) + middle.y + side.y * half(sprite->height()), 0.1f);
        }
    };
    run(0.5f);
    expectAligned();
    sprite->object()->setPosition(sprite->object()->position() + Vec3(30, -20));
    sprite->setSize(300, 700);
    run(0.5f);
    expectAligned();
}

TEST_F(WindowModels, ClosedWindowReleasesItsTexture)
{
    const auto panel = openWindow();
    run(0.5f);
    // Only compared later, never dereferenced, so a plain pointer is enough.
    const Picture* const first = panel->uiTexture->picture().get();
    ASSERT_TRUE(first);
    window->setActive(false);
    EXPECT_FALSE(panel->uiTexture->picture());
    EXPECT_FALSE(windows->IsLoadedOpened(NGType::ModelCamera));
    EXPECT_FALSE(camera()->cameraModel->isActive()) << "without a texture, the camera would draw on the screen";
    openWindow();
    run(0.5f);
    // The size is unchanged, so the texture given back on closing has to return instead of a new
    // one.
    EXPECT_EQ(panel->uiTexture->picture().get(), first);

    // The model is destroyed with the window of its camera. The next window loads another one.
    window->setActive(false);
    entry(NGType::ModelCamera).RemoveNGUI();
    run(0.5f);
    openWindow();
    run(0.5f);
    EXPECT_EQ(entities->uiCharacter->entityGO->parent(), camera()->goModel);

    // Closed before the model has loaded.
    window->setActive(false);
    openWindow();
    window->setActive(false);
    run(0.5f);
    // The load that ends during the run must not bring the camera back for a window that is
    // already closed.
    EXPECT_FALSE(windows->IsLoadedOpened(NGType::ModelCamera));
}

TEST_F(WindowModels, ShowsPurchasedEffectsOfTheDisplayedCharacter)
{
    // Slots count from 0 and ids from 1, so slot 2 holds effect 3, which the last check of this
    // test reads back.
    for (int32_t i = 0; _EFFECT_DATA & effect : own.info->EffectData) {
        effect.nSerial = effect.nEffectID = ++i;
        AddTime(effect, 1000);
    }
    own.info->EquipItem[0].nItemID = 1102;
    openWindow();
    run(2);
    // A missing part gives false. A part that exists must also have all its models on the
    // interface's layer, including those of nested objects.
    const auto shows = [this](const char* part) {
        const auto found = Character::FindChildByName(part, entities->uiCharacter->entityGO);
        if (!found) return false;
        for (const auto& model : found->getAllBelow<Model>(true))
            EXPECT_EQ(model->object()->layer, LayerManager::NGUI) << part;
        return true;
    };
    EXPECT_TRUE(shows("Light1"));
    EXPECT_TRUE(shows("Lotus"));
    EXPECT_NE(entities->uiCharacter->_PBC->_character->EquipWeapon._keyfx.find("Moonlight"), std::string::npos);

    // The new record has no effects. Showing it must replace what is displayed without writing
    // into the player's own record.
    entities->UpdateUICharacter(record(eCLASS::CLASS_1), {}); // another character
    run(1);
    EXPECT_FALSE(shows("Lotus"));
    EXPECT_EQ(own.info->EffectData[2].nEffectID, 3) << "the own character has lost an effect";
}

TEST_F(WindowModels, LatestOfTwoWindowsUsesTheCamera)
{
    Screen::setSize(2560, 1440);
    const auto first = openWindow();
    // The layout is 1280 units wide, so on a screen of 2560 each unit covers two pixels and 300 x
    // 400 becomes 600 x 800.
    first->uiTexture->setSize(300, 400);
    run(0.5f);
    EXPECT_EQ(first->uiTexture->picture()->width(), 600) << "one pixel for each pixel on the screen";
    EXPECT_EQ(first->uiTexture->picture()->height(), 800);

    Ref<GameObject> popup;
    // Without the first condition, an empty picture would equal an empty target and count as
    // alive.
    const auto isAlive = [](const Ref<UIModelTexture>& panel) {
        return panel->uiTexture->picture() && panel->uiTexture->picture() == camera()->cameraModel->target;
    };
    const auto second = openAs(popup);
    run(0.5f);
    EXPECT_TRUE(isAlive(second));
    EXPECT_TRUE(first->uiTexture->picture()) << "the first window keeps its last image";
    popup->setActive(false);
    // No time passes after closing the popup: the first window gets the camera back in the same
    // call.
    EXPECT_TRUE(isAlive(first));
    openAs(popup);
    run(0.5f);
    // Now the window that does not have the camera closes, which must not take it from the popup.
    window->setActive(false);
    run(0.5f);
    EXPECT_TRUE(isAlive(second));

    EXPECT_FALSE(windows->CloseLastUI()) << "the back key does not close the camera's window";
    EXPECT_TRUE(isAlive(second));
    popup->setActive(false);
    EXPECT_FALSE(windows->IsLoadedOpened(NGType::ModelCamera));
    // The screen's size is shared by all tests, so it is set back.
    Screen::setSize(1280, 720);
}

TEST_F(WindowModels, ShowsTheLastChosenNpc)
{
    constexpr int32_t elder = 2001, teaSeller = 2002, smith = 2003;
    const auto holder = GameObject::create("holder");
    // Joins the names of the active children. An empty result means that nothing is shown, and two
    // models at once would give a longer text than one.
    const auto shown = [&] {
        std::string names;
        for (const auto& child : holder->children())
            if (child->isActive()) names += child->name + " ";
        return names;
    };
    EntityUINpc::Show(teaSeller, holder);
    run(0.5f);
    const std::string tea = shown();
    EXPECT_NE(tea, "");
    EntityUINpc::Show(elder, holder, 3);
    run(0.5f);
    const std::string smithy = shown(); // each level is a separate model
    EXPECT_NE(smithy, tea);

    entities->_UINpcList.clear();
    run(0.1f);
    // No time passes between these requests, so they overlap and the last must win. Two copies of
    // the smith would show up as a doubled name.
    EntityUINpc::Show(smith, holder);
    EntityUINpc::Show(teaSeller, holder);
    EntityUINpc::Show(smith, holder);
    run(0.5f);
    // The smith looks like the elder at level 3, so the name from above serves here too.
    EXPECT_EQ(shown(), smithy);

    // Every file is missing now. A failed load must leave the holder empty instead of keeping the
    // previous model, and must not be remembered once the files are back.
    Assets::setFiles([](const std::string&) { return std::nullopt; });
    EntityUINpc::Show(elder, holder);
    run(0.5f);
    EXPECT_EQ(shown(), "");
    Assets::setFiles(nullptr);
    EntityUINpc::Show(elder, holder);
    run(0.5f);
    EXPECT_NE(shown(), "");
    holder->destroy();
}

TEST(RenderTextureMng, ReusesOneTexturePerSize)
{
    const auto textures = RenderTextureMng::Inst();
    const auto make = [&](int width, int height) {
        return textures->CreateRenderTexture(width, height, 16, RenderTextureFormat::ARGB32);
    };
    // Both are in use at the same time, but only one is kept for each size: returning the first is
    // silent, returning the second is reported.
    const auto first = make(512, 256), second = make(512, 256);
    std::string problems;
    // Refers to the local text, so it has to be unsubscribed before the test ends.
    const Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type) { problems += text; });
    Log::subscribe(logged);
    textures->Collection(first);
    EXPECT_EQ(problems, "");
    textures->Collection(second);
    EXPECT_EQ(problems, "Render Texture Duplicate Used");
    Log::unsubscribe(logged);
    // Neither swapped sides nor a different last argument may match the kept texture, which must
    // still be there for the next request.
    EXPECT_NE(make(256, 512), first);
    EXPECT_NE(textures->CreateRenderTexture(512, 256, 16, RenderTextureFormat::ARGB32, true), first);
    EXPECT_EQ(make(512, 256), first);
    // The line above has taken the kept texture, so the same request now needs another one.
    EXPECT_NE(make(512, 256), first);
}
