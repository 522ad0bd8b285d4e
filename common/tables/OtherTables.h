#pragma once

class TableManager;

/// While it lives, whoever asks for the game tables gets these. The local service has its own, and computes with the
/// client's rules. It sets them at each way in, so that its answers need not:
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
