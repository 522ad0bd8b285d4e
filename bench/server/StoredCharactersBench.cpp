// Cost of stored characters while no player is online, as after a year of a service with 1,000 players.

#include "engine/Time.h"
#include "local/SampleGame.h"
#include "server/accounts/Accounts.h"
#include "server/SharedState.h"
#include "tables/SqliteDatabase.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
double seconds(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

/// Returns the processor time that `work` takes, in seconds; by default, of all threads.
template <class Work> double measure(Work work, clockid_t clock = CLOCK_PROCESS_CPUTIME_ID)
{
    const double begin = seconds(clock);
    work();
    return seconds(clock) - begin;
}

/// Returns the physical memory that this process uses, in MB.
double memory()
{
    int64_t all = 0, used = 0; // pages
    std::ifstream("/proc/self/statm") >> all >> used;
    return static_cast<double>(used * sysconf(_SC_PAGESIZE)) / 1e6;
}

/// Stores new characters in the folder. Uses a child process, so that leftover memory does not influence the measurements.
void create(const std::filesystem::path& folder, int characters)
{
    const pid_t creator = fork();
    if (creator != 0) return void(waitpid(creator, nullptr, 0));
    {
        constexpr int charactersOfAccount = 3;
        server::GameService service({.data = folder});
        for (int i = 0; i < characters; ++i) {
            const int32_t account =
                service.accounts->of(AuthType::Device, "device " + std::to_string(i / charactersOfAccount));
            server::Player& player =
                service.addPlayer(account, "Hero " + std::to_string(i), static_cast<eCLASS>(1 + i % 6));
            server::SampleGame::fillBag(player);
            server::SampleGame::fillPets(player);
            player.record.HonorData.nAttendcount = 1 + i % 300; // marks it as a player's
            player.leftAt -= i * 60;
            if (i % 100 != 0) continue;
            do { // saves the characters, and releases those that are saved
                Time::advance(31);
                service.update();
            } while (service.loaded().size() > 500);
        }
    }
    _exit(0);
}

/// Turns the data into that of an earlier version, without a directory of the characters.
void age(const std::filesystem::path& folder)
{
    SqliteDatabase database;
    database.Open(folder / "players");
    database.ExecuteScript("DROP TABLE entries; DROP INDEX digests; DELETE FROM parts WHERE name = 'sum';"
                           "PRAGMA user_version = 7");
}

/// `isOld`: measures the first start after an update from an earlier version.
void storedCharacters(benchmark::State& state, bool isOld)
{
    Time::setFrameStep(0.05);
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("StoredCharactersBench" + std::to_string(getpid()));
    create(folder, static_cast<int>(state.range(0)));
    if (isOld) age(folder);
    for (auto _ : state) {
        const double before = memory();
        std::optional<server::GameService> service;
        state.counters["start_s"] = measure([&] { service.emplace(server::GameService::Options{.data = folder}); });

        // A minute contains two background saves.
        constexpr int updates = 20 * 60;
        double longest = 0;
        const double idle = measure([&] {
            for (int i = 0; i < updates; ++i) {
                Time::advance(0.05);
                longest = std::max(longest, measure([&] { service->update(); }, CLOCK_THREAD_CPUTIME_ID));
            }
        });
        state.counters["idle_%"] = idle / 60 * 100;
        state.counters["pause_ms"] = longest * 1000;
        state.counters["memory_MB"] = memory() - before;

        constexpr int newCharacters = 10;
        const auto post = [&](const char* action, Json::Members body, std::string cookie = "") {
            return service->answer(
                {"/users/" + std::string(action), "localhost", Json::object(std::move(body)).text(), cookie});
        };
        double slowest = 0;
        for (int i = 0; i < newCharacters; ++i) {
            const std::string name = "New " + std::to_string(i);
            const int32_t account = service->accounts->of(AuthType::Device, name);
            const std::string cookie = service->accounts->sessionOf(account);
            const auto create = [&] {
                const auto reply = post(
                    "registplayer",
                    {{"accountid", account}, {"nickname", name}, {"class", 2}, {"faction", 1}, {"gender", 2}}, cookie);
                if (!service->player(name)) throw std::runtime_error(reply.body);
            };
            slowest = std::max(slowest, measure(create, CLOCK_THREAD_CPUTIME_ID));
        }
        state.counters["new_ms"] = slowest * 1000;
        state.counters["end_s"] = measure([&] { service.reset(); });
    }
    remove_all(folder);
}
BENCHMARK_CAPTURE(storedCharacters, now, false)
    ->ArgName("characters")
    ->Arg(0)
    ->Arg(10'000)
    ->Arg(100'000)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(storedCharacters, afterUpdate, true)
    ->ArgName("characters")
    ->Arg(10'000)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);
} // namespace
