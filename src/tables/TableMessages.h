#pragma once

// Messages with changes to the game tables: a single row, or a whole table.

#include "engine/Json.h"

#include <memory>
#include <string>

class ITableManager;

class Msg
{
public:
    MEMBER_ENUM(Mode, int32_t, All, Line)

    virtual ~Msg() = default;

    std::string klass; // "MsgCommit" or "MsgUpdate"
    Mode mode = Mode::All;
    std::string tableName;
    uint32_t id = 0;        // key of the row, for Line
    Json::Bytes dataBuffer; // BSON document: the row, or {"table": [row, …]}

    FIELDS(klass, mode, tableName, id, dataBuffer)

    /// Creates the message that `json` describes; null for an unknown `klass`.
    static std::unique_ptr<Msg> create(const Json& json);

    /// Builds the message before it is sent (`IsSending`), or applies a received message to the tables. Returns false or throws
    /// if the message cannot be built or read.
    virtual bool Execute(ITableManager& tables, bool IsSending) = 0;
};

/// Message to the server with a changed row. Execute() fills in the row, but does not send the message.
class MsgCommit : public Msg
{
public:
    MsgCommit() { klass = "MsgCommit"; }
    bool Execute(ITableManager& tables, bool IsSending) override;
};

/// Message from the server with table rows. Execute() adds new rows, and modifies existing row objects in place.
class MsgUpdate : public Msg
{
public:
    MsgUpdate() { klass = "MsgUpdate"; }
    bool Execute(ITableManager& tables, bool IsSending) override;
};
