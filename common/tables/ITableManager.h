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

/// A store of game tables: opens them, loads whole tables on a thread of its own, and knows them by name.
/// Where the rows come from is up to the class that derives from it.
class ITableManager
{
public:
    virtual ~ITableManager();

    TableCacheBase* GetTable(std::string_view tableName) const;
    std::vector<std::string> GetTableNames() const;
    size_t Count() const { return tables_.size(); }

    /// A table that ThreadOpen loads whole. Every other one gets its rows when they are asked for.
    void AddPreTable(const std::string& tableName);

    /// Opens, and loads these tables, or all, before it returns.
    void Open(const std::string& path, const std::vector<std::string>& tables = {});
    /// Opens, and loads the tables of AddPreTable on another thread. `status` hears how far it is, from 0 to
    /// 1, and `finish` that it is done, both within Update(). Until then, nobody may use the tables. Throws
    /// when there is nothing to open.
    void ThreadOpen(const std::string& path, Callback<void(float)> status, Action finish);
    bool IsOpen() const { return isOpen_; }
    /// How often they have been closed. What somebody has computed from them counts for as long as this stays the same.
    int32_t Closings() const { return closings_; }
    /// Forgets all rows; those who hold some can go on reading them. Afterwards it can be opened again: so
    /// the file can be replaced by a new one.
    virtual void Close();

    /// What other threads have to tell, on the main thread.
    void Update();

    void LoadTables(const std::vector<std::string>& tables);
    /// A table that cannot be read keeps the rows before the fault, and the log says what it was.
    void LoadTable(const std::string& tableName);

protected:
    /// Calls AddTable for each.
    virtual void AddTables() = 0;
    virtual void AddTable(TableCacheBase& table);
    virtual void openSource(const std::string& path) = 0;
    virtual void load(TableCacheBase& table) = 0;
    /// A class whose loading uses its own members calls this in its destructor.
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
