/*
 * Checks that the service's clock approaches the machine's local time gradually after a change of
 * time zone, and that effects, mails and saved data cope with the difference meanwhile. The first
 * test steps a clock by itself. The others run a service on simulated time: run() advances the
 * machine's time, updates the service and checks after each step that its clock has not gone back.
 * close() and open() restart the service on the same folder, so its state has to come from the
 * saved data.
 */
#include "server/world/SlewingClock.h"
#include "../engine/TimeZone.h"
#include "../server/LinAndMei.h"
#include "engine/Gzip.h"
#include "server/SharedState.h"
#include "server/storage/SavedData.h"
#include "server/world/Zone.h"
#include "tables/SqliteDatabase.h"

#include <fstream>
#include <optional>
#include <ranges>

namespace server
{
namespace
{
// In this POSIX notation the sign is reversed: CET-1 is one hour ahead of UTC, and CST-8 eight
// hours. Summer time lasts from the last Sunday in March to the last Sunday in October.
constexpr const char* paris = "CET-1CEST,M3.5.0,M10.5.0/3";
constexpr int32_t aura = 10;

/// Fixture with a service that starts at a given time in a given time zone.
class ServiceInZone : public testing::Test
{
protected:
    ServiceInZone() { Time::setFrameStep(0.1); }
    void begin(const char* zone, DateTime utc)
    {
        zone_.reset();
        zone_.emplace(zone);
        // Zone and time have to be set before the service opens, because its clock starts from
        // them.
        Time::setUtcNow(utc);
        open();
    }
    void open()
    {
        service.emplace(GameService::Options{.data = folder.path});
        client.emplace(*service);
    }
    void close()
    {
        // The client is connected to the service, so it has to go first.
        client.reset();
        service.reset();
    }
    /// Changes the time zone of the process.
    void moveTo(const char* zone)
    {
        zone_.reset();
        zone_.emplace(zone);
    }
    void run(double seconds, double step = 0.1)
    {
        for (double end = Time::real() + seconds; Time::real() < end;) {
            const DateTime before = service->now();
            Time::advance(step);
            service->update();
            ASSERT_GE(service->now(), before) << "the clock goes back";
        }
    }
    Player& lin() { return *service->player("Lin"); }
    bool hasAura() { return std::ranges::count(lin().record.AuraData, aura, &_AURA_DATA::nAuraID) > 0; }
    /// Starts an effect of `seconds` on Lin. Returns the measured duration of the effect.
    double lengthOf(int32_t seconds)
    {
        lin().zone().restartAura(lin().sequence, aura, seconds);
        // Measures with the machine's running time, which no change of time zone affects. The
        // steps are a fiftieth of the length, such as 36 seconds for 1800. The loop gives up after
        // 10,000 seconds, so an endless effect fails the test instead of blocking it.
        const double begin = Time::real();
        while (hasAura() && Time::real() < begin + 10'000) run(seconds / 50.0, seconds / 50.0);
        return Time::real() - begin;
    }
    /// Returns by how many seconds the service's clock is ahead of the machine's.
    double gap() const { return (service->now() - Time::now()).totalSeconds(); }

    // Members are destroyed in reverse order: the folder outlives the service that saves into it,
    // and the service outlives its client.
    const TemporaryFolder folder;
    std::optional<GameService> service;
    std::optional<PlainClient> client;

private:
    std::optional<TimeZone> zone_;
};
} // namespace

TEST(SlewingClock, FollowsTheTimeZoneWithoutGoingBack)
{
    Time::setFrameStep(0.1);
    struct Case
    {
        const char *from, *to;
        bool isInUse;
        double hours, gap; // `gap`: hours by which the service's clock is ahead at the end
    };
    // After a move from UTC to CST-8 the clock is 8 hours behind. In use, it gains 10 minutes per
    // hour: 1 hour after 6, and all 8 after 48. Without players it gains a full hour per hour, so
    // 2 hours are left after 6. In the other direction it is 8 hours ahead and loses time at the
    // same rates; without players it stands still until the machine's clock has caught up after 8
    // hours.
    for (const Case& each : {Case{"UTC", "CST-8", true, 6, -7},
                             {"UTC", "CST-8", true, 60, 0},
                             {"UTC", "CST-8", false, 6, -2},
                             {"CST-8", "UTC", true, 6, 7},
                             {"CST-8", "UTC", false, 6, 2},
                             {"CST-8", "UTC", false, 10, 0}})
    {
        // The first zone only lasts while the clock is constructed, so the clock starts with the
        // local time of `from` and then finds itself in `to`.
        SlewingClock clock = [&] {
            const TimeZone zone(each.from);
            return SlewingClock();
        }();
        const TimeZone zone(each.to);
        clock.update(each.isInUse);
        for (DateTime before; const int minute : std::views::iota(0, static_cast<int>(60 * each.hours))) {
            Time::advance(60);
            if (minute % 7 == 0) clock.update(each.isInUse); // at irregular intervals
            // Compares with the previous minute and stores the present time for the next one. The
            // first comparison is with a default DateTime.
            EXPECT_GE(clock.now(), std::exchange(before, clock.now()));
        }
        EXPECT_NEAR((clock.now() - Time::now()).totalHours(), each.gap, 0.001) << each.from << " " << each.to;
    }
}

TEST_F(ServiceInZone, EffectsKeepTheirLengthWhenClocksChange)
{
    // Clocks in this zone change at 01:00 UTC on both days, so each effect starts before the
    // change and ends after it. An abrupt hour would end the effects at once in spring and prolong
    // them by an hour in autumn.
    for (const auto& [utc, seconds] : {std::pair(DateTime(2027, 3, 28, 0, 55), 1800),
                                       {DateTime(2027, 3, 28, 0, 59, 58), 4},
                                       {DateTime(2027, 10, 31, 0, 55), 1800},
                                       {DateTime(2027, 10, 31, 0, 59, 58), 4}})
    {
        close();
        begin(paris, utc);
        client->enter("Lin");
        // The tolerance is 362 seconds for 1800, which leaves room for a clock that runs a sixth
        // faster or slower, and 2 seconds for 4, since the division is integral.
        EXPECT_NEAR(lengthOf(seconds), seconds, 2 + seconds / 5) << utc.text("MM-dd HH:mm:ss");
    }
}

TEST_F(ServiceInZone, RunningTimesSurviveAMoveToAnotherTimeZone)
{
    begin("UTC", DateTime(2027, 1, 5, 12));
    client->enter("Lin");
    lin().zone().restartAura(lin().sequence, aura, 7200);
    close();
    moveTo("CST-8");
    Time::advance(600);
    open();
    // The move puts the clock 8 hours behind. Nobody was online in the 600 seconds of downtime, so
    // it has regained all of them.
    EXPECT_NEAR(gap(), -8 * 3600 + 600, 2) << "the clock has slewed during the downtime";
    client->enter("Lin");
    run(600, 5);
    // The clock has advanced by 1,200 seconds during the downtime and by 700 since, well below the
    // effect's 7,200.
    EXPECT_TRUE(hasAura());
    EXPECT_NEAR(gap(), -8 * 3600 + 600 + 100, 10) << "slews by 10 minutes per hour while players are online";
    client.reset();
    run(600, 5);
    EXPECT_NEAR(gap(), -8 * 3600 + 600 + 100 + 600, 20) << "slews at full speed while no player is online";

    close();
    Time::advance(3 * 24 * 3600);
    open();
    EXPECT_NEAR(gap(), 0, 0.001);
    // Lin was away for 600 seconds and three days, which is 72.17 hours. The more than 7 hours
    // that the clock caught up in this time must not count as absence.
    EXPECT_NEAR((service->now() - lastSeen(lin())).totalHours(), 3 * 24, 0.2);
}

/// Given: the service's clock is hours ahead of the machine's clock.
TEST_F(ServiceInZone, EffectsAndMailsExpireWhileTheClockStandsStill)
{
    begin("CST-8", DateTime(2027, 1, 5, 12));
    client->enter("Lin");
    PlainClient meisClient(*service);
    Player& mei = meisClient.enter("Mei");
    const uint32_t id = mei.record.dwPlayerID;
    mei.zone().restartAura(mei.sequence, aura, 60);
    mei.sendMail({.itemid = 1103, .count = 1, .expiretime = service->now() + TimeSpan::minutes(1)});
    // Counts the mail that is about to expire, so one less is expected later.
    const auto mails = mei.mails.size();
    moveTo("UTC");
    service->disconnect(meisClient.connection);
    // Lin is still online, so the clock runs a sixth slower: about 83 seconds pass on it, more
    // than the minute that the effect and the mail have left.
    run(100);
    EXPECT_GT(gap(), 7 * 3600);
    EXPECT_EQ(std::ranges::count(mei.record.AuraData, aura, &_AURA_DATA::nAuraID), 0);
    // Web requests do not need the game connection, which was closed above.
    meisClient.as(mei).web("loadmail", {{"playerid", id}});
    EXPECT_EQ(mei.mails.size(), mails - 1);

    const DateTime now = service->now();
    service->setNow(now + TimeSpan::days(40)); // as the command /time does
    run(10);
    EXPECT_NEAR((service->now() - now).totalHours(), 40 * 24, 0.1);
    meisClient.web("loadmail", {{"playerid", id}});
    EXPECT_EQ(mei.mails.size(), mails - 1) << "the other mails have not expired";
    // With nobody online, a clock that is far ahead stops until the machine's clock catches up.
    // Ten minutes therefore leave it unchanged.
    client.reset();
    const DateTime noon = service->now();
    run(600);
    EXPECT_NEAR((service->now() - noon).totalSeconds(), 0, 1);
}

TEST_F(ServiceInZone, SavesOnlyConnectedCharactersDuringClockChanges)
{
    begin("UTC", DateTime(2027, 1, 5, 12));
    // The temporary clients disconnect at once. Both characters exist afterwards, but only Lin
    // comes back online.
    for (const char* const name : {"Lin", "Mei"}) PlainClient(*service).enter(name);
    client->enter("Lin");
    // Saves, then reads the digest of each saved part from a copy of the folder, so that the
    // service's own files are not opened twice. The copy is declared before the database and thus
    // removed after it is closed.
    const auto digests = [&] {
        service->save(true);
        const TemporaryFolder copy;
        std::filesystem::copy(folder.path, copy.path, std::filesystem::copy_options::recursive);
        SqliteDatabase database;
        database.Open(copy.path / "players");
        std::map<std::string, Json> digests;
        for (const Json& part : database.ExecuteQuery("SELECT name, digest FROM parts"))
            digests[part["name"].toText()] = part["digest"];
        return digests;
    };
    run(31);
    const std::string lins = "players " + std::to_string(lin().record.dwPlayerID),
                      meis = "players " + std::to_string(service->player("Mei")->record.dwPlayerID);
    moveTo("CST-8");
    // Lets the service notice the new time zone before the first digests are taken.
    run(1);
    const auto before = digests();
    run(60);
    const auto after = digests();
    // Data of characters who are offline must not depend on the clock. Otherwise each save during
    // a clock change would write all of them again.
    EXPECT_EQ(after.at(meis), before.at(meis));
    EXPECT_NE(after.at(lins), before.at(lins));
    EXPECT_NE(after.at("clock"), before.at("clock"));
}

/// Earlier versions saved logout times in local time, and did not save the service's clock.
TEST_F(ServiceInZone, MigratesLocalTimesOfEarlierVersions)
{
    begin("CST-8", DateTime(2027, 1, 5, 12));
    client->enter("Lin");
    close();
    // Rebuilds the old format from what the service has just saved: one document with the players
    // as an array.
    Json saved = Json::object({{"version", 4}}), players = Json::array();
    {
        SavedData data(folder.path);
        data.readEntries([&](uint32_t id, std::string_view) {
            Json player;
            const Json written = data.read("players " + std::to_string(id)).value();
            // Turns the logout time back into local time, which is 8 hours ahead of UTC in this
            // zone, and copies the other members.
            for (const auto& [name, value] : written.members())
                name == "lastSeenUtc" ? player.set("lastSeen", value.toInt() + 8 * 3600) : player.set(name, value);
            players.add(player);
        });
        saved.set("players", players);
        const Json others = data.take();
        for (const auto& [name, value] : others.members())
            if (name != "clock" && name != "version") saved.set(name, value);
    }
    // The compressed document replaces the database of the same name. SavedData is out of scope by
    // now, and the temporary stream is closed at the end of the statement, before the service
    // opens the file.
    const auto bytes = saved.bson();
    std::ofstream(folder.path / "players", std::ios::binary)
        << gzip({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    Time::advance(3600);
    open();
    EXPECT_NEAR(gap(), 0, 0.001);
    // A logout time taken over without conversion would lie 7 hours in the future.
    EXPECT_NEAR((service->now() - lastSeen(lin())).totalSeconds(), 3600, 2);
}
} // namespace server
