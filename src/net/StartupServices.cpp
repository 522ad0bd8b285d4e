#include "net/StartupServices.h"

#include "assets/CurrentBundleVersion.h"
#include "engine/Base64.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"

#include <algorithm>
#include <strings.h>

namespace
{
std::string patchHost = "127.0.0.1:8080";
} // namespace

void StartupServices::SetPatchHost(std::string host) { patchHost = std::move(host); }

std::string StartupServices::GetHostUrl() { return "http://" + patchHost + '/'; }
std::string StartupServices::GetStartupUrl() { return GetHostUrl() + "zub/Startup/startup.bson"; }

StartupServices::Answer StartupServices::FailureOf(const HttpReply& reply)
{
    if (reply.hasOtherKey || reply.hasFailedHandshake) return Answer::Blocked;
    if (reply.isTooLong || (reply.ok() && reply.body.starts_with("\x1F\x8B"))) return Answer::Useless;
    // Proxies report a stopped host as a server error.
    constexpr int signInToNetwork = 511;
    const bool isRefusal = reply.isHttpError() && (reply.status < 500 || reply.status == signInToNetwork);
    return reply.ok() || isRefusal ? Answer::Foreign : Answer::Missing;
}

std::string StartupServices::GetShareUrl() const { return m_Services ? m_Services->shareUrl : ""; }

void StartupServices::RequestServices(Callback<void(bool)> callback)
{
    const auto onReply = [this, callback](const HttpReply& reply) {
        const Answer failure = FailureOf(reply);
        // With a pinned key, the last list is of no use: the host may have had another address.
        const bool mayRestore = failure != Answer::Blocked && Http::pinnedKey().empty();
        const bool isThere = reply.ok() ? Take(reply.body) : mayRestore && Restore(reply.error);
        m_Failure = isThere ? Answer::Missing : failure;
        callback(isThere);
    };
    // A short timeout, because nothing can start without the directory.
    Http::send({.url = GetStartupUrl(), .timeLimit = 10}, {this, onReply});
}

/// Parses a downloaded StartupDirectory, and saves it in the settings. False if it is invalid.
bool StartupServices::Take(const std::string& download)
{
    // Gzip with a header without optional fields.
    if (!download.starts_with(std::string_view("\x1F\x8B\x08\x00", 4)) || !DataParse(download)) return false;
    Settings::setText(StartupKey, toBase64(download));
    Settings::save();
    return true;
}

/// Restores the last valid StartupDirectory from the settings, after a download has failed with `error`. False if there is
/// none.
bool StartupServices::Restore(const std::string& error)
{
    Log::error("Startup Services - URL : '" + GetStartupUrl() + "', Error : " + error);
    std::string copy;
    Guard("the stored start-up directory", [&] { copy = fromBase64(Settings::text(StartupKey)); });
    return !copy.empty() && DataParse(copy);
}

bool StartupServices::DataParse(std::string_view data)
{
    m_Services.reset();
    try {
        m_Services = StartupDirectory::read(data);
    } catch (const std::exception& error) {
        Log::error(error.what());
    }
    return m_Services.has_value();
}

const Service* StartupServices::GetService(eMARKETTYPE store) const
{
    if (!m_Services) return nullptr;
    const std::string& version = CurrentBundleVersion::version;
    for (const Service& service : m_Services->services)
        if (service.store == +store && strcasecmp(service.version.c_str(), version.c_str()) == 0) return &service;
    const auto found = std::ranges::find(m_Services->defaults, +store, &Service::store);
    return found == m_Services->defaults.end() ? nullptr : &*found;
}
