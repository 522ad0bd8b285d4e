/*
 * Reports a return code to the player or the log, in the way that the show type of its table row
 * selects.
 */
#include "engine/Log.h"
#include "features/social/InterChattingMini.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessageWhy.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"

void TableHelper::ErrorMessage(int32_t index, Callback<void(bool)> func)
{
    // Widens before taking the absolute value, since that of -2147483648 does not fit in an
    // int32_t. Codes -5 and 5 share a row.
    const std::string code = std::to_string(std::abs(int64_t(index)));
    const _TABLE_ERRORMESSAGE* row = TableManager::instance()->mTableErrorMessage.TryGetValue(std::abs(int64_t(index)));
    if (!row) return Log::information("Packet ErrorMessage: [table error] " + code);
    switch (row->dwShowType) {
    case 0: return MessageBox::Set(row->Text());
    case 1: return Log::information("Packet ErrorMessage: " + row->Text());
    // Only this type hands func on; in the other cases, and without a row, the callback does not
    // run.
    case 2: return MessageBox::Set(row->Text(), std::move(func));
    case 3: return InterChattingMini::AddNotice(row->Text());
    case 4:
    case 5:
        return NGUIManager::instance()
            ->GetUI<InterMessageWhy>(NGType::MessageWhy, true)
            ->SetMessage("", row->Text(), row->dwShowType);
    default: Log::information("Packet ErrorMessage: [table type error] " + code);
    }
}
