/*
 * Reads the .txt files of the content folder into rows, then writes them to a new SQLite database
 * and a text file of localized terms. Content parses all files first and keeps cells as plain
 * text; only TableWriter, one per table, converts them with the column types of that table. Errors
 * in files and rows are collected in Content::mistakes with their position instead of stopping at
 * the first, so one run reports many. makeTables() drives these steps and replaces the old outputs
 * only after every check has passed.
 */
#include "tables/ContentTables.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Utf8.h"
#include "net/protocol/Enums.h"
#include "tables/RowMapping.h"
#include "tables/rows/AbilityInfo.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableManager.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <sstream>

namespace
{
// One value of a row, still as text. Its type is known only once TableWriter finds the column.
struct Cell
{
    std::string column;
    std::string language; // "zh-TW" for a translation; empty for the value itself
    std::string text;
};

// The cells start with the common values of the table, followed by those of the row itself.
// TableWriter stores them in this order, so a row's own value replaces a common one.
struct ContentRow
{
    std::string place; // "items.txt:12"
    std::vector<Cell> cells;
};

// Splits a column heading at its first blank: "szName zh-TW" becomes column "szName" and language
// "zh-TW". Without a blank, the whole heading is the column and the language stays empty.
Cell cellOf(std::string_view column, std::string_view text)
{
    const std::string_view name = column.substr(0, column.find(' '));
    return {std::string(name), std::string(trimmed(column.substr(name.size()))), std::string(text)};
}

/// The parsed files, and the errors in them.
struct Content
{
    // Rows of all files by table name. Several files may add to one table; makeTables() takes out
    // the tables it knows, and what remains has an unknown name.
    std::map<std::string, std::vector<ContentRow>, std::less<>> tables;
    // One line per error. makeTables() takes an empty string as success.
    std::string mistakes;
    std::set<std::string> languages; // codes that columns may have; empty: any

    void wrong(const std::string& place, const std::string& what) { mistakes += place + ": " + what + "\n"; }

    // Parses one file line by line. The state is the current table, its common values and its
    // columns: a [name] line resets the last two, so neither carries over into the next table, nor
    // does anything carry over into the next file.
    void read(const std::filesystem::path& file)
    {
        const std::string content = readFile(file);
        if (!isUtf8(content)) return wrong(file.filename().string(), "The file is not encoded in UTF-8");
        std::istringstream lines(std::string(withoutMark(content)));
        std::string table, line;
        std::vector<Cell> common;
        std::vector<std::string> columns;
        for (int number = 1; std::getline(lines, line); ++number) {
            const std::string place = file.filename().string() + ":" + std::to_string(number);
            const std::string_view text = trimmed(line);
            // Skipped lines still count in `number`, so reported positions match the line numbers
            // in an editor.
            if (text.empty() || text.front() == '#') continue;
            if (text.front() == '[' && text.back() == ']') {
                table = text.substr(1, text.size() - 2);
                common.clear();
                columns.clear();
            } else if (table.empty()) {
                wrong(place, "A row belongs below the [name] of its table");
            } else if (columns.empty() && text.find('|') == text.npos && text.find('=') != text.npos) {
                const size_t equals = text.find('=');
                common.push_back(cellOf(trimmed(text.substr(0, equals)), trimmed(text.substr(equals + 1))));
                checkLanguage(place, common.back());
            } else if (columns.empty()) {
                columns = split(text, '|');
                for (const std::string& column : columns) checkLanguage(place, cellOf(column, ""));
            } else {
                addRow(place, table, columns, split(text, '|'), common);
            }
        }
    }

    void checkLanguage(const std::string& place, const Cell& cell)
    {
        if (!languages.empty() && !cell.language.empty() && !languages.contains(cell.language))
            wrong(place, "No file in texts/ declares the language '" + cell.language + "' of '" + cell.column + "'");
    }

    // Rows may have fewer cells than columns. Missing and empty cells are left out, so that a
    // common value or else the default of the database column applies.
    void addRow(const std::string& place, const std::string& table, const std::vector<std::string>& columns,
                const std::vector<std::string>& texts, const std::vector<Cell>& common)
    {
        if (texts.size() > columns.size()) return wrong(place, "There are more cells than columns");
        ContentRow row{place, common};
        for (size_t i = 0; i < texts.size(); ++i)
            if (!texts[i].empty()) row.cells.push_back(cellOf(columns[i], texts[i]));
        tables[table].push_back(std::move(row));
    }
};

/// Whether `column`, such as "body_mesh_1", contains the name of a model part. In these columns, "0" means none.
bool isModelPart(std::string_view column)
{
    // Looks at the end of the name both with and without its last part: "body_mesh_1" is cut to
    // "body_mesh". Without a '_', rfind() gives npos and the name stays whole.
    return column.ends_with("mesh") || column.substr(0, column.rfind('_')).ends_with("mesh");
}

// An error in a single row. makeTables() catches it, adds the row's position and goes on with the
// next row.
struct WrongCell : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// Converts a cell to the type of its column, or throws a WrongCell. Names are tried before
// numbers, and a number must fill the whole text: "12x" is refused, and so is "1.5" in an integer
// column.
Json valueOf(const ValueType& type, const std::string& column, const std::string& text)
{
    if (type.kind == ValueType::Text) return text;
    if (type.named)
        if (const auto named = type.named(text)) return *named;
    const char* const end = text.data() + text.size();
    double number = 0;
    int64_t integer = 0;
    if (auto [rest, error] = std::from_chars(text.data(), end, integer); error == std::errc() && rest == end) {
        const bool is32Bit = type.kind == ValueType::Int32 || type.kind == ValueType::UInt32;
        // Signed and unsigned columns share one range, from -2147483648 to 4294967295. Thus -1 and
        // 4294967295 are accepted in both, while 4294967296 is refused.
        if (is32Bit && (integer < INT32_MIN || integer > UINT32_MAX))
            throw WrongCell("'" + text + "' is too large for '" + column + "'");
        // Whole numbers in a float column are returned as integers, too.
        return integer;
    }
    // Gets here if the text is not an integer of 64 bits, for example "0.5".
    if (auto [rest, error] = std::from_chars(text.data(), end, number); error == std::errc() && rest == end)
        if (type.kind == ValueType::Float || type.kind == ValueType::Double) return number;
    throw WrongCell("'" + text + "' in '" + column + "' is not a number" +
                    (type.named ? " or the name of a value" : ""));
}

/// Localized texts by term and language.
using Texts = std::map<std::string, std::map<std::string, std::string>>;

/// Writes one database table.
class TableWriter
{
public:
    // Creates the table. `made` receives the columns and later the row positions, and must outlive
    // the writer, which keeps references into it.
    TableWriter(SqliteDatabase& database, const TableCacheBase& table, const std::vector<ContentRow>& rows,
                MadeTable& made)
        : database_(database), table_(table), columns_(made.columns), places_(made.places)
    {
        // A list gets as many columns as its longest value in the files needs.
        setColumns(1);
        size_t longest = 1;
        for (const ContentRow& row : rows)
            for (const Cell& cell : row.cells)
                if (const auto* found = find(cell.column); found && columns_[found->front()].isOptional)
                    longest = std::max(longest, split(cell.text, ' ').size());
        setColumns(longest);

        std::string columns;
        for (const TableColumn& column : columns_) {
            columns += (columns.empty() ? "`" : ", `") + column.name + "` " + column.declaredType;
            // Cells that a row omits get these defaults. A text column for a model part gets 0
            // instead of an empty text, since "0" means none there.
            const bool isText = column.type->kind == ValueType::Text;
            columns += &column == &columns_[0]               ? " PRIMARY KEY"
                       : isText && !isModelPart(column.name) ? " DEFAULT ''"
                                                             : " DEFAULT 0";
        }
        database_.ExecuteNonQuery("CREATE TABLE `" + table.tableName + "` (" + columns + ")");
    }

    /// Throws a WrongCell if the row is invalid.
    void write(const ContentRow& row, Texts& texts)
    {
        // The key is converted before the comparison, so "07" and "7" in a numeric key column
        // count as the same row. It is registered before the other cells are checked; a second row
        // with this key is reported even if the first one has errors.
        const std::string& key = keyOf(row);
        const auto [other, isNew] =
            places_.emplace(valueOf(*columns_[0].type, columns_[0].name, key).toText(), row.place);
        if (!isNew) throw WrongCell("There is a row " + key + " in " + table_.tableName + " already: " + other->second);
        // Ordered by column index. A later cell for the same column overwrites the earlier one,
        // which lets a row override the common values.
        std::map<size_t, Json> values;
        for (const Cell& cell : row.cells) {
            if (cell.column == "info" && isAbilityTable())
                addAbilities(cell.text, values);
            else if (const auto* found = find(cell.column))
                addCell(cell, *found, key, values, texts);
            else
                throw WrongCell("There is no column '" + cell.column + "' in " + table_.tableName);
        }
        insert(values);
    }

private:
    // Recomputes the columns and the name lookup together, because the lookup holds indices into
    // the columns.
    void setColumns(size_t listLength)
    {
        columns_ = columnsOf(table_.row, listLength);
        names_.clear();
        for (size_t i = 0; i < columns_.size(); ++i) names_[ColumnPath(columns_[i].path).name].push_back(i);
        // Runs after the loop above, so that the exact name of a column leads to this column
        // alone, even if a list has the same name.
        for (size_t i = 0; i < columns_.size(); ++i) names_[columns_[i].name] = {i};
    }

    /// Returns the indices of the columns with this name, or null. The name of a list without an entry number means all
    /// entries.
    const std::vector<size_t>* find(const std::string& name) const
    {
        const auto found = names_.find(name);
        return found == names_.end() ? nullptr : &found->second;
    }

    // Only in tables whose field `info` has the type _ABILITY_INFO does a column "info" take
    // abilities by name; elsewhere it is looked up like any other column.
    bool isAbilityTable() const
    {
        const auto* info = table_.row.find("info");
        return info && info->type == &valueType<_ABILITY_INFO>();
    }

    // The key may come from the common values, too. It is always the first column, which is the
    // primary key.
    const std::string& keyOf(const ContentRow& row) const
    {
        const auto key = std::ranges::find(row.cells, columns_[0].name, &Cell::column);
        if (key == row.cells.end()) throw WrongCell("A row needs its " + columns_[0].name);
        return key->text;
    }

    // Stores a cell in one or more columns. For a list, entry i goes to the column found[i], so
    // "501 502" fills the first two entries and leaves the rest at their defaults.
    void addCell(const Cell& cell, const std::vector<size_t>& found, const std::string& key,
                 std::map<size_t, Json>& values, Texts& texts)
    {
        // Only lists are split at blanks; other texts, such as "Mist Wolf", stay whole.
        const bool isList = found.size() > 1 || columns_[found[0]].isOptional;
        const auto parts = isList ? split(cell.text, ' ') : std::vector{cell.text};
        if (parts.size() > found.size())
            throw WrongCell("'" + cell.column + "' has " + std::to_string(found.size()) + " entries at most");
        for (size_t i = 0; i < parts.size(); ++i) {
            const TableColumn& column = columns_[found[i]];
            if (column.type->isTerm) {
                // The database gets only the term, made of table, column and key; the text itself
                // goes to `texts`. All translations of a cell share the term, so a key of 3003 in
                // a column szName of tb_mobile_creature gives "tb_mobile_creature_szName3003".
                // Cells without a language are English.
                const std::string term = table_.tableName + "_" + column.name + key;
                texts[term][cell.language.empty() ? "en" : cell.language] = parts[i];
                values[found[i]] = term;
            } else {
                values[found[i]] = valueOf(*column.type, cell.column, parts[i]);
            }
        }
    }

    // Parses parts such as "HITRATE=5". The number of the eABILITY value is the index into the
    // entries of info.value, so the enumeration and that list must keep the same order.
    void addAbilities(const std::string& text, std::map<size_t, Json>& values)
    {
        for (const std::string& part : split(text, ' ')) {
            const size_t equals = part.find('=');
            const auto ability = enumValue<eABILITY>(part.substr(0, equals));
            if (equals == part.npos || !ability) throw WrongCell("'" + part + "' is not an ability with a value");
            values[find("info.value")->at(+*ability)] =
                valueOf(valueType<float>(), part.substr(0, equals), part.substr(equals + 1));
        }
    }

    // Names only the columns that have a value; the database fills in the others. The placeholders
    // {0}, {1} and so on count the values, not the columns: with values for columns 0 and 4, they
    // are {0} and {1}.
    void insert(const std::map<size_t, Json>& values)
    {
        std::string names, places;
        std::vector<Json> list;
        for (const auto& [column, value] : values) {
            names += (names.empty() ? "`" : ", `") + columns_[column].name + "`";
            places += (places.empty() ? "{" : ", {") + std::to_string(list.size()) + "}";
            list.push_back(value);
        }
        database_.Execute("INSERT INTO `" + table_.tableName + "` (" + names + ") VALUES (" + places + ")", list);
    }

    SqliteDatabase& database_;
    const TableCacheBase& table_;
    std::vector<TableColumn>& columns_;
    std::map<std::string, std::string>& places_;
    std::map<std::string, std::vector<size_t>> names_;
};

// Heads the generated text file and also gives the languages that columns may have without a
// declaration in texts/. Each line must keep the form that languagesIn() parses.
constexpr const char* ownLanguages = "language en = English\nlanguage zh-TW = Chinese (Traditional)\n";

/// Returns the codes of the languages that a text declares, each in a line such as "language de = German".
std::set<std::string> languagesIn(std::string_view text)
{
    std::set<std::string> codes;
    std::istringstream lines(std::string(withoutMark(text)));
    // Cuts each line at '=' before reading the words, so that a line without a code, such as
    // "language = German", declares nothing.
    for (std::string line, keyword, code; std::getline(lines, line);)
        if (std::istringstream words(line.substr(0, line.find('='))); words >> keyword >> code && keyword == "language")
            codes.insert(code);
    return codes;
}

// Writes a [term] section for each term, with a line such as "en = Mist Wolf" for each language.
// The maps are sorted, so the same content gives the same file.
std::string asTextFile(const Texts& texts)
{
    std::string file = ownLanguages;
    for (const auto& [term, languages] : texts) {
        file += "\n[" + term + "]\n";
        for (const auto& [language, text] : languages) file += language + " = " + text + "\n";
    }
    return file;
}
} // namespace

TablesByName makeTables(const std::filesystem::path& content, const std::filesystem::path& database,
                        const std::filesystem::path& texts, const std::filesystem::path& assets)
{
    Content rows;
    if (!assets.empty()) {
        // Without `assets`, the set stays empty and checkLanguage() accepts any code.
        rows.languages = languagesIn(ownLanguages);
        if (exists(assets / "texts"))
            for (const auto& entry : std::filesystem::recursive_directory_iterator(assets / "texts"))
                if (entry.is_regular_file()) rows.languages.merge(languagesIn(readFile(entry.path())));
    }
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(content))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // The order of a directory listing is unspecified. Sorting makes the row order, the error
    // order and the row blamed for a duplicate key the same in each run.
    std::ranges::sort(files);
    for (const auto& file : files) rows.read(file);

    // Replaces the old file only when the new one is complete: a client that has the old one open keeps it.
    const std::string unfinished = database.string() + ".new";
    // Removes what a failed run may have left behind; its tables would make CREATE TABLE fail.
    std::filesystem::remove(unfinished);
    SqliteDatabase db;
    db.Open(unfinished);
    // Without a journal and syncs, writing is faster, and a crash can only spoil the unfinished
    // file. The settings must come before BEGIN, since SQLite does not change them inside a
    // transaction.
    db.ExecuteScript("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN");
    Texts allTexts;
    TableManager tables;
    tables.AddTables();
    TablesByName made;
    for (const std::string& name : tables.GetTableNames()) {
        // Takes the rows out of `rows.tables`, so that the loop after COMMIT finds rows only under
        // unknown names. A table without rows is still created.
        const std::vector<ContentRow> written = std::exchange(rows.tables[name], {});
        TableWriter writer(db, *tables.GetTable(name), written, made[name]);
        for (const ContentRow& row : written) {
            try {
                writer.write(row, allTexts);
            } catch (const WrongCell& error) {
                rows.wrong(row.place, error.what());
            }
        }
    }
    db.ExecuteScript("COMMIT");
    for (const auto& [name, unknown] : rows.tables)
        if (!unknown.empty()) rows.wrong(unknown[0].place, "There is no table '" + name + "'");
    if (!assets.empty() && rows.mistakes.empty()) // otherwise references to rows with errors would be reported, too
        for (const auto& [place, what] : wrongNames(db, made, assets)) rows.wrong(place, what);
    // Positions outside of a zone are only logged and do not stop the build.
    if (!assets.empty() && rows.mistakes.empty())
        for (const auto& [place, what] : outsideOfZones(db, made)) Log::warning(place + ": " + what);
    // Closed before its size is measured and before it is renamed; Windows does not rename a file
    // that is open without sharing for deletion.
    db.Close();
    if (file_size(std::filesystem::path(unfinished)) > largestTables)
        rows.wrong(content.filename().string(), "All rows together exceed the limit of 64 MiB");
    // Up to here, neither output has been touched, so after an error the old database and texts
    // remain in use together.
    if (!rows.mistakes.empty()) throw ContentError(rows.mistakes);

    SafeFile textFile(texts);
    textFile.write(asTextFile(allTexts));
    textFile.commit();
    std::filesystem::rename(unfinished, database);
    return made;
}
