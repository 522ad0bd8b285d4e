/*
 * Shows the dish for the selected dinner and grade and asks the server to cook it. A change of
 * dinner loads three dish ids into `foodTableID`, then SetGrade() fills the details from the dish
 * with the selected grade. Cooking needs a good enough cook, guild gold and two ingredients. After
 * a reply the player's data is updated first and the whole panel is then rebuilt from it through
 * UpdateDinner().
 */
#include "features/guild/UIManorFoodMake.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/ManorAuras.h"
#include "features/guild/ManorIngredients.h"
#include "net/protocol/packets/Manor.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorFoodMake.json", UIManorFoodMake)
}

void UIManorFoodMake::OnDinner(int32_t dinner)
{
    // Ignores a toggle that goes off and a click on the dinner already shown. OnGrade() does the
    // same for grades.
    if (toggleDinner[dinner]->value() && dinner != selectedDinner) SetDinner(dinner);
}

void UIManorFoodMake::OnGrade(int32_t grade)
{
    if (toggleGrade[grade]->value() && grade != selectedGrade) SetGrade(grade);
}

void UIManorFoodMake::SetDinner(int32_t dinner)
{
    selectedDinner = dinner;
    auto& tables = *TableManager::instance();
    // The dishes are expected dinner by dinner, with the grades in order inside each dinner:
    // dinner 1, grade 2 is place 1 * 3 + 2 = 5. Reordering the table would therefore put dishes
    // under other toggles.
    const auto dishes = tables.Query("dwID != 0", tables.mTableAgitFood);
    for (size_t grade = 0; grade < foodTableID.size(); ++grade) {
        const size_t place = static_cast<size_t>(dinner) * foodTableID.size() + grade;
        if (place >= dishes.size()) break;
        foodTableID[grade] = dishes[place]->dwID;
        labelGrade[grade]->setText(dishes[place]->FoodName());
        AtlasLink::UISprite(spriteGrade[grade], static_cast<uint32_t>(dishes[place]->dwIconID));
    }
    // Must follow the loop, as SetGrade() finds its dish through the ids just stored. The selected
    // grade is kept when the dinner changes.
    SetGrade(selectedGrade);
}

void UIManorFoodMake::SetGrade(int32_t grade)
{
    selectedGrade = grade;
    const auto* const dish = TableManager::instance()->mTableAgitFood.Find(foodTableID[grade]);
    if (!dish) return;
    const std::string minutes = TableHelper::GetString(955);
    labelFoodInfo[0]->setText(StringMng::Format(TableHelper::GetString(953), dish->dwCount));
    labelFoodInfo[1]->setText(StringMng::Format(minutes, dish->fRemoveTime));
    labelFoodInfo[2]->setText(StringMng::Format(minutes, dish->dwHoldTime));
    ShowAbilities(dish->dwAuraID, labelFoodAura, labelFoodAuraValue, 957);

    // Without a cook `isGood` is false, so labelKeeper appears in that case as well as for a grade
    // that is too low.
    const auto* const cook = TableManager::instance()->mTableAgitAdmin.Find(user().AgitData.nFoodNpcID);
    const bool isGood = cook && cook->dwGrade >= dish->dwAdminGrade;
    UICommon::Show(labelKeeper, !isGood);
    bool canMake = isGood && user().nPoint[+ePOINT::MUNPAGOLD] >= dish->dwConSumeValue;
    slotMake[0]->SetDataItem(static_cast<uint32_t>(dish->dwIconID), dish->FoodName(), 0);
    // Slot 0 holds the dish itself, so the ingredients start at slot 1. One shortage is enough to
    // block cooking: with 4 of 5 needed, `canMake` turns false and the second ingredient can't
    // turn it back.
    for (const auto& [slot, item, needed] : {std::tuple(1, dish->dwConSumeItem01, dish->dwConSumeItem01Value),
                                             {2, dish->dwConSumeItem02, dish->dwConSumeItem02Value}})
    {
        const auto own = static_cast<int32_t>(CountUsable(user(), item));
        slotMake[slot]->SetDataItem(item, own, needed);
        canMake = canMake && own >= needed;
    }
    labelCost->setText(UICommon::GetDigitNumber(dish->dwConSumeValue));
    UICommon::SetEnable(btnMake, canMake);
}

void UIManorFoodMake::OnMake()
{
    const auto* const dish = TableManager::instance()->mTableAgitFood.Find(foodTableID[selectedGrade]);
    if (!dish) return;
    // The inventory and gold are updated even if the panel is gone. `self` is tested only before
    // the redraw, a frame later.
    const auto made = [self = Ref(this)](const Held<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE>& reply) {
        UpdateItemData(user(), reply->UsedItem01);
        UpdateItemData(user(), reply->UsedItem02);
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        InterMessage::Set(TableHelper::GetString(962), 1);
        CoroutineAgent::OnNextFrameRoutine([self] { // other inventory changes arrive separately
            if (self) self->UpdateDinner();
        });
    };
    packets().Send_ReqMunpaAgitFoodMake(covered(made), static_cast<int32_t>(user().MunpaData.dwMunpaID), dish->dwID,
                                        IngredientSerial(user(), dish->dwConSumeItem01, dish->dwConSumeItem01Value),
                                        IngredientSerial(user(), dish->dwConSumeItem02, dish->dwConSumeItem02Value));
}
