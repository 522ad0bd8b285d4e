/*
 * Fills a two-tab list with the bosses of the advent table and shows the details of the selected
 * one. A tab change, a click on an item and Choose() all lead to SetData(), which stores the
 * selection, remembers it for its tab in last_, shows the details and asks the server whether the
 * boss is there. The list is built once in created(), and the other methods search or filter it.
 * The broadcast handler at the end works without this window and announces spawns in a toast.
 */
#include "features/quests/UIFieldBoss.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/Journey.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessage.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
constexpr int32_t worldBoss = 2;

/// Whether the world bosses are not released yet. The service releases its content in steps.
bool areWorldBossesHidden()
{
    constexpr int32_t worldBosses = 24;
    // Without a row for this content nothing is hidden. With a limit of 5, step 4 hides the world
    // bosses and step 5 shows them.
    const _TABLE_CONTENT_LIMIT* const limit = TableManager::instance()->mTableContentLimit.Find(worldBosses);
    return limit && GameData::Inst()->dwServiceStep < limit->dwServiceStep;
}
} // namespace

void UIFieldBoss::created()
{
    // Sunday has the lowest string id but the last label: day 0 reads 642, day 5 reads 647, and
    // day 6 goes back to 641.
    constexpr uint32_t monday = 642, sunday = 641;
    for (uint32_t day = 0; day < dayOfWeek.size(); ++day)
        dayOfWeek[day]->setText(TableHelper::GetString(day == 6 ? sunday : monday + day));

    const bool hidesWorldBosses = areWorldBossesHidden();
    auto& tables = *TableManager::instance();
    for (const auto* const row :
         tables.Query("dwServiceStep <= {0}", tables.mTableAdventMonster, GameData::Inst()->dwServiceStep))
    {
        // Skipped bosses never enter fieldBossList, so Choose() and GetAdventTableIndex() do not
        // find them either.
        if (hidesWorldBosses && row->dwAdvent_type == worldBoss) continue;
        const auto item = baseFieldBossItem.copy(uiTableBoss->object());
        item->toggle->onChange.add(this, &UIFieldBoss::OnClickFieldBoss);
        item->SetData(*row);
        fieldBossList.push_back(item);
    }
    if (hidesWorldBosses) toggle[1]->object()->setActive(false);
}

void UIFieldBoss::Opening()
{
    if (selectedFieldBossItem) AskWhetherHere(); // the boss may have spawned or despawned since
}

std::vector<Ref<FieldBossItem>>::const_iterator UIFieldBoss::find(int32_t monsterID) const
{
    // Gives end() if no item has this creature id, so callers must check before dereferencing.
    return std::ranges::find(fieldBossList, monsterID, [](const auto& item) { return item->fieldBossData.monsterID; });
}

int32_t UIFieldBoss::GetAdventTableIndex(int32_t monsterID) const
{
    const auto found = find(monsterID);
    return found == fieldBossList.end() ? 0 : (*found)->fieldBossData.id;
}

// ---- Selection

void UIFieldBoss::Choose(int32_t monsterID)
{
    const auto found = find(monsterID);
    if (found == fieldBossList.end()) return;
    // Types count from 1 and the arrays from 0: type 2 uses place 1.
    const auto place = static_cast<size_t>((*found)->fieldBossData.type - 1);
    // Remembered before the tab is switched, because the tab's handler selects the boss in last_
    // and would otherwise bring back the earlier one. The SetData() below makes the selection
    // independent of whether the tab had to change.
    last_.at(place) = *found;
    toggle.at(place)->setValue(true);
    SetData(*found);
}

void UIFieldBoss::OnToggleBoss(int32_t type)
{
    // The toggle that is being switched off must not refill the list.
    if (!Toggle::current()->value()) return;
    Analytics::LogEvent("boss_selectboss");
    UpdateBossList(type);
}

/// Shows the bosses of a type, and selects the last selected one again, or else the first.
void UIFieldBoss::UpdateBossList(int32_t bossType)
{
    // Null until a boss of this type has been selected; the loop then takes the first one in list
    // order.
    Ref<FieldBossItem> chosen = last_.at(static_cast<size_t>(bossType - 1));
    for (const auto& item : fieldBossList) {
        const bool shows = item->fieldBossData.type == bossType;
        item->object()->setActive(shows);
        if (shows && !chosen) chosen = item;
    }
    uiTableBoss->reposition();
    // A type without bosses leaves the selection and the details as they are.
    if (chosen) SetData(chosen);
}

void UIFieldBoss::OnClickFieldBoss()
{
    const auto& chosen = Toggle::current();
    const auto item = std::ranges::find(fieldBossList, chosen, &FieldBossItem::toggle);
    // Reacts only to an item being switched on that is not selected yet. The last condition also
    // ends the call caused by SetData() switching on the toggle itself.
    if (chosen->value() && item != fieldBossList.end() && *item != selectedFieldBossItem) SetData(*item);
}

void UIFieldBoss::SetData(const Ref<FieldBossItem>& item)
{
    // Must come before the toggle is switched on, since OnClickFieldBoss() compares with this
    // field to recognize a selection already made.
    selectedFieldBossItem = item;
    last_.at(static_cast<size_t>(item->fieldBossData.type - 1)) = item;
    item->toggle->setValue(true);
    ShowDetails(*item);
    AskWhetherHere();
}

void UIFieldBoss::ShowDetails(const FieldBossItem& item)
{
    const FieldBossData& boss = item.fieldBossData;
    AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(boss.icon), true);
    labelName->setText(boss.name);
    labelPosition->setText(boss.area);
    labelAllowPow->setText(UICommon::GetDigitNumber(boss.allowPow));
    for (size_t day = 0; day < dayOfWeek.size(); ++day) dayOfWeek[day]->object()->setActive(item.bMatchDay[day] == 1);
    // Surplus labels are hidden, and times beyond the eighth are not shown. Hours 9 and 21 give
    // "09:00" and "21:00" and hide the other six labels.
    for (size_t i = 0; i < labelTime.size(); ++i) {
        const bool shows = i < boss.AppearTimeList.size();
        labelTime[i]->object()->setActive(shows);
        if (shows) labelTime[i]->setText(StringMng::Format("{0:d2}:00", boss.AppearTimeList[i]));
    }
    for (size_t i = 0; i < goDropItem.size(); ++i) {
        const bool shows = i < boss.dropItemLIst.size();
        goDropItem[i]->object()->setActive(shows);
        if (shows) goDropItem[i]->SetDataItem(boss.dropItemLIst[i].id, boss.dropItemLIst[i].count);
    }
    // The tables are laid out last, when it is settled which of their entries are visible.
    for (const auto& table : {uiTableWeek, uiTableTime, uiTableItem}) table->reposition();
}

void UIFieldBoss::AskWhetherHere()
{
    // Needs a selected boss. Both marks stay off until the reply, so that the state of the
    // previous boss is not taken for that of this one.
    for (const auto& mark : goEmersion) mark->setActive(false);
    const auto onReply = [this](const Held<_PACKET_RESPONSE_FIELD_BOSS>& reply) {
        // Drops a late reply: if the player goes from boss A to boss B, the answer about A must
        // not set the marks of B.
        if (reply->nBossID != selectedFieldBossItem->fieldBossData.monsterID) return 0;
        goEmersion[0]->setActive(reply->nExist == 1);
        goEmersion[1]->setActive(reply->nExist == 0);
        return 0;
    };
    packets().Send_ReqFieldBoss({this, onReply}, selectedFieldBossItem->fieldBossData.monsterID);
}

// ---- Travelling

void UIFieldBoss::OnClickWarp()
{
    Analytics::LogEvent("boss_moveto");
    if (!selectedFieldBossItem) return;
    const FieldBossData& boss = selectedFieldBossItem->fieldBossData;
    // The creature id is copied into the callback, which therefore does not depend on the
    // selection at the time it runs.
    TravelTo(boss.zone, boss.pos, boss.face, baseNGUI,
             [monster = boss.monsterID] { PartyManager::instance()->CallToHunt(monster); });
}

// ---- Notifications from the server

RECV(_PACKET_BROADCAST_APPEAR_FIELD_BOSS)
{
    const _TABLE_CREATURE* boss = TableManager::instance()->mTableCreature.Find(data->nBossID);
    if (!boss) return 1;
    // A remaining time of zero or less uses the text without a time; otherwise the time is the
    // first argument and the name the second.
    const std::string news = data->nRemainTime <= 0
                                 ? StringMng::Format(TableHelper::GetString(631), boss->Name())
                                 : StringMng::Format(TableHelper::GetString(634), data->nRemainTime, boss->Name());
    // Several bosses can spawn at once: the message lists them all.
    const std::string title = TableHelper::GetString(630);
    const auto toast = shownWindow<InterMessage>(NGType::Message);
    // A toast belongs to this handler if its text starts with the title. The new line is then
    // appended, giving title, boss A, boss B; any other text is not carried over.
    const bool toldOfOthers = toast && toast->labelMessage->text().starts_with(title);
    InterMessage::Set((toldOfOthers ? toast->labelMessage->text() : title) + '\n' + news, 3, false);
    return 1;
}
