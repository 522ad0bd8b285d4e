/*
 * Tests the highlights and shadows of the own character by counting its models with a certain
 * look. Hits and auras change the look over time, so the tests let the game run and count again.
 */
#include "core/UserSetting.h"
#include "engine/Camera.h"
#include "engine/Model.h"
#include "engine/Time.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"

namespace
{
class RenderEffectsTest : public InZone
{
protected:
    const Ref<GameObject> figure = entities->_MyChar->entityGO;

    /// Counts the character's models for which `are` is true.
    int64_t parts(bool (*are)(const Model&)) const
    {
        // Takes a plain function pointer, so callers can pass only lambdas without captures.
        return std::ranges::count_if(figure->getAllBelow<Model>(true),
                                     [&](const Ref<Model>& part) { return are(*part); });
    }
    int64_t lit() const
    {
        return parts([](const Model& part) { return part.look.flash.a > 0 && part.look.outlineWidth > 0; });
    }
};
} // namespace

TEST_F(RenderEffectsTest, HitsAndInvulnerabilityHighlightTheCharacter)
{
    ASSERT_EQ(lit(), 0);
    entities->SetDamageEffect(figure);
    EXPECT_GT(lit(), 0);
    run(0.3);
    EXPECT_EQ(lit(), 0);

    constexpr int32_t goldenBell = 2;
    const _AURA_DATA aura{.nAuraID = goldenBell};
    service.push(_PACKET_BROADCAST_ADD_AURA{.nSequenceID = player.sequence, .AuraData = aura});
    // Far longer than the flash of a hit, which is over after 0.3 seconds: the aura's light has to
    // last.
    run(5);
    EXPECT_GT(lit(), 0);
    service.push(_PACKET_BROADCAST_DEL_AURA{.nSequenceID = player.sequence, .AuraData = aura});
    run(0.5);
    EXPECT_EQ(lit(), 0);
}

/// More than three flashes a second can trigger epileptic seizures.
TEST_F(RenderEffectsTest, FrequentHitsShareFlashes)
{
    const auto own = entities->_MyChar;
    const auto flashes = [&] { // in three seconds with a hit in each frame
        int count = 0;
        bool wasLit = false;
        for (const double end = Time::real() + 3; Time::real() < end; run(0.05)) {
            own->PlayDamage(own->_ID, {.nTargetID = own->_ID, .nDamage = 1});
            const bool isLit = lit() > 0;
            // Counts just the changes from dark to lit: dark, lit, lit, dark, lit makes 2.
            count += isLit && !wasLit;
            wasLit = isLit;
        }
        return count;
    };
    const int usual = flashes();
    // Nine in three seconds is the limit of three a second. The lower bound makes sure that hits
    // still show.
    EXPECT_GE(usual, 6);
    EXPECT_LE(usual, 9);
    // Lets the last flash fade, which would otherwise count as one below.
    run(1);
    GameData::userSetting.fx = 0;
    EXPECT_EQ(flashes(), 0) << "attack effects are switched off";
}

TEST_F(RenderEffectsTest, ShadowSettingAppliesToAllParts)
{
    const auto cast = [&](int32_t level) {
        GameData::userSetting.shadow = level;
        GameData::userSetting.UpdateShadow();
        // Leaves out glowing and unlit parts.
        return parts([](const Model& part) { return part.castsShadow && !part.look.adds && !part.look.unlit; });
    };
    EXPECT_EQ(cast(0), 0);
    EXPECT_FALSE(Camera::hasShadows);
    EXPECT_GT(cast(1), 1) << "the weapon has a shadow, too";
    EXPECT_TRUE(Camera::hasShadows);
}
