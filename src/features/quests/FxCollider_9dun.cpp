/*
 * Moves a light onto a scrolling list and lights the row at its height. InitPosition() must come
 * before StartMoveDown(), since it sets the starting point and the range of floors. From then on
 * updated() looks for the row, and Light() keeps at most one lit.
 */
#include "features/quests/FxCollider_9dun.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TweenPosition.h"
#include "features/quests/UIDungeonEndlessList.h"

namespace
{
COMPONENT(FxCollider_9dun)
constexpr Vec3 above{0, 550, 0};
} // namespace

void FxCollider_9dun::InitPosition(int32_t enableID, int32_t currentDungeon)
{
    object()->setPosition(above);
    this->enableID = enableID;
    this->currentDungeon = currentDungeon;
}

void FxCollider_9dun::StartMoveDown()
{
    object()->getOrAdd<TweenPosition>()->playTo({}, 0.3f);
    object()->setActive(true);
}

void FxCollider_9dun::HideCollider()
{
    // Hiding the light alone would leave the effect on the last row.
    Light(nullptr);
    object()->setActive(false);
}

void FxCollider_9dun::updated()
{
    const auto list = object()->getAbove<UIDungeonEndlessList>();
    if (!list) return;
    const auto view = list->uiTable->object()->parent();
    const float height = view->fromWorld(object()->worldPosition()).y;
    for (const auto& node : list->nodeList) {
        const Rect row = node->GetBounds(view);
        if (height < row.y0 || height > row.y1) continue;
        // With 3 and 6, floors 3, 4 and 5 light up. A row outside the range puts the light out,
        // but in a gap between rows the previous one stays lit.
        const bool isSwept = node->GetZoneID() >= enableID && node->GetZoneID() < currentDungeon;
        return Light(isSwept ? node : nullptr);
    }
}

void FxCollider_9dun::Light(const Ref<UIDungeonEndlessNode>& node)
{
    // Keeps the effect from being started again at each update on the same row.
    if (node == prevNode) return;
    if (prevNode) prevNode->HideDoneFx();
    if (node) node->ShowDoneFx();
    prevNode = node;
}
