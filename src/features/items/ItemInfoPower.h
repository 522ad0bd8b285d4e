#pragma once

#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/Items.h"
#include "tables/rows/AbilityInfo.h"
#include "ui/UIInternalBase.h"

#include <string>
#include <vector>

class NGUIBehaviour;

/// Developer tool: table of the character's abilities by source, with the changes that an item would cause.
class ItemInfoPower : public UIInternalBase
{
public:
    /// Returns the tool in `window`. Creates the tool if necessary. Null except in developer builds.
    static Ref<ItemInfoPower> Of(const Ref<NGUIBehaviour>& window);

    /// Shows the character's abilities by source. For most equippable items, also shows the totals with `item`.
    void SetAbilityCharater(const _ITEM_DATA& item);
    /// Shows the character's abilities by equipment slot. For most equippable items, also shows the changes that `item` would
    /// cause.
    void SetAbilityEquip(const _ITEM_DATA& item);
    /// Saves the table as a CSV file in the data folder. Leaves out the changes that an item would cause.
    void OnExport();
    void OnClose() override;
    void Clear();

    Ref<UIScrollView> scrollView;
    Ref<Grid> uiGridCharater;
    Template<Label> baseLabel, baseLabelName;

    std::vector<std::vector<std::string>> listData; // columns: a caption, then a value for each ability

    LAYOUT_FIELDS(scrollView, uiGridCharater, baseLabel, baseLabelName)
    LAYOUT_HANDLERS(OnExport, OnClose)

protected:
    void afterUpdated() override;
    void Closing() override { OnClose(); }

private:
    static constexpr size_t abilityCount = _ABILITY_INFO::count;

    void Start(const std::string& type, const std::string& title);
    /// Adds a column with the first `count` abilities of `first`. If `second` is not null, each cell also shows the value from
    /// `second` and the difference.
    void AddAbility(const std::string& caption, const _ABILITY_INFO& first, const _ABILITY_INFO* second = nullptr,
                    size_t count = abilityCount, bool decimals = false);
    Ref<Label> AddCell(const Template<Label>& base, const std::string& text);

    std::string strType;                       // part of the file name
    std::vector<Ref<Label>> captions, columns; // stay visible while the table scrolls
};
