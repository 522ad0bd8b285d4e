// The equipment book, where sets are collected.

#include "../../world/InZone.h"
#include "developers/DevelopManager.h"
#include "features/growth/InterItemBook.h"
#include "features/items/InterIconMessage.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Books.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "ui/MessageBox.h"
#include "world/PlayerBuildChar.h"

namespace
{
using enum eEQUIP_BOOK_REWARD_STATE;

/// Tests of the item book. The character's equipment is a sword and a robe.
class ItemBookTest : public InZone
{
protected:
    static constexpr int32_t firstSet = 101, bestSet = 107, jewels = 901;
    // Positions of the grades in `toggleTab` and `_new`, which share one order that starts with
    // the highest grade.
    static constexpr size_t UR = 0, SR = 1, S = 2, D = 6;
    Ref<InterItemBook> window_;
    static const _USER_DATA& user() { return *GameData::Inst()->_UserData; } // commands replace the record

    ItemBookTest() { MessageBox::Inst(); }

    void open()
    {
        Pilot::openWindow("Book");
        Pilot::press("InterBook.btnItemBook");
        // The window may exist before it has finished opening, so both states are awaited. A
        // failure here ends only open(), not the test that called it.
        ASSERT_TRUE(waitFor([] { return window<InterItemBook>(NGType::ItemBook) != nullptr; }));
        window_ = window<InterItemBook>(NGType::ItemBook);
        ASSERT_TRUE(waitFor([this] { return window_->IsOpened(); }));
        run(0.5);
    }
    static void get(std::initializer_list<int32_t> items)
    {
        for (const int32_t item : items) DevelopManager::Inst()->DevelopeOrder("/item " + std::to_string(item));
        run(0.5);
    }
    // Returns null if the table does not list the set.
    static Ref<BookItem> row(const UIItemBook& book, int32_t id)
    {
        for (const auto& object : book.uiTable->items())
            if (const auto row = object->get<BookItem>(); row->Row().dwID == id) return row;
        return nullptr;
    }
    /// Taps the reward, and presses `button` in the reward window.
    static void answer(const Ref<BookItem>& row, const char* button)
    {
        // For a complete set "buttons0" takes the reward and "buttons1" declines it. For an
        // incomplete set the window is a mere preview, and "buttons0" closes it without a request.
        tap(row->btnReward);
        Pilot::press(std::string("InterIconMessage.") + button);
        run(1);
    }
    // Counts what has reached the server, so 0 proves that the taps before it asked for nothing.
    int32_t claims() const { return service.count<_PACKET_REQUEST_EQUIP_BOOK_REWARD>(); }
    // Reads the preview figure, not the one in the world. A figure keeps its weapon apart from the
    // other parts, which are found by index.
    std::string worn(Character::eEquipParts part) const
    {
        const Character& figure = *entities->uiCharacter->_PBC->_character;
        return (part == Character::eEquipParts::WEAPON ? figure.EquipWeapon : figure._equipItem[+part])._key;
    }
    // Models are loaded with a delay, so the part gets up to 5 seconds. `model` may be any piece
    // of the key.
    bool wears(Character::eEquipParts part, const char* model) const
    {
        return waitFor([&] { return worn(part).find(model) != std::string::npos; }, 5);
    }
};
} // namespace

TEST_F(ItemBookTest, GivesRewardOfCompleteSetOnce)
{
    open();
    // `clothes`, and later `set`, are still used after the window was closed and opened again, so
    // closing must keep the window and its rows alive.
    UIItemBook& clothes = *window_->uiClothesBook;
    EXPECT_EQ(clothes.labelAmount->text(), "0/2") << "unused slots of a set do not count";
    EXPECT_FALSE(row(clothes, bestSet)->_IconSlot[2]->object()->isActive());
    tap(clothes.toggleTab[D]);
    const auto set = row(clothes, firstSet);
    // The sword and the robe that the character owns from the start already count, which makes 2
    // of 4; the pieces from the third on are still blocked.
    EXPECT_EQ(clothes.labelAmount->text(), "2/4");
    EXPECT_FALSE(set->_IconSlot[0]->IsBlock());
    EXPECT_TRUE(set->_IconSlot[2]->IsBlock());
    answer(set, "buttons0"); // closes the preview of the reward
    EXPECT_EQ(claims(), 0);

    get({2101, 2201});
    // The complete set marks its grade and the clothes tab, but not the jewellery tab.
    EXPECT_TRUE(clothes._new[D]->isActive());
    EXPECT_TRUE(window_->_new[0]->isActive());
    EXPECT_FALSE(window_->_new[1]->isActive());
    tap(window_->uiTitlebar->buttonClose);
    run(0.5);
    open();
    EXPECT_EQ(clothes.labelAmount->text(), "4/4");
    EXPECT_EQ(set->labelText->text(), "Take the reward");
    answer(set, "buttons1"); // declines
    EXPECT_EQ(claims(), 0);

    // The refusal must leave the reward available. The state therefore stays the same, and the
    // next answer(), which meets the normal server again, succeeds.
    service.script<_PACKET_REQUEST_EQUIP_BOOK_REWARD>(server::refuse(ErrorCode::ERROR_MAX_INVENTORY));
    answer(set, "buttons0");
    EXPECT_EQ(set->rewardState, eEQUIP_BOOK_STATE_REWARD_COMPLETE);
    Pilot::press("MessagePopup.buttonDatas0.button");
    run(0.5);

    constexpr int32_t tea = 10001;
    // Read after the refused attempt, so the sums below cover the one reward that was granted: 500
    // gold and 10 teas.
    const int32_t gold = user().nPoint[+ePOINT::GOLD];
    const int64_t teas = GetItemData_ItemCount(user(), tea);
    answer(set, "buttons0");
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], gold + 500);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 500);
    EXPECT_EQ(GetItemData_ItemCount(user(), tea), teas + 10);
    EXPECT_TRUE(set->objComplete->isActive());
    EXPECT_FALSE(clothes._new[D]->isActive());
    EXPECT_FALSE(window_->_new[0]->isActive());
    answer(set, "buttons0");
    // Sends the request directly, past the window, so that the server itself has to refuse the
    // repetition.
    SocketMng::Inst()->PacketManager->Send_ReqEquipBookReward({}, firstSet);
    run(1);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 500) << "refused a second time";
}

TEST_F(ItemBookTest, HidesOnlyEmptyHighestGrade)
{
    open();
    EXPECT_TRUE(window_->uiClothesBook->toggleTab[UR]->object()->isActive());
    tap(window_->toggleTab[1]);
    UIItemBook& jewellery = *window_->uiAccessoryBook;
    // The book has no jewellery of the highest grade, so its tab is hidden and the next one is
    // selected instead.
    EXPECT_FALSE(jewellery.toggleTab[UR]->object()->isActive());
    EXPECT_TRUE(jewellery.toggleTab[SR]->value());
    EXPECT_EQ(jewellery.labelAmount->text(), "0/3");
    tap(jewellery.toggleTab[S]);
    // This grade is empty too, yet its tab stays: an empty tab disappears only at the top of the
    // list.
    EXPECT_EQ(jewellery.labelAmount->text(), "0/0");
    EXPECT_TRUE(jewellery.toggleTab[SR]->object()->isActive());
    EXPECT_TRUE(jewellery.toggleTab[S]->value());

    get({2301, 2401, 2601});
    EXPECT_TRUE(jewellery._new[D]->isActive());
    EXPECT_TRUE(window_->_new[1]->isActive());
    tap(jewellery.toggleTab[D]);
    // Jewellery is not visible on the figure, so the set offers no preview of a weapon.
    EXPECT_FALSE(row(jewellery, jewels)->_equipWeapon->object()->isActive());
}

TEST_F(ItemBookTest, ShowsItemInfoAndPreviewsEquipment)
{
    using enum Character::eEquipParts;
    open();
    // The keys of the character's own equipment are needed at the end, when closing the window
    // must undo both previews.
    const std::string sword = worn(WEAPON), robe = worn(ARMOR);
    const auto set = row(*window_->uiClothesBook, bestSet);
    tap(set->_IconSlot[1]);
    EXPECT_TRUE(window_->uiItemInfo->object()->isActive());
    EXPECT_EQ(window_->uiItemInfo->tbl->dwID, 8507);
    tap(set->_equipWeapon);
    EXPECT_FALSE(window_->uiItemInfo->object()->isActive()) << "item info would cover the character";
    EXPECT_TRUE(wears(WEAPON, "Sword_07")) << worn(WEAPON);
    // Trying the weapon must change nothing but the weapon.
    EXPECT_EQ(worn(ARMOR), robe);
    tap(set->_equipArmor);
    EXPECT_TRUE(wears(ARMOR, "Phoenix_Robe")) << worn(ARMOR);
    // Opens the item info again, to see that changing the tab closes it.
    tap(set->_IconSlot[0]);
    tap(window_->toggleTab[1]);
    EXPECT_FALSE(window_->uiItemInfo->object()->isActive());

    tap(window_->uiTitlebar->buttonClose);
    EXPECT_TRUE(waitFor([&] { return worn(WEAPON) == sword && worn(ARMOR) == robe; }, 5));
}
