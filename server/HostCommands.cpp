/*
 * Carries the host's commands to a running service over a Unix socket in its data folder.
 * HostCommand::send() connects, writes option and name, and ends its writing half;
 * HostDoor::update() accepts, reads them, runs the command on the calling thread and writes one
 * answer back. The first letter of the answer tells send() whether to return the rest or throw it.
 * Both ends name the socket through an open descriptor of the folder, which has to stay open while
 * the address is used.
 */
#include "server/HostCommands.h"

#include "engine/Log.h"
#include "server/GameService.h"
#include "server/Guests.h"
#include "server/NamedSignIns.h"
#include "server/ServiceFolder.h"
#include "server/Society.h"

#include <algorithm>
#include <fcntl.h>
#include <iomanip>
#include <sstream>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>

namespace server
{
namespace
{
// ---- The commands

/// By its name. For earlier versions: they knew namesakes, who go by their numbers, too. Anybody else may be called so.
Player& find(GameService& service, const std::string& name)
{
    std::vector<Player*> people = service.everybody(), found;
    std::erase_if(people, [](const Player* each) { return !isPerson(*each); });
    const auto isMeant = [&](const Player* each) {
        const auto isCalledSo = [each](const Player* other) {
            return other->record.szNickName == each->record.szNickName;
        };
        // With two characters Tang, numbered 7 and 9, "Tang" finds both and ends in the list
        // below, while "7" finds the first alone. If there is only one Tang, "7" can only mean
        // somebody who is called 7.
        return each->record.szNickName == name ||
               (std::to_string(each->record.dwPlayerID) == name && std::ranges::count_if(people, isCalledSo) > 1);
    };
    std::ranges::copy_if(people, std::back_inserter(found), isMeant);
    if (found.empty()) throw std::runtime_error("There is no character " + name + ".");
    if (found.size() == 1) return *found[0];
    std::string which = "There are several characters " + name + ". Write the number instead of the name:";
    for (const Player* each : found)
        which += "\n  " + std::to_string(each->record.dwPlayerID) + "  " + each->record.szNickName.str() + ", level " +
                 std::to_string(each->record.nPoint[+ePOINT::LEVEL]) + ", account " + std::to_string(each->account);
    throw std::runtime_error(which);
}

/// Who has been there last comes first.
std::string list(GameService& service, const std::string&)
{
    std::vector<const Player*> players;
    for (const Player* each : service.everybody())
        if (isPerson(*each)) players.push_back(each);
    const auto hasPlayed = [](const Player* each) {
        return each->record.DateTime[+eDATETIME::DATETIME_DAILY].nDate != 0; // its first quests came then
    };
    // The order is descending, and true is above false: first who plays now, then who has played,
    // then the others, within each group by the latest `leftAt`.
    std::ranges::stable_sort(players, std::greater(), [&](const Player* each) {
        return std::tuple(each->visitor != nullptr, hasPlayed(each), each->leftAt); // lastSeen changes meanwhile
    });
    std::ostringstream text;
    text << std::left;
    for (const Player* each : players) {
        const std::string seen = each->visitor     ? "plays now"
                                 : hasPlayed(each) ? lastSeen(*each).text("yyyy-MM-dd HH:mm")
                                                   : "never played";
        text << std::setw(18) << seen << std::setw(10) << (service.guests->isKeptOut(each->account) ? "kept out" : "")
             << "account " << std::setw(6) << each->account << "level " << std::setw(4)
             << each->record.nPoint[+ePOINT::LEVEL] << each->record.szNickName.view() << '\n';
    }
    return text.str();
}

std::string keepOut(GameService& service, const std::string& name)
{
    const int32_t account = find(service, name).account;
    // Entered before the hang-up, so he is already on the list if he comes back at once. It holds
    // for the account, with all its characters.
    service.guests->keepOut(account);
    service.hangUp(account);
    return "";
}

std::string letIn(GameService& service, const std::string& name)
{
    service.guests->letIn(find(service, name).account);
    return "";
}

std::string remove(GameService& service, const std::string& name)
{
    service.removePlayer(find(service, name).record.dwPlayerID);
    return "";
}

std::string forgetPassPhrase(GameService& service, const std::string& name)
{
    if (!service.named->forgetPassPhrase(service, name)) throw std::runtime_error("Nobody signs in as " + name + ".");
    return "";
}

// isOne() and run() both search this table, so a new row is enough to add a command. `list`
// ignores the name.
constexpr struct
{
    std::string_view option;
    std::string (*run)(GameService& service, const std::string& name);
} commands[] = {{"--players", list},
                {"--keep-out", keepOut},
                {"--let-in", letIn},
                {"--remove", remove},
                {"--forget", forgetPassPhrase}};

// ---- The way to a service that runs

int open(const std::filesystem::path& folder) { return ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); }
int newSocket(int flags) { return socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | flags, 0); }

/// An address has room for a hundred letters, and the path of the folder may have more.
sockaddr_un placeIn(int folder)
{
    // Going through /proc/self/fd keeps the path short: descriptor 5 gives
    // /proc/self/fd/5/commands, wherever the folder lies. The array starts zeroed and the copy
    // leaves out its last byte, so the text stays terminated.
    sockaddr_un place{.sun_family = AF_UNIX, .sun_path = {}};
    ("/proc/self/fd/" + std::to_string(folder) + "/commands").copy(place.sun_path, sizeof place.sun_path - 1);
    return place;
}

/// Until the other end has said all, or says nothing for too long.
std::string readAll(int socket)
{
    std::string all;
    std::array<char, 4096> piece;
    // 0 is the end of the stream, -1 an error or a timeout; either way, what has come so far is
    // returned.
    for (ssize_t count = 0; (count = recv(socket, piece.data(), piece.size(), 0)) > 0;) all.append(piece.data(), count);
    return all;
}

/// This end has said all then.
void writeAll(int socket, std::string_view text)
{
    // One call may take only a part, so the rest is tried again. MSG_NOSIGNAL makes a vanished
    // reader an error instead of a SIGPIPE, which would end the process by default.
    for (ssize_t count = 0; !text.empty() && (count = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL)) > 0;)
        text.remove_prefix(static_cast<size_t>(count));
    shutdown(socket, SHUT_WR);
}

constexpr char done = '+', refused = '-'; // begins an answer
} // namespace

bool HostCommand::isOne(const std::string& option)
{
    return std::ranges::any_of(commands, [&](const auto& each) { return each.option == option; });
}

std::string HostCommand::run(GameService& service) const
{
    for (const auto& each : commands)
        if (each.option == option) return each.run(service, name);
    throw std::runtime_error("The service does not know " + option + ".");
}

std::optional<std::string> HostCommand::send(const std::filesystem::path& folder) const
{
    const int opened = open(folder), socket = newSocket(0);
    const sockaddr_un place = placeIn(opened);
    const auto reachesIt = [&] {
        return connect(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    };
    bool isThere = reachesIt();
    constexpr int patience = 300; // It may just be starting, or ending.
    // At most 300 pauses of 100 ms, about 30 seconds, and no more of them once isInUse() says no.
    for (int i = 0; !isThere && i < patience && isInUse(folder); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        isThere = reachesIt();
    }
    if (isThere) writeAll(socket, option + ' ' + name);
    const std::string answer = isThere ? readAll(socket) : "";
    close(socket);
    close(opened);
    if (!isThere) return std::nullopt;
    // HostDoor puts `+` or `-` before even an empty result, so no text at all means that no answer
    // came.
    if (answer.empty()) throw std::runtime_error("The service has ended before it answered.");
    if (answer[0] != done) throw std::runtime_error(answer.substr(1));
    return answer.substr(1);
}

HostDoor::HostDoor(GameService& service)
    : service_(service), folder_(open(service.options.data)), socket_(newSocket(SOCK_NONBLOCK))
{
    const sockaddr_un place = placeIn(folder_);
    unlink(place.sun_path); // the last service may have been killed
    // The file gets its permissions before listen(), so nobody can connect until only the owner
    // may. After a failure the service runs on, and update() finds nobody to accept.
    if (bind(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0 ||
        chmod(place.sun_path, S_IRUSR | S_IWUSR) != 0 || listen(socket_, SOMAXCONN) != 0)
        Log::warning("The service takes no commands while it runs: " + std::generic_category().message(errno));
}

HostDoor::~HostDoor()
{
    // Needs folder_ to be open still, since the path leads through that descriptor.
    unlink(placeIn(folder_).sun_path);
    close(socket_);
    close(folder_);
}

void HostDoor::update()
{
    // The listening socket does not block, so this gives -1 at once when nobody waits. The
    // accepted one does block, hence the time limits below.
    const int host = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (host < 0) return;
    const timeval longest{.tv_sec = 1, .tv_usec = 0}; // the players wait
    for (const int way : {SO_RCVTIMEO, SO_SNDTIMEO}) setsockopt(host, SOL_SOCKET, way, &longest, sizeof longest);
    const std::string said = readAll(host);
    // Only the first space separates: "--remove Tang" is split at 8, and a name may have spaces
    // itself. Without any, the whole text is the option, and the second std::min keeps substr from
    // starting beyond the end, which would throw.
    const size_t space = std::min(said.find(' '), said.size());
    std::string answer;
    try {
        answer = done + HostCommand{said.substr(0, space), said.substr(std::min(space + 1, said.size()))}.run(service_);
    } catch (const std::exception& problem) {
        answer = refused + std::string(problem.what());
    }
    writeAll(host, answer);
    close(host);
}
} // namespace server
