/*
 * Unpacks and parses the start-up directory (gzip, then BSON), and then tidies both lists of
 * services.
 */
#include "net/StartupDirectory.h"

#include "engine/ContentLimits.h"
#include "engine/Gzip.h"
#include "engine/WebPage.h"

std::string EndPoint::ToString() const { return "http://" + ip + ":" + std::to_string(port) + "/"; }

bool Service::IsFlag(StartupFlag key) const
{
    const auto index = static_cast<size_t>(key);
    // A flag beyond the end of a short list is off, and so is a value other than 1.
    return index < flag.size() && flag[index] == 1;
}

StartupDirectory StartupDirectory::read(std::string_view data)
{
    const std::string document = gunzip(data, ContentLimits::longestDirectory);
    const auto bytes = reinterpret_cast<const uint8_t*>(document.data());
    auto directory = fromJson<StartupDirectory>(Json::parseBson({bytes, document.size()}));
    for (auto* list : {&directory.defaults, &directory.services})
        for (Service& service : *list) {
            std::erase_if(service.servers, [](const Server& server) { return server.points.empty(); });
            // Clears addresses that are not web pages; an empty text means that the host has none.
            for (std::string* page : {&service.questions, &service.community})
                if (!page->empty() && !isWebPage(*page)) page->clear();
        }
    return directory;
}
