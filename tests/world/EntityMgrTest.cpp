#include "world/EntityMgr.h"
#include "InZone.h"
#include "world/PlayerBuildChar.h"

namespace
{
class EntityMgrTest : public InZone
{
};
} // namespace

TEST_F(EntityMgrTest, TheOwnCharacterStandsInItsFirstZone)
{
    const auto own = entities->_MyChar;
    EXPECT_EQ(own->Name, "Lin");
    const Vec3 place = own->entityGO->worldPosition();
    EXPECT_NEAR(place.x, player.record.Pos.vPos.x, 0.5);
    EXPECT_NEAR(place.z, player.record.Pos.vPos.z, 0.5);
    EXPECT_FALSE(GameData::Inst()->isFirstZoneEntering);
}

TEST_F(EntityMgrTest, OthersComeAndGo)
{
    PlainClient client(service);
    const server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    EXPECT_EQ(figureOf(mei)->Name, "Mei");
    const auto model = figureOf(mei)->entityGO;
    client.send(_PACKET_REQUEST_LOGOUT());
    ASSERT_TRUE(waitFor([&] { return !figureOf(mei); }));
    run(0.1);
    EXPECT_FALSE(model);
}
