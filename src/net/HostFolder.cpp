#include "net/HostFolder.h"

#include "engine/App.h"
#include "engine/Base64.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Settings.h"
#include "engine/Terminal.h"
#include "engine/Utf8.h"
#include "net/SessionService.h"
#include "net/StartupServices.h"

#include <algorithm>
#include <arpa/inet.h>
#include <charconv>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <unistd.h>

namespace
{
using Path = std::filesystem::path;

constexpr const char *settingsFile = "settings.json", *keyFile = "host-key", *addressesFile = "host-addresses";

/// Returns the normalized form of an IPv6 address, such as "::1"; empty if `text` is not an IPv6 address.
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

/// Returns the address of the host that the client used last, from the saved StartupDirectory. Empty if there is none, or if it
/// is damaged.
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

/// Returns the folders of all hosts.
std::vector<Path> hostsIn(const Path& data)
{
    std::vector<Path> folders;
    std::error_code none;
    for (const auto& host : std::filesystem::directory_iterator(data / "hosts", none)) folders.push_back(host.path());
    return folders;
}

/// Returns the folders of all hosts, and that of the player's own service.
std::vector<Path> allIn(const Path& data)
{
    std::vector<Path> folders = hostsIn(data);
    folders.insert(folders.begin(), data);
    return folders;
}

/// Returns the folder whose settings were saved last, among those that fulfil the condition.
template <class Condition> std::optional<Path> latest(const std::vector<Path>& folders, Condition isOne)
{
    std::optional<Path> last;
    std::error_code none;
    const auto time = [&](const Path& folder) { return last_write_time(folder / settingsFile, none); };
    for (const Path& folder : folders)
        if (isOne(folder) && (!last || time(folder) > time(*last))) last = folder;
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

bool HostFolder::isOfAddress(const Path& folder) const
{
    const std::string name = folder.filename();
    if (name == address_ || name.starts_with(address_ + '+')) return true;
    std::ifstream others(folder / addressesFile);
    return std::find(std::istream_iterator<std::string>(others), {}, address_) != std::istream_iterator<std::string>();
}

/// Adds the address to the folder of a host that was known under other addresses. Otherwise, an impostor at this address would
/// count as a new host.
void HostFolder::keepAddress(const Path& folder) const
{
    if (isOfAddress(folder)) return;
    const Path path = folder / addressesFile;
    const std::string others = exists(path) ? readFile(path) : "";
    SafeFile file(path);
    file.write(others + address_ + '\n');
    file.commit();
}

std::optional<Path> HostFolder::last(const std::string& keyDigits) const
{
    return latest(allIn(data_), [&](const Path& folder) {
        return keyDigits.empty() ? isOfAddress(folder) : keyIn(folder).starts_with(keyDigits);
    });
}

Path HostFolder::lastOfAll() const
{
    return *latest(allIn(data_), [](const Path&) { return true; });
}

std::optional<Path> HostFolder::find(const std::string& key) const
{
    const std::vector<Path> hosts = hostsIn(data_);
    const auto isIts = [&](const Path& folder) { return keyIn(folder) == key; };
    if (const auto here = latest(hosts, [&](const Path& folder) {
            return isOfAddress(folder) && isIts(folder) && (!key.empty() || exists(folder / numberFile));
        }))
        return here;
    if (key.empty()) return std::nullopt;
    if (const auto elsewhere = latest(hosts, isIts)) return elsewhere;
    // From a version that stored no key.
    if (const Path here = data_ / "hosts" / address_; exists(here / numberFile) && keysHere().empty()) return here;
    return isIts(data_) ? std::optional(data_) : std::nullopt;
}

std::vector<std::string> HostFolder::keysHere() const
{
    std::vector<std::string> keys;
    for (const Path& folder : allIn(data_))
        if (isOfAddress(folder)) keys.push_back(keyIn(folder));
    std::erase(keys, "");
    return keys;
}

/// Returns the folder for a host that is not known yet.
Path HostFolder::newFolder(const std::string& key) const
{
    const Path first = data_ / "hosts" / address_;
    if (keysHere().empty()) return first;
    if (key.empty()) return first.string() + "+unencrypted";
    // A host could choose a key that begins like another one, to get its credential.
    size_t digits = 8;
    const auto folder = [&] { return Path(first.string() + '+' + key.substr(0, digits)); };
    while (digits < key.size() && exists(folder())) digits += 8;
    return folder();
}

void HostFolder::enter(const std::string& key) const
{
    const Path folder = find(key).value_or(newFolder(key));
    if (folder != App::dataPath()) Settings::changeFolder(folder);
    if (!key.empty()) keepKey(key);
    keepAddress(folder);
}

std::string HostFolder::keyIn(const Path& folder)
{
    std::string key;
    std::ifstream(folder / keyFile) >> key;
    return key;
}

void HostFolder::keepKey(const std::string& key)
{
    if (keyIn(App::dataPath()) == key) return;
    SafeFile file(App::dataPath() / keyFile);
    file.write(key);
    file.commit();
}

std::string HostFolder::numberIn(const Path& folder)
{
    if (!exists(folder / numberFile)) return "";
    std::string number;
    std::istringstream(readFile(folder / numberFile)) >> number;
    return number;
}

void HostFolder::divide(const Path& data)
{
    const Path hosts = data / "hosts", unfinished = data / ("hosts." + std::to_string(getpid()));
    if (exists(hosts)) return;
    // After a failure, such as a full disk, a later start tries again.
    const bool isDone = Guard("a folder for each host", [&] {
        create_directories(unfinished);
        App::setDataPath(data);
        const std::string host = lastHost();
        if (host.empty()) return;
        const Path folder = unfinished / host;
        for (const char* name : {numberFile, settingsFile, keyFile}) {
            if (!exists(data / name)) continue;
            SafeFile file(folder / name, 0600);
            file.write(readFile(data / name));
            file.commit();
        }
        App::setDataPath(folder);
        for (const char* key : {SessionService::STORE_SESSION_KEY, StartupServices::StartupKey}) Settings::remove(key);
        Settings::save();
    });
    std::error_code taken; // another client has done it at the same time
    if (isDone) rename(unfinished, hosts, taken);
    remove_all(unfinished, taken);
}
