/*
 * Runs the host's admin commands, either directly or for another process. HostCommand::send()
 * connects to a Unix socket in the data folder and writes the option, a space and the name. In the
 * service, CommandSocket::update() reads this, finds the function in the table `commands`, and
 * replies with a mark for success or failure, followed by the text. Both ends shut down their
 * sending side to end a message. Functions report failure by exception, and update() saves after
 * commands that change data. Restoring takes two steps: HostCommand::restore() prepares a migrated
 * copy, which the command `--restore` then reads.
 */
#include "server/accounts/HostCommands.h"

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Terminal.h"
#include "engine/Utf8.h"
#include "net/DeviceNumber.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/accounts/Names.h"
#include "server/GameService.h"
#include "server/SharedState.h"
#include "server/storage/ServiceFolder.h"
#include "tables/OtherTables.h"

#include <algorithm>
#include <fcntl.h>
#include <iomanip>
#include <numeric>
#include <poll.h>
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
// ---- Commands

/// Returns the edit distance (Levenshtein) of two texts.
size_t difference(const std::u32string& one, const std::u32string& other)
{
    // Keeps a single row of the usual table: row[j] is the distance from the first i characters of
    // `one` to the first j of `other`, and `before` is the old value diagonally above. For "ab"
    // and "b", the row goes from 0, 1 to 1, 1 and then to 2, 1, so the distance is 1.
    std::vector<size_t> row(other.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 1; i <= one.size(); ++i) {
        size_t before = std::exchange(row[0], i);
        for (size_t j = 1; j <= other.size(); ++j)
            before =
                std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, before + (one[i - 1] != other[j - 1])}));
    }
    return row.back();
}

/// Returns a hint with similar names for a mistyped one.
std::string nearTo(const std::string& typed, const std::vector<std::string>& names)
{
    const std::u32string wanted = toCharacters(PassPhrase::nameOf(typed));
    // Accepts at least one mistake, and up to half of the length: 3 for a name of 7 characters.
    // The loop below goes by distance, so the closest names come first.
    const size_t most = std::max<size_t>(1, wanted.size() / 2);
    std::string near;
    for (size_t distance = 0; distance <= most; ++distance)
        for (const std::string& name : names)
            if (difference(wanted, toCharacters(PassPhrase::nameOf(name))) == distance)
                near += (near.empty() ? " Do you mean " : " or ") + readable(name);
    return near + (near.empty() ? "" : "?");
}

/// Returns the name, or the id for unreadable names from earlier versions.
std::string nameOf(const Character& character)
{
    const std::string name = character.name.str();
    return isReadable(name) ? name : std::to_string(character.id);
}

/// Finds a character by name, or by id for duplicate or unreadable names from earlier versions.
const Character& find(GameService& service, const std::string& name)
{
    std::vector<const Character*> people = service.everybody(), found;
    std::erase_if(people, [](const Character* each) { return !each->isPerson; });
    // The id works only for a name that several people share; the count includes the character
    // itself, hence more than 1. An unreadable name needs no such check, as nameOf() already
    // yields its id.
    const auto isMeant = [&](const Character* each) {
        const auto isCalledSo = [each](const Character* other) { return other->name == each->name; };
        return nameOf(*each) == name ||
               (std::to_string(each->id) == name && std::ranges::count_if(people, isCalledSo) > 1);
    };
    std::ranges::copy_if(people, std::back_inserter(found), isMeant);
    if (found.empty()) {
        std::vector<std::string> names;
        for (const Character* each : people) names.push_back(nameOf(*each));
        throw std::runtime_error("There is no character " + name + "." + nearTo(name, names));
    }
    if (found.size() == 1) return *found[0];
    std::string which = "There are several characters " + name + ". Write the number instead of the name:";
    for (const Character* each : found)
        which += "\n  " + std::to_string(each->id) + "  " + nameOf(*each) + ", level " + std::to_string(each->level) +
                 ", account " + std::to_string(each->account);
    throw std::runtime_error(which);
}

/// Returns a line for each character, the latest visitor first.
std::string describe(const GameService& service, std::vector<const Character*> players)
{
    std::map<int32_t, std::string> names; // by account
    for (const NamedSignIns::Named& each : service.named->all)
        names[service.accounts->find(NamedSignIns::type, each.account)] = each.name;
    std::ranges::stable_sort(players, std::greater(), [&](const Character* each) {
        return std::tuple(each->isOnline(), each->hasPlayed, each->leftAt); // lastSeen would change during the sort
    });
    std::ostringstream text;
    text << std::left;
    for (const Character* each : players) {
        const std::string seen = each->isOnline()  ? "plays now"
                                 : each->hasPlayed ? lastSeenUtc(*each).toLocal().text("yyyy-MM-dd HH:mm")
                                 : each->isDamaged ? "unknown" // hosts may remove all that were never played
                                                   : "never played";
        text << std::setw(18) << seen << std::setw(10)
             << (service.accessControl->isBanned(each->account) ? "banned" : "") << "account " << std::setw(6)
             << each->account << "level " << std::setw(4) << each->level << nameOf(*each);
        if (each->isDamaged) text << "\tis damaged: see docs/hosting.md";
        if (const auto name = names.find(each->account); name != names.end())
            text << "\tsigns in as " << readable(name->second);
        text << '\n';
    }
    return text.str();
}

std::string describe(const GameService& service, const std::vector<int32_t>& accounts)
{
    std::vector<const Character*> players;
    for (const int32_t account : accounts)
        for (const Character* each : service.characters(account)) players.push_back(each);
    return describe(service, players);
}

std::string list(GameService& service, const std::string&)
{
    std::vector<const Character*> players = service.everybody();
    std::erase_if(players, [](const Character* each) { return !each->isPerson; });
    std::string text = describe(service, players);
    // describe() goes by character, so sign-in names without characters would be missing from the
    // list. Account 0 means that the name has no account.
    for (const NamedSignIns::Named& each : service.named->all) {
        const int32_t account = service.accounts->find(NamedSignIns::type, each.account);
        if (account == 0 || service.characters(account).empty())
            text += "no characters\tsigns in as " + readable(each.name) + '\n';
    }
    return text;
}

std::string ban(GameService& service, const std::string& name)
{
    const Character& player = find(service, name);
    const int32_t account = player.account;
    AuditLog::addByHost(player, "banned");
    service.accessControl->ban(account);
    service.hangUp(account);
    std::vector<int32_t> others = service.accessControl->accountsFromSameNetwork(account);
    // The account itself is banned by now, so this also removes it if it is in the list. What
    // remains is what --household would ban in addition.
    std::erase_if(others, [&](int32_t other) { return service.accessControl->isBanned(other); });
    const std::string text = "This account is banned:\n" + describe(service, std::vector{account}),
                      those = describe(service, others);
    return those.empty() ? text
                         : text + "These accounts used the same address. Add --household to ban them, too:\n" + those;
}

std::string banNetwork(GameService& service, const std::string& name)
{
    const Character& player = find(service, name);
    const int32_t account = player.account;
    AuditLog::addByHost(player, "banned");
    std::vector<int32_t> all = service.accessControl->accountsFromSameNetwork(account);
    service.accessControl->ban(account);
    // Accounts that were already banned are not banned or logged again, but they are hung up and
    // listed below like the others.
    for (const int32_t other : all) {
        if (service.accessControl->isBanned(other)) continue;
        for (const Character* each : service.characters(other)) AuditLog::addByHost(*each, "banned");
        service.accessControl->ban(other, account);
    }
    all.push_back(account);
    for (const int32_t each : all) service.hangUp(each);
    return "These accounts are banned:\n" + describe(service, all);
}

std::string unban(GameService& service, const std::string& name)
{
    const Character& player = find(service, name);
    AuditLog::addByHost(player, "let in");
    service.accessControl->unban(player.account);
    return name + " can play again.\n";
}

/// Admits new players, or keeps them out. `whether`: "in" or "out".
std::string admitStrangers(GameService& service, const std::string& whether)
{
    if (whether != "in" && whether != "out")
        throw std::runtime_error("--strangers is followed by in or out, not by " + readable(whether) + ".");
    service.accessControl->keepsStrangersOut = whether == "out";
    Log::information("New players are " + std::string(whether == "out" ? "kept out" : "let in") + " by the host");
    return whether == "in" ? "New players can join.\n"
                           : "Only players who have been here before can sign in. ./host --strangers in lets new ones "
                             "join.\nNew players on this machine can still join, as can those who come through a "
                             "tunnel or proxy that ends here.\n";
}

/// Returns a short description of a player, with the level and the last visit.
std::string about(GameService& service, const std::string& name)
{
    const Character& player = find(service, name);
    return nameOf(player) + ", level " + std::to_string(player.level) +
           (player.isOnline()  ? ", who plays now"
            : player.hasPlayed ? ", last here on " + lastSeenUtc(player).toLocal().text("yyyy-MM-dd")
                               : ", never played");
}

std::string remove(GameService& service, const std::string& name)
{
    // Has to come before the removal: about() looks the character up by name, and could not find
    // it afterwards.
    const std::string who = about(service, name);
    const Character& player = find(service, name);
    AuditLog::addByHost(player, "removed");
    service.removePlayer(player.id);
    return "Removed: " + who + ".\n";
}

std::string forget(GameService& service, const std::string& name)
{
    // No value means an unknown name, an empty list a name without characters, and a filled list
    // the characters whose pass phrase was reset.
    if (const auto characters = service.named->forget(service, name)) {
        for (const Character* character : *characters) AuditLog::addByHost(*character, "pass phrase reset");
        if (characters->empty()) return "The name " + name + " had no characters, and is erased.\n";
        return "The next player to sign in as " + name +
               " chooses a new pass phrase. All earlier sign-ins to these characters have ended.\n";
    }
    std::vector<std::string> names;
    for (const NamedSignIns::Named& each : service.named->all) names.push_back(each.name);
    throw std::runtime_error("There is no sign-in name " + name + "." + nearTo(name, names) +
                             " ./host --players lists them.");
}

std::string keyOf(GameService& service, const std::string& name)
{
    const std::string signIn = service.accounts->lastSignInOf(find(service, name).account, AuthType::Device);
    // An account without a device sign-in yields an empty text, which is too short and leads to
    // this error as well.
    if (signIn.size() < DeviceNumber::length) throw std::runtime_error(name + " has never played as a guest.");
    return printable(signIn.substr(0, DeviceNumber::length)) + '\n'; // comes from the client: may contain anything
}

/// Restores a character. `nameAndFolder`: the character's name, a line break, and the folder with the saved data.
std::string restore(GameService& service, const std::string& nameAndFolder)
{
    // For Tang, a line break and /tmp/copy, `end` is 4 and the folder starts at 5. Without a line
    // break, the name is the whole text and the folder is empty; the limits keep substr() from
    // throwing for a start beyond the end.
    const size_t end = std::min(nameAndFolder.find('\n'), nameAndFolder.size());
    const std::string name = nameAndFolder.substr(0, end);
    const Player& player = service.restorePlayer(name, nameAndFolder.substr(std::min(end + 1, nameAndFolder.size())));
    AuditLog::addByHost(*service.character(player.record.dwPlayerID), "restored");
    std::string text = "Restored: " + about(service, name) + ".\n";
    for (const NamedSignIns::Named& each : service.named->all)
        if (each.proof.empty() && service.accounts->find(NamedSignIns::type, each.account) == player.account)
            text += "The next player to sign in as " + readable(each.name) + " chooses a new pass phrase.\n";
    return text;
}

// isOne(), changes() and run() search this table, so a new command needs its entry here. update()
// saves after a command only if `changes` is true, so a function that alters data must set it.
constexpr struct
{
    std::string_view option;
    std::string (*run)(GameService& service, const std::string& name);
    bool changes; // see HostCommand::changes
} commands[] = {{"--players", list, false},
                {"--keep-out", ban, true},
                {"--household", banNetwork, true},
                {"--let-in", unban, true},
                {"--strangers", admitStrangers, true},
                {"--about", about, false},
                {"--remove", remove, true},
                {"--restore", restore, true},
                {"--forget", forget, true},
                {"--key", keyOf, false}};

// ---- Connection to a running service

int open(const std::filesystem::path& folder) { return ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); }
int newSocket(int flags) { return socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC | flags, 0); }

/// Returns the address of the command socket in a folder, which is given by file descriptor: a path could exceed the limit of
/// about 100 bytes for Unix sockets.
sockaddr_un placeIn(int folder)
{
    // The path stays short whatever the folder is called, such as /proc/self/fd/7/commands, but
    // works only while the descriptor is open. copy() writes no final zero; the array starts
    // zeroed, and its last byte is left alone.
    sockaddr_un place{.sun_family = AF_UNIX, .sun_path = {}};
    ("/proc/self/fd/" + std::to_string(folder) + "/commands").copy(place.sun_path, sizeof place.sun_path - 1);
    return place;
}

/// Reads until the other end has finished sending, or until the socket's timeout.
std::string readAll(int socket)
{
    std::string all;
    std::array<char, 4096> piece;
    // recv() returns 0 once the other end has shut down its sending side, and -1 on a timeout or
    // error. Both end the loop with what has arrived so far; send() tells a timeout apart by
    // errno.
    for (ssize_t count = 0; (count = recv(socket, piece.data(), piece.size(), 0)) > 0;) all.append(piece.data(), count);
    return all;
}

/// Sets the timeout of the socket for receiving and sending.
void setTimeout(int socket, int seconds)
{
    const timeval longest{.tv_sec = seconds, .tv_usec = 0};
    for (const int way : {SO_RCVTIMEO, SO_SNDTIMEO}) setsockopt(socket, SOL_SOCKET, way, &longest, sizeof longest);
}

/// Whether the other end has closed the socket.
bool hasGone(int socket)
{
    // POLLHUP is reported even if no events are requested, and the timeout of 0 makes poll()
    // return at once. A client that has only shut down its sending side, as writeAll() does, is
    // not gone: it still waits for the reply.
    pollfd host{.fd = socket, .events = 0, .revents = 0};
    return poll(&host, 1, 0) > 0 && (host.revents & POLLHUP);
}

/// Sends the text, and closes the socket for sending.
void writeAll(int socket, std::string_view text)
{
    // send() may take only part of the text, so the loop goes on with the rest, which is dropped
    // after an error. MSG_NOSIGNAL makes a closed connection an error instead of a SIGPIPE, which
    // would end the process by default.
    for (ssize_t count = 0; !text.empty() && (count = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL)) > 0;)
        text.remove_prefix(static_cast<size_t>(count));
    // Without this, readAll() at the other end would wait for more until its timeout.
    shutdown(socket, SHUT_WR);
}

constexpr char done = '+', refused = '-'; // first character of a reply
} // namespace

bool HostCommand::isOne(const std::string& option)
{
    return std::ranges::any_of(commands, [&](const auto& each) { return each.option == option; });
}

bool HostCommand::changes() const
{
    return std::ranges::any_of(commands, [this](const auto& each) { return each.option == option && each.changes; });
}

HostCommand HostCommand::restore(const std::string& name, const std::filesystem::path& copy,
                                 const std::filesystem::path& scratch)
{
    const auto folder =
        exists(copy / "service") ? copy / "service" : copy; // `copy` may be all of .data, or the service's part
    if (!exists(folder / "players"))
        throw std::runtime_error("There are no saved characters in " + copy.string() + ".");
    create_directories(scratch);
    // Takes only the saved characters and the tables. The -wal file of SQLite can hold changes
    // that are not in the main file yet, so it has to come along. copy_file() throws if the target
    // exists, so `scratch` must not contain these files from an earlier attempt.
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        const std::string type = file.path().filename().string();
        if (type == "players" || type == "players-wal" || (type.starts_with("Table") && type.ends_with(".db")))
            copy_file(file.path(), scratch / type);
    }
    try {
        // Lives only in this block, so the temporary service has ended before the command to read
        // its folder is returned.
        GameService service({.data = scratch});
        try {
            service.player(name); // migrates the character to this version and the current tables
        } catch (const Refusal&) {
            throw std::runtime_error("The character " + name + " in the backup is damaged, too.");
        }
        service.saveAtEnd();
    } catch (const std::runtime_error& problem) {
        std::string why = problem.what(); // the first line; the others give advice about the scratch folder
        why = why.substr(0, why.find('\n'));
        // The problem was found in the temporary copy. Its path at the start of the message is
        // replaced by that of the backup, which the host knows.
        if (why.starts_with(scratch.string())) why.replace(0, scratch.string().size(), folder.string());
        throw std::runtime_error(why);
    }
    // The path is made absolute because the service that reads it may have another working
    // directory. The line break is where the command's function splits the text.
    return {"--restore", name + '\n' + absolute(scratch).string()};
}

std::string HostCommand::run(GameService& service) const
{
    const OtherTables own(service.tables);
    for (const auto& each : commands)
        if (each.option == option) return each.run(service, name);
    throw std::runtime_error("The service does not know " + option + ".");
}

std::optional<std::string> HostCommand::send(const std::filesystem::path& folder) const
{
    const int opened = open(folder), socket = newSocket(0);
    setTimeout(socket, timeout);
    const sockaddr_un place = placeIn(opened);
    const auto reachesIt = [&] {
        return connect(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    };
    bool isThere = reachesIt();
    constexpr int attempts = 300; // one each 0.1 s; the service may be starting or ending
    // Tries for about 30 s, but only while isInUse() reports that the folder is used. Otherwise it
    // gives up at once, and the caller gets no value.
    for (int i = 0; !isThere && i < attempts && isInUse(folder); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        isThere = reachesIt();
    }
    if (isThere) writeAll(socket, option + ' ' + name);
    // recv() leaves errno alone when it returns 0, so an older value could pass for a timeout. For
    // the same reason, errno is read before close(), which may change it.
    errno = 0;
    const std::string answer = isThere ? readAll(socket) : "";
    const bool isLate = errno == EAGAIN;
    close(socket);
    close(opened);
    if (!isThere) return std::nullopt;
    if (isLate)
        throw std::runtime_error("The service runs, but does not reply. It may be hanging, or waiting for a slow disk. "
                                 "docs/hosting.md explains how to restart it.");
    if (answer.empty()) throw std::runtime_error("The service ended before it replied.");
    if (answer[0] != done) throw std::runtime_error(answer.substr(1));
    return answer.substr(1);
}

// folder_ stays open as long as this object lives, because the path of the socket leads through
// it. The listening socket does not block, so update() can return at once when no command waits.
CommandSocket::CommandSocket(GameService& service)
    : service_(service), folder_(open(service.options.data)), socket_(newSocket(SOCK_NONBLOCK))
{
    const sockaddr_un place = placeIn(folder_);
    unlink(place.sun_path); // left over if the last service was killed
    // The order matters: connections are refused until listen(), so none can arrive before chmod()
    // has narrowed the permissions. After a failure the service runs on, and update() gets no
    // connections.
    if (bind(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place) != 0 ||
        chmod(place.sun_path, S_IRUSR | S_IWUSR) != 0 || listen(socket_, SOMAXCONN) != 0)
        Log::warning("Admin commands are not available while the service runs: " +
                     std::generic_category().message(errno));
}

CommandSocket::~CommandSocket()
{
    // Comes before closing folder_, as the path needs the open descriptor.
    unlink(placeIn(folder_).sun_path);
    close(socket_);
    close(folder_);
}

void CommandSocket::update()
{
    // The accepted socket blocks, unlike socket_, so readAll() can wait for the command until the
    // timeout. Further connections stay queued for later calls.
    const int host = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (host < 0) return;
    setTimeout(host, 1); // short, as the game loop waits
    const std::string said = readAll(host);
    // A client that has given up, for instance while the service was starting, cannot learn the
    // result, so its command is dropped without being run.
    if (hasGone(host)) return void(close(host));
    // Splits at the first space, so names may contain spaces: for "--keep-out Old Tang", `space`
    // is 10 and the name is Old Tang. Without a space, the name is empty.
    const size_t space = std::min(said.find(' '), said.size());
    const HostCommand command{said.substr(0, space), said.substr(std::min(space + 1, said.size()))};
    std::string answer;
    try {
        answer = done + command.run(service_);
        // Saves before replying, so the mark for success covers the save, too. If Guard() returns
        // false, the command has still taken effect in memory, but the mark is exchanged, and
        // send() throws the text.
        if (command.changes() && !Guard("saving what the host has changed", [&] { service_.save(); }))
            answer = refused + answer.substr(1) +
                     "This IS NOT SAVED YET. If the disk is full, free some space: then it is saved automatically.";
    } catch (const std::exception& problem) {
        answer = refused + std::string(problem.what());
    }
    writeAll(host, answer);
    close(host);
}
} // namespace server
