/*
 * Shows the guild dungeon with its boss, rewards and opening hours, and lets the player enter or
 * buy more time. OnOpen and the buttons request fresh data before they act, since other members
 * change the boss's health meanwhile. Receive takes in new dungeon data and rebuilds the page
 * through ShowGuildDungeon and UpdateData if the state or level differs. OpenTime sets the
 * countdown target, and updated counts down to it, flipping the state at zero and rebuilding the
 * page. Much of the code relies on `tbl`, the row of the shown level, which UpdateData sets.
 */
#include "features/guild/UIGuildDungeon.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/BossAlarm.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
PART("UI/Parts/UIGuildDungeon.json", UIGuildDungeon)

enum State : int32_t { Closed, Open, Fallen };

// Splits seconds into hours, minutes and seconds: 3725 gives 1, 2 and 5.
std::string timeText(uint32_t id, int32_t seconds) { return text(id, seconds / 3600, seconds / 60 % 60, seconds % 60); }

const _TABLE_GUILD_DUNGEON* rowOf(int32_t level)
{
    // Levels below 1 occur as the neighbour of the first stage and count as having no row.
    return level > 0 ? TableManager::instance()->mTableGuildDungeon.Find(level) : nullptr;
}

void add(const Template<UIDungeonIcon>& icon, const Ref<Table>& table, int32_t item, int32_t count)
{
    // An item id of 0 marks an unused place in the table row.
    if (item > 0) icon.copy(table->object())->SetDataItem(item, count, 0, true);
}

void ReqDungeonInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& listener)
{
    packets().Send_ReqMunpaDungeonInfo(listener, static_cast<int32_t>(user().MunpaData.dwMunpaID),
                                       static_cast<int32_t>(user().dwPlayerID));
}

void sayThatHeHasFallen() { MessageBox::Set(text(846)); }

ON_CHARACTER_LEFT { UIGuildDungeon::nOpenState = Closed; }
} // namespace

int32_t UIGuildDungeon::SecondOfDay()
{
    return static_cast<int32_t>(GameData::Inst()->GetServerDateTimeNow().timeOfDay().totalSeconds());
}

// ---- Opening and closing

void UIGuildDungeon::OnOpen()
{
    // The page appears only when the reply arrives. OnClose() clears this flag, so a late reply or
    // refusal does nothing.
    isOpening_ = true;
    const auto answered = [this](const Held<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& reply) {
        if (!std::exchange(isOpening_, false)) return; // closed meanwhile
        UIInternalBase::OnOpen();
        for (const Ref<UIGuildMenu>& dialog : {Ref<UIGuildMenu>(uiGuildMenu), Ref<UIGuildMenu>(uiPurchase)})
            dialog->object()->setActive(false);
        MunpaDungeon = reply->MunpaDungeon;
        // The state comes first, because UpdateData() derives the shown level from it.
        SetDungeonOpenState(MunpaDungeon.nState);
        // The row pointer converts to bool: a level without a row shows the finished view.
        ShowGuildDungeon(rowOf(MunpaDungeon.nDungeonLevel));
    };
    const auto refused = [this](int32_t code) {
        if (std::exchange(isOpening_, false))
            MessageBox::Set(StringMng::Format("Response munpa dungeon info (retValue:{0}, munpaId:{1}, playerId:{2})",
                                              code, user().MunpaData.dwMunpaID, user().dwPlayerID));
    };
    ReqDungeonInfo(covered(this, answered, refused));
}

void UIGuildDungeon::OnClose()
{
    isOpening_ = false;
    UIInternalBase::OnClose();
}

void UIGuildDungeon::Receive(const _MUNPA_DUNGEON& dungeon)
{
    // Compared before the stored values are replaced below.
    const bool isOther = dungeon.nState != nOpenState || dungeon.nDungeonLevel != MunpaDungeon.nDungeonLevel;
    SetDungeonOpenState(dungeon.nState);
    // The open state is recorded even while the page is hidden; the rest matters just for the
    // display.
    if (!isActive()) return;
    MunpaDungeon = dungeon;
    // An unchanged state and level must not rebuild the page: UpdateData() leads through
    // OpenTime() to another request, whose reply ends up here again.
    if (isOther) return ShowGuildDungeon(rowOf(dungeon.nDungeonLevel));
    ShowHealth();
    labelCount->setText(text(996, dungeon.nPlayerCount));
}

// ---- Contents

void UIGuildDungeon::ShowGuildDungeon(bool bShow)
{
    liveGuildDungeon->setActive(bShow);
    finishGuildDungeon->setActive(!bShow);
    if (!bShow) return labelFinish->setText(text(392));
    UpdateData();
    GameData::Inst()->nMunpaDungeonLevel = dungeonLevel;
}

void UIGuildDungeon::UpdateData()
{
    // The comparison counts as 1 when the boss has fallen, so the page stays on the level before:
    // level 5 from the server is then shown as 4.
    dungeonLevel = MunpaDungeon.nDungeonLevel - (nOpenState == Fallen);
    for (int32_t i = 0; i < 3; ++i) {
        // The three labels show the previous, current and next level. At level 1 these are 0, 1
        // and 2, and the first is hidden for lack of a row.
        const int32_t level = dungeonLevel - 1 + i;
        labelStage[static_cast<size_t>(i)]->setText(std::to_string(level));
        UICommon::Show(labelStage[static_cast<size_t>(i)], rowOf(level));
    }
    tbl = rowOf(dungeonLevel);
    if (!tbl) return;
    const auto* const boss = TableManager::instance()->mTableCreature.Find(tbl->dwCreatureID);
    UICommon::Show(bossSlot, boss);
    bossSlot->SetDataCreature(boss);
    if (boss) bossSlot->labelName->setText(boss->Name());

    // Removes the icons of the previous level before new ones are copied in.
    for (const auto& table : {uiGuildRewradTable, uiRewardTable, uiSellTable})
        UICommon::DestroyActiveChild(table->object());
    for (const auto& [item, count] : tbl->_RewardGuild) add(guildReward, uiGuildRewradTable, item, count);
    for (const auto& [item, count] : tbl->RewardIndividual) add(Reward, uiRewardTable, item, count);
    for (const int32_t item : tbl->StoreProduct) add(Sell, uiSellTable, item, 0);
    for (const auto& table : {uiGuildRewradTable, uiRewardTable, uiSellTable}) table->repositionLater();

    labelInfo->setText(tbl->SkillInfo());
    labelRecommendPower->setText(UICommon::GetDigitNumber(tbl->dwAdvisePower));
    if (const auto own = ownCharacter()) labelUserPower->setText(UICommon::GetDigitNumber(own->nfightingPower()));
    labelCount->setText(text(996, MunpaDungeon.nPlayerCount));
    const auto& hours = tbl->OpenClock;
    labelMessage->setText(text(1001, hours[0], hours[1], hours[2], hours[3], hours[4], tbl->dwCloseTime_01));
    CalcRemainTime();
    OpenTime();
    ShowHealth();
}

void UIGuildDungeon::OpenTime()
{
    ReqDungeonData();
    const int32_t now = SecondOfDay(), opening = tbl->Opening(now);
    const bool isOpen = opening <= now;
    // Seconds of the day at which the countdown ends: the closing time while open, otherwise the
    // next opening. An opening at 72,000 with 30 minutes gives 73,800.
    nOpenClock = isOpen ? opening + tbl->dwCloseTime_01 * 60 : opening;
    UICommon::Show(labelOpenTime, isOpen);
    UICommon::Show(labelNextTime, !isOpen);
    if (!isOpen) return;
    const auto answered = [this](const Held<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& reply) {
        if (reply->nReturnCode > 0) Receive(reply->MunpaDungeon);
        return reply->nReturnCode;
    };
    ReqDungeonInfo({this, answered});
}

/// Shows the boss health; full while the dungeon is closed, since each opening starts with full health.
void UIGuildDungeon::ShowHealth()
{
    // The health arrives as a percentage and the slider takes a fraction, so 50 becomes 0.5.
    sliderHP->setValue(nOpenState == Closed ? 1 : static_cast<float>(MunpaDungeon.nBossHP) * 0.01f);
}

/// Returns the unused seconds of the player's time limit in the dungeon; the full limit before the first visit.
int32_t UIGuildDungeon::RemainTime() const
{
    const auto record = GetDungeonData(user(), MunpaDungeon.nDungeonID);
    // With a limit of 10 minutes and 400 seconds used, 200 remain. Overrunning the limit gives 0,
    // not a negative time.
    return std::max(0, tbl->dwPlayTime_01 * 60 - (record ? record->nClearTime : 0));
}

void UIGuildDungeon::CalcRemainTime() { labelRemainTime->setText(timeText(997, RemainTime())); }

void UIGuildDungeon::updated()
{
    constexpr int32_t day = 86'400;
    if (!tbl || !liveGuildDungeon->isActive()) return;
    // Taken from the label that OpenTime() showed, because it tells which of the two times
    // `nOpenClock` holds; `nOpenState` may also be Fallen.
    const bool isOpen = labelOpenTime->isActive();
    int32_t t = nOpenClock - SecondOfDay();
    // A target of 87,000 set before midnight gives 86,900 at second 100 of the new day, which
    // becomes the correct 500.
    if (t >= day) t -= day; // midnight has passed
    if (t <= 0) {
        SetDungeonOpenState(isOpen ? Closed : Open);
        // Also calls OpenTime(), which sets the next target; without it the countdown would stay
        // at zero.
        UpdateData();
    } else {
        (isOpen ? labelOpenTime : labelNextTime)->setText(timeText(isOpen ? 998 : 999, t));
    }
    // Refreshed with every update while the dungeon is shown, so changes in balance, zone or time
    // need no notice of their own.
    UpdateButton();
}

void UIGuildDungeon::UpdateButton()
{
    const auto record = GetDungeonData(user(), MunpaDungeon.nDungeonID);
    const int32_t charges = record ? record->nChargeCount : 0;
    // The first entry is the price in guild gold, the second in rubies. Both depend on how often
    // the player has already bought time.
    nGPrice = tbl->_ConsumeData[0].Price(charges);
    nRPrice = tbl->_ConsumeData[1].Price(charges);
    const bool canEnter = nOpenState == Open && GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_MUNPA_DUNGEON;
    const bool canPay = user().nPoint[+ePOINT::MUNPAGOLD] >= nGPrice || user().nPoint[+ePOINT::RUBY] >= nRPrice;
    // The buttons exclude each other: entering needs time left, while entering again needs the
    // time used up and enough of either currency.
    UICommon::SetEnable(btnEnter, canEnter && RemainTime() > 0);
    UICommon::SetEnable(btnReEnter, canEnter && RemainTime() == 0 && canPay);
}

// ---- Requests

void UIGuildDungeon::CheckDungeon(Callback<void(bool)> callback)
{
    const auto answered = [this, callback](const Held<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& reply) {
        if (!isActive()) return;
        // Stores the fresh data before the callback, which reads the dungeon from it.
        Receive(reply->MunpaDungeon);
        callback(reply->MunpaDungeon.nBossHP > 0);
    };
    ReqDungeonInfo(covered(this, answered));
}

void UIGuildDungeon::ReqDungeonData()
{
    const auto answered = [this](const Held<_PACKET_RESPONSE_DUNGEON_DATA>& reply) {
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        // Must precede CalcRemainTime(), which reads the record back from the player's data.
        UpdateDungeonData(user(), reply->DungeonData);
        if (tbl) CalcRemainTime();
        return reply->nReturnCode;
    };
    packets().Send_ReqDungeonData({this, answered});
}

// ---- Buttons

void UIGuildDungeon::OnEnter()
{
    const auto go = [this](bool lives) {
        if (!lives) return sayThatHeHasFallen();
        if (const auto alarm = BossAlarm::Get()) alarm->CloseAlarm();
        // Read before the window closes, so that the zone change does not depend on the page.
        const int32_t zone = MunpaDungeon.nDungeonID;
        baseNGUI->OnClose(false);
        if (const auto own = ownCharacter()) own->ChangeZone(zone, {});
    };
    CheckDungeon({this, go});
}

void UIGuildDungeon::OnReEnter()
{
    const auto offer = [this](bool lives) {
        constexpr int32_t rubies = 0, guildGold = 1;
        if (!lives) return sayThatHeHasFallen();
        const auto pay = [this](int32_t ntype) { return Action(this, [this, ntype] { ReqDungeonInit(ntype); }); };
        // Guild gold is preferred, and rubies are offered when it falls short. If neither is
        // enough, no dialog opens.
        if (user().nPoint[+ePOINT::MUNPAGOLD] >= nGPrice)
            uiPurchase->OnOpen(pay(guildGold), 1, nGPrice);
        else if (user().nPoint[+ePOINT::RUBY] >= nRPrice)
            uiPurchase->OnOpen(pay(rubies), 2, nRPrice);
    };
    CheckDungeon({this, offer});
}

void UIGuildDungeon::ReqDungeonInit(int32_t ntype)
{
    // The reply is applied to the player even if the page is gone by then; the purchase has
    // already been made.
    const auto bought = [page = Ref(this)](const Held<_PACKET_RESPONSE_DUNGEON_INIT>& reply) {
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        user().nPoint[+ePOINT::RUBY] = reply->nRuby;
        UpdateDungeonData(user(), reply->DungeonData);
        if (page && page->tbl) page->CalcRemainTime();
    };
    packets().Send_ReqDungeonInit(covered(bought), MunpaDungeon.nDungeonID, ntype);
}

void UIGuildDungeon::OnSituation()
{
    // Summed in 64 bits to leave room for the damage of many members.
    int64_t total = 0;
    for (const _DAMAGE_METER& member : MunpaDungeon.DamageMeter) total += member.nDamage;
    // Passes the shown level, which is one below the server's after the boss has fallen.
    uiGuildMenu->SetData(MunpaDungeon, total, dungeonLevel);
}
