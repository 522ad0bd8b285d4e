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

/// For developers: where the abilities of the own character come from, as a table, and what an item would make of them.
class ItemInfoPower : public UIInternalBase
{
public:
    /// That of a window, which is made for it. None unless this is a build for developers.
    static Ref<ItemInfoPower> Of(const Ref<NGUIBehaviour>& window);

    /// By source; for what can be worn, beside the total with it.
    void SetAbilityCharater(const _ITEM_DATA& item);
    /// By what is worn.
    void SetAbilityEquip(const _ITEM_DATA& item);
    /// Writes the table to a file in the data folder.
    void OnExport();
    void OnClose() override;
    void Clear();

    Ref<UIScrollView> scrollView;
    Ref<Grid> uiGridCharater;
    Template<Label> baseLabel, baseLabelName;

    std::vector<std::vector<std::string>> listData; // the columns: a caption, and a value for each ability

    LAYOUT_FIELDS(scrollView, uiGridCharater, baseLabel, baseLabelName)
    LAYOUT_HANDLERS(OnExport, OnClose)

protected:
    void afterUpdated() override;
    void Closing() override { OnClose(); }

private:
    static constexpr size_t abilityCount = _ABILITY_INFO::count;

    void Start(const std::string& type, const std::string& title);
    /// With a second record, both and the difference.
    void AddAbility(const std::string& caption, const _ABILITY_INFO& first, const _ABILITY_INFO* second = nullptr,
                    size_t count = abilityCount, bool decimals = false);
    Ref<Label> AddCell(const Template<Label>& base, const std::string& text);

    std::string strType;                       // for the name of the file
    std::vector<Ref<Label>> captions, columns; // stay in sight when the rest is scrolled
};
