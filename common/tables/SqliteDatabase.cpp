/*
 * Runs SQL on one SQLite connection and stores result rows in objects described by a ValueType.
 * prepare() compiles a query and binds its values, ExecuteResultQuery() adds the RowMapping for
 * its columns, and then each Next() steps to a row that FirstValue() and Read() take from the
 * statement; both need a preceding Next() that returned true. Steps and reads lock
 * Connection::mutex, because the connection is opened without SQLite's own locking. Statements
 * share ownership of the connection, so a result stays usable after Close().
 */
#include "tables/SqliteDatabase.h"

#include "engine/ContentLimits.h"
#include "engine/Log.h"
#include "tables/RowMapping.h"

#include <sqlite3.h>

#include <charconv>
#include <cstring>
#include <ctime>
#include <limits>
#include <map>
#include <mutex>
#include <system_error>

namespace
{
/// Converts placeholders to SQLite's syntax: {0} becomes ?1.
std::string withParameters(std::string_view query)
{
    std::string text;
    text.reserve(query.size());
    while (!query.empty()) {
        const size_t open = query.find('{');
        text += query.substr(0, open);
        if (open == query.npos) break;
        query.remove_prefix(open);
        unsigned number = 0;
        const char* const end = query.data() + query.size();
        const auto [rest, error] = std::from_chars(query.data() + 1, end, number);
        if (error == std::errc() && rest != end && *rest == '}') {
            // SQLite counts parameters from 1. A repeated number stays one parameter: "a = {0} or
            // b = {0}" takes a single value.
            text += '?' + std::to_string(number + 1);
            query.remove_prefix(rest + 1 - query.data());
        } else {
            // A brace without a number and "}" is ordinary text. Only the brace is consumed, so a
            // placeholder right behind it is still found.
            text += '{';
            query.remove_prefix(1);
        }
    }
    return text;
}

// Booleans are bound as 0 or 1. Null and empty bytes bind nothing, which SQLite treats as NULL.
// SQLITE_TRANSIENT makes SQLite copy the data, since the values need not live until the statement
// is stepped.
void bind(sqlite3_stmt* statement, int index, const Json& value)
{
    if (value.isBool() || value.isInteger())
        sqlite3_bind_int64(statement, index, value.toInt());
    else if (value.isNumber())
        sqlite3_bind_double(statement, index, value.toDouble());
    else if (value.isText())
        sqlite3_bind_text(statement, index, value.toText().c_str(), -1, SQLITE_TRANSIENT);
    else if (!value.bytes().empty())
        sqlite3_bind_blob(statement, index, value.bytes().data(), static_cast<int>(value.bytes().size()),
                          SQLITE_TRANSIENT);
}

std::string textOf(sqlite3_stmt* statement, int column)
{
    // The text must be fetched before its length, because fetching can convert the value and
    // change its size. NULL gives an empty text.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return text ? std::string(text, sqlite3_column_bytes(statement, column)) : std::string();
}

Json valueOf(sqlite3_stmt* statement, int column)
{
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER: return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
    case SQLITE_TEXT: return textOf(statement, column);
    case SQLITE_BLOB: {
        const auto* bytes = static_cast<const uint8_t*>(sqlite3_column_blob(statement, column));
        return Json::Bytes(bytes, bytes + sqlite3_column_bytes(statement, column));
    }
    default: return nullptr;
    }
}

// ---- Conversion of column values to members

template <class T> bool put(void* member, T value)
{
    // Copies sizeof(T) bytes without knowing the member, so T must have the member's size and
    // format; an int64_t put into an Int32 member would overwrite its neighbour.
    std::memcpy(member, &value, sizeof value);
    return true;
}

// Leaves the member untouched if the value is out of range, such as 300 or -1 for a uint8_t.
template <class T> bool putIfItFits(void* member, int64_t value)
{
    return std::in_range<T>(value) && put(member, static_cast<T>(value));
}

bool putInteger(const ValueType& type, void* member, int64_t value)
{
    switch (type.kind) {
    case ValueType::Bool: return put(member, value != 0);
    case ValueType::Int8: return putIfItFits<int8_t>(member, value);
    case ValueType::UInt8: return putIfItFits<uint8_t>(member, value);
    case ValueType::Int16: return putIfItFits<int16_t>(member, value);
    case ValueType::UInt16: return putIfItFits<uint16_t>(member, value);
    case ValueType::Int32: return putIfItFits<int32_t>(member, value);
    case ValueType::UInt32: return putIfItFits<uint32_t>(member, value);
    case ValueType::Int64: return put(member, value);
    case ValueType::UInt64: return putIfItFits<uint64_t>(member, value);
    case ValueType::Float: return put(member, static_cast<float>(value));
    case ValueType::Double: return put(member, static_cast<double>(value));
    case ValueType::Text: return static_cast<std::string*>(member)->assign(std::to_string(value)), true;
    default: return false;
    }
}

// Integer members are refused even for a value such as 2.0, so no fraction is lost silently.
bool putNumber(const ValueType& type, void* member, double value)
{
    if (type.kind == ValueType::Double) return put(member, value);
    return type.kind == ValueType::Float && put(member, static_cast<float>(value));
}

bool putText(const ValueType& type, void* member, sqlite3_value* value)
{
    if (type.kind != ValueType::Text) return false;
    const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(value));
    static_cast<std::string*>(member)->assign(text ? text : "", text ? sqlite3_value_bytes(value) : 0);
    return true;
}

/// Parses "2026-12-24 18:00:05.250"; the time can be missing.
bool putDate(const ValueType& type, void* member, const char* text)
{
    int year = 0, month = 0, day = 0, hour = 0, minute = 0;
    double second = 0;
    // Three converted numbers are enough: "2026-12-24" leaves the time at 0. The separator, a
    // space or a T, is skipped and not counted.
    if (type.kind != ValueType::Date || !text ||
        std::sscanf(text, "%d-%d-%d%*1[ T]%d:%d:%lf", &year, &month, &day, &hour, &minute, &second) < 3)
        return false;
    try {
        return put(member, DateTime(year, month, day, hour, minute) + TimeSpan::seconds(second));
    } catch (const std::out_of_range&) {
        return false;
    }
}

/// Parses "18:00:05.250"; the seconds can be missing.
bool putTime(const ValueType& type, void* member, const char* text)
{
    // Hours are not limited to a day: "30:00" gives 30 hours.
    int hours = 0, minutes = 0;
    double seconds = 0;
    if (type.kind != ValueType::Span || !text || std::sscanf(text, "%d:%d:%lf", &hours, &minutes, &seconds) < 2)
        return false;
    return put(member, TimeSpan::hours(hours) + TimeSpan::minutes(minutes) + TimeSpan::seconds(seconds));
}

/// Converts a column's value and stores it in a member of a row. Returns false if the conversion fails.
bool putValue(ColumnKind kind, const ValueType& type, void* member, sqlite3_value* value)
{
    // The declared type of the column chooses the conversion; the type of the stored value decides
    // only for Any.
    switch (kind) {
    case ColumnKind::Int:
        // 4294967295 arrives as -1, whose 32 bits are again 4294967295 in a UInt32 member.
        // putInteger() would refuse the -1.
        if (type.kind == ValueType::Int32 || type.kind == ValueType::UInt32) // equal in memory
            return put(member, sqlite3_value_int(value));
        return putInteger(type, member, sqlite3_value_int(value));
    case ColumnKind::Short:
        // The same for 16 bits: 65535 becomes -1 and is 65535 again in a UInt16 member.
        if (type.kind == ValueType::Int16 || type.kind == ValueType::UInt16)
            return put(member, static_cast<int16_t>(sqlite3_value_int(value)));
        return putInteger(type, member, sqlite3_value_int(value));
    case ColumnKind::Long:
        if (type.kind == ValueType::UInt64) return put(member, sqlite3_value_int64(value));
        return putInteger(type, member, sqlite3_value_int64(value));
    // Only 1 counts as true here, whereas putInteger() takes any value but 0 as true for a Bool
    // member.
    case ColumnKind::Bool: return putInteger(type, member, sqlite3_value_int(value) == 1);
    case ColumnKind::Float: return putNumber(type, member, static_cast<float>(sqlite3_value_double(value)));
    case ColumnKind::Double: return putNumber(type, member, sqlite3_value_double(value));
    case ColumnKind::String: return putText(type, member, value);
    // NULL has no text, so it fails here and in a time column, while numeric columns read it as 0.
    case ColumnKind::DateTime: return putDate(type, member, reinterpret_cast<const char*>(sqlite3_value_text(value)));
    case ColumnKind::Time: return putTime(type, member, reinterpret_cast<const char*>(sqlite3_value_text(value)));
    case ColumnKind::None: return true;
    case ColumnKind::Any: break;
    }
    switch (sqlite3_value_type(value)) {
    case SQLITE_INTEGER: return putInteger(type, member, sqlite3_value_int64(value));
    case SQLITE_FLOAT: return putNumber(type, member, sqlite3_value_double(value));
    case SQLITE_TEXT: return putText(type, member, value);
    // NULL and binary data leave the member as it was and count as success.
    default: return true;
    }
}

/// Whether a numeric column contains text or binary data, which SQLite allows.
bool isMisplaced(ColumnKind kind, sqlite3_value* value)
{
    // Relies on the order of ColumnKind, where the numeric kinds end with Double. Ask before
    // converting the value: SQLite reads a text like "abc" as 0, which would hide the problem.
    const int type = sqlite3_value_type(value);
    return kind <= ColumnKind::Double && (type == SQLITE_TEXT || type == SQLITE_BLOB);
}

// ---- Cached mappings by class, shared by all queries with the same columns.

std::mutex mappingsMutex;
// Holds one mapping per class, keyed by the address of its ValueType, which must therefore stay
// alive. A query with other columns replaces the mapping; running statements keep the old one
// through their shared_ptr.
std::map<const ValueType*, std::shared_ptr<const RowMapping>> mappings;

std::vector<Column> columnsOf(sqlite3_stmt* statement)
{
    std::vector<Column> columns(sqlite3_column_count(statement));
    for (size_t i = 0; i < columns.size(); ++i) {
        columns[i].name = sqlite3_column_name(statement, static_cast<int>(i));
        // Null for an expression such as count(*); the type then stays empty and the column gets
        // the kind Any.
        const char* type = sqlite3_column_decltype(statement, static_cast<int>(i));
        if (type) columns[i].declaredType = type;
    }
    return columns;
}

std::shared_ptr<const RowMapping> mappingOf(sqlite3_stmt* statement, const ValueType& row, std::string_view table)
{
    std::vector<Column> columns = columnsOf(statement);
    std::lock_guard lock(mappingsMutex);
    std::shared_ptr<const RowMapping>& mapping = mappings[&row];
    if (mapping && mapping->columns == columns) return mapping;
    mapping = std::make_shared<RowMapping>(row, std::move(columns));
    // Reported only when a mapping is built, not for each query that reuses it.
    if (!table.empty())
        for (const std::string& problem : mapping->unused)
            Log::warning("'" + std::string(table) + "' can not found of table field " + problem);
    return mapping;
}
} // namespace

// ---- The connection and its statements

namespace
{
// CPU time of the calling thread, so waiting for the disk or for other threads does not count.
// Values from different threads cannot be compared.
double workedSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
} // namespace

/// A connection with its own mutex: one lock per row is faster than SQLite's locking per column.
struct sqlite_detail::Connection
{
    sqlite3* handle = nullptr;
    std::mutex mutex;
    double stepStart = 0; // 0: no progress callback yet in this step

    // Runs when the SqliteDatabase and all statements have let go. sqlite3_close() refuses to
    // close while statements exist, and by then each has been finalized.
    ~Connection() { sqlite3_close(handle); }

    void limit()
    {
        for (const int feature :
             {SQLITE_DBCONFIG_ENABLE_VIEW, SQLITE_DBCONFIG_ENABLE_TRIGGER, SQLITE_DBCONFIG_TRUSTED_SCHEMA})
            sqlite3_db_config(handle, feature, 0, nullptr);
        sqlite3_limit(handle, SQLITE_LIMIT_LENGTH, ContentLimits::longestTableValue);
        constexpr int instructions = 1000; // interval of the progress callback
        // A result other than 0 from the callback interrupts the statement, and step() then
        // throws. SQLite keeps `this`, so the connection must not change its address.
        sqlite3_progress_handler(handle, instructions, &Connection::takesTooLong, this);
    }
    static int takesTooLong(void* connection)
    {
        double& start = static_cast<Connection*>(connection)->stepStart;
        // The clock starts at the first callback, so a step of fewer than 1000 instructions never
        // has to read it.
        if (start == 0) start = workedSeconds();
        return workedSeconds() - start > ContentLimits::longestQuery;
    }
};

struct sqlite_detail::Statement
{
    std::shared_ptr<Connection> connection;
    sqlite3_stmt* handle = nullptr;
    std::shared_ptr<const RowMapping> mapping;
    std::string table;
    bool misplacedReported = false;

    ~Statement()
    {
        // The lock ends with this body, before the member `connection` is released, which can
        // destroy the mutex.
        std::lock_guard lock(connection->mutex);
        sqlite3_finalize(handle);
    }

    [[noreturn]] void fail(const std::string& what) const
    {
        throw SqliteException(what + ", '" + sqlite3_sql(handle) + "'");
    }

    int step() const
    {
        std::lock_guard lock(connection->mutex);
        // The time limit starts anew with each step, so it applies to finding one row and not to
        // the whole result.
        connection->stepStart = 0;
        const int result = sqlite3_step(handle);
        if (result == SQLITE_ROW || result == SQLITE_DONE) return result;
        const char* const problem = sqlite3_errmsg(connection->handle);
        // Storage problems get their own exception type, so callers can tell them from errors in
        // the SQL.
        if (result == SQLITE_FULL || result == SQLITE_IOERR)
            throw std::system_error(ENOSPC, std::generic_category(), problem);
        fail(problem);
    }

    // The caller must hold the connection's mutex, as SqliteResult::Read() does.
    void read(const RowMapping::Place& place, void* member)
    {
        sqlite3_value* const value = sqlite3_column_value(handle, place.column);
        const Column& column = mapping->columns[place.column];
        // Only the first misplaced value of a statement is logged; the conversion is still tried
        // for each one.
        if (isMisplaced(place.kind, value) && !std::exchange(misplacedReported, true))
            Log::error("'" + table + "': '" + column.name + "' holds a text instead of a number: '" +
                       textOf(handle, place.column) + "'");
        if (!putValue(place.kind, *place.type, member, value))
            fail("The member of '" + column.name + "' (" + column.declaredType + ") cannot hold '" +
                 textOf(handle, place.column) + "'");
    }
};

using sqlite_detail::Statement;

// ---- SqliteResult

SqliteResult::SqliteResult(std::unique_ptr<Statement> statement) : statement_(std::move(statement)) {}
SqliteResult::SqliteResult(SqliteResult&&) noexcept = default;
SqliteResult& SqliteResult::operator=(SqliteResult&&) noexcept = default;
SqliteResult::~SqliteResult() = default;

// Returns false after Finalizes(). Do not call it again after the last row: sqlite3_step() would
// start the query from the beginning.
bool SqliteResult::Next() { return statement_ && statement_->step() == SQLITE_ROW; }

uint32_t SqliteResult::FirstValue() const
{
    std::lock_guard lock(statement_->connection->mutex);
    // A negative key wraps: -1 becomes 4294967295.
    return static_cast<uint32_t>(sqlite3_column_int(statement_->handle, 0));
}

void SqliteResult::Read(void* record) const
{
    // Must come before the values, since it gives the lists the length that the places refer to.
    // It does not touch SQLite and so needs no lock.
    const RowMapping::Bases bases(*statement_->mapping, record);
    std::lock_guard lock(statement_->connection->mutex);
    for (const RowMapping::Place& place : statement_->mapping->places) statement_->read(place, bases.at(place));
}

// Ends the statement, and with it an unfinished read of the database, before the result object
// dies. FirstValue() and Read() must not follow.
void SqliteResult::Finalizes() { statement_.reset(); }

// ---- SqliteDatabase

void SqliteDatabase::Open(const std::string& path)
{
    if (connection_) throw SqliteException("There is already an open connection");
    // Stays local until everything has succeeded, so a failed open leaves the database closed. Its
    // destructor also closes the handle that SQLite can return along with an error.
    auto connection = std::make_shared<sqlite_detail::Connection>();
    const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    if (sqlite3_open_v2(path.c_str(), &connection->handle, flags, nullptr) != SQLITE_OK)
        throw SqliteException("Could not open database file: " + path);
    // Read-only use must not change the file or its journal.
    sqlite3_db_config(connection->handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    connection_ = std::move(connection);
}

void SqliteDatabase::OpenFromHost(const std::string& path)
{
    Open(path);
    connection_->limit();
}

// Gives up only this object's share; the file closes when the last result is gone.
void SqliteDatabase::Close() { connection_.reset(); }

std::unique_ptr<Statement> SqliteDatabase::prepare(std::string_view query, const std::vector<Json>& values)
{
    if (!connection_) throw SqliteException("SQLite database is not open.");
    if (query.empty()) throw std::invalid_argument("query");
    // Without values the text stays as it is, so braces in it need no care.
    const std::string text = values.size() ? withParameters(query) : std::string(query);
    // Declared before the lock on purpose: if an exception follows, the lock is released first,
    // and ~Statement can take the same mutex without a deadlock.
    auto statement = std::make_unique<Statement>();
    statement->connection = connection_;
    std::lock_guard lock(connection_->mutex);
    sqlite3_stmt*& handle = statement->handle;
    // Compiles only the first statement of the text; ExecuteScript() runs several.
    if (sqlite3_prepare_v2(connection_->handle, text.data(), static_cast<int>(text.size()), &handle, nullptr) !=
        SQLITE_OK)
        throw SqliteException(std::string(sqlite3_errmsg(connection_->handle)) + ", '" + std::string(query) + "'");
    // SQLite returns the highest parameter number, so {0} and {2} alone require three values.
    if (static_cast<size_t>(sqlite3_bind_parameter_count(handle)) != values.size())
        throw SqliteException("Not as many values as placeholders, '" + std::string(query) + "'");
    int index = 0;
    for (const Json& value : values) bind(handle, ++index, value);
    return statement;
}

void SqliteDatabase::Execute(std::string_view query, const std::vector<Json>& values)
{
    // A query that returns a row also ends here, because its first step is not SQLITE_DONE.
    if (prepare(query, values)->step() != SQLITE_DONE)
        throw SqliteException("Could not execute SQL statement. \n" + std::string(query));
}

void SqliteDatabase::ExecuteScript(const std::string& script)
{
    if (!connection_) throw SqliteException("SQLite database is not open.");
    std::lock_guard lock(connection_->mutex);
    // Set once, so the time limit covers the whole script.
    connection_->stepStart = 0;
    if (sqlite3_exec(connection_->handle, script.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw SqliteException(sqlite3_errmsg(connection_->handle));
}

std::vector<Json> SqliteDatabase::rows(std::string_view query, const std::vector<Json>& values)
{
    const auto statement = prepare(query, values);
    std::vector<Json> rows;
    while (statement->step() == SQLITE_ROW) {
        // Locked per row and released before the next step(), which takes the same non-recursive
        // mutex itself.
        std::lock_guard lock(connection_->mutex);
        Json::Members columns;
        for (int i = 0; i < sqlite3_column_count(statement->handle); ++i)
            columns.emplace_back(sqlite3_column_name(statement->handle, i), valueOf(statement->handle, i));
        rows.push_back(Json::object(std::move(columns)));
    }
    return rows;
}

SqliteResult SqliteDatabase::ExecuteResultQuery(std::string_view query, const ValueType& row,
                                                const std::vector<Json>& values, std::string_view table)
{
    auto statement = prepare(query, values);
    // The mapping refers to `row`, which must outlive the result. Nothing has been stepped yet, so
    // the caller starts with Next().
    statement->mapping = mappingOf(statement->handle, row, table);
    statement->table = table;
    return SqliteResult(std::move(statement));
}
