/*
 * Downloads the texts of shop and event entries and puts them over the built-in ones for the
 * current language. RequestTable() fetches both text tables once and keeps them; UpdateLanguage()
 * then applies them, and can do so again after a change of language without another download. Each
 * text reaches the display through the term that the shop or event row names.
 */
#include "device/NativeManager.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "net/Leaderboard.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"

namespace
{
/// Returns the table `jsonName` of `data`; null if the table is missing or invalid.
template <class Row> std::unique_ptr<TableCache<Row>> ParseTable(const char* jsonName, const Json& data)
{
    if (!data.has(jsonName)) return nullptr;
    auto table = std::make_unique<TableCache<Row>>(jsonName);
    // Rows are added one by one, so a failure can leave the table half filled; it is then dropped
    // and null returned.
    const bool complete = Guard(jsonName, [&] {
        for (Row& row : fromJson<std::vector<Row>>(data[jsonName])) table->Add(row.dwID, std::move(row));
    });
    return complete ? std::move(table) : nullptr;
}

void setText(const Term& term, const std::string& code, const std::string& text)
{
    // Replaces only the texts of terms that exist and adds no new ones. An empty text is stored as
    // the word "null".
    if (Localization::has(term)) Localization::setText(term, code, text.empty() ? "null" : text);
}
} // namespace

void TableManager::RequestTable()
{
    // A restart has reloaded the built-in texts: apply the downloaded ones again.
    if (mTableShopString && mTableEventString) return UpdateLanguage();
    const auto web = Leaderboard::instance();
    web->SetDebug(false); // the reply is too long for the log
    // The reply and the dialog below call back into this object, so it must still exist then.
    web->Request("tableload", Json(), [this](ReturnCode result, const Json& data) {
        // Comes before the result is examined, so that logging is on again after a failure too.
        Leaderboard::instance()->SetDebug(true);
        if (result == ReturnCode::OK) {
            // A table that is missing or invalid in the reply is null here, which makes the next
            // RequestTable() download both again.
            mTableShopString = ParseTable<_TABLE_SHOP_STRING>("tb_shop_string", data);
            mTableEventString = ParseTable<_TABLE_EVENT_STRING>("tb_event_string", data);
            UpdateLanguage();
            return;
        }
        const std::string message = Localization::text("ErrorReConnect");
        NativeManager::showDialog(Localization::text("Notice"), message, Localization::text("Ok"), "", false,
                                  [this](const std::string& button) {
                                      // Button "0" repeats the request, and a further failure
                                      // shows the dialog again. Any other answer leaves the
                                      // built-in texts in use.
                                      if (button == "0") RequestTable();
                                  });
    });
}

void TableManager::UpdateLanguage()
{
    const std::string code = Localization::language().code;
    // One known term stands for all built-in texts. Returning early loses nothing, since the
    // downloaded tables are kept for a later call.
    if (!Localization::has("tb_mobile_string_szText1") || code.empty()) return; // the texts are not loaded yet
    SetLanguageShop(code);
    SetLanguageEvent(code);
}

void TableManager::SetLanguageShop(const std::string& code)
{
    if (!mTableShopString) return;
    for (const _TABLE_SHOP* shop : mTableShop.Values()) {
        const _TABLE_SHOP_STRING* texts = mTableShopString->TryGetValue(shop->dwShopID);
        // Shop entries without downloaded texts keep their present ones.
        if (!texts) continue;
        std::string name, description;
        texts->GetLanguage(code, name, description);
        setText(shop->szShopName, code, name);
        setText(shop->szDescription, code, description);
    }
}

void TableManager::SetLanguageEvent(const std::string& code)
{
    // The two tables are checked separately, so event texts are applied even if the shop texts are
    // missing.
    if (!mTableEventString) return;
    for (const _TABLE_EVENT* event : mTableEvent.Values()) {
        const _TABLE_EVENT_STRING* texts = mTableEventString->TryGetValue(event->dwID);
        if (!texts) continue;
        std::string group, title, comment;
        texts->GetLanguage(code, group, title, comment);
        setText(event->szMainGroupTitle, code, group);
        setText(event->szTitleName, code, title);
        setText(event->szEventComment, code, comment);
    }
}
