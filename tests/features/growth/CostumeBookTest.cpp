// The costume book, where costumes are registered.

#include "../../world/InZone.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterRegistClothBook.h"
#include "features/growth/UIClothBookGrade.h"
#include "features/growth/UIClothBookInfo.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Books.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

#include <sstream>

namespace
{
// Serves both as the item's id and as the key of its row in the costume book table.
constexpr int32_t lanternRobe = 2901;

// Holds the two panels of the book on a page of their own, so that a test can feed them any level
// directly, without a character who has reached it.
class ClothBookPage : public NGUIBehaviour
{
public:
    Ref<UIClothBookInfo> info;
    Ref<UIClothBookGrade> grade;
    LAYOUT_FIELDS(info, grade)
};
TEMPLATE("test/ClothBookPage.prefab", ClothBookPage)

/// Returns the names and values of all rows: "HP 45, Evasion 0.5%".
std::string linesOf(const Ref<Table>& table)
{
    // The position in the stream tells whether something has been written, so the comma goes
    // before every entry but the first. Table objects without a NameValue are passed over.
    std::ostringstream lines;
    for (const auto& object : table->items())
        if (const auto line = object->get<NameValue>())
            lines << (lines.tellp() > 0 ? ", " : "") << line->labelName->text() << ' ' << line->labelValue->text();
    return lines.str();
}

class CostumeBookTest : public InZone
{
};
} // namespace

TEST_F(CostumeBookTest, RegistersCostumeFromItemInfo)
{
    MessageBox::Inst();
    player.addExperience(20'000); // unlocks the book
    server::Gains(player).tell(std::array{player.give(lanternRobe)});
    run(0.3);
    Pilot::openWindow("Inventory");
    const auto bag = window<InterInventory>(NGType::Inventory);
    // Keeps the serial number instead of the iterator, because registering removes the robe from
    // the bag.
    const auto robe = std::ranges::find(player.record.ItemData, lanternRobe, &_ITEM_DATA::nItemID)->nSerial;
    // The robe reaches the client by packet, and its slot appears some time after the window.
    ASSERT_TRUE(waitFor([&] { return bag->uiInventory->GetSlot(robe) != nullptr; }));
    tap(bag->uiInventory->GetSlot(robe));
    const auto& button = bag->uiInventory->uiItemInfo->itemInfoEquip->buttonRegist;
    tap(button);
    const auto popup = window<InterRegistClothBook>(NGType::RegistClothBook);
    ASSERT_TRUE(popup && popup->IsActive());
    EXPECT_EQ(popup->currentGradeItem->labelLevel->text(), "Lv. 0");
    EXPECT_EQ(linesOf(popup->currentGradeItem->uiTable), "");
    EXPECT_EQ(popup->nextGradeItem->labelLevel->text(), "Lv. 1");
    // An entry gives the whole bonus of its level, not the increase: level 1 adds the 20 health
    // that are checked below.
    EXPECT_EQ(linesOf(popup->nextGradeItem->uiTable), "HP 20");
    // First leaves the popup by its back button, which must send nothing; the same button of the
    // item info then opens it again.
    tap(Layouts::part(popup->object(), "OnButtonBack")->get<Button>());
    EXPECT_FALSE(popup->IsActive());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CLOTH_BOOK_REGIST>(), 0);

    const float health = player.record.fAbility[+eABILITY::HEALTH_POINT];
    tap(button);
    tap(popup->btnRegist);
    run(1);
    EXPECT_FALSE(popup->IsActive());
    ASSERT_TRUE(MessageBox::top());
    // Compares the end of the message alone, as the text before it is not the subject of this
    // test.
    EXPECT_TRUE(MessageBox::top()->labelMessage->text().ends_with("now of level 1 in your book"));
    EXPECT_EQ(GetItemData_ItemCount(*GameData::Inst()->_UserData, lanternRobe), 0) << "registered costume is consumed";
    EXPECT_EQ(player.record.fAbility[+eABILITY::HEALTH_POINT], health + 20);
    // The bonus must have reached the client's character as well as the service's record.
    EXPECT_EQ(entities->_MyChar->info->fAbility[+eABILITY::HEALTH_POINT], health + 20);
}

TEST_F(CostumeBookTest, ShowsAbilitiesOfCostumeLevels)
{
    const auto page = Pilot::open("test/ClothBookPage.prefab")->get<ClothBookPage>();
    const auto* const costume = TableManager::instance()->mTableClothBook.Find(lanternRobe);
    // Covers the start, the middle and the top of the book. The next level in one case is the
    // current one in the following: "HP 20" comes after level 0 and belongs to level 1.
    const struct
    {
        int32_t level;
        const char *now, *next;
    } cases[] = {
        {0, "", "HP 20"},
        {1, "HP 20", "HP 45, Evasion 0.5%"},
        {3, "HP 80, Defence 3, Evasion 1%", ""},
    };
    for (const auto& [level, now, next] : cases) {
        page->info->SetData(level, costume);
        run(0.2);
        EXPECT_EQ(linesOf(page->info->tableCurrentAbility), now);
        EXPECT_EQ(linesOf(page->info->tableNextAbility), next);
        EXPECT_EQ(page->info->labelCurrentLevel->object()->isActive(), *now != 0);
        EXPECT_EQ(page->info->labelNextLevel->object()->isActive(), *next != 0);
        // The line separates two lists, so it shows only if the current and the next level both
        // have abilities.
        EXPECT_EQ(page->info->goSeperateLine->isActive(), *now && *next);
    }
    EXPECT_TRUE(page->info->labelName->text().ends_with("Lantern Robe"));

    // Takes the row from the other panel, which must therefore have been given a costume before.
    page->grade->Open(page->info->GetSelectedBookTable());
    run(0.2);
    std::string levels;
    for (const auto& object : page->grade->uiTable->items())
        levels += object->get<UIClothBookGradeItem>()->labelLevel->text() + " ";
    EXPECT_EQ(levels, "Lv. 1 Lv. 2 Lv. 3 ");

    // Works on a copy, since the original row belongs to the table that other code shares.
    _TABLE_CLOTH_BOOK slip = *costume; // invalid maximum level in the table
    slip.dwmax_level = std::numeric_limits<int32_t>::max();
    page->grade->object()->setActive(false);
    page->grade->Open(&slip);
    // The number of rows must be limited by the abilities the row can hold; going by the maximum
    // level alone would ask for over two billion.
    EXPECT_EQ(page->grade->uiTable->items().size(), slip.data.size());
}
