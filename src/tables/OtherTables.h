#pragma once

class TableManager;

/// While it lives, whoever asks for the game tables gets these. The local service has its own, and computes with the
/// client's rules:
///
///     const OtherTables own(service.tables);
///     TableHelper::GetItemAbility(item, base, added);
class OtherTables
{
public:
    explicit OtherTables(TableManager& tables);
    ~OtherTables();
    OtherTables(const OtherTables&) = delete;

private:
    TableManager* const before_;
};
