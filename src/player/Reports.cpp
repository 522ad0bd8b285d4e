#include "core/StringMng.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "net/protocol/records/Creatures.h"
#include "player/Creatures.h"
#include "player/GameData.h"

void GameData::ErrorWrite()
{
    const DateTime start = Time::now();
    std::string report;
    auto line = [&](std::string_view text) { (report += text) += '\n'; };
    try {
        line("Client");
        line(StringMng::Format("{0} ({1})", start, TimeSpan::seconds(std::floor(Time::game()))));
        if (!listPacket.empty()) {
            line("--- packetLog");
            for (const std::string& packet : listPacket) report += packet + "\r\n";
            line("");
        }
        const auto game = Get();
        line(game ? game->szVersion : "");
        if (game && game->_UserData) {
            line("--- userdata");
            line(::toJson(*game->_UserData).text());
        }
    } catch (const std::exception& failure) {
        line(failure.what());
    }
    line("---" + StringMng::Format("{0}", Time::now() - start));

    SafeFile file(App::dataPath() / ("ErrorLog_" + start.text("yyyyMMddHHmmss") + ".txt"), 0600);
    file.write(report);
    file.commit();
}
