/*
 * Runs an aura's countdown on the client against the service's clock, in two time zones 26 hours
 * apart. On each pass the client's idea of the service's time must stay within two seconds.
 */
#include "../engine/TimeZone.h"
#include "../world/InZone.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "server/world/Zone.h"

/// The client receives the service's time with each heartbeat.
TEST_F(InZone, CountdownsFollowAServiceWhoseClockSlews)
{
    static constexpr int32_t aura = 10, length = 60;
    for (const char* const zone : {"<+14>-14", "<-12>12"}) { // time zones far apart
        SCOPED_TRACE(zone);
        const TimeZone moved(zone);
        run(6);
        player.zone().restartAura(player.sequence, aura, length);
        const auto left = [] {
            const auto& auras = GameData::Inst()->_UserData->AuraData;
            const auto running = std::ranges::find(auras, aura, &_AURA_DATA::nAuraID);
            return running == auras.end() ? 0 : RemainTime(running->DateTime).totalSeconds();
        };
        const double begin = Time::real();
        run(1);
        EXPECT_NEAR(left(), length, 3);
        // Gives up after 120 seconds, so an aura that never ends cannot hang the test.
        while (left() > 0 && Time::real() < begin + 2 * length) {
            run(1);
            EXPECT_NEAR((GameData::GetServerDateTimeNow() - service.now()).totalSeconds(), 0, 2);
        }
        // Allows 15 seconds either way, so 45 to 75 seconds of real time pass.
        EXPECT_NEAR(Time::real() - begin, length, length / 5 + 3);
        run(3);
        EXPECT_EQ(std::ranges::count(player.record.AuraData, aura, &_AURA_DATA::nAuraID), 0);
    }
}
