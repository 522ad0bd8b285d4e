#include "engine/Animator.h"
#include "InZone.h"
#include "world/AnimationMgr.h"
#include "world/EntityPlayer.h"

namespace
{
/// Mei, who only speaks packets, stands in the same zone.
class PlayersTest : public InZone
{
protected:
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    Ref<EntityPlayer> figure;

    PlayersTest()
    {
        EXPECT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
        figure = figureOf(mei);
        EXPECT_TRUE(waitFor([&] { return figure->isDressed(); }));
    }

    static Vec3 vector(const _VECTOR3& v) { return {v.x, v.y, v.z}; }
    Vec3 place() const { return figure->entityGO->worldPosition(); }
    float distanceTo(Vec3 point) const { return std::hypot(place().x - point.x, place().z - point.z); }
    std::string movement() const { return figure->_animationMgr->_animator->state(); }

    /// As her own client tells it.
    void walk(Vec3 to, int32_t target = 0)
    {
        const _VECTOR3 from = mei.record.Pos.vPos;
        client.send(_PACKET_REQUEST_PLAYER_MOVE{.Move = {.nZone = mei.record.Pos.nZone,
                                                         .eMoveType = eMOVETYPE::MOVETYPE_RUN,
                                                         .vFrom = from,
                                                         .vTo = {to.x, to.y, to.z},
                                                         .nMoveTargetID = target}});
    }
};
} // namespace

TEST_F(PlayersTest, WalkWhereTheServerSays)
{
    const Vec3 start = place(), goal = start + Vec3(12, 0, 0);
    walk(goal);
    run(1);
    EXPECT_EQ(movement(), "Run");
    EXPECT_GT((place() - start).length(), 3);
    ASSERT_TRUE(waitFor([&] { return movement() != "Run"; }, 10));
    EXPECT_LT(distanceTo(goal), 0.5f);
    run(1);
    EXPECT_LT(distanceTo(goal), 0.5f);
}
