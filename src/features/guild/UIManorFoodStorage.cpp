/*
 * Lists the nine stored dishes with their counts, shows details of the selected one and lets the
 * member eat a portion. ReqMunpaAgitFoodInfo() asks the server for the stock, and Take() copies
 * the reply into `foodCount` and `foodTime`, from which the display is drawn. A timer counts down
 * to the expiry of the selected dish and asks for the stock again when it is reached. Eating
 * changes one count from the reply without a new stock request.
 */
#include "features/guild/UIManorFoodStorage.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "engine/Timed.h"
#include "features/guild/InterManor.h"
#include "features/guild/ManorAuras.h"
#include "net/protocol/packets/Manor.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorFoodStorage.json", UIManorFoodStorage)

const _TABLE_AGIT_FOOD* dishAt(int32_t place) { return TableManager::instance()->mTableAgitFood.Find(place + 1); }
DateTime now() { return GameData::Inst()->GetServerDateTimeNow(); }
int32_t guild() { return static_cast<int32_t>(user().MunpaData.dwMunpaID); }
} // namespace

void UIManorFoodStorage::created()
{
    // The icons depend on the table alone, so they are set once; counts come later with the stock.
    for (int32_t place = 0; place < places; ++place)
        if (const auto* const dish = dishAt(place))
            AtlasLink::UISprite(iconFood[place], static_cast<uint32_t>(dish->dwIconID));
}

void UIManorFoodStorage::OnClose()
{
    CancelCalls(this);
    UIInternalBase::OnClose();
}

void UIManorFoodStorage::ReqMunpaAgitFoodInfo()
{
    packets().Send_ReqMunpaAgitFoodInfo(covered(this, [this](const auto& reply) { Take(reply->FoodData); }), guild());
}

void UIManorFoodStorage::Take(const _MUNPA_AGIT_FOOD_DATA& data)
{
    // The reply need not name each dish. One that it leaves out ends up with count 0 and an expiry
    // time of now, which SetTime() treats as nothing to count down.
    foodCount.fill(0);
    foodTime.fill(now());
    for (size_t i = 0; i < data.nFoodID.size(); ++i) {
        // Dish ids count from 1: id 4 fills place 3. Id 0 gives -1 and is skipped, as is an id
        // above 9.
        const int32_t place = data.nFoodID[i] - 1;
        if (place < 0 || place >= places) continue;
        foodCount[place] = data.nFoodCount[i];
        foodTime[place] = GetDateTime(data.ExpTime[i]);
    }
    ShowCounts();
    // Comes last because it reads the new count and expiry time of the selected dish.
    SetFood(selectedFood);
}

void UIManorFoodStorage::ShowCounts()
{
    for (int32_t place = 0; place < places; ++place) {
        labelFoodCount[place]->setText(std::to_string(foodCount[place]));
        labelFoodCount[place]->setColor(Theme::color(foodCount[place] < 1 ? "rose" : "white"));
    }
}

// ---- Selected dish

void UIManorFoodStorage::OnFood()
{
    // Nine toggles share this handler. Skipping the selected place means that a click on the dish
    // already shown does nothing.
    for (int32_t place = 0; place < places; ++place)
        if (toggle[place]->value() && place != selectedFood) return SetFood(place);
}

void UIManorFoodStorage::SetFood(int32_t place)
{
    selectedFood = place;
    const auto* const dish = dishAt(place);
    if (!dish) return;
    AtlasLink::UISprite(spriteFood, static_cast<uint32_t>(dish->dwIconID));
    labelFood->setText(dish->FoodName());
    labelFoodInfo[0]->setText(StringMng::Format(TableHelper::GetString(953), dish->dwCount));
    labelFoodInfo[2]->setText(StringMng::Format(TableHelper::GetString(955), dish->dwHoldTime));
    SetTime();
    ShowAbilities(dish->dwAuraID, labelFoodAura, labelFoodAuraValue, 957);
    // SetTime() reaches SetButton() only while a countdown runs, so an empty or expired dish needs
    // this call.
    SetButton();
}

void UIManorFoodStorage::SetButton()
{
    const auto* const dish = dishAt(selectedFood);
    const auto buffs = window<InterBuff>(NGType::Buff);
    // Without the buff window no buff can be found, and the dish counts as not eaten.
    const auto isEaten = [&](const auto* each) { return buffs && buffs->GetBuffItemInfo(each->dwAuraID); };
    // A running buff from the same food group blocks the meal if its dish needs an equal or higher
    // cook grade. For a dish of grade 2, a buff from grade 3 disables the button, while one from
    // grade 1 leaves it enabled.
    const bool isFull =
        dish && std::ranges::any_of(tables().Query("dwFoodGroup == {0} and dwAdminGrade >= {1}",
                                                   tables().mTableAgitFood, dish->dwFoodGroup, dish->dwAdminGrade),
                                    isEaten);
    UICommon::SetEnable(btnDinner, dish && !isFull && foodCount[selectedFood] > 0);
}

void UIManorFoodStorage::SetTime()
{
    CancelCalls(this);
    // The countdown needs both a portion and an expiry time in the future; otherwise its label is
    // hidden and no timer starts.
    const bool keeps = foodCount[selectedFood] > 0 && foodTime[selectedFood] > now();
    UICommon::Show(labelFoodInfo[1], keeps);
    if (!keeps) return;
    ShowTime();
    CallEvery(1, 1, {this, &UIManorFoodStorage::ShowTime});
}

void UIManorFoodStorage::ShowTime()
{
    SetButton(); // the last meal's buff may have ended
    const TimeSpan left = foodTime[selectedFood] - now();
    // Whole minutes, rounded down: 90 seconds show as 1, and the last 59 seconds as 0.
    if (left.totalSeconds() > 0)
        return labelFoodInfo[1]->setText(
            StringMng::Format(TableHelper::GetString(955), static_cast<int32_t>(left.totalSeconds() / 60)));
    // The timer has to be cancelled before CallAfter(), or the cancellation would also drop the
    // new request. Take() starts a new countdown if the reply calls for one.
    CancelCalls(this);
    UICommon::Show(labelFoodInfo[1], false);
    CallAfter(1, {this, &UIManorFoodStorage::ReqMunpaAgitFoodInfo});
}

void UIManorFoodStorage::OnDinner()
{
    const auto eaten = [self = Ref(this)](const Held<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>& reply) {
        TakeAuras(*reply);
        InterMessage::Set(TableHelper::GetString(986), 1);
        if (!self || !self->isActive()) return;
        // The id in the reply is one higher than the index. at() throws for an id outside 1 to 9
        // instead of writing past the array.
        self->foodCount.at(static_cast<size_t>(reply->nFoodID - 1)) = reply->nFoodCount;
        self->ShowCounts();
        // Redraws the selected dish with the new count: at 0 its time is hidden and the button
        // disabled.
        self->SetFood(self->selectedFood);
    };
    // After a refusal the shown stock may be out of date, so the window is updated if it is still
    // in use.
    const auto refused = [self = Ref(this)](int32_t) {
        if (self && self->isActive()) self->baseNGUI.as<InterManor>()->UpdateData(false);
    };
    packets().Send_ReqMunpaAgitFoodEat(covered(eaten, refused), guild(), selectedFood + 1);
}
