#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Log.h"

#include <csignal>
#include <iostream>

namespace
{
struct Options
{
    bool headless = false;
    std::filesystem::path data = DATA_FOLDER;
};

struct Option
{
    std::string_view name;
    std::string_view value; // what it is called in the help; empty: the option takes none
    std::string_view help;
    void (*read)(Options& options, std::string value);
};

const Option known[] = {
    {"--headless", "", "no display", [](Options& options, std::string) { options.headless = true; }},
    {"--data", "DIR", "where every file that a run writes lies (default: .data in the checkout)",
     [](Options& options, std::string value) { options.data = value; }},
};

std::string help()
{
    std::string text = "Options:\n";
    for (const Option& option : known) {
        std::string usage = "  " + std::string(option.name) + " " + std::string(option.value);
        usage.resize(std::max<size_t>(usage.size() + 1, 22), ' ');
        text += usage + std::string(option.help) + "\n";
    }
    return text;
}

/// Throws std::invalid_argument, with a message for the person who typed them.
Options readOptions(std::span<char*> arguments)
{
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        const auto option = std::ranges::find(known, name, &Option::name);
        if (option == std::end(known)) throw std::invalid_argument("There is no option " + std::string(name) + ".");
        std::string value;
        if (!option->value.empty()) {
            if (++i == arguments.size())
                throw std::invalid_argument(std::string(name) + " needs a " + std::string(option->value) + ".");
            value = arguments[i];
        }
        option->read(options, std::move(value));
    }
    return options;
}

volatile std::sig_atomic_t interrupted = false;

/// The frames of the game until it has quit. Ctrl-C quits it; a second one ends the program at once.
void play()
{
    for (int signal : {SIGINT, SIGTERM})
        std::signal(signal, [](int received) {
            interrupted = true;
            std::signal(received, SIG_DFL);
        });

    auto next = std::chrono::steady_clock::now();
    do {
        if (interrupted) Frame::quit();
        Frame::run();

        // No screen sets the pace.
        constexpr int usualFrameRate = 60;
        const int frameRate = App::frameRate() > 0 ? App::frameRate() : usualFrameRate;
        next = std::max(next + std::chrono::microseconds(1'000'000 / frameRate), std::chrono::steady_clock::now());
        std::this_thread::sleep_until(next);
    } while (!Frame::hasQuit());
}
} // namespace

int main(int count, char** arguments)
{
    try {
        const std::span given(arguments + 1, arguments + count);
        if (std::ranges::find(given, std::string_view("--help")) != given.end()) {
            std::cout << help();
            return 0;
        }
        const Options options = readOptions(given);
        App::setDataPath(options.data);
        if (!options.headless) Log::warning("The client has no display yet; it runs without one.");
        play();
        return 0;
    } catch (const std::invalid_argument& problem) {
        std::cerr << problem.what() << '\n' << help();
        return 2;
    }
}
