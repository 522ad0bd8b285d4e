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

/// Log file: a JSON array with one record per line, written by its own thread. Any thread can add records without waiting for
/// the disk. `Entry` has toJson() for the file, and release(), which clears it for reuse.
template <class Entry> class LogFile
{
public:
    /// Adds a record, which `fill` initializes. Can be called before start(). Returns false if the log has ended.
    template <class Fill> bool add(Fill fill)
    {
        if (ended_) return false;
        const auto entry = pool_.GetObject();
        fill(*entry);
        queue_.push(entry);
        return true;
    }

    /// Starts writing to `path`, and replaces an older file.
    void start(std::filesystem::path path)
    {
        ended_ = false;
        thread_ = std::jthread([this, path = std::move(path)](std::stop_token stop) {
            Guard("writing a log", [&] { write(path, stop); });
            end();
        });
    }
    bool isStarted() const { return thread_.joinable(); }

    /// Ends the log if it was started. Blocks until the remaining records are written and the file is closed.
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
        std::condition_variable_any wake; // notified by the stop request

        // The log contains chat messages: create a new file that only its owner can read.
        if (is_regular_file(symlink_status(path))) std::filesystem::remove(path); // never remove a device
        ::close(::open(path.c_str(), O_WRONLY | O_CREAT, 0600));
        std::ofstream file(path, std::ios::binary);
        file << "[\n";
        const char* separator = "";
        for (bool last = false; file && !last;) {
            last = stop.stop_requested(); // records up to now are still written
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
    std::jthread thread_; // destroyed first, because it uses the other members
};
