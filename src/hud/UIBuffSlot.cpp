/*
 * Fills a slot from an aura or a passive skill: the table row provides icon and texts, and the
 * details are kept in a record that a click hands to the callback.
 */
#include "hud/UIBuffSlot.h"

#include "engine/LayoutBuilder.h"
#include "features/growth/SkillManager.h"
#include "player/Dates.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"

namespace
{
PART("UI/Parts/UIBuffSlot.json", UIBuffSlot)
}

template <class Row>
void UIBuffSlot::Show(const Row& row, const std::string& name, const std::string& description, bool circle)
{
    AtlasLink::UISprite(sprIcon, row.dwIcon_index, circle);
    data->szName = name;
    data->szDescription = description;
}

void UIBuffSlot::SetData(const _AURA_DATA& auraData, ClickCallback callback)
{
    constexpr int32_t ofGuild = 1; // link to the guild table
    clickCallback = std::move(callback);
    // A new record each time, so whoever kept the one from an earlier click does not see it
    // change.
    data = std::make_shared<BuffItemInfo>();
    data->id = auraData.nAuraID;
    labelCount->setText("");
    const auto tables = TableManager::instance();
    const _TABLE_AURA* const row = tables->mTableAura.Find(auraData.nAuraID);
    // Without a row the icon stays as it was, and the record holds nothing but the ID.
    if (!row) return;
    if (row->dwLinkTable == ofGuild) {
        if (const auto* passive = tables->mTableGuildPassive.Find(auraData.nAuraID)) {
            Show(*passive, passive->PassiveName(), passive->Description(), true);
            data->timeLimit = true;
        }
    } else {
        Show(*row, row->szName.text(), row->szComment.text(), false);
        data->timeLimit = row->dwTimeCheck > 0;
    }
    data->time = GetDateTime(auraData.DateTime);
    SetValue(auraData.nAuraValue);
}

void UIBuffSlot::SetData(int32_t passiveID, ClickCallback callback)
{
    clickCallback = std::move(callback);
    data = std::make_shared<BuffItemInfo>();
    labelCount->setText("");
    // Levels of a passive skill are rows with consecutive IDs, so the bonus is simply added: 1001
    // with two bonus levels shows row 1003.
    const int32_t id = passiveID + SkillManager::instance()->passiveLevelUp;
    const _TABLE_PASSIVE* const row = TableManager::instance()->mTablePassive.Find(id);
    if (!row) return;
    data->id = id;
    Show(*row, row->PassiveName(), row->Description(), true);
}

// Auras end here with their value; passive skills leave the label empty.
void UIBuffSlot::SetValue(int32_t value) { labelCount->setText(value == 0 ? "" : std::to_string(value)); }
