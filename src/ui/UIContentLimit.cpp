/*
 * Decides on each enabling whether the content is locked, and switches the overlay and, if
 * requested, the content to match.
 */
#include "ui/UIContentLimit.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Sprite.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

namespace
{
COMPONENT(UIContentLimit)
}

void UIContentLimit::enabled()
{
    const _TABLE_CONTENT_LIMIT* limit = TableManager::instance()->mTableContentLimit.Find(ContentLimitID);
    // A row locks until the service step reaches its own: 2 of 3 locks, 3 opens. Without a row,
    // only -1 locks.
    SetBlock(limit ? GameData::Inst()->dwServiceStep < limit->dwServiceStep : ContentLimitID == -1);
}

void UIContentLimit::SetBlock(bool block)
{
    if (goBlockLimit) goBlockLimit->setActive(block);
    if (!unvisibleContent) return;
    if (const auto sprite = object()->get<Sprite>()) sprite->setEnabled(!block);
    for (const auto& child : object()->children())
        if (child != goBlockLimit) child->setActive(!block);
}
