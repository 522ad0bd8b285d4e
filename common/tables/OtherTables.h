#pragma once

class TableManager;

/// Scoped replacement of the global game tables. While the object exists, TableManager::instance() returns the tables given to
/// the constructor. Create one in each entry point of the game service, since the service has its own tables, but runs shared
/// code that uses the global ones.
class OtherTables
{
public:
    explicit OtherTables(TableManager& tables);
    ~OtherTables();
    OtherTables(const OtherTables&) = delete;

private:
    TableManager* const before_;
};
