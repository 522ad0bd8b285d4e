#include "server/storage/ServiceFolder.h"

#include "engine/Files.h"

#include <cstring>
#include <fcntl.h>
#include <fstream>
#include <memory>
#include <netdb.h>
#include <stdexcept>
#include <sys/file.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace server
{
namespace
{
constexpr const char *addressFile = "address", *everywhere = "0.0.0.0", *everywhere6 = "[::]";

/// Splits an address into host and port, such as "[::1]:8080" into "[::1]" and "8080".
std::pair<std::string, std::string> splitPort(const std::string& address)
{
    const size_t colon = std::min(address.rfind(':'), address.size());
    return {address.substr(0, colon), address.substr(std::min(colon + 1, address.size()))};
}

/// Returns the published address. Empty without one.
std::string announcedIn(const std::filesystem::path& folder)
{
    std::string address;
    std::ifstream(folder / addressFile) >> address;
    return address;
}

using Addresses = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

/// Resolves a host name or an IP address; IPv6 addresses can have brackets. Returns null on failure.
Addresses find(const std::string& name)
{
    const addrinfo kind{.ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    getaddrinfo(name.starts_with('[') ? name.substr(1, name.size() - 2).c_str() : name.c_str(), nullptr, &kind, &found);
    return {found, freeaddrinfo};
}

bool isSame(const addrinfo& one, const addrinfo& other)
{
    return one.ai_addrlen == other.ai_addrlen && std::memcmp(one.ai_addr, other.ai_addr, one.ai_addrlen) == 0;
}

/// Whether the address belongs to this machine: only then can a socket be bound to it.
bool isOfThisMachine(const addrinfo& address)
{
    const int socket = ::socket(address.ai_family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const bool isOne = bind(socket, address.ai_addr, address.ai_addrlen) == 0;
    close(socket);
    return isOne;
}

/// Whether connecting to the port at this IPv6 address fails, or takes longer than a second.
bool isUnused(const std::string& port, const addrinfo& address)
{
    sockaddr_in6 place{};
    std::memcpy(&place, address.ai_addr, sizeof place);
    place.sin6_port = htons(static_cast<uint16_t>(std::stoi(port)));
    const int socket = ::socket(AF_INET6, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval longest{.tv_sec = 1, .tv_usec = 0};
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &longest, sizeof longest);
    const bool fails = connect(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0;
    close(socket);
    return fails;
}

int open(const std::filesystem::path& folder) { return ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); }

/// Tries to lock the folder. Returns true if another file descriptor holds the lock; false on success, or if the file system
/// does not support locks.
bool isTaken(int folder) { return flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; }
} // namespace

void announce(const std::filesystem::path& folder, const std::string& address)
{
    std::error_code ignored;
    if (address.empty()) return void(remove(folder / addressFile, ignored)); // works on a full disk, too
    SafeFile file(folder / addressFile);
    file.write(address);
    file.commit(false);
}

std::string localAddress(const std::filesystem::path& folder)
{
    const auto [name, port] = splitPort(announcedIn(folder));
    if (port.empty()) return "";
    return (name == everywhere ? "127.0.0.1" : name == everywhere6 ? "[::1]" : name) + ':' + port;
}

bool isInUse(const std::filesystem::path& folder)
{
    const int opened = open(folder);
    const bool isRunning = isTaken(opened);
    close(opened);
    return isRunning;
}

bool answersAt(const std::filesystem::path& folder, const std::string& address)
{
    const auto [name, port] = splitPort(address);
    const auto [itsName, itsPort] = splitPort(announcedIn(folder));
    if (itsPort.empty() || port != itsPort) return false;
    if (!isInUse(folder)) return false; // another process may have the port now

    const Addresses asked = find(name), its = find(itsName);
    const auto reachesIt = [&, &itsName = itsName](const addrinfo& one) {
        if (itsName == everywhere6) return isOfThisMachine(one);
        if (itsName == everywhere) return one.ai_family == AF_INET && isOfThisMachine(one);
        return its && isSame(one, *its);
    };
    bool answers = false;
    for (const addrinfo* one = asked.get(); one; one = one->ai_next) {
        // Many routers resolve local names to IPv6 addresses, too.
        if (itsName == everywhere && one->ai_family == AF_INET6 && isOfThisMachine(*one) && isUnused(port, *one))
            continue;
        if (!reachesIt(*one)) return false;
        answers = true;
    }
    return answers;
}

FolderLock::FolderLock(const std::filesystem::path& folder)
{
    create_directories(folder);
    folder_ = open(folder);
    constexpr int timeout = 30; // in 0.1 s; host commands lock the folder for a moment
    for (int i = 0; i < timeout && isTaken(folder_) && announcedIn(folder).empty(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    if (!isTaken(folder_)) {
        announce(folder, ""); // left over if the last service was killed
        return;
    }
    close(folder_);
    const std::string address = localAddress(folder), host = "./play --host " + address;
    const std::filesystem::path player = folder.parent_path(); // ./play finds .data by itself
    const std::string same = player.filename() == ".data" ? "" : " --data \"" + player.string() + '"';
    const std::string isThere = ".\n  To join it:                   " + host + same +
                                "\n  To join as another player:    " + host + " --data FOLDER";
    const std::string isNotThere = ", which accepts no players now.\n  If you have stopped it:        "
                                   "Free some disk space. It is waiting to save the latest progress";
    throw std::runtime_error("Another game service uses " + folder.string() + (address.empty() ? isNotThere : isThere) +
                             "\n  To play without it:           ./play --data FOLDER\n" +
                             "FOLDER is a new folder, or one that no other player uses.");
}

FolderLock::~FolderLock() { close(folder_); }
} // namespace server
