/*
 * Declares the list of attendees and its item; the list is filled when a reply arrives, not at
 * once on opening.
 */
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"

// Copied from a template for each member, then filled once through SetData().
class UIAttendMemberItem : public UIInternalBase
{
public:
    Ref<Label> labelLevel, labelName, labelTime;

    void SetData(const MunpaMember& member);

    LAYOUT_FIELDS(labelLevel, labelName, labelTime)
};

/// Attendance tab with today's attendees.
class UIAttendToday : public UIInternalBase
{
public:
    Ref<Table> uiTable;
    Template<UIAttendMemberItem> memberItem;

    void OnOpen() override;

    LAYOUT_FIELDS(uiTable, memberItem)

private:
    void CheckNoAttendMember();
};
