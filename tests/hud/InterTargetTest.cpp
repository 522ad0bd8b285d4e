/*
 * Checks that the target frame follows the entity given to it by SetEntity, once for a monster and
 * once for another player. The tests change health, auras or level on that entity and run frames
 * before they read the labels and bars. Both also cover the end of a selection, through death or
 * through removal of the entity.
 */
#include "hud/InterTarget.h"
#include "../world/InZone.h"
#include "tables/rows/CreatureRows.h"
#include "world/EntityNpc.h"
#include "world/NavMove.h"

/// Fixture for the target frame, which shows the selected entity.
class InterTargetTest : public InZone
{
protected:
    // Both references are taken when the fixture is constructed. The InZone base is complete by
    // then, so `entities` can be used here.
    const Ref<EntityMyself> own = entities->_MyChar;
    const Ref<InterTarget> frame = window<InterTarget>(NGType::Target);
    bool isShown() const { return frame->goRoot->isActive(); }
    size_t auras() const { return frame->uiTablebAura->items().size(); }
};

TEST_F(InterTargetTest, ShowsMonsterUntilHealthBarIsEmpty)
{
    constexpr int32_t wildBoar = 3001;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(wildBoar)); }));
    const auto boar = entities->FindTblID(wildBoar).as<EntityNpc>();
    // Brings the character next to the boar, as the test needs it to be visible.
    own->_navmove->Warp(boar->entityGO->worldPosition() + Vec3(-2, 0, -3));
    ASSERT_TRUE(waitFor([&] { return boar->bVisible; }));
    boar->status->fAbility[0] = 1000;
    boar->curHp = 1000;
    frame->SetEntity(boar);
    run(0.1);
    ASSERT_TRUE(isShown());
    EXPECT_EQ(frame->labelName->text(), boar->Name);
    EXPECT_EQ(frame->labelHP->text(), "1,000/1,000");
    frame->SetEntity(own);
    EXPECT_EQ(frame->labelName->text(), boar->Name) << "the own character is never the target";

    boar->status->AuraData[0].nAuraID = 1;
    // Aura updates for an entity other than the target must be ignored.
    frame->UpdateBuffData(own);
    EXPECT_EQ(auras(), 0u);
    frame->UpdateBuffData(boar);
    EXPECT_EQ(auras(), 1u);

    // 994 of 1,000 is 99.4 %, shown as 99%. The delayed bar is still above 0.995 after the first
    // 0.1 s and reaches 0.994 within the next second.
    boar->curHp = 994;
    run(0.1);
    EXPECT_EQ(frame->labelHPPercent->text(), "99%");
    EXPECT_TRUE(frame->particleFx->isPlaying());
    EXPECT_GT(frame->tweenHPDelay->cur, 0.995f) << "delayed bar follows";
    run(1);
    EXPECT_NEAR(frame->tweenHPDelay->cur, 0.994f, 0.001f);

    boar->Dead();
    run(0.1);
    // Clearing the target right after the death must not hide the frame at once: it first shows 0%
    // and disappears about a second later.
    frame->SetEntity(nullptr);
    run(0.2);
    EXPECT_TRUE(isShown());
    EXPECT_EQ(frame->labelHPPercent->text(), "0%");
    run(1);
    EXPECT_FALSE(isShown());
}

TEST_F(InterTargetTest, ShowsPlayerMenuUntilPlayerDespawns)
{
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->entityGO; }));
    frame->SetEntity(figureOf(mei));
    run(0.1);
    ASSERT_TRUE(isShown());
    EXPECT_EQ(frame->labelName->text(), "Mei");
    EXPECT_EQ(frame->labelLevel->text(), "Lv. 1");
    mei.addExperience(10'000);
    run(0.2);
    EXPECT_EQ(frame->labelLevel->text(), "Lv. " + std::to_string(mei.point(ePOINT::LEVEL)));
    Pilot::press("InterTarget.goRoot.frame");
    run(0.3);
    EXPECT_TRUE(frame->uiTable->object()->isActive());
    tap(frame->boxCollider);
    EXPECT_FALSE(frame->uiTable->object()->isActive());
    Pilot::press("InterTarget.goRoot.frame");
    run(0.3);
    // Removing the player with the menu open must hide the frame, the menu and the area that
    // catches taps beside it.
    entities->DeleteEntity(figureOf(mei)->_ID);
    run(0.3);
    EXPECT_FALSE(isShown() || frame->uiTable->object()->isActive() || frame->boxCollider->object()->isActive());
}
