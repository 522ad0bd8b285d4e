/*
 * Drives the combo counter and the distance display through their own calls and reads the results
 * from their labels. The steps of the combo test depend on their order, because the static
 * `nCount` carries over from one to the next.
 */
#include "../ui/Windows.h"
#include "hud/InterCombo.h"
#include "hud/InterDistance.h"

/// Fixture for the combo counter and the distance display.
class FieldNumbersTest : public Windows
{
};

TEST_F(FieldNumbersTest, CountsComboHitsUntilFourSecondsPass)
{
    InterCombo::AddCombo();
    const auto combo = windows->GetUI<InterCombo>(NGType::Combo, false);
    combo->object()->setActive(true);
    run(0.2f);
    EXPECT_FALSE(combo->goCombo->isActive()) << "a single hit is no combo";
    InterCombo::AddCombo();
    run(3.8f);
    EXPECT_TRUE(combo->goCombo->isActive());
    EXPECT_EQ(combo->labelCount->text(), "[i]2");
    InterCombo::AddCombo();
    // The third hit starts the four seconds anew: after 3.8 s the count still stands, and 0.4 s
    // more makes 4.2 s and clears it.
    run(3.8f);
    EXPECT_EQ(InterCombo::nCount, 3);
    run(0.4f);
    EXPECT_FALSE(combo->goCombo->isActive());
    EXPECT_EQ(InterCombo::nCount, 0);
    InterCombo::AddCombo();
    EXPECT_FALSE(combo->goCombo->isActive());

    InterCombo::AddCombo();
    combo->object()->setActive(false); // the player leaves the zone
    run(5);
    combo->object()->setActive(true);
    EXPECT_FALSE(combo->goCombo->isActive());
}

TEST_F(FieldNumbersTest, RoundsDistanceToWholeMetres)
{
    const auto way = windows->GetUI<InterDistance>(NGType::Distance, true);
    way->Active(true);
    way->UpdateDistance(12.6f);
    EXPECT_EQ(way->labelDistance->text(), "13 m");
    way->Active(false);
    EXPECT_FALSE(way->object()->isActive());
}
