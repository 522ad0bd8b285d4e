/*
 * Creates table messages from JSON and carries them out. A commit packs one row into its buffer as
 * BSON; an update unpacks its buffer and puts the rows into the table.
 */
#include "tables/TableMessages.h"

#include "tables/ITableManager.h"
#include "tables/RowJson.h"
#include "tables/ValueType.h"

#include <stdexcept>

namespace
{
void apply(TableCacheBase& table, uint32_t key, RowPointer row)
{
    // A known row is overwritten in place, so pointers to it stay valid and see the new values.
    if (void* known = table.find(key))
        table.row.copy(known, row.get());
    else
        table.add(key, std::move(row));
}
} // namespace

std::unique_ptr<Msg> Msg::create(const Json& json)
{
    std::unique_ptr<Msg> message;
    // A missing or non-text class name becomes "", which matches neither message and gives null.
    const std::string klass = json["klass"].isText() ? json["klass"].toText() : "";
    if (klass == "MsgCommit") message = std::make_unique<MsgCommit>();
    if (klass == "MsgUpdate") message = std::make_unique<MsgUpdate>();
    if (message) fromJson(json, *message);
    return message;
}

bool MsgCommit::Execute(ITableManager& tables, bool IsSending)
{
    if (!IsSending) throw std::logic_error("Commit 메시지는 서버가 클라이언트에서 보낼 수 없습니다.");
    TableCacheBase* const table = tables.GetTable(tableName);
    if (!table || mode != Mode::Line) return false;
    const void* const row = table->find(id);
    if (!row) throw std::out_of_range(tableName + " has no row " + std::to_string(id));
    dataBuffer = rowToJson(table->row, row).bson();
    return true;
}

bool MsgUpdate::Execute(ITableManager& tables, bool IsSending)
{
    if (IsSending) return true;
    if (dataBuffer.empty()) return false;
    TableCacheBase* const table = tables.GetTable(tableName);
    // An update for an unknown table is skipped, but counts as handled.
    if (!table) return true;
    auto read = [&](const Json& json) {
        // Starts from a fresh row, so members missing in the document do not keep the table's
        // present values when the row is applied.
        RowPointer row = makeRow(table->row);
        rowFromJson(table->row, row.get(), json);
        return row;
    };
    const Json document = Json::parseBson(dataBuffer);
    if (mode == Mode::Line) {
        // A single row goes under the message's id, whereas rows of a whole table go under their
        // own keys. Rows that the document does not mention stay in the table.
        apply(*table, id, read(document));
    } else if (mode == Mode::All) {
        for (const Json& json : document["table"].items()) {
            RowPointer row = read(json);
            const uint32_t key = keyOf(table->row, row.get());
            apply(*table, key, std::move(row));
        }
    }
    return true;
}
