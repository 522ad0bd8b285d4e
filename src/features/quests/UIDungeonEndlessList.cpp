/*
 * Builds the list of tower floors, scrolls it and plays the sweep animation. UpdateData recreates
 * the items and starts a scroll that waits for the layout. A sweep goes through
 * MovePositionEnableNode to the task MovePositionWithFx, which schedules ShowReward; that unblocks
 * touches, hides the effect and has the info panel show the rewards. While isSweeping is set, this
 * last step is still due, and hiding the list carries it out at once.
 */
#include "features/quests/UIDungeonEndlessList.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/quests/InterDungeonEndless.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

LAYOUT_COMPILED_HERE(UIDungeonEndlessList)

void UIDungeonEndlessList::UpdateData()
{
    UICommon::DestroyActiveChild(uiTable->object());
    nodeList.clear();
    currentNode = nullptr;
    const auto game = GameData::Inst();
    const auto tables = TableManager::instance();
    const int32_t current = InterDungeonEndless::GetCurrentDungeon();
    const bool isCleared = GetDungeonData(*game->_UserData, current) != nullptr;
    const auto floors = tables->Query("dwZoneType = {0} and dwServiceStep <= {1}", tables->mTableZone,
                                      +eZONETYPE::ZONETYPE_ENDLESS_DUNGEON, game->dwServiceStep);
    for (size_t i = 0; i < floors.size(); ++i) {
        using enum UIDungeonEndlessNode::Type;
        const _TABLE_ZONE& floor = *floors[i];
        const auto node = (i % 2 == 0 ? dungeonBaseLeft : dungeonBaseRight).copy(uiTable->object());
        const bool isCurrent = floor.dwID == current;
        // The states come from comparing zone ids, so ids must rise with the floors. If floor 105
        // is current and not cleared, 104 is Cleared, 105 is Current and 106 is Locked; once all
        // are won, 105 is Cleared too.
        node->SetData(floor, i + 1 == floors.size() ? -1 : static_cast<int32_t>(i),
                      floor.dwID > current      ? Locked
                      : isCurrent && !isCleared ? Current
                                                : Cleared);
        node->SelectZone(current);
        nodeList.push_back(node);
        if (isCurrent) currentNode = node;
    }
    uiTable->repositionLater();
    CoroutineAgent::StartCoroutine(Position(NodeOrLast()));
}

void UIDungeonEndlessList::SelectZone(int32_t zoneid)
{
    for (const auto& node : nodeList) node->SelectZone(zoneid);
}

Ref<UIDungeonEndlessNode> UIDungeonEndlessList::NodeOrLast() const
{
    // Reads as (currentNode || empty) ? currentNode : last item. An empty list thus gives null,
    // which ScrollTo ignores.
    return currentNode || nodeList.empty() ? currentNode : nodeList.back();
}

/// Scrolls to the list item of a floor, once the list has been laid out at the end of the frame.
Task UIDungeonEndlessList::Position(Ref<UIDungeonEndlessNode> node)
{
    co_await EndOfFrame();
    ScrollTo(node);
}

void UIDungeonEndlessList::ScrollTo(const Ref<UIDungeonEndlessNode>& node)
{
    const auto view = uiTable->object()->parent()->get<UIScrollView>();
    if (!node || !view) return;
    const Rect row = node->GetBounds(view->object()), seen = view->panel()->clipRect();
    // How far the item sticks out of the visible area at either end. If the area spans 0 to 100
    // and the item 120 to 150, `down` is 50 and the view springs by -50. Overhangs below 0.3 are
    // left alone.
    const float up = std::max(seen.y0 - row.y0, 0.0f), down = std::max(row.y1 - seen.y1, 0.0f);
    if (up + down < 0.3f) return;
    view->springTo(Vec2(view->object()->position()) + Vec2(0, up - down), springStrength);
    // A strength set for a sweep serves a single scroll.
    springStrength = 8;
}

// ---- Sweep

UIDungeonEndlessList::SweepTime UIDungeonEndlessList::TimeFor(int32_t floors)
{
    if (floors < 5) return {0.5f, 1};
    if (floors <= 20) {
        // Grows with the number of floors: 10 floors give a reward delay of 1.75 and a first delay
        // of 0.65 seconds, 20 floors give 2.5 and 0.8.
        const float reward = 1 + 0.075f * static_cast<float>(floors);
        return {0.2f * reward + 0.3f, reward};
    }
    if (floors <= 40) return {0.9f, 3};
    if (floors <= 60) return {1.1f, 4};
    if (floors <= 80) return {1.2f, 4.5f};
    return {1.3f, 5};
}

void UIDungeonEndlessList::MovePositionEnableNode(int32_t enableID)
{
    if (!object()->isActive()) return ShowReward(); // the window was closed before the reply
    const int32_t current = InterDungeonEndless::GetCurrentDungeon();
    fxCollider->InitPosition(enableID, current);
    startTask(MovePositionWithFx(enableID, current));
}

Task UIDungeonEndlessList::MovePositionWithFx(int32_t enableID, int32_t currentDungeon)
{
    // The floors are counted as a difference of zone ids: from 101 to 121 makes 20.
    const SweepTime time = TimeFor(currentDungeon - enableID);
    preventTouch->setActive(isSweeping = true);
    const auto first = std::ranges::find(nodeList, enableID, [](const auto& node) { return node->GetZoneID(); });
    if (first != nodeList.end()) ScrollTo(*first);
    co_await Seconds(time.first);
    fxCollider->StartMoveDown();
    co_await Seconds(0.3f);
    // Much weaker than the usual 8, so that the list follows the falling effect slowly.
    springStrength = 1.3f;
    ScrollTo(NodeOrLast());
    // For 20 floors, the rewards appear after 0.8 + 0.3 + 2.5 + 1 = 4.6 seconds in total.
    CallAfter(time.reward + 1, {this, &UIDungeonEndlessList::ShowReward});
}

void UIDungeonEndlessList::ShowReward()
{
    preventTouch->setActive(isSweeping = false);
    fxCollider->HideCollider();
    if (const auto tower = window<InterDungeonEndless>(NGType::DungeonEndless))
        tower->uiDungeonEndlessInfo->ShowRewardWindow();
}

void UIDungeonEndlessList::disabled()
{
    UIInternalBase::disabled();
    // Drops the scheduled call first, as the direct call below would otherwise be followed by a
    // second reward window.
    CancelCall({this, &UIDungeonEndlessList::ShowReward});
    springStrength = 8;
    if (isSweeping) ShowReward();
}
