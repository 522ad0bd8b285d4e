/*
 * Fills a table from its JSON file, one row object per array entry, with the row's first member as
 * the key.
 */
#include "tables/JSONManager.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "tables/RowJson.h"

#include <stdexcept>

void JSONManager::load(TableCacheBase& table)
{
    const Json rows = Json::parse(readFile(folder_ + "/" + table.tableName + ".json"));
    // Checked before Clear(), so an unreadable or empty file leaves the present rows in place.
    if (!rows.size()) throw std::invalid_argument("There are no rows");
    table.Clear();
    for (const Json& json : rows.items()) {
        RowPointer row = makeRow(table.row);
        rowFromJson(table.row, row.get(), json);
        const uint32_t key = keyOf(table.row, row.get());
        // A row that add() rejects is logged and skipped; the others still load.
        try {
            table.add(key, std::move(row));
        } catch (const std::invalid_argument& repeated) {
            Log::information(table.tableName + ": " + repeated.what());
        }
    }
}
