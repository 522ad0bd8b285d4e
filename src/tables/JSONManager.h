#pragma once

#include "tables/ITableManager.h"

/// Game tables from a folder of JSON files, named after the tables. Each file is an array of rows. Subclasses list the tables.
class JSONManager : public ITableManager
{
public:
    ~JSONManager() override { stopLoading(); }

protected:
    void openSource(const std::string& path) override { folder_ = path; }
    void load(TableCacheBase& table) override;

private:
    std::string folder_;
};
