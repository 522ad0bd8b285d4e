#pragma once

#include "../engine/TemporaryFolder.h"
#include "engine/Localization.h"
#include "tables/ContentTables.h"
#include "tables/TableManager.h"

#include <fstream>
#include <gtest/gtest.h>

/// Fixture that builds game tables from rows that a test provides. The rows have the format of the files in content/tables.
class MadeTables : public testing::Test
{
protected:
    ~MadeTables() override { tables->Close(); }

    void make(const std::string& rows)
    {
        const auto content = folder.path / "content";
        create_directories(content);
        std::ofstream(content / "rows.txt") << rows;
        makeTables(content, database, folder.path / "texts.txt");
    }

    /// Opens the tables as the client does at its start. Returns the reported progress.
    std::vector<float> open()
    {
        std::vector<float> progress;
        bool finished = false;
        tables->PreLoadTables();
        tables->ThreadOpen(
            database, [&](float done) { progress.push_back(done); }, [&] { finished = true; });
        while (!finished) tables->Update();
        Localization::load(folder.path / "texts.txt");
        Localization::setLanguage("en");
        return progress;
    }

    void makeAndOpen(const std::string& rows)
    {
        make(rows);
        open();
    }

    TemporaryFolder folder;
    const std::string database = folder.path / "Table.db";
    TableManager* const tables = TableManager::instance();
};
