/*
 * Keeps a list of tables by name and fills them from a source that derived classes open and read.
 * Open() loads on the calling thread, while ThreadOpen() starts a loader thread that puts its
 * callbacks into a queue guarded by a mutex. Update() takes them out and runs them on the main
 * thread. Close() ends the loader before it touches the tables, and empties the list, so the next
 * opening registers them anew.
 */
#include "tables/ITableManager.h"

#include "engine/Log.h"

#include <algorithm>
#include <stdexcept>

// The loader has to end here: members are destroyed in reverse order, so the queue and its mutex
// would be gone before the destructor of `loader_` waits for the thread.
ITableManager::~ITableManager() { stopLoading(); }

TableCacheBase* ITableManager::GetTable(std::string_view tableName) const
{
    for (TableCacheBase* table : tables_)
        if (table->tableName == tableName) return table;
    return nullptr;
}

std::vector<std::string> ITableManager::GetTableNames() const
{
    std::vector<std::string> names;
    for (const TableCacheBase* table : tables_) names.push_back(table->tableName);
    return names;
}

// Stores only a pointer, so the table must outlive its registration. A second table with the same
// name is ignored.
void ITableManager::AddTable(TableCacheBase& table)
{
    if (!GetTable(table.tableName)) tables_.push_back(&table);
}

void ITableManager::AddPreTable(const std::string& tableName)
{
    if (std::ranges::find(preTables_, tableName) == preTables_.end()) preTables_.push_back(tableName);
}

// Failed tables are only logged by LoadTable(), so the store still counts as open. If openSource()
// throws, it stays closed.
void ITableManager::Open(const std::string& path, const std::vector<std::string>& tables)
{
    if (isOpen_) return;
    openSource(path);
    AddTables();
    LoadTables(tables);
    isOpen_ = true;
}

void ITableManager::ThreadOpen(const std::string& path, Callback<void(float)> status, Action finish)
{
    if (isOpen_) {
        // Even here the callbacks go through the queue, so callers get them from Update() in both
        // cases, not from inside this call.
        post([status = std::move(status)] { status(1); });
        post(std::move(finish));
        return;
    }
    openSource(path);
    AddTables();
    loaded_ = 0;
    loader_ = std::jthread([this, status = std::move(status), finish = std::move(finish)](std::stop_token stop) {
        loadPreTables(std::move(stop), status, finish);
    });
}

/// Loads the tables that were marked for preloading. Runs on the loader thread.
void ITableManager::loadPreTables(std::stop_token stop, const Callback<void(float)>& status, const Action& finish)
{
    // Empties the list, so that a later ThreadOpen() does not preload the same tables again unless
    // they are marked again.
    const std::vector<std::string> tables = std::exchange(preTables_, {});
    for (const std::string& table : tables) {
        // A stop takes effect between two tables. The store then stays closed, and `finish` is not
        // called.
        if (stop.stop_requested()) return;
        LoadTable(table);
        ++loaded_;
        // Reads `loaded_` when the callback runs, not when it is posted: if four of four tables
        // are loaded before the next Update(), all four calls report 1.
        post([this, status, count = tables.size()] { status(static_cast<float>(loaded_) / count); });
    }
    // Set before `finish` is posted, so that `finish` finds the store open. The final status also
    // covers an empty list, for which the loop reports nothing.
    isOpen_ = true;
    post([status] { status(1); });
    post(finish);
}

void ITableManager::stopLoading()
{
    if (!loader_.joinable()) return;
    loader_.request_stop();
    loader_.join();
}

void ITableManager::Close()
{
    stopLoading();
    for (TableCacheBase* table : tables_) {
        table->Clear();
        table->SetQueryFunction(nullptr);
        table->SetRestFunction(nullptr);
    }
    tables_.clear();
    isOpen_ = false;
    ++closings_;
}

void ITableManager::LoadTables(const std::vector<std::string>& tables)
{
    for (const std::string& table : tables.empty() ? GetTableNames() : tables) LoadTable(table);
}

// Logs every std::exception instead of passing it on. On the loader thread, an escaping exception
// would end the program.
void ITableManager::LoadTable(const std::string& tableName)
{
    try {
        TableCacheBase* const table = GetTable(tableName);
        if (!table) throw std::invalid_argument("There is no such table");
        table->isWhole = true;
        load(*table);
    } catch (const std::exception& error) {
        Log::error("'" + tableName + "' table load failed. '" + error.what() + "'");
    }
}

void ITableManager::post(std::function<void()> function)
{
    std::lock_guard lock(queueMutex_);
    queue_.push_back(std::move(function));
}

void ITableManager::Update()
{
    // Runs the callbacks without holding the mutex, so they can post again without a deadlock and
    // the loader need not wait for them. Repeats until the queue stays empty, so callbacks posted
    // meanwhile run in the same call.
    while (true) {
        std::vector<std::function<void()>> queue;
        {
            std::lock_guard lock(queueMutex_);
            queue.swap(queue_);
        }
        if (queue.empty()) return;
        for (const auto& function : queue) Guard("the table store's queue", function);
    }
}
