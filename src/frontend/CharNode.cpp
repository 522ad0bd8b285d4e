/*
 * Fills one row of the character list and passes a click on it to the owner of the list. SetNode
 * stores the IDs, the deletion flag and the listener that OnClick uses, so it has to run before
 * the row can be clicked.
 */
#include "frontend/CharNode.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/MessageOffer.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(CharNode)
} // namespace

void CharNode::SetNode(int32_t serverid, int32_t wclass, int32_t level, uint32_t playerid, const UserText& nickname,
                       int32_t state, Listener action, DateTime deletion)
{
    labelServerName->setText(serverIDtoName(serverid));
    labelNickName->setText(nickname);
    spriteClass->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", wclass));
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), level));
    // A negative state marks a character waiting for its deletion. The row then shows the
    // remaining time in red, and OnClick asks for confirmation before it answers.
    _delete = state < 0;
    const TimeSpan left = deletion - GameData::Inst()->GetServerDateTimeNow();
    labelConnect->setText(_delete ? "[ff0000]" + UICommon::GetStringTimeSpanSimple(left) : TableHelper::GetString(384));
    _serverid = serverid;
    _playerid = playerid;
    _OnClickCallback = std::move(action);
}

UserText CharNode::serverIDtoName(int32_t id)
{
    const auto& servers = GameData::Inst()->GameServerList;
    const auto server = std::ranges::find(servers, id, &GameData::SERVER2::serverid);
    return server == servers.end() ? UserText() : server->Name();
}

void CharNode::OnClick()
{
    // When the check refuses the server, the click ends here and the listener hears nothing.
    if (!GameData::Inst()->ServerInChecker(_serverid)) return;
    const auto answer = [this] { _OnClickCallback(_serverid, _playerid); };
    if (_delete)
        MessageOffer::Ask(TableHelper::GetString(55), {this, answer});
    else
        answer();
}
