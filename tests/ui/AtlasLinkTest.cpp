/*
 * Checks that icons find their atlas, share it between sprites and release it with the windows
 * that use it. The fixture serves files from memory and counts the pictures read. Each sprite is
 * placed inside a window, because the window decides how long the atlas stays loaded. UISprite
 * returns true when the atlas is ready at once; otherwise the sprite is set some frames later.
 */
#include "ui/AtlasLink.h"
#include "engine/Files.h"
#include "Windows.h"

class AtlasLinkTest : public Windows
{
protected:
    AtlasLinkTest()
    {
        makeAndOpen(
            "[tb_mobile_icon]\ndwID | szAtlasPath | szCircleAtlasPath | szName\n"
            "1 | Icons/Items.asset  | Icons/Round.asset | sword\n2 | Icons/Pets.asset | | fox\n3 | | | nothing\n");
        const auto file = folder.path / "picture.png";
        Picture(8, 8).savePng(file);
        // Any path below Icons/ exists while areThere is set: pictures get the same 8 by 8 image,
        // other files an empty object. Counting pictures alone makes one atlas count once.
        Assets::setFiles([this, png = readFile(file)](const std::string& path) -> std::optional<std::string> {
            const bool isPicture = path.ends_with(".png");
            if (!areThere || !path.starts_with("Icons/")) return std::nullopt;
            if (isPicture) ++loads;
            return isPicture ? png : "{}";
        });
    }
    // The file source uses this fixture's members, so it must be removed before they are gone.
    ~AtlasLinkTest() override { Assets::setFiles(nullptr); }

    Ref<Sprite> spriteIn(NGType type) const
    {
        return GameObject::create("icon", windows->GetUI(type, true)->object())->add<Sprite>();
    }
    static std::string atlasOf(const Ref<Sprite>& sprite) { return sprite->atlas() ? sprite->atlas()->name : "none"; }

    bool areThere = true;
    int loads = 0;
};

TEST_F(AtlasLinkTest, AtlasIsSharedAndUnloadedWithItsLastWindow)
{
    std::vector<Ref<Sprite>> sprites;
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(AtlasLink::UISprite(sprites.emplace_back(spriteIn(NGType::Mail)), 1));
    // The sprite is gone while its request is pending; the arriving atlas must skip it and still
    // reach the others.
    sprites[2]->object()->destroy(); // before the atlas has loaded
    run(0.3f);
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(atlasOf(sprites[0]) + atlasOf(sprites[4]), "itemsitems");
    EXPECT_EQ(sprites[0]->spriteName(), "sword");

    const auto other = spriteIn(NGType::Shop);
    // The shop now uses the atlas too, so closing the mail window must not unload it. Once the
    // shop has closed as well, the request from a third window has to load again and returns
    // false.
    EXPECT_TRUE(AtlasLink::UISprite(other, 1)); // already loaded
    windows->RemoveNGUI(entry(NGType::Mail));
    EXPECT_TRUE(AtlasLink::UISprite(other, 1));
    windows->RemoveNGUI(entry(NGType::Shop));
    EXPECT_FALSE(AtlasLink::UISprite(spriteIn(NGType::Quest), 1));
}

TEST_F(AtlasLinkTest, EachIconHasItsVariants)
{
    const auto round = spriteIn(NGType::Mail), pale = spriteIn(NGType::Mail), unknown = spriteIn(NGType::Mail),
               empty = spriteIn(NGType::Mail);
    empty->setSpriteName("as before");
    // The third argument selects the round atlas, the fourth the variant with the suffix _d on
    // both atlas and sprite name.
    AtlasLink::UISprite(round, 1, true);
    AtlasLink::UISprite(pale, 1, false, true);
    AtlasLink::UISprite(unknown, 99);
    // Icon 3 has a row but no atlas path, so the sprite is left untouched. Icon 99 has no row and
    // gets the name "empty" instead.
    AtlasLink::UISprite(empty, 3);
    run(0.3f);
    EXPECT_EQ(atlasOf(round) + " " + round->spriteName(), "round sword");
    EXPECT_EQ(atlasOf(pale) + " " + pale->spriteName(), "items_d sword_d");
    EXPECT_EQ(unknown->spriteName(), "empty");
    EXPECT_EQ(empty->spriteName(), "as before");
}

TEST_F(AtlasLinkTest, LatestIconIsShownAndFailedAtlasIsRetried)
{
    const auto sprite = spriteIn(NGType::Mail);
    // The two icons live in different atlases, so the earlier request may finish last and must not
    // overwrite the later one. The pair is repeated after 0.1 seconds, when loading has had time
    // to begin.
    AtlasLink::UISprite(sprite, 2);
    AtlasLink::UISprite(sprite, 1);
    run(0.1f);
    AtlasLink::UISprite(sprite, 2);
    AtlasLink::UISprite(sprite, 1);
    run(0.3f);
    EXPECT_EQ(atlasOf(sprite) + " " + sprite->spriteName(), "items sword");

    areThere = false;
    const auto other = spriteIn(NGType::Shop);
    // The round atlas has not been requested in this test, so it really has to be read and fails.
    // The failure must not be remembered: the same call succeeds once the file is there.
    AtlasLink::UISprite(other, 1, true);
    run(0.3f);
    EXPECT_EQ(atlasOf(other), "none");
    areThere = true;
    AtlasLink::UISprite(other, 1, true);
    run(0.3f);
    EXPECT_EQ(atlasOf(other), "round");
}
