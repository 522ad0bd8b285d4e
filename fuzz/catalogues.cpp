// Fuzzes asset catalogues: SQLite databases from a patch host are queried, or rejected.

#include "assets/AssetDataBase.h"
#include "InputFile.h"
#include "tables/SqliteDatabase.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    // Outside the `try` block, so that the database is destroyed before the file that it reads.
    const InputFile file(data, size);
    try {
        SqliteDatabase db;
        db.OpenFromHost(file.path());
        const auto version = db.ExecuteQueryObject<aVersion>("SELECT * FROM `aVersion` WHERE `Platform` = {0}", 1);
        // Without a version row, 1 stands in, so that this query runs too. The rows are dropped:
        // only reading them matters.
        db.ExecuteQueryList<aFile>("SELECT * FROM `aSource` WHERE `VersionId` = {0} GROUP BY `UUID` LIMIT 1000",
                                   version ? version->Id : 1);
        db.ExecuteQueryList<aData>("SELECT * FROM `aPackage` ORDER BY `Version` LIMIT 1000");
    } catch (const std::exception&) {
    }
    return 0;
}
