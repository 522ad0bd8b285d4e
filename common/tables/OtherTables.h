#pragma once

class TableManager;

/// Scoped replacement of the global game tables, which TableManager::instance() returns. The local service has its own tables,
/// but shares rules with the client. It creates this object at each entry point, so that request handlers need not:
///
///     const OtherTables own(tables);
class OtherTables
{
public:
    explicit OtherTables(TableManager& tables);
    ~OtherTables();
    OtherTables(const OtherTables&) = delete;

private:
    TableManager* const before_;
};
