#pragma once

#include "core/ObjectPool.h"
#include "engine/Guard.h"
#include "engine/Json.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <system_error>
#include <thread>
#include <unistd.h>

/// A JSON array of records on a line each, with the thread that writes it. Any thread adds records, which is
/// quick. An Entry has a toJson() for the file, and a release() that empties it for its next use.
template <class Entry> class LogFile
{
public:
    /// Before start, records wait for it. False once the file has ended, in order or by a failure: nobody
    /// would ever take them.
    template <class Fill> bool add(Fill fill)
    {
        if (ended_) return false;
        const auto entry = pool_.GetObject();
        fill(*entry);
        queue_.push(entry);
        return true;
    }

    /// In the place of an older file.
    void start(std::filesystem::path path)
    {
        ended_ = false;
        thread_ = std::jthread([this, path = std::move(path)](std::stop_token stop) {
            Guard("writing a log", [&] { write(path, stop); });
            end();
        });
    }
    bool isStarted() const { return thread_.joinable(); }

    /// Returns when all records are in the file and it is closed.
    void stop()
    {
        if (!isStarted()) return;
        thread_.request_stop();
        thread_.join();
    }

    void end()
    {
        ended_ = true;
        queue_.clear();
    }

private:
    void write(const std::filesystem::path& path, const std::stop_token& stop)
    {
        using namespace std::chrono;
        constexpr milliseconds period(40);
        std::mutex mutex;
        std::unique_lock lock(mutex);
        std::condition_variable_any wake; // by the stop

        // What players write to each other is in it. Whoever could read an earlier one does not read this one.
        if (is_regular_file(symlink_status(path))) std::filesystem::remove(path); // never a device
        ::close(::open(path.c_str(), O_WRONLY | O_CREAT, 0600));
        std::ofstream file(path, std::ios::binary);
        file << "[\n";
        const char* separator = "";
        for (bool last = false; file && !last;) {
            last = stop.stop_requested(); // what came until then is written too
            const auto start = steady_clock::now();
            while (auto entry = queue_.take()) {
                file << std::exchange(separator, ",\n") << (*entry)->toJson().text();
                pool_.PutObject(std::move(*entry));
            }
            file.flush();
            const auto next = std::max(start + period, steady_clock::now() + milliseconds(1));
            if (!last) wake.wait_until(lock, stop, next, [] { return false; });
        }
        file << "\n]\n";
        file.close();
        if (!file) throw std::system_error(errno, std::generic_category(), path);
    }

    ObjectPool<Entry> pool_{nullptr, &Entry::release};
    ConcurrentQueue<std::shared_ptr<Entry>> queue_;
    std::atomic<bool> ended_ = false;
    std::jthread thread_; // goes first: it uses the others
};
