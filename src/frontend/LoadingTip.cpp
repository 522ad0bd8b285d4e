/*
 * Chooses a random text from the string table once, at the start, with IDs from 20000 upward.
 */
#include "frontend/LoadingTip.h"

#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "tables/TableHelper.h"

namespace
{
PART("UI/Parts/LoadingTip.json", LoadingTip)
} // namespace

void LoadingTip::started()
{
    if (labelTip) labelTip->setText(TableHelper::GetString(static_cast<uint32_t>(Random::range(20000, 20005))));
}
