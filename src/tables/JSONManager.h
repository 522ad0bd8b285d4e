#pragma once

#include "tables/ITableManager.h"

/// Game tables in JSON files: one for each, named after it, in a folder. A file is an array of rows. A class that
/// derives from it says which tables there are.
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
