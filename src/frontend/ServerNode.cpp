/*
 * Fills one row of the server list and passes a click on to the callback, provided that GameData
 * accepts the server.
 */
#include "frontend/ServerNode.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

namespace
{
COMPONENT(ServerNode)

uint32_t stateText(int32_t traffic, int32_t active)
{
    // The order matters: a server with `active` 0 gets 379 whatever its traffic, and exactly 100
    // is taken out before the ranges. So 91 gives 111, 90 gives 112 and 50 gives 113.
    if (active == 0) return 379;
    if (traffic == 100) return 380;
    return traffic > 90 ? 111 : traffic > 50 ? 112 : 113;
}
} // namespace

void ServerNode::SetNode(int32_t id, const UserText& name, int32_t traffic, int32_t active,
                         Callback<void(int32_t)> action)
{
    serverid = id;
    callback = std::move(action);
    labelName1->setText(name);
    // Without a gauge the row shows just the name, but its id and callback are already set.
    if (!sliderGauge) return;
    sliderGauge->setValue(std::clamp(static_cast<float>(traffic) / 100, 0.0f, 1.0f));
    labelName2->setText(TableHelper::GetString(stateText(traffic, active)));
}

void ServerNode::OnSelectClick()
{
    if (GameData::Inst()->ServerInChecker(serverid)) callback(serverid);
}
