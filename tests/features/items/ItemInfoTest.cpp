/*
 * Checks the item info panel alone, on a small page made for these tests. Helpers create items,
 * equip them and show them in the panel. Equipped items matter because the panel compares the
 * shown item with them and counts the pieces of a set. The last test covers the parts a window
 * supplies: the action buttons and the callback for closing.
 */
#include "../Playing.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "tables/rows/ItemRows.h"

namespace
{
// Holds nothing but the panel, so no game window has to be opened.
class ItemInfoPage : public NGUIBehaviour
{
public:
    Ref<UIItemInfoNew> info;
    LAYOUT_FIELDS(info)
};
TEMPLATE("test/ItemInfoPage.prefab", ItemInfoPage)

constexpr int32_t willowSword = 1101, moonlitSword = 1103, craneRobe = 2003, craneBoots = 2103, tea = 10001;

class ItemInfoTest : public Playing
{
protected:
    _USER_DATA& user = *GameData::Inst()->_UserData;
    const Held<_CREATURE_PC> own = std::make_shared<_CREATURE_PC>();
    const Ref<UIItemInfoNew> info = Pilot::open("test/ItemInfoPage.prefab")->get<ItemInfoPage>()->info;
    // Refers to the panel's own field, so it must be declared after info.
    const Opt<ItemInfoEquip>& body = info->itemInfoEquip;

    ItemInfoTest() { info->SetItemInfoType(UIItemInfoNew::ItemInfoType::Inventory); }

    static Held<_ITEM_DATA> make(_ITEM_DATA item)
    {
        // The counter is shared by all tests of the class, so no serial is used twice.
        static int32_t serial = 5000;
        item.nSerial = ++serial;
        // Tests may leave out the count. With 0 the panel would take the item as used up and
        // close.
        item.nCount = std::max(item.nCount, 1);
        return std::make_shared<_ITEM_DATA>(item);
    }
    void wear(const _ITEM_DATA& item, eEQUIPSLOT slot)
    {
        // Both places must agree: the creature holds a copy of the item, the deck only its serial.
        own->EquipItem[+slot] = item;
        CurrentDeck(user).nEquipItem[+slot] = item.nSerial;
    }
    void show(const Held<_ITEM_DATA>& item)
    {
        info->SetData(own, item);
        run(0.2);
    }
    std::string variation(eABILITY ability) const
    {
        const auto row = body->abilities->Find(+ability);
        // The fallback text tells a missing row from a row without a change, which has an empty
        // label.
        return row ? row->labelVariation->text() : "no such line";
    }
};
} // namespace

TEST_F(ItemInfoTest, ComparesItemWithEquippedOne)
{
    wear(*make({.nItemID = willowSword, .nLevel = 1}), eEQUIPSLOT::EQUIPSLOT_WEAPON);
    const auto better = make({.nItemID = moonlitSword, .nLevel = 1});
    show(better);
    EXPECT_TRUE(variation(eABILITY::PHYSICAL_OFFENCE_MIN).starts_with("[6BDF55]▲+"));
    EXPECT_EQ(body->abilities->Find(+eABILITY::HEALTH_POINT), nullptr) << "no such ability";

    // Compared with an empty slot, all abilities are a gain. An equipped item shows no change.
    show(make({.nItemID = craneBoots, .nLevel = 1}));
    EXPECT_TRUE(variation(eABILITY::HEALTH_POINT).starts_with("[6BDF55]▲+9"));
    // Now the sword would be compared with itself, so no variation is shown.
    wear(*better, eEQUIPSLOT::EQUIPSLOT_WEAPON);
    show(better);
    EXPECT_EQ(variation(eABILITY::PHYSICAL_OFFENCE_MIN), "");
}

TEST_F(ItemInfoTest, ShowsSetStonesAndLevelOfEquipment)
{
    const auto sword = make({.nItemID = moonlitSword,
                             .nExp = 500,
                             .nLevel = 12,
                             .nPropertyLevel = 2,
                             .nRandomAbility = {21, 24},
                             .StoneData = {_STONE_DATA{.nItemID = 6101, .nLevel = 3}},
                             .nTranscend = 2});
    wear(*sword, eEQUIPSLOT::EQUIPSLOT_WEAPON);
    wear(*make({.nItemID = craneRobe, .nLevel = 1}), eEQUIPSLOT::EQUIPSLOT_ARMOR);
    wear(*make({.nItemID = craneBoots, .nLevel = 1}), eEQUIPSLOT::EQUIPSLOT_BOOTS);
    // Three of the four set pieces are worn by now; the gloves are missing.
    show(sword);

    EXPECT_EQ(body->goLevel->labelLevel->text(), "Lv. 12/34");
    EXPECT_EQ(body->labelPropertyDescription->text(), "Hits harder");
    EXPECT_EQ(body->uiTableAddEffect->items().size(), 2);
    // One stone fills the first socket. The second is shown empty and the third is hidden.
    EXPECT_EQ(body->stoneSlots[0]->tblItem->dwID, 6101);
    EXPECT_EQ(body->stoneSlots[1]->tblItem, nullptr);
    EXPECT_FALSE(body->stoneSlots[2]->object()->isActive()) << "two sockets only";

    EXPECT_EQ(body->labelSetName->text(), "The White Crane");
    // The ending 02 marks a worn piece and 01 a missing one.
    const std::vector<std::string> pieces{"SetIcon_weapon02", "SetIcon_armor02", "SetIcon_gloves01", "SetIcon_boots02"};
    for (size_t i = 0; i < pieces.size(); ++i) EXPECT_EQ(body->toggleSet[i]->spriteName(), pieces[i]);
    const Color reached = Theme::color("jade");
    // Three pieces reach the second effect of the set but not the third.
    EXPECT_EQ(body->setItems[1]->labelValue->color(), reached);
    EXPECT_NE(body->setItems[2]->labelValue->color(), reached);

    // Items of other players have no action buttons.
    info->SetItemInfoType(UIItemInfoNew::ItemInfoType::OtherCharacter);
    show(sword);
    for (const auto& button : {body->buttonUpgrade, body->buttonLockOn, body->buttonStoneAdd})
        EXPECT_FALSE(button->object()->isActive());
}

TEST_F(ItemInfoTest, ShowsActionsOfWindowAndClosesWithItem)
{
    int pressed = 0, closed = 0;
    // The panel calls this to fill its buttons. An empty text hides a button even if it has an
    // action, and a button without an action is shown but does nothing. The row is null for an
    // item that is not in the tables.
    info->onUpdateButton = [&](const Ref<UIItemInfoNew>& panel, const Held<_ITEM_DATA>&, const _TABLE_ITEM* row) {
        panel->ActionButtonBottom(0, row ? "Drink" : "", [&] { ++pressed; });
        panel->ActionButtonBottom(1, "", [&] { ++pressed; });
        panel->ActionButtonBottom(2, "Throw");
        panel->RepositionButtons();
    };
    const auto cup = make({.nItemID = tea, .nCount = 3});
    info->SetData(own, cup, [&] { ++closed; });
    EXPECT_EQ(info->itemInfoUse->labelDescription->text(), "Gives back 80 HP.");
    EXPECT_FALSE(info->buttons[1]->object()->isActive());
    for (const int button : {0, 2}) tap(info->buttons[button]);
    // Only button 0 counts; button 2 has no action.
    EXPECT_EQ(pressed, 1);

    info->Refresh();
    EXPECT_EQ(closed, 0);
    // The panel shares this item, so it notices the new count by itself, closes and calls the
    // callback once.
    cup->nCount = 0; // the last one is used
    run(1.2);
    EXPECT_FALSE(info->object()->isActive());
    EXPECT_EQ(closed, 1);

    // No table row exists for this ID, so the panel shows the ID in red as the name and button 0
    // gets an empty text.
    info->SetData(own, std::make_shared<_ITEM_DATA>(_ITEM_DATA{.nSerial = -1, .nItemID = 99999, .nCount = 1}));
    EXPECT_EQ(info->labelName->text(), "[ff0000]99999");
    EXPECT_FALSE(info->buttons[0]->object()->isActive());
}
