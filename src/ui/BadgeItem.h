#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGType.h"
#include "ui/UIInternalBase.h"

#include <cstdint>
#include <string>
#include <vector>

/// The red dot that says that something new waits behind a button or a tab. Layouts put it on a sprite:
///
///     "badgeMail": {"type": "BadgeItem", "listPath": ["Mail", "Friend"]}                    on a button
///     "badgeTab":  {"type": "BadgeItem", "badgeType": "SaveTab", "listPath": ["Mail"], "tabKey": 0}
class BadgeItem : public UIInternalBase
{
public:
    /// Path: it stands for windows, and shows while one of them has news. Tab: it stands for a tab, and shows while
    /// there is something in it that the player has not seen; SaveTab: what he has seen is saved.
    MEMBER_ENUM(BadgeType, int32_t, Path, Tab, SaveTab, Data)
    BadgeType badgeType = BadgeType::Path;
    std::vector<std::string> listPath; // names of window types; of a tab, the window that it is in
    int32_t tabKey = 0;

    bool isTab() const { return badgeType == BadgeType::Tab || badgeType == BadgeType::SaveTab; }

    // ---- Path
    void ShowBadgePath(NGType ngType, bool show);
    bool IsBadgePath(NGType ngType) const;

    // ---- Tabs, by ids
    /// What the player has seen.
    void SetData(std::vector<uint32_t> list);
    /// What is there now. The sprite, if any, marks the one as new.
    void AddCurData(uint32_t data, const Ref<Sprite>& sprite);
    void RemoveCurData(uint32_t data, const Ref<Sprite>& sprite);
    void ClearCurData();
    void UpdateData();
    const std::vector<uint32_t>& curData() const { return listCurData; }

    LAYOUT_FIELDS(badgeType, listPath, tabKey)
    void buildParts(LayoutBuilder& builder) override;

private:
    void show(bool shows);

    std::vector<uint32_t> listLastData; // the types that have news; the ids that he has seen
    std::vector<uint32_t> listCurData;
};
