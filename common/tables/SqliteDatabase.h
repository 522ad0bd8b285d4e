#pragma once

// A connection to an SQLite file. Rows are mapped to any class with a field list by their columns' names:
//
//     SqliteDatabase database;
//     database.Open(path);
//     auto files = database.ExecuteQueryList<aFile>("SELECT * FROM aSource WHERE GroupId = {0}", group);
//     int64_t count = database.ExecuteQuery("SELECT count(*) AS count FROM aSource")[0]["count"].toInt();
//
// {0}, {1}, … are the values that follow. They reach SQLite as values and never as text of the statement, so
// they need no quotes and no escaping. What goes wrong throws a SqliteException. Several threads may use one
// connection.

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

/// The rows of a query, one after the other.
class SqliteResult
{
public:
    SqliteResult(SqliteResult&&) noexcept;
    SqliteResult& operator=(SqliteResult&&) noexcept;
    ~SqliteResult();

    /// Goes on to the next row; false when there is none.
    bool Next();
    /// The first column of the row, which is the key in a game table.
    uint32_t FirstValue() const;
    /// Fills a record of the class that the query was made for.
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
    /// Makes the file when it is missing.
    void Open(const std::string& path);
    /// One that a host may have sent, with whatever it has put into it. So it has no views and triggers, which could go on
    /// for ever, and a statement that works for seconds without a result fails.
    void OpenFromHost(const std::string& path);
    void Close();
    bool IsConnectionOpen() const { return connection_ != nullptr; }

    /// A statement that gives no rows.
    template <class... Values> void ExecuteNonQuery(std::string_view query, const Values&... values)
    {
        Execute(query, {Json(values)...});
    }
    void Execute(std::string_view query, const std::vector<Json>& values);
    /// Several of them.
    void ExecuteScript(const std::string& script);

    /// The rows as objects whose members are the columns.
    template <class... Values> std::vector<Json> ExecuteQuery(std::string_view query, const Values&... values)
    {
        return rows(query, {Json(values)...});
    }

    /// The first row, if there is one.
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

    /// With the name of a table, columns that its rows have no member for are logged.
    SqliteResult ExecuteResultQuery(std::string_view query, const ValueType& row, const std::vector<Json>& values,
                                    std::string_view table = {});

private:
    std::vector<Json> rows(std::string_view query, const std::vector<Json>& values);
    std::unique_ptr<sqlite_detail::Statement> prepare(std::string_view query, const std::vector<Json>& values);

    std::shared_ptr<sqlite_detail::Connection> connection_;
};
