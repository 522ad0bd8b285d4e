#pragma once

#include "engine/Callback.h"
#include "tables/TableCache.h"

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

/// Base class of table stores. Loads game tables, optionally on a loader thread, and finds them by name.
class ITableManager
{
public:
    virtual ~ITableManager();

    TableCacheBase* GetTable(std::string_view tableName) const;
    std::vector<std::string> GetTableNames() const;
    size_t Count() const { return tables_.size(); }

    /// Marks a table for preloading by ThreadOpen.
    void AddPreTable(const std::string& tableName);

    /// Opens the store and synchronously loads `tables`, or all tables if the list is empty. Does nothing if the store is
    /// already open.
    void Open(const std::string& path, const std::vector<std::string>& tables = {});
    /// Opens the store and loads the tables marked by AddPreTable() on the loader thread. If the store is already open, loads
    /// nothing. In both cases, Update() calls `status` with the progress from 0 to 1, then `finish`. Do not use the tables
    /// before `finish`. Throws if the store cannot be opened.
    void ThreadOpen(const std::string& path, Callback<void(float)> status, Action finish);
    bool IsOpen() const { return isOpen_; }
    /// Number of calls of Close(). Once this number has changed, cached values computed from the tables may be outdated.
    int32_t Closings() const { return closings_; }
    /// Clears all tables and closes the store; the file can then be replaced and opened again. Rows in use stay valid.
    virtual void Close();

    /// Runs the callbacks of the loader thread. Call it on the main thread.
    void Update();

    void LoadTables(const std::vector<std::string>& tables);
    /// Loads a table. On a read error, keeps the rows before it, and logs the error.
    void LoadTable(const std::string& tableName);

protected:
    /// Calls AddTable for each table.
    virtual void AddTables() = 0;
    virtual void AddTable(TableCacheBase& table);
    virtual void openSource(const std::string& path) = 0;
    virtual void load(TableCacheBase& table) = 0;
    /// Stops the loader thread, and waits for its end. Call it in the destructor of each derived class whose members the loader
    /// uses.
    void stopLoading();

private:
    void loadPreTables(std::stop_token stop, const Callback<void(float)>& status, const Action& finish);
    void post(std::function<void()> function);

    std::vector<TableCacheBase*> tables_;
    std::vector<std::string> preTables_;
    std::atomic<bool> isOpen_ = false;
    int32_t closings_ = 0;
    std::atomic<int> loaded_ = 0;
    std::jthread loader_;
    std::mutex queueMutex_;
    std::vector<std::function<void()>> queue_;
};
