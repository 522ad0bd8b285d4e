// Compares patching over the loopback interface with downloading and unpacking the same data.

#include "../../tests/engine/TemporaryFolder.h"
#include "assets/ContentPack.h"
#include "assets/PatchManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/Random.h"

#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <sys/sendfile.h>
#include <sys/socket.h>
#include <unistd.h>

namespace
{
/// Web server for the files of a folder, one request at a time.
class FileServer
{
public:
    explicit FileServer(std::filesystem::path folder) : folder_(std::move(folder))
    {
        // Port 0 of the zeroed address lets the system choose a free port. getsockname then writes
        // the chosen port back into the same struct, from which the URL is built, so it must come
        // after bind.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* const generic = reinterpret_cast<sockaddr*>(&address);
        if (bind(socket_, generic, size) != 0 || listen(socket_, 8) != 0 || getsockname(socket_, generic, &size) != 0)
            throw std::runtime_error("no port");
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        // The thread starts last, when the socket listens and the URL is known. Closing the client
        // in the loop's step ends each connection after one answer. The loop ends when accept
        // returns a negative value.
        thread_ = std::thread([this] {
            for (int client = 0; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) answer(client);
        });
    }
    ~FileServer()
    {
        // The shutdown wakes the thread from its blocking accept, which then fails and ends the
        // loop. Closing comes after the join, so that the thread can't use a descriptor number
        // that has been given to something else.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }
    std::string url;

private:
    void answer(int client) const
    {
        std::string request(4096, '\0');
        request.resize(static_cast<size_t>(std::max<ssize_t>(read(client, request.data(), request.size()), 0)));
        // For "GET /all.gz HTTP/1.1" the slash is at 4, so the path starts at 5 and ends before
        // the space at 11: six characters, "all.gz". The slash must be left out, as appending an
        // absolute path would replace the folder.
        const size_t path = request.find('/') + 1;
        const int file = open((folder_ / request.substr(path, request.find(' ', path) - path)).c_str(), O_RDONLY);
        const auto size = static_cast<size_t>(lseek(file, 0, SEEK_END));
        const std::string head = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(size) + "\r\n\r\n";
        // The offset of the next byte to send, or -1 if the header could not be written, which
        // skips the body. sendfile advances it, so the loop continues after a partial transfer and
        // stops at an error or when nothing more is sent.
        off_t done = write(client, head.data(), head.size()) > 0 ? 0 : -1;
        while (done >= 0 && static_cast<size_t>(done) < size)
            if (sendfile(client, file, &done, size) <= 0) break;
        close(file);
    }

    const std::filesystem::path folder_;
    const int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    std::thread thread_;
};

/// Patch host with 200 files of 500 kB, which gzip compresses to half their size.
struct Served
{
    TemporaryFolder folder;
    // Declared after the folder, as it needs its path and must stop before the folder is
    // destroyed. The served files may be created later, since they are opened only when requested.
    FileServer server{folder.path / "served"};

    Served()
    {
        // Makes HTTP clients such as curl connect to the local server directly, even if the
        // environment names a proxy.
        setenv("no_proxy", "127.0.0.1", 1);
        Log::printInformation(false);
        create_directories(folder.path / "content");
        std::string all;
        for (int i = 0; i < 200; ++i) {
            std::string text;
            while (text.size() < 500'000) text += std::to_string(Random::range(0, 1'000'000)) + " ";
            SafeFile file(folder.path / "content" / (std::to_string(i) + ".txt"));
            file.write(text);
            file.commit(false);
            // The same texts in one piece, so that both benchmarks transfer the same content.
            all += text;
        }
        packContent(folder.path / "content", folder.path / "served");
        SafeFile file(folder.path / "served/all");
        file.write(all);
        file.commit();
        // Replaces the file "all" with "all.gz", the name that downloadAndUnpack requests.
        if (std::system(("gzip -f " + (folder.path / "served/all").string()).c_str()) != 0)
            throw std::runtime_error("gzip is missing");
    }
};
Served& served()
{
    // Created at the first call and kept until the process ends. The library may call a benchmark
    // function several times to find the number of iterations, and these calls share the files.
    // Both benchmarks call this before their loops, so the preparation isn't measured.
    static Served served;
    return served;
}

void firstPatch(benchmark::State& state)
{
    const auto data = served().folder.path / "data";
    for (auto _ : state) {
        // Emptying the data folder and setting up the patcher are not measured. Time counts from
        // Starting() until the loop below sees the final state.
        state.PauseTiming();
        remove_all(data);
        App::setDataPath(data);
        bool done = false, hasFailed = false;
        const auto patcher = GameObject::create("patcher")->add<PatchManager>();
        patcher->Setup(served().server.url, {[&](PatchManager::State now, int32_t, float, float) {
                           // `done` follows the latest state, while `hasFailed` stays set once a
                           // failure was reported. Both are captured by reference, so the patcher
                           // is destroyed before they go out of scope.
                           done = now == PatchManager::State::Completed;
                           hasFailed |= now == PatchManager::State::Failed;
                       }},
                       false);
        patcher->DownLoadSizeCheckOK();
        state.ResumeTiming();
        patcher->Starting();
        while (!done && !hasFailed) {
            Frame::run();
            // Leaves the processor to the server thread between frames. The end may therefore be
            // noticed about a millisecond late.
            usleep(1000);
        }
        if (hasFailed) throw std::runtime_error("the download has failed");
        state.PauseTiming();
        patcher->object()->destroy();
        Frame::run();
        state.ResumeTiming();
    }
}
// Wall time, because the main thread mostly sleeps while others work.
BENCHMARK(firstPatch)->Unit(benchmark::kMillisecond)->UseRealTime();

void downloadAndUnpack(benchmark::State& state)
{
    // The pipe unpacks while the download is still running. The exit status is that of gzip, the
    // last command.
    const std::string command =
        "curl -s " + served().server.url + "all.gz | gzip -d >" + (served().folder.path / "all").string();
    for (auto _ : state)
        if (std::system(command.c_str()) != 0) throw std::runtime_error("curl or gzip is missing");
}
BENCHMARK(downloadAndUnpack)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
