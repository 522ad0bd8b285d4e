/*
 * Sets the version text of the game data and writes an error report to a file. The report is
 * collected in memory, from the logged packets, the user's record and the character, and includes
 * the version text if it was set before.
 */
#include "assets/CurrentBundleVersion.h"
#include "core/StringMng.h"
#include "developers/DevelopManager.h"
#include "device/Purchase.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/protocol/records/Creatures.h"
#include "net/StartupServices.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"

void GameData::SetAppInfo()
{
    if (const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType())) {
        // Takes what follows the last slash: a URL ending in "/57" adds "-57" to the version.
        // Without a slash, npos + 1 is 0 and the whole URL is taken.
        const std::string build = service->url.substr(service->url.rfind('/') + 1);
        szVersion = "Ver." + CurrentBundleVersion::version + (build.empty() ? "" : "-" + build);
    }
    Log::information(DevelopManager::StartupInfo());
}

void GameData::ErrorWrite()
{
    const DateTime start = Time::now();
    std::string report;
    auto line = [&](std::string_view text) { (report += text) += '\n'; };
    // If a section throws, its message is added and the sections collected so far are still
    // written.
    try {
        line("Client");
        line(StringMng::Format("{0} ({1})", start, TimeSpan::seconds(std::floor(Time::game()))));
        if (!listPacket.empty()) {
            line("--- packetLog");
            // Compares addresses, not texts, so only the last entry goes without "\r", even if
            // packets repeat.
            for (const std::string& packet : listPacket) line(packet + (&packet == &listPacket.back() ? "" : "\r"));
        }
        const auto game = Get();
        line(game ? game->szVersion : "");
        if (game && game->_UserData) {
            line("--- userdata");
            line(::toJson(*game->_UserData).text());
        }
        if (const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC()) {
            // A copy, so that the cleanup does not change the live record.
            _CREATURE_PC tidy = *own;
            ClearEmptySpace(tidy);
            line("--- info");
            line(::toJson(tidy).text());
        }
    } catch (const std::exception& failure) {
        line(failure.what());
    }
    line("---" + StringMng::Format("{0}", Time::now() - start));

    SafeFile file(App::dataPath() / ("ErrorLog_" + start.text("yyyyMMddHHmmss") + ".txt"), 0600);
    file.write(report);
    file.commit();
}
