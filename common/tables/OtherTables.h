#pragma once

class TableManager;

/// Scoped replacement of the global game tables. While the object exists, TableManager::instance() returns the tables given to
/// the constructor. The game service needs this, because it has its own tables, but also runs shared code that uses the global
/// ones.
class OtherTables
{
public:
    explicit OtherTables(TableManager& tables);
    ~OtherTables();
    OtherTables(const OtherTables&) = delete;

private:
    TableManager* const before_;
};
