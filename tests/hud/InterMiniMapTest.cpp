/*
 * Checks the minimap beside a second player, Mei: which marks it shows, how it follows the
 * character, the warning of player killers, and its labels and buttons. Most tests move figures or
 * players directly and wait briefly for the map to follow. Positions on the picture are compared
 * with positions in the zone through the picture's size, so the checks hold at each zoom level.
 */
#include "hud/InterMiniMap.h"

#include "../world/InZone.h"
#include "engine/Localization.h"
#include "hud/InterChannel.h"
#include "net/protocol/packets/World.h"
#include "tables/TableManager.h"

namespace
{
class InterMiniMapTest : public WithMei
{
protected:
    const Ref<InterMiniMap> map = window<InterMiniMap>(NGType::MiniMap);

    std::vector<Ref<Sprite>> marks() const { return map->tranMarkGroup->getAllBelow<Sprite>(); }
    // The colour is what tells the kinds of marks apart: Color() for other players, and the
    // colours in GameData for NPCs and monsters.
    auto marksOf(Color color) const { return std::ranges::count(marks(), color, &Sprite::color); }

    /// Returns the position of the player's mark on the minimap, relative to the centre of the visible part.
    Vec2 seenAt() const
    {
        const Vec3 place = map->tranPlayer->toSpaceOf(map->panelMiniMap->object().get(), {});
        return Vec2(place) - map->panelMiniMap->viewCentre();
    }
    // The mark need not be in the centre, which is impossible near the edge of a zone. It has to
    // stay within 40% of the view size from it: in a view 200 wide, at most 80 to either side.
    void expectInView(Vec3 place)
    {
        own->entityGO->setWorldPosition(place);
        run(0.2);
        const Vec2 size = map->panelMiniMap->viewSize();
        EXPECT_LT(std::abs(seenAt().x), size.x * 0.4f) << place.x << ", " << place.z;
        EXPECT_LT(std::abs(seenAt().y), size.y * 0.4f) << place.x << ", " << place.z;
        // The position on the picture, relative to its size.
        const Vec3 at = map->tranPlayer->position();
        EXPECT_NEAR(at.x / static_cast<float>(map->uitexMiniMap->width()), place.x / width, 0.002);
        EXPECT_NEAR(at.y / static_cast<float>(map->uitexMiniMap->height()), place.z / 200, 0.002);
    }
    // Tests change it for narrower zones; the length is 200 in all zones used here.
    float width = 200; // of the zone, in metres
};
} // namespace

TEST_F(InterMiniMapTest, ShowsNearestCreaturesInRange)
{
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && entities->EntityList.size() > 5; }));
    run(0.4);
    EXPECT_EQ(marksOf(Color()), 1) << "Mei";
    EXPECT_EQ(marksOf(GameData::colorEntityNpc), 4) << "NPCs of the village";
    // Far enough to be out of range, so Mei's mark disappears although her figure still exists.
    figureOf(mei)->entityGO->setWorldPosition(own->entityGO->worldPosition() + Vec3(14.2f, 0, 0));
    run(0.2);
    EXPECT_EQ(marksOf(Color()), 0);

    entities->RemoveAll();
    // The creatures are inserted from the farthest to the nearest, so taking the first twenty of
    // the list would give the wrong ones. With the player's character, that makes 26.
    for (int i = 25; i > 0; --i) entities->InsertNPC(9000 + i, 3001);
    ASSERT_TRUE(waitFor([&] { return entities->EntityList.size() == 26; }));
    const Vec3 here = own->entityGO->worldPosition();
    for (int i = 25; i > 0; --i)
        entities->FindID(9000 + i)->entityGO->setWorldPosition(here + Vec3(0, 0, static_cast<float>(i) * 0.5f));
    run(0.2);
    EXPECT_EQ(marksOf(GameData::colorEntityMonster), 20);
    float farthest = 0;
    for (const auto& mark : marks())
        farthest = std::max(farthest, mark->object()->position().y - map->tranPlayer->position().y);
    // The twentieth stands at 20 * 0.5 m = 10 m. The picture has 1024 pixels for 200 m, so its
    // mark is about 51 pixels away.
    EXPECT_NEAR(farthest, 10 * 1024 / 200, 1) << "the twentieth is 10 m away";
}

TEST_F(InterMiniMapTest, FollowsPositionAndDirectionOfCharacter)
{
    own->SetActionLock(true);
    own->entityGO->setWorldRotation(Quat::about({0, 1, 0}, 90)); // to the right
    for (const bool zoomed : {false, true}) {
        if (zoomed) tap(map->btnZoom);
        // The middle and two opposite corners: 3 m from the edge, the view cannot centre on the
        // character any more.
        for (const Vec3 place : {Vec3(100, 2, 100), Vec3(3, 2, 197), Vec3(197, 2, 3)}) expectInView(place);
        EXPECT_EQ(map->uitexMiniMap->width(), zoomed ? 512 : 1024);
    }
    // The arrow points up by default, so after the turn its tip has to point right.
    EXPECT_GT((map->tranPlayer->rotation() * Vec3(0, 1, 0)).x, 0.99f);

    // The mine is twice as long as wide, and its map starts at the highest zoom.
    player.point(ePOINT::LEVEL) = 10;
    Pilot::goTo(401);
    ASSERT_TRUE(waitFor([&] { return map->labelInfo->text() == "The Old Gold Mine" && hasArrived(); }));
    own->SetActionLock(true);
    // expectInView divides by this, so it has to change before the first position in the mine.
    width = 100;
    for (const Vec3 place : {Vec3(50, 2, 20), Vec3(16, 2, 84), Vec3(50, 2, 180)}) expectInView(place);
    tap(map->btnZoom);
    EXPECT_EQ(map->uitexMiniMap->height(), 512) << "first press zooms out";
    expectInView({50, 2, 180});
}

TEST_F(InterMiniMapTest, WarnsOfPlayerKillersInZone)
{
    const auto isShown = [&] { return map->goAppearButcher->isActive(); };
    // Moves Mei on the service and lets her client ask to join the same zone, since the warning
    // depends on her entering.
    const auto meiGoesTo = [&](int32_t zone) {
        mei.changeZone(zone);
        client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = zone});
        run(0.3);
    };
    meiGoesTo(102);
    // The points change while Mei is elsewhere, so that her next entry is the first to count them.
    // The player gets the same points, which must not cause a warning about oneself.
    mei.point(ePOINT::BUTCHERPOINT) = player.point(ePOINT::BUTCHERPOINT) = 9;
    meiGoesTo(101);
    EXPECT_FALSE(isShown()) << "nine points are below the limit";
    meiGoesTo(102);
    mei.point(ePOINT::BUTCHERPOINT) = player.point(ePOINT::BUTCHERPOINT) = 25;
    meiGoesTo(101);
    EXPECT_TRUE(isShown());
    meiGoesTo(102);
    EXPECT_FALSE(isShown());
    // Names the player's own character as the killer, which the minimap has to ignore.
    player.send(_PACKET_BROADCAST_APPEAR_BUTCHER{
        .nType = 1, .nButcherPlayerID = static_cast<int32_t>(player.record.dwPlayerID), .nPoint = 20});
    run(0.3);
    EXPECT_FALSE(isShown()) << "the player's own warning";

    // On entering a zone, the player is warned of the killers there, except the player's own character.
    Pilot::goTo(102);
    // Mei is still in zone 102 with 25 points, so this time the player enters and she is already
    // there.
    ASSERT_TRUE(waitFor(isShown));
    tap(map->goAppearButcher->get<Button>());
    EXPECT_FALSE(isShown());
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Message));
}

TEST_F(InterMiniMapTest, ShowsZoneAndChannelInChosenLanguage)
{
    EXPECT_EQ(map->labelInfo->text(), "Willow Ford");
    EXPECT_EQ(map->labelChannel->text(), "Channel 1");
    Localization::setLanguage("zh-TW");
    // Setting the language alone does not change labels already on show; this call makes the open
    // windows fill in their texts again.
    NGUIManager::instance()->UpdateLanguage();
    EXPECT_EQ(map->labelInfo->text(), "柳渡");
    EXPECT_EQ(map->labelChannel->text(), "頻道 1");

    tap(map->labelChannel->object()->getAbove<Button>());
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Channel));
    window<InterChannel>(NGType::Channel)->OnClose(true);
    run(0.6);
    Finger finger;
    // Touches the picture itself, which opens the large map, while the button around the channel
    // label opens the channel list.
    finger.pressAt(Vec2(map->panelMiniMap->object()->worldPosition()));
    finger.release();
    run(0.5);
    EXPECT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Map));
}
