#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGType.h"
#include "ui/UIInternalBase.h"

#include <cstdint>
#include <string>
#include <vector>

/// Red dot on a button or tab that signals new content. Layouts add it as a child object:
///
///     "badgeMail": {"type": "BadgeItem", "listPath": ["Mail", "Friend"]}                    on a button
///     "badgeTab":  {"type": "BadgeItem", "badgeType": "SaveTab", "listPath": ["Mail"], "tabKey": 0}
class BadgeItem : public UIInternalBase
{
public:
    /// Path: visible while a window in `listPath` has news. Tab: visible while the tab has unseen entries. SaveTab: as Tab, and
    /// the settings keep the seen entries.
    MEMBER_ENUM(BadgeType, int32_t, Path, Tab, SaveTab, Data)
    BadgeType badgeType = BadgeType::Path;
    std::vector<std::string> listPath; // names of window types; for a tab, its window
    int32_t tabKey = 0;

    bool isTab() const { return badgeType == BadgeType::Tab || badgeType == BadgeType::SaveTab; }

    // ---- Path
    void ShowBadgePath(NGType ngType, bool show);
    bool IsBadgePath(NGType ngType) const;

    // ---- Tabs, by ids
    /// Sets the ids of the entries that the player has seen, and removes the current entries from the badge.
    void SetData(std::vector<uint32_t> list);
    /// Adds the id of an entry to the badge. Shows `sprite` if the player has not seen the entry; otherwise hides it.
    void AddCurData(uint32_t data, const Ref<Sprite>& sprite);
    void RemoveCurData(uint32_t data, const Ref<Sprite>& sprite);
    void ClearCurData();
    void UpdateData();
    const std::vector<uint32_t>& curData() const { return listCurData; }

    LAYOUT_FIELDS(badgeType, listPath, tabKey)
    void buildParts(LayoutBuilder& builder) override;

private:
    void show(bool shows);

    std::vector<uint32_t> listLastData; // Path: window types that have news. Tab: ids already seen
    std::vector<uint32_t> listCurData;
};
