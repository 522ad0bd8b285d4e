// The game service as a separate program.

#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/BuildVersion.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/WebPage.h"
#include "server/accounts/HostCommands.h"
#include "server/accounts/NamedSignIns.h"
#include "server/GameService.h"
#include "server/net/Sockets.h"
#include "server/storage/ServiceFolder.h"
#include "server/storage/ShutdownSave.h"

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <optional>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

namespace
{
constexpr const char* help = "See ./host --help for the options.\n";

std::string webPage(const std::string& address)
{
    // Throws a runtime_error and not an invalid_argument, so that main() prints this message
    // instead of the general one about options.
    if (isWebPage(address)) return address;
    throw std::runtime_error("Web pages begin with http:// or https://, not " + address);
}

/// Returns the choice that `value` names. Throws std::invalid_argument for any other value.
template <class T> T choice(const std::string& value, std::initializer_list<std::pair<std::string_view, T>> choices)
{
    // Only an exact match counts. The exception for other values makes main() name the option and
    // return 2.
    for (const auto& [name, meaning] : choices)
        if (value == name) return meaning;
    throw std::invalid_argument(help);
}

/// Runs a host command in the running service or, if no service is running, on the saved data. Returns the command's output.
std::string tell(const server::HostCommand& command, const server::GameService::Options& options)
{
    // An empty result means that no service is running. The data is then opened by a service in
    // this process, which lasts only for this command.
    if (const auto answer = command.send(options.data)) return *answer;
    server::GameService service(options);
    Log::printInformation(false); // the output of the command is enough
    std::string answer = command.run(service);
    // Writes the changes of the command to the data folder; without the main loop, nothing later
    // in this function would do so.
    service.saveAtEnd();
    return answer;
}

/// Temporary folder. After Ctrl+C, the system cleans up.
struct Scratch
{
    // mkdtemp() replaces the six X in place, so the path must be a writable string that ends with
    // them.
    std::string path = std::filesystem::temp_directory_path() / "game_service.XXXXXX";
    Scratch()
    {
        if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    }
    // A copy would delete the same folder a second time, perhaps while the first is still in use.
    Scratch(const Scratch&) = delete;
    ~Scratch()
    {
        // With an error code, a failed removal does not throw. An exception leaving a destructor
        // would end the program.
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
};

std::string restore(const std::string& name, const std::filesystem::path& copy,
                    const server::GameService::Options& options)
{
    // Declared first, so that the folder outlives both the command made from it and the call of
    // tell().
    const Scratch scratch;
    Log::printInformation(false); // about the scratch folder
    const auto command = server::HostCommand::restore(name, copy, scratch.path);
    Log::printInformation(true);
    return tell(command, options);
}

/// Starts the service with an empty data folder, and ends it. Packs the content in advance for the next real start, so that an
/// update takes less time. Throws if the service cannot start.
void tryStart(server::GameService::Options options)
{
    // Destroyed after the service below, which therefore still has its data folder while it ends.
    const Scratch scratch;
    // Must be found before options.data changes, because the default lies in the real data folder.
    const auto patch = options.patch.empty() ? options.data / "patch" : options.patch;
    options.data = scratch.path;
    // Without a patch folder, the trial packs its content into the scratch folder, and nothing is
    // left behind. With one, the content is packed there in advance, and the trial service uses
    // the result.
    options.packsContent = !exists(patch); // for the first start, or one that another folder of the game prepares
    options.patch = options.packsContent ? options.data / "patch" : packInAdvance(App::contentPath(), patch);
    // Constructing and destroying the service is the whole test. An exception from the constructor
    // reaches main(), which prints it and returns an error code.
    const server::GameService service(options);
}

bool agreesToRemove(const std::string& who)
{
    // Without a terminal, nobody could answer the question, so a script has to confirm with --yes.
    if (!isatty(STDIN_FILENO))
        throw std::runtime_error("This would permanently remove " + who + ". Add --yes to confirm.");
    std::cout << "Remove " << who << " permanently? [y/N] " << std::flush;
    std::string answer;
    // At the end of the input, the answer stays empty, which counts as no.
    std::getline(std::cin, answer);
    return answer.starts_with('y') || answer.starts_with('Y');
}

/// Whether stderr leads to the journal of systemd, which adds the time to each line.
bool isJournal()
{
    const char* const journal = std::getenv("JOURNAL_STREAM"); // device and inode, such as "8:4711"
    struct stat own
    {
    };
    // The variable alone proves nothing, since child processes inherit it even if their stderr
    // leads elsewhere. With "8:4711", stderr must be inode 4711 on device 8.
    return journal && fstat(STDERR_FILENO, &own) == 0 &&
           journal == std::to_string(own.st_dev) + ':' + std::to_string(own.st_ino);
}

// Set by the signal handler, which cannot capture local variables, and read by main().
std::atomic<bool> stopped = false;
} // namespace

int main(int count, char** arguments)
{
    server::GameService::Options options{.data = DATA_FOLDER "/service", .packsContent = true, .usesNavmesh = true};
    using Commands = server::GameService::Options::Commands;
    // By default, only programs on the same computer can connect.
    std::string address = "127.0.0.1";
    server::HostCommand command;
    // An empty command.option means that no command was chosen yet.
    const auto choose = [&](const std::string& option, const std::string& character) {
        if (!command.option.empty())
            throw std::runtime_error("Only one admin command at a time, not " + command.option + " and " + option +
                                     ".");
        command = {option, character};
    };
    std::filesystem::path copy; // for --restore
    bool isSure = false, withHousehold = false, isTrial = false;
    // Declared outside the try block, so that the handler below can name the option that failed.
    std::string option; // the latest one, with its value
    try {
        for (int i = 1; i < count; ++i) {
            const std::string name = option = arguments[i];
            // Options without a value come first in the loop, since the code after them takes the
            // next argument as the value.
            if (name == "--players") {
                choose(name, "");
                continue;
            }
            if (name == "--yes" || name == "--household") {
                (name == "--yes" ? isSure : withHousehold) = true;
                continue;
            }
            if (name == "--trial") { // used by ./host --keep
                isTrial = true;
                continue;
            }
            if (name == "--help" || name == "-h") {
                std::cout << help;
                return 0;
            }
            // All options from here on need a value. For a port, std::stoi throws invalid_argument
            // if the value does not begin with a number, which leads to the same message.
            if (++i == count) throw std::invalid_argument(help);
            const std::string value = arguments[i];
            option += ' ' + value;
            // The only option with two values: a name, and the path of the copy.
            if (name == "--restore") {
                if (++i == count) throw std::invalid_argument(help);
                choose(name, value);
                copy = arguments[i];
            } else if (name == "--data")
                options.data = value;
            else if (name == "--patch")
                options.patch = value;
            else if (name == "--port")
                options.port = std::stoi(value);
            else if (name == "--game-port")
                options.gamePort = std::stoi(value);
            else if (name == "--address")
                address = value;
            else if (name == "--name" && !value.empty())
                options.name = value;
            else if (name == "--questions")
                options.questions = webPage(value);
            else if (name == "--community")
                options.community = webPage(value);
            else if (name == "--shop")
                options.sellsForMoney = choice<bool>(value, {{"open", true}, {"closed", false}});
            else if (name == "--commands")
                options.commands = choice<Commands>(
                    value, {{"host", Commands::ForHost}, {"all", Commands::ForAll}, {"nobody", Commands::ForNobody}});
            else if (server::HostCommand::isOne(name))
                choose(name, value);
            else
                throw std::invalid_argument(help);
        }
        // Checked after the loop, so that --household may stand before or after --keep-out. It
        // then replaces the option of the command, which keeps its name.
        if (withHousehold && command.option != "--keep-out")
            throw std::runtime_error("--household needs --keep-out NAME.");
        if (withHousehold) command.option = "--household";
        std::signal(SIGPIPE, SIG_IGN); // keep running without a reader of the log

        if (isTrial) {
            tryStart(options);
            return 0;
        }
        if (!command.option.empty()) {
            // Shows the result of --about in the question, so that the host sees what would be
            // removed. With --yes, neither the lookup nor the question takes place.
            if (command.option == "--remove" && !isSure && !agreesToRemove(tell({"--about", command.name}, options)))
                return 1;
            std::cout << (copy.empty() ? tell(command, options) : restore(command.name, copy, options));
            return 0;
        }
        const auto stop = [](int) { stopped = true; };
        for (int signal : {SIGINT, SIGTERM}) std::signal(signal, stop);
        // signal() returns the previous handler, so ignoring the signal first reveals whether it
        // was already ignored. If so, it stays that way, and closing the terminal does not stop
        // the service.
        if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN) std::signal(SIGHUP, stop); // unless started by nohup
        Log::printTimes(!isJournal());
        Log::information("Game service, version " + std::string(buildVersion));
        server::GameService service(options);
        // Created after the service and held in an optional, so that the connections can be closed
        // while the service still exists.
        std::optional<server::Sockets> sockets(std::in_place, service, address, options.port, options.gamePort);
        // An IPv6 address contains colons itself and needs brackets before the port: ::1 with port
        // 8080 becomes [::1]:8080.
        const std::string host = (address.find(':') == address.npos ? address : '[' + address + ']') + ':' +
                                 std::to_string(service.options.port);
        std::optional<server::CommandSocket> door(service);
        server::announce(options.data, host);
        constexpr size_t digits = 20; // of the key, for HostIdentity::SetHost
        // std::endl flushes the line, so that a program reading it through a pipe gets it at once.
        std::cout << "host=" << host << " game-port=" << service.options.gamePort
                  << " key=" << service.named->openKey.substr(0, digits) << std::endl;
        // A signal only sets the flag. The current pass is completed first, so saving does not
        // begin in the middle of an update.
        while (!stopped) {
            sockets->run(0.05);
            Guard("the game service", [&] { service.update(); });
            Guard("a command of the host", [&] { door->update(); });
        }
        // Players and the command socket go before the save begins, so that neither can bring in
        // changes during it.
        sockets.reset(); // disconnects all players
        door.reset();
        server::ShutdownSave save(service);
        bool goesOn = save.goesOn(false);
        // Reuses the flag for signals that arrive during the save. exchange() reads and clears it
        // in one step, so that a second Ctrl+C is passed on to goesOn() once.
        for (stopped = false; goesOn; goesOn = save.goesOn(stopped.exchange(false)))
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
        if (!save.isDone()) std::_Exit(1); // the destructor of the service would wait for the disk
        return 0;
    } catch (const std::invalid_argument&) {
        // This handler must precede the one for std::exception, the base class, which would
        // otherwise catch these errors, too. The exit code is 2 for wrong options and 1 for other
        // failures.
        std::cerr << "Unknown option, or no valid value: " << option << '\n' << help;
        return 2;
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return 1;
    }
}
