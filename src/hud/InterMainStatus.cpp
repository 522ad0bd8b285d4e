/*
 * Polls the player's own character and record and redraws only what has changed: points, level,
 * power and class come from the entity, experience from the user record. Cached copies of the
 * displayed values decide what is redrawn, so resetting one forces a new text. The static
 * listStepsExp is filled at the start, and the level and percentage calculations depend on it.
 * Experience moves through the slider, whose finish callback writes the percentage. Level gifts
 * form a chain of table rows: the stored gift level leads to the next row, and the reply to a
 * request advances it.
 */
#include "hud/InterMainStatus.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "features/events/BonusEventData.h"
#include "features/events/SeasonpassMng.h"
#include "features/items/InterIconMessage.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/TempMessage.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/ScreenShot.h"

#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMainStatus.prefab", InterMainStatus)

int32_t point(ePOINT type) { return GameData::Inst()->_UserData ? user().nPoint[+type] : 0; }
} // namespace

// The percentage is written when the slider has finished, so the text does not run ahead of the
// moving bar.
void InterMainStatus::created() { tweenExpSlider->onFinished.add({this, &InterMainStatus::OnFinishSlider}); }

void InterMainStatus::started()
{
    const auto tables = TableManager::instance();
    // Assigning {0} also discards the steps of an earlier start, since the list is static and
    // appending would duplicate them. The leading 0 makes indexes match levels: with maxima 100
    // and 300 the list is {0, 100, 300}, and level 2 runs from element 1 to element 2. This relies
    // on the query returning the rows in ascending order of level.
    listStepsExp = {0};
    for (const _TABLE_Exp* level : tables->Query("dwID != 0", tables->mTableExp))
        listStepsExp.push_back(level->dwExp_max);
    tweenExpSlider->SetStep(listStepsExp);
    tweenExpSlider->UpdateSlider(0, true);
    OnFinishSlider(); // also without experience
}

void InterMainStatus::enabled()
{
    OnToggleButton();
    buttonSeasonPass->object()->setActive(SeasonpassMng::instance()->btnActive());
    SeasonpassMng::instance()->Update();
    // Hidden until the reply arrives; a null event leaves it hidden.
    goBonusEvent->setActive(false);
    BonusEventData::ReqeustBonusEvent(
        {this, [this](const Held<BonusEventData>& event) { goBonusEvent->setActive(event != nullptr); }});
}

void InterMainStatus::afterUpdated()
{
    const double now = Time::game();
    // lastSeconds starts at -1, so the first call already fills in the clock and the device icons.
    // After that they are updated at most once per whole second of game time.
    if (const auto seconds = static_cast<int64_t>(now); seconds != lastSeconds) {
        lastSeconds = seconds;
        UpdateDevice();
    }
    if (now - lastUpdate >= 0.5) {
        lastUpdate = now;
        UpdateData();
    }
}

// The level text is rewritten by the next UpdateData, which sees the reset cache. The other two
// calls take effect at once.
void InterMainStatus::UpdateLanguage()
{
    CurLevel = 0; // forces a new text
    UpdateAttackMode();
    OnFinishSlider();
}

// ---- Device status

void InterMainStatus::UpdateDevice()
{
    const DateTime time = GameData::Inst()->GetClientDateTimeNow();
    timeLabel->setText(StringMng::Format("{0:00}:{1:00}", time.hour(), time.minute()));
    UpdateBattery(DeviceStatus::battery(), DeviceStatus::batteryLevel());
    const auto network = DeviceStatus::network();
    // Without a connection both icons keep their last state.
    if (network == DeviceStatus::Network::None) return;
    lteSprite->setActive(network == DeviceStatus::Network::Mobile);
    wifiSprite->setActive(network == DeviceStatus::Network::Local);
}

void InterMainStatus::UpdateBattery(DeviceStatus::Battery status, float level)
{
    constexpr float low = 0.2f;
    constexpr Color red{1, 0, 0}, colorCharging{0.59f, 0.88f, 0.99f, 0.78f};
    using enum DeviceStatus::Battery;
    if (status == Full) return;
    batteryStates->setActive(status == Charging);
    // With an unknown status the level is not used: colour and fill stay as they were.
    if (status == Unknown) return;
    // Red needs both a low level and no charging: 0.15 is red on battery but takes the other
    // colour on the charger, and exactly 0.2 is not low.
    batteryFillSprite->setColor(status != Charging && level < low ? red : colorCharging);
    batteryFillSprite->setFillAmount(level);
}

// ---- Character

void InterMainStatus::UpdateData()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (own && own->info) {
        const _CREATURE_PC& info = *own->info;
        // Cast to whole points, so that the maximum can be compared with the cached integers.
        const auto most = [&](eABILITY ability) { return static_cast<int32_t>(info.fAbility[+ability]); };
        // A change of the maximum alone also redraws, since it moves the bar. ShowPoints takes the
        // caches by reference and updates them.
        if (own->curHp != CurHP || most(eABILITY::HEALTH_POINT) != MaxHP) {
            ShowPoints(own->curHp, most(eABILITY::HEALTH_POINT), CurHP, MaxHP, uiLabelHP, uiSliderHP);
            // Reads the value that ShowPoints has just set, so it must come afterwards. 90 of 1000
            // points give 0.09 and show the warning; 110 give 0.11 and hide it.
            goCaution->setActive(uiSliderHP->value() <= 0.1f);
        }
        if (own->curMP != CurMP || most(eABILITY::MANA_POINT) != MaxMP)
            ShowPoints(own->curMP, most(eABILITY::MANA_POINT), CurMP, MaxMP, uiLabelMP, uiSliderMP);
        // std::exchange stores the new value and returns the old one, so comparing and updating
        // the cache are one step. Class 3 gives "UI_Party_icon_03".
        if (std::exchange(CurClass, +info.eClass) != +info.eClass)
            uiSpriteFace->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", CurClass));
        if (std::exchange(CurLevel, info.nLevel) != info.nLevel)
            uiLabelLevel->setText(StringMng::Format(TableHelper::GetString(717), CurLevel));
        if (const int32_t power = own->nfightingPower(); std::exchange(CurPower, power) != power)
            uiLabelPower->setText(UICommon::GetDigitNumber(power));
    }
    // The slider receives the new total, not the gain. CurExp starts at 0, so a total of 0 does
    // not start the slider.
    if (GameData::Inst()->_UserData && std::exchange(CurExp, user().llExp) != user().llExp)
        tweenExpSlider->Play(static_cast<uint64_t>(CurExp));
}

void InterMainStatus::ShowPoints(int32_t points, int32_t most, int32_t& shown, int32_t& shownMost,
                                 const Ref<Label>& label, const Ref<ProgressBar>& bar)
{
    shown = points;
    shownMost = most;
    label->setText(StringMng::Format("{0} / {1}", UICommon::GetDigitNumber(points), UICommon::GetDigitNumber(most)));
    // A maximum of 0 gives an empty bar instead of a division by zero.
    bar->setValue(most > 0 ? static_cast<float>(points) / static_cast<float>(most) : 0);
}

// ---- Experience

int32_t InterMainStatus::GetLevel(uint64_t cur)
{
    // Finds the first step above `cur`. With {0, 100, 300}, 99 gives level 1 and 100 already level
    // 2. From 300 on no step is above, and subtracting 1 keeps the result at 2, the last level.
    const auto above = std::ranges::upper_bound(listStepsExp, cur);
    return static_cast<int32_t>(above - listStepsExp.begin()) - (above == listStepsExp.end() ? 1 : 0);
}

float InterMainStatus::GetLevelRate(int64_t exp)
{
    // Needs at least two steps: with only {0}, GetLevel returns 0 and `level - 1` would wrap
    // around, so the callers here check the size first. With {0, 100, 300}, 150 lies in level 2
    // and gives (150 - 100) / 200 = 0.25. Totals beyond the last step are clamped to 1.
    const auto level = static_cast<size_t>(GetLevel(static_cast<uint64_t>(exp)));
    const auto begin = static_cast<double>(listStepsExp[level - 1]), end = static_cast<double>(listStepsExp[level]);
    return static_cast<float>(std::clamp((static_cast<double>(exp) - begin) / (end - begin), 0.0, 1.0));
}

void InterMainStatus::OnFinishSlider()
{
    if (!GameData::Inst()->_UserData || listStepsExp.size() < 2) return;
    // Rounds to hundredths of a percent: a rate of 0.12346 becomes 1235 and then 12.35. A rate
    // just below 1, such as 0.99996, is shown as 100%.
    const double percent = std::nearbyint(GetLevelRate(user().llExp) * 10000.0) / 100;
    uiLabelExp->setText(StringMng::Format("{0} {1:0.##}%", TableHelper::GetString(170), percent));
}

void InterMainStatus::UpdateExpAcquire(int64_t newExp)
{
    NGUIManager::instance()->GetUI<InterMainStatus>(NGType::MainStatus, true)->UpdateExp(newExp);
    // Only a loss gets past this line; after a gain, RateOffset keeps its earlier value.
    if (!GameData::Inst()->_UserData || newExp >= user().llExp || listStepsExp.size() < 2) return;
    // Compares levels with fractions, since a loss can also lower the level.
    const auto levels = [](int64_t exp) {
        return static_cast<float>(GetLevel(static_cast<uint64_t>(exp))) + GetLevelRate(exp);
    };
    // Stored in hundredths of a level. With {0, 100, 300}, falling from 120 to 90 goes from 2.1 to
    // 1.9 and stores -20.
    InterRevive::RateOffset = static_cast<int32_t>(std::nearbyint((levels(newExp) - levels(user().llExp)) * 100));
}

void InterMainStatus::UpdateExp(int64_t newExp)
{
    const int64_t gained = newExp - (GameData::Inst()->_UserData ? user().llExp : 0);
    if (gained == 0) return;
    // The format has one part for each sign: 1500 appears as +1,500 and -1500 as -1,500.
    uiLabelExpAcquire->setText(StringMng::Format("{0} {1:+#,0;-#,0}", TableHelper::GetString(170), gained));
    Tweener::replay(uiLabelExpAcquire->object());
}

// ---- Level gifts

int32_t InterMainStatus::GetLevelGiftCurrentLevel() { return std::max(1, point(ePOINT::GIFTLEVEL)); }

InterMainStatus::GiftState InterMainStatus::showLevelGiftReward(int32_t level)
{
    const auto* last = TableManager::instance()->mTableLevelGift.Find(level);
    if (!last) return Unknown;
    if (last->dwNextLevel < 1) return NoMore;
    // The row of the last gift taken names the level of the next one. If that is 10, a player at
    // level 8 gets TooEarly and one at level 10 gets Ready.
    return point(ePOINT::LEVEL) < last->dwNextLevel ? TooEarly : Ready;
}

void InterMainStatus::CheckNewContent(bool)
{
    OnToggleButton();
    const GiftState state = showLevelGiftReward(GetLevelGiftCurrentLevel());
    // Relies on the order of the enum: Ready and TooEarly are the values above NoMore. The box
    // therefore also appears for a gift that is still out of reach, but with the other picture and
    // without a badge.
    goLevelupBox->setActive(state > NoMore);
    if (state > NoMore) uiSpriteBox->setSpriteName(state == Ready ? "ui_LevelupReward01" : "ui_LevelupReward02");
    ShowBadgePath(state == Ready);
}

const _TABLE_LEVELGIFT* InterMainStatus::LevelGiftToReceive(int32_t level)
{
    auto& gifts = TableManager::instance()->mTableLevelGift;
    const auto* last = gifts.Find(level);
    return last ? gifts.Find(last->dwNextLevel) : nullptr;
}

/// Opens a dialog with the next gift for a level-up. Closes the dialog if there are no more gifts.
void InterMainStatus::LevelGift()
{
    constexpr int32_t title = 342, bagIsFull = 428;
    const auto message = NGUIManager::instance()->GetUI<InterIconMessage>(NGType::IconMessage, true);
    const auto* gift = LevelGiftToReceive(GetLevelGiftCurrentLevel());
    const auto* reward = gift ? TableManager::instance()->mTableEventReward.Find(gift->dwGift) : nullptr;
    // Also reached if the gift exists but its reward has no row.
    if (!reward) return message->OnClose(false);
    // The callback keeps both row pointers until the player answers, so the table rows must stay
    // in place that long.
    message->SetLevelGiftMessage(
        TableHelper::GetString(title), gift->GiftComment(), point(ePOINT::LEVEL) >= static_cast<int32_t>(gift->dwID),
        reward->GetItemID(), gift->dwGiftCount, 0, {this, [this, gift, reward](bool confirmed, const auto&) {
                                                        if (!confirmed) return;
                                                        // Space is checked on confirmation, since the bag
                                                        // can change while the dialog is open.
                                                        if (HasRoomFor(user(), reward->GetItemID(), gift->dwGiftCount))
                                                            ReceiveLevelGift(*gift);
                                                        else
                                                            MessageBox::Set(TableHelper::GetString(bagIsFull));
                                                    }});
}

void InterMainStatus::ReceiveLevelGift(const _TABLE_LEVELGIFT& gift)
{
    const auto take = [this](const auto& reply) {
        constexpr int32_t received = 451;
        TempMessage::AddMessage(TableHelper::GetString(received));
        // Must precede the next two calls, which both read GIFTLEVEL to find the next gift.
        // LevelGift then shows that gift in the dialog, so several gifts can be taken in a row.
        user().nPoint[+ePOINT::GIFTLEVEL] = reply->nLevel;
        CheckNewContent(false);
        LevelGift();
    };
    packets().Send_ReqLevelGift(covered(this, take), static_cast<int32_t>(gift.dwID));
}

// ---- Buttons

void InterMainStatus::UpdateAttackMode()
{
    constexpr int32_t fightsAreAllowed = 1, firstPicture = 4;
    // Mode 0 gives "UI_mode04", mode 2 gives "UI_mode06".
    spriteAttackMode->setSpriteName(StringMng::Format("UI_mode{0:00}", point(ePOINT::PVPMODE) + firstPicture));
    spriteAttackDisable->setActive(GameData::Inst()->ZoneBattleType != fightsAreAllowed);
}

void InterMainStatus::OnToggleButton()
{
    constexpr int32_t skills = 1;
    goLockSkillList->setActive(!GameData::CheckContentLimit(skills));
}

void InterMainStatus::OnButtonSkillList()
{
    Analytics::LogEvent("skill_mainstatus");
    open(NGType::SkillList);
}

void InterMainStatus::OnButtonRank() { open(NGType::Rank); }

void InterMainStatus::OnButtonAttackMode() { open(NGType::AttackMode); }

void InterMainStatus::OnScreenShot() { ScreenShot::instance()->ClickScreenShot(); }

void InterMainStatus::OnSeasonPass() { open(NGType::SeasonPass); }

void InterMainStatus::OnClickLevelGift()
{
    Analytics::LogEvent("item_levelup_gift");
    LevelGift();
}

void InterMainStatus::OnButtonBonusEvent()
{
    // Asks again instead of reusing the answer from enabled(), so the button disappears at the
    // click if there is no event any more.
    BonusEventData::ReqeustBonusEvent({this, [this](const Held<BonusEventData>& event) {
                                           constexpr int32_t title = 855;
                                           if (event)
                                               InterToolTip::ShowTextCenter(TableHelper::GetString(title), true,
                                                                            event->GetStrings());
                                           else
                                               goBonusEvent->setActive(false);
                                       }});
}
