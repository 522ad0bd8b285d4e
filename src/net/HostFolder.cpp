#include "net/HostFolder.h"

#include "core/UserSetting.h"
#include "engine/App.h"
#include "engine/Base64.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "engine/Terminal.h"
#include "engine/Utf8.h"
#include "net/DeviceNumber.h"
#include "net/SessionService.h"
#include "net/StartupServices.h"
#include "ui/Keys.h"

#include <algorithm>
#include <arpa/inet.h>
#include <charconv>
#include <sstream>
#include <stdexcept>
#include <unistd.h>

namespace
{
using Path = std::filesystem::path;

constexpr const char *settingsFile = "settings.json", *keyFile = "host-key";

/// That of a host with which the player has signed in here; empty without one.
std::string keyIn(const Path& folder) { return exists(folder / keyFile) ? readFile(folder / keyFile) : ""; }
bool sealsHere() { return !Settings::text(HostFolder::sealsKey).empty(); }

/// "::1"; empty when it is no address.
std::string shortestIpv6(const std::string& text)
{
    in6_addr address;
    char digits[INET6_ADDRSTRLEN];
    const bool isOne = inet_pton(AF_INET6, text.c_str(), &address) == 1;
    return isOne ? inet_ntop(AF_INET6, &address, digits, sizeof digits) : "";
}

bool isHostName(const std::string& name)
{
    return !name.empty() && !name.starts_with('.') && name.find("..") == name.npos &&
           std::ranges::all_of(
               name, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_' || c == '.' || c >= 0x80; });
}

/// The host that the start-up directory in the settings is of; empty without one.
std::string lastHost()
{
    std::string host;
    const std::string directory = Settings::text(StartupServices::StartupKey);
    if (!directory.empty())
        Guard("the last host", [&] {
            const auto [shareUrl, defaults, services] = StartupDirectory::read(fromBase64(directory));
            const std::string url = (defaults.empty() ? services : defaults).at(0).url; // "http://192.168.1.20:8080/"
            const size_t start = url.find("://") + 3;
            host = HostFolder::addressOf(url.substr(start, url.find('/', start) - start), 80);
        });
    return host;
}

/// The folder in which settings were saved last.
Path lastFolder(const Path& data)
{
    Path last = data;
    std::error_code none;
    const auto time = [&](const Path& folder) { return last_write_time(folder / settingsFile, none); };
    for (const auto& host : std::filesystem::directory_iterator(data / "hosts", none))
        if (time(host.path()) > time(last)) last = host.path();
    return last;
}
} // namespace

std::string HostFolder::addressOf(const std::string& typed, int port)
{
    const auto refusal = [&] {
        return std::invalid_argument("\"" + printable(typed) + "\" is no address of a host. One is 192.168.1.20:8080.");
    };
    std::string name = lowerCase(typed);
    constexpr std::string_view scheme = "http://";
    if (name.starts_with(scheme)) name.erase(0, scheme.size());
    if (name.ends_with('/')) name.pop_back();
    if (const size_t colon = name.rfind(':'); colon != name.npos && name.find(']', colon) == name.npos) {
        const char* const end = name.data() + name.size();
        const auto [rest, error] = std::from_chars(name.data() + colon + 1, end, port);
        if (error != std::errc() || rest != end || port < 1 || port > 65535) throw refusal();
        name.resize(colon);
    }
    if (name.starts_with('[') && name.ends_with(']')) {
        name = shortestIpv6(name.substr(1, name.size() - 2));
        if (name.empty()) throw refusal();
        name = '[' + name + ']';
    } else {
        if (name.ends_with('.')) name.pop_back();
        if (!isHostName(name)) throw refusal();
        if (name == "localhost") name = "127.0.0.1";
    }
    return name + ':' + std::to_string(port);
}

Path HostFolder::enter(const Path& data, const std::string& address, bool isOwn)
{
    const Path folder = data / "hosts" / address, last = lastFolder(data);
    if (isOwn && !exists(folder / numberFile)) return data;
    if (exists(folder / settingsFile)) return folder;
    if (exists(last / settingsFile))
        Log::information("If a character from this host's previous address is missing, copy into " + folder.string() +
                         " the device-id from the folder of that address.");

    constexpr const char* keys[] = {Localization::settingsKey, UserSetting::settingsKey, UserSetting::potionOrderKey,
                                    Window::settingsKey, Keys::settingsKey};
    std::vector<std::string> chosen;
    App::setDataPath(last);
    for (const char* key : keys) chosen.push_back(Settings::text(key));
    const int64_t fillsScreen = Settings::integer(Window::fullScreenKey);
    App::setDataPath(folder);
    for (size_t i = 0; i < chosen.size(); ++i)
        if (!chosen[i].empty()) Settings::setText(keys[i], chosen[i]);
    if (fillsScreen != 0) Settings::setInteger(Window::fullScreenKey, fillsScreen);
    if (const std::string number = numberIn(data); !number.empty())
        Settings::setText(markKey, DeviceNumber::markOf(number, address));
    Settings::save();
    return folder;
}

std::string HostFolder::numberIn(const Path& folder)
{
    if (!exists(folder / numberFile)) return "";
    std::string number;
    std::istringstream(readFile(folder / numberFile)) >> number;
    return number;
}

void HostFolder::keepKey(const std::string& host, bool seals)
{
    if (keyIn(App::dataPath()) == host && sealsHere() == seals) return;
    Settings::setText(sealsKey, seals ? "yes" : "");
    Guard("the key of a host", [&] { // without it, he is only asked once more
        SafeFile file(App::dataPath() / keyFile);
        file.write(host);
        file.commit();
    });
}

std::string HostFolder::knownAddressOf(const std::string& host)
{
    const auto isIts = [&](const Path& folder) { return keyIn(folder) == host; };
    const Path here = App::dataPath(), hosts = here.parent_path();
    if (hosts.filename() != "hosts" || isIts(here)) return "";
    std::error_code none;
    for (const auto& other : std::filesystem::directory_iterator(hosts, none))
        if (isIts(other.path())) return other.path().filename().string();
    return isIts(hosts.parent_path()) ? "127.0.0.1" : ""; // he plays there alone, too
}

bool HostFolder::isAnother(const std::string& host, bool seals)
{
    const Path here = App::dataPath();
    const std::string last = keyIn(here);
    const bool isOwn = here.parent_path().filename() != "hosts"; // he knows himself when he begins anew
    return !last.empty() && ((host != last && !isOwn) || (sealsHere() && !seals));
}

void HostFolder::divide(const Path& data)
{
    const Path hosts = data / "hosts", unfinished = data / ("hosts." + std::to_string(getpid()));
    if (exists(hosts)) return;
    // With a full disk, who plays alone goes on, and a later start does it.
    const bool isDone = Guard("a folder for each host", [&] {
        create_directories(unfinished);
        App::setDataPath(data);
        const std::string host = lastHost();
        if (host.empty()) return;
        const Path folder = unfinished / host;
        for (const char* name : {numberFile, settingsFile}) {
            if (!exists(data / name)) continue;
            SafeFile file(folder / name, 0600);
            file.write(readFile(data / name));
            file.commit();
        }
        App::setDataPath(folder);
        for (const char* key : {SessionService::STORE_SESSION_KEY, StartupServices::StartupKey}) Settings::remove(key);
        Settings::save();
    });
    std::error_code taken; // by another client that starts at the same time
    if (isDone) rename(unfinished, hosts, taken);
    remove_all(unfinished, taken);
}
