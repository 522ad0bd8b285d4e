/*
 * Moves the clock over several days and checks when the button of the alarm is visible. The
 * constructor puts the player into a guild, enterGuild renews the client's data with a given
 * grade, and setClock sets the service and the client to the same time. Each of them runs for a
 * second before the button is checked.
 */
#include "features/guild/BossAlarm.h"
#include "../../world/InZone.h"
#include "player/Dates.h"
#include "tables/rows/GuildRows.h"

/// The alarm for the guild dungeon. The dungeon opens at 10, 14, 18, 20 and 22 o'clock, for one hour.
class BossAlarmTest : public InZone
{
protected:
    const Ref<BossAlarm> alarm = BossAlarm::Get();

    BossAlarmTest()
    {
        player.record.MunpaData.dwMunpaID = 3;
        player.record.MunpaData.nLevel = 1;
        enterGuild(eMUNPAGRADE::eMUNPAGRADE_NORMAL);
    }
    void enterGuild(eMUNPAGRADE grade)
    {
        player.record.MunpaMemberData.eMunpaGrade = grade;
        // The client gets a fresh copy of the record. Switching the object off and on makes the
        // alarm start over with it.
        GameData::Inst()->SetUserData(std::make_shared<_USER_DATA>(player.record));
        alarm->object()->setActive(false);
        alarm->object()->setActive(true);
        run(1);
    }
    void setClock(int day, int hour, int minute)
    {
        // With the 30 seconds, 20:40 leaves about 19 and a half minutes until 21:00, hence the
        // "19" below.
        const DateTime time(2031, 5, day, hour, minute, 30);
        service.setNow(time);
        _DATETIME date;
        SetDateTime(date, time);
        GameData::Inst()->SetServerTime(date);
        run(1);
    }
    bool isShown() const { return alarm->btnEvent->object()->isActive(); }
};

TEST_F(BossAlarmTest, CountsDownWhileDungeonIsOpen)
{
    setClock(1, 20, 40);
    EXPECT_TRUE(isShown());
    EXPECT_TRUE(alarm->labelText->text().starts_with("19")) << alarm->labelText->text();
    for (int entries = 0; entries < 2; ++entries) alarm->CloseAlarm();
    run(1);
    EXPECT_FALSE(isShown());
    setClock(1, 22, 5);
    EXPECT_TRUE(isShown());
    setClock(1, 23, 5);
    EXPECT_FALSE(isShown());
    setClock(2, 10, 20);
    EXPECT_TRUE(isShown()) << "opens again the next day";
    // Jumps from an open hour past midnight, so the hour gets smaller while the date grows.
    setClock(2, 22, 59);
    setClock(3, 0, 1);
    EXPECT_FALSE(isShown());
    setClock(3, 10, 1);
    EXPECT_TRUE(isShown());

    // The dungeon closes while the minimap is hidden.
    alarm->object()->setActive(false);
    setClock(3, 12, 0);
    alarm->object()->setActive(true);
    run(1);
    setClock(3, 14, 10);
    EXPECT_TRUE(isShown());

    // Hour 0 must count as an opening time, not as a missing one.
    const_cast<_TABLE_GUILD_DUNGEON*>(alarm->tbl)->OpenClock = {0, 12};
    setClock(4, 0, 10);
    EXPECT_TRUE(isShown()) << "opens at midnight";

    enterGuild(eMUNPAGRADE::eMUNPAGRADE_AWAITER);
    EXPECT_FALSE(isShown()) << "hidden for applicants";
}
