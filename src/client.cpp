/*
 * Turns the command line into Options, applies them to folders, service addresses, texts and
 * window in setUp, and lets play run the game or the chosen tool until Frame has quit. Nearly all
 * options are only noted while parsing, but --shop and --verbose act at once on state outside
 * Options. Signals are merely flagged, then turned into a quit in the input phase of a frame.
 * Errors travel as exceptions to main, where explain makes them a message and an exit code: 2 for
 * std::invalid_argument, 1 for std::runtime_error.
 */
#include "developers/Gallery.h"
#include "developers/TerrainEditor.h"
#include "engine/App.h"
#include "engine/BuildVersion.h"
#include "engine/Frame.h"
#include "engine/Layout.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/MemoryLimit.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "hud/ZoneMap.h"
#include "local/SampleGame.h"
#include "net/HostFolder.h"
#include "net/HostIdentity.h"
#include "net/StartupServices.h"
#include "Pilot.h"
#include "server/storage/ServiceFolder.h"
#include "ui/MessageBox.h"

#include <csignal>
#include <iostream>
#include <sstream>

namespace
{
struct Options
{
    bool headless = false, gallery = false, icons = false, maps = false;
    // Empty means that the option was not given, so an empty value on the command line counts as
    // absent.
    std::string until, open, layOut, press, language, host, ownService;
    std::filesystem::path picture, data = DATA_FOLDER;
    int width = 0, height = 0; // window size; 0: default
};

struct Option
{
    std::string_view name;
    std::string_view value; // placeholder for the required value; empty: none
    void (*read)(Options& options, std::string value);
};

/// Parses a size such as "1280x720".
void readSize(Options& options, const std::string& value)
{
    char end = 0;
    // The last %c only catches text after the height: "1280x720" reads 2 fields, "1280x720p" reads
    // 3 and is refused. Both sides must lie from 100 to 8192.
    const int read = std::sscanf(value.c_str(), "%dx%d%c", &options.width, &options.height, &end);
    if (read != 2 || std::min(options.width, options.height) < 100 || std::max(options.width, options.height) > 8192)
        throw std::invalid_argument("Write the size as 1280x720, not \"" + value + "\".");
}

/// Sets whether the shop of a local service in this process offers goods for real money. The desktop store gives them away.
void readShop(const std::string& value)
{
    if (value != "open" && value != "closed")
        throw std::invalid_argument("--shop is open or closed, not " + value + ".");
    server::LocalService::usuallySellsForMoney = value == "open";
}

/// Command line options of the client program. `./play --help` documents the options for users.
const Option known[] = {
    {"--headless", "", [](Options& options, std::string) { options.headless = true; }},
    {"--until", "STAGE", [](Options& options, std::string value) { options.until = value; }},
    {"--open", "WINDOW", [](Options& options, std::string value) { options.open = value; }},
    {"--lay-out", "ZONE", [](Options& options, std::string value) { options.layOut = value; }},
    {"--press", "A,B", [](Options& options, std::string value) { options.press = value; }},
    {"--picture", "FILE.png", [](Options& options, std::string value) { options.picture = value; }},
    {"--gallery", "", [](Options& options, std::string) { options.gallery = true; }},
    {"--icons", "", [](Options& options, std::string) { options.icons = true; }},
    {"--maps", "", [](Options& options, std::string) { options.maps = true; }},
    {"--size", "WIDTHxHEIGHT", [](Options& options, std::string value) { readSize(options, value); }},
    {"--language", "NAME", [](Options& options, std::string value) { options.language = value; }},
    {"--shop", "WHICH", [](Options&, std::string value) { readShop(value); }},
    {"--host", "ADDRESS:PORT", [](Options& options, std::string value) { options.host = value; }},
    {"--own-service", "ADDRESS:PORT", [](Options& options, std::string value) { options.ownService = value; }},
    {"--data", "DIR", [](Options& options, std::string value) { options.data = value; }},
    {"--verbose", "", [](Options&, std::string) { Log::setVerbose(true); }},
};

/// Parses the command line. Throws std::invalid_argument with a message for the user.
Options readOptions(std::span<char*> arguments)
{
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        const auto option = std::ranges::find(known, name, &Option::name);
        if (option == std::end(known)) throw std::invalid_argument("There is no option " + std::string(name) + ".");
        std::string value;
        if (!option->value.empty()) {
            // Takes the next argument as the value, whatever it looks like: in "--open --maps",
            // "--maps" is the name of the window. After the last argument there is none to take,
            // and this throws.
            if (++i == arguments.size())
                throw std::invalid_argument(std::string(name) + " needs a value: " + std::string(option->value) + ".");
            value = arguments[i];
        }
        option->read(options, std::move(value));
    }
    return options;
}

volatile std::sig_atomic_t interrupted = false;

void quitOnSignal()
{
    // The handler restores the default only for the signal it received: SIGINT twice ends the
    // program, but SIGINT and then SIGTERM still only sets the flag.
    for (int signal : {SIGHUP, SIGINT, SIGTERM})
        std::signal(signal, [](int received) { // a second signal ends the program immediately
            interrupted = true;
            std::signal(received, SIG_DFL);
        });
    // The quit is requested here, in the frame loop, because a handler may interrupt other code at
    // an arbitrary point.
    Frame::join(Frame::Phase::Input, [] {
        if (interrupted) Frame::quit();
    });
}

void setUp(const Options& options)
{
    const std::filesystem::path service = options.data / "service";
    const std::string address = options.host.empty() ? "" : HostIdentity::AddressIn(options.host);
    HostFolder::divide(options.data);
    // A player who also hosts has one account, unless there was one at this address before. The typed address may lead to
    // another machine later.
    std::string own = options.ownService;
    // Replaces even a given --own-service. The conditions are tested from left to right, so the
    // service is asked only if an address was typed and no number file is stored for it.
    if (!address.empty() && !exists(options.data / "hosts" / address / HostFolder::numberFile) &&
        server::answersAt(service, address))
        own = server::localAddress(service);
    if (!own.empty()) StartupServices::SetPatchHost(own);
    // With an own service, the data folder itself is used even though a host was named; only a
    // host without one goes through SetHost.
    if (address.empty() || !own.empty())
        App::setDataPath(options.data);
    else
        HostIdentity::SetHost(options.data, options.host);

    Localization::load(App::contentPath() / "texts");
    Layouts::keepFiles();
    if (!options.language.empty() && !Localization::setLanguage(options.language))
        throw std::invalid_argument("There is no language " + options.language + ".");

    if (!options.headless && !Window::open("Orsolin", options.width, options.height))
        throw std::runtime_error("Without a display, use --headless.");
    if (options.headless && (options.icons || options.maps || !options.picture.empty()))
        Window::openOffscreen(options.width, options.height);
    MemoryLimit::set();
}

/// Runs the game, or the tool that the options select. Returns false if the program should exit with an error.
bool play(const Options& options)
{
    const bool isEmpty = !options.open.empty() || !options.layOut.empty() || options.icons || options.maps;
    const auto scene = Scenes::load(options.gallery ? "Gallery" : isEmpty ? "Empty" : "Intro");
    if (!options.until.empty() && !Pilot::playUntil(options.until)) return false;
    if (!options.layOut.empty()) TerrainEditor::Open(options.layOut);
    // Declared out here so that the sample game lives until the frame loop below has ended.
    std::unique_ptr<server::SampleGame> game;
    // The name is tried as a zone first. Only if openZone returns false is it taken for a window,
    // which gets the rich character.
    const bool isWindow = !options.open.empty() && !Pilot::openZone(options.open);
    if (isWindow || options.gallery || options.icons || options.maps)
        game = std::make_unique<server::SampleGame>(App::dataPath() / "sample",
                                                    isWindow ? server::SampleGame::Character::Rich
                                                             : server::SampleGame::Character::New);
    if (isWindow) {
        game->publishBanners();
        MessageBox::Inst(); // as after the lobby
        Pilot::openWindow(options.open);
    }
    if (options.icons) Scenes::load("IconImageCapture");
    // Ends play with its own result, so --press and --picture have no effect together with --maps.
    if (options.maps) return ZoneMap::takePictures();
    std::istringstream fields(options.press);
    // Splits at commas: "A,B" gives two presses, an empty text none. finishLoading comes before
    // each press, not just the first, since a press may itself start loading.
    for (std::string field; std::getline(fields, field, ',');) {
        Pilot::finishLoading();
        Pilot::press(field);
    }
    if (!options.picture.empty()) {
        if (!Pilot::until([&] { return scene->done; })) return false;
        if (options.gallery) {
            const auto gallery = Scenes::findComponent<Gallery>();
            // This only starts the task; the frame loop below carries it on. That is why
            // `finished` leaves the gallery out: quitting now would cut the pictures short.
            gallery->startTask(gallery->SavePictures(options.picture));
        } else {
            Pilot::finishLoading();
            if (Frame::hasQuit()) return false; // interrupted
            const auto picture = Renderer::screenshot();
            if (!picture || !picture->savePng(options.picture)) return false;
        }
    }
    const bool finished = !options.until.empty() || (!options.picture.empty() && !options.gallery);
    if (finished) Frame::quit();
    do {
        Frame::run();
        // Waits only if the window has not already waited for the screen; otherwise a frame would
        // be held up twice.
        if (!Window::hasWaitedForScreen()) Frame::waitForNext();
    } while (!Frame::hasQuit());
    return true;
}

/// Prints the message of the current exception, and returns the exit code. Call only in a catch block. Rethrows exceptions
/// other than std::invalid_argument and std::runtime_error.
int explain()
{
    try {
        throw;
    } catch (const std::invalid_argument& problem) {
        std::cerr << problem.what() << "\nSee ./play --help.\n";
        return 2;
    } catch (const std::runtime_error& problem) {
        std::cerr << problem.what() << '\n';
        return 1;
    }
}
} // namespace

int main(int count, char** arguments)
{
    try {
        const Options options = readOptions({arguments + 1, arguments + count});
        Log::information("Client, version " + std::string(buildVersion));
        setUp(options);
        // Until here a signal has its default effect, so one that arrives during setUp is not
        // turned into an orderly quit.
        quitOnSignal();
        const bool done = play(options);
        // Reached also when play returns false, but not when it throws: then neither the window
        // size nor the settings are saved here.
        Window::rememberSize();
        Settings::save();
        return done ? 0 : 1;
    } catch (const std::exception&) {
        if (Frame::hasQuit()) return 1; // interrupted: later errors are consequences
        return explain();
    }
}
