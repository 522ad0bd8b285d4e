/*
 * Requests the list of channels, shows a row for each, and moves the player to the channel that is
 * clicked. Load runs at each opening and replaces the rows only when a positive reply arrives.
 * OnChannel passes its request through LeaveDungeonFor; the handler given to covered then closes
 * the window, removes all entities and joins the zone again.
 */
#include "hud/InterChannel.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/Journey.h"
#include "net/protocol/packets/Player.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterChannel.prefab", InterChannel)
COMPONENT(UIChannelItem)
} // namespace

void UIChannelItem::SetData(const _CHANNEL& data)
{
    constexpr int32_t name = 190, peaceful = 191, withFights = 192, quiet = 193, lively = 194, full = 195;
    nChannelID = data.nID;
    labelChannel->setText(StringMng::Format(TableHelper::GetString(name), data.nID));
    labelText->setText(TableHelper::GetString(data.nType == 0 ? peaceful : withFights));
    // The limits belong to the lower step: 30 is still quiet and 90 still lively. The gauge takes
    // the same number as a fraction, so 45 gives 0.45.
    labelStatus->setText(TableHelper::GetString(data.nTraffic <= 30 ? quiet : data.nTraffic <= 90 ? lively : full));
    sliderGauge->setValue(static_cast<float>(data.nTraffic) / 100);
    spriteCheck->setActive(nChannelID == GameData::Inst()->nChannelID);
}

void InterChannel::created() { ReloadOnRefusal::loadWhenRefused(this, &InterChannel::Load); }

void InterChannel::OnOpen()
{
    NGUIBehaviour::OnOpen();
    Load();
}

void InterChannel::Load()
{
    const PacketListener<_PACKET_RESPONSE_CHANNEL_LIST> listener{
        this, [this](const auto& reply) {
            // A failed request leaves the existing rows in place.
            if (reply->nReturnCode <= 0) return reply->nReturnCode;
            for (const auto& row : rows) UICommon::HideDestroy(row->object());
            rows.clear();
            // Limits the count to the size of the array, so the loop cannot read past its end.
            const auto count = std::clamp<size_t>(reply->nChannelCount, 0, reply->Channel.size());
            for (size_t i = 0; i < count; ++i) {
                const auto& row = rows.emplace_back(channelItem.copy(uiTable->object()));
                row->SetData(reply->Channel[i]);
                row->buttonChannel->onClick.add({this, [this, id = row->nChannelID] { OnChannel(id); }});
            }
            uiTable->reposition();
            scrollView->resetPosition();
            return reply->nReturnCode;
        }};
    packets().Send_ReqChanelList(listener);
}

void InterChannel::OnClose(bool bBack)
{
    // The member is emptied before the action runs, so an action that closes this window again
    // does not start itself a second time.
    std::exchange(actionChange, {})();
    NGUIBehaviour::OnClose(bBack);
}

void InterChannel::OnChannel(int32_t nChannelID)
{
    if (nChannelID == GameData::Inst()->nChannelID) return;
    // The list item may be destroyed before the reply.
    const auto enter = [this](const auto&) {
        OnClose(false);
        EntityMgr::instance()->RemoveAll();
        SceneChanger::Inst()->JoinZone();
    };
    LeaveDungeonFor({this, [=, this] { packets().Send_ReqChangeChanel(covered(this, enter), nChannelID); }});
}
