#pragma once

// Changes to the game tables that travel as messages: one row, or a whole table.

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
    uint32_t id = 0;        // the row, for a Line
    Json::Bytes dataBuffer; // a BSON document: the row, or {"table": [row, …]}

    FIELDS(klass, mode, tableName, id, dataBuffer)

    /// The message that an object describes, or null when it describes none.
    static std::unique_ptr<Msg> create(const Json& json);

    /// Whether it was made, or applied.
    virtual bool Execute(ITableManager& tables, bool IsSending) = 0;
};

/// One row on its way to the server.
class MsgCommit : public Msg
{
public:
    MsgCommit() { klass = "MsgCommit"; }
    bool Execute(ITableManager& tables, bool IsSending) override;
};

/// New rows and values from the server. Whoever holds a row sees its new values.
class MsgUpdate : public Msg
{
public:
    MsgUpdate() { klass = "MsgUpdate"; }
    bool Execute(ITableManager& tables, bool IsSending) override;
};
