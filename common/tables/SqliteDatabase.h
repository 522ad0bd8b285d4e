#pragma once

// SQLite connection. Rows are mapped by column name to any class with a field list:
//
//     SqliteDatabase database;
//     database.Open(path);
//     auto files = database.ExecuteQueryList<aFile>("SELECT * FROM aSource WHERE GroupId = {0}", group);
//     int64_t count = database.ExecuteQuery("SELECT count(*) AS count FROM aSource")[0]["count"].toInt();
//
// {0}, {1}, … are query parameters. They are bound as values and never become part of the SQL text, so that they need no quotes
// and allow no SQL injection. Errors throw SqliteException. Several threads can share a connection.

#include "engine/Json.h"
#include "tables/ValueType.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace sqlite_detail
{
struct Connection;
struct Statement;
} // namespace sqlite_detail

struct SqliteException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Iterator over the rows of a query.
class SqliteResult
{
public:
    SqliteResult(SqliteResult&&) noexcept;
    SqliteResult& operator=(SqliteResult&&) noexcept;
    ~SqliteResult();

    /// Advances to the next row; false if there is none.
    bool Next();
    /// Returns the first column of the row, which is the key in a game table.
    uint32_t FirstValue() const;
    /// Fills `record` from the current row. The record must be of the row class given to ExecuteResultQuery().
    void Read(void* record) const;
    void Finalizes();

private:
    friend class SqliteDatabase;
    explicit SqliteResult(std::unique_ptr<sqlite_detail::Statement> statement);
    std::unique_ptr<sqlite_detail::Statement> statement_;
};

class SqliteDatabase
{
public:
    /// Opens a database file. Creates a missing one.
    void Open(const std::string& path);
    /// Opens an untrusted file from a host: disables views and triggers, which could run endlessly, and aborts statements that
    /// run for seconds without a result.
    void OpenFromHost(const std::string& path);
    void Close();
    bool IsConnectionOpen() const { return connection_ != nullptr; }

    /// Runs a statement without a result.
    template <class... Values> void ExecuteNonQuery(std::string_view query, const Values&... values)
    {
        Execute(query, {Json(values)...});
    }
    void Execute(std::string_view query, const std::vector<Json>& values);
    /// Runs several statements.
    void ExecuteScript(const std::string& script);

    /// Returns the rows as JSON objects with the columns as members.
    template <class... Values> std::vector<Json> ExecuteQuery(std::string_view query, const Values&... values)
    {
        return rows(query, {Json(values)...});
    }

    /// Returns the first row, or null.
    template <WithFields T, class... Values>
    std::unique_ptr<T> ExecuteQueryObject(std::string_view query, const Values&... values)
    {
        SqliteResult result = ExecuteResultQuery(query, valueType<T>(), {Json(values)...});
        if (!result.Next()) return nullptr;
        auto row = std::make_unique<T>();
        result.Read(row.get());
        return row;
    }

    template <WithFields T, class... Values>
    std::vector<T> ExecuteQueryList(std::string_view query, const Values&... values)
    {
        std::vector<T> list;
        SqliteResult result = ExecuteResultQuery(query, valueType<T>(), {Json(values)...});
        while (result.Next()) result.Read(&list.emplace_back());
        return list;
    }

    /// Prepares a query whose rows fill records of the class `row`. `table` is the table name for log messages; if it is empty,
    /// columns without a member are not logged.
    SqliteResult ExecuteResultQuery(std::string_view query, const ValueType& row, const std::vector<Json>& values,
                                    std::string_view table = {});

private:
    std::vector<Json> rows(std::string_view query, const std::vector<Json>& values);
    std::unique_ptr<sqlite_detail::Statement> prepare(std::string_view query, const std::vector<Json>& values);

    std::shared_ptr<sqlite_detail::Connection> connection_;
};
