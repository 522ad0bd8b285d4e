/*
 * Lists the attack modes and sends the chosen one to the server. The rows are created once; each
 * opening then refreshes their marks and the three messages from the player's record and the
 * current zone. A click on a row reaches SelectMode, and a successful reply updates the record,
 * the status display and the enemy list before the window closes.
 */
#include "hud/InterAttackMode.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterAttackMode.prefab", InterAttackMode)
COMPONENT(UIModeData)

constexpr int32_t modes = +ePVPMODE::PVPMODE_KILLING + 1, leastLevel = 40;

int32_t point(ePOINT type) { return user().nPoint[+type]; }
} // namespace

void UIModeData::SetData(int32_t index, Callback<void(int32_t)> select)
{
    constexpr int32_t firstName = 460;
    this->index = index;
    // Names and explanations alternate in the string table: index 2 reads 464 for the name and 465
    // for the explanation.
    labelName->setText(TableHelper::GetString(firstName + 2 * index));
    labelExplain->setText(TableHelper::GetString(firstName + 2 * index + 1));
    spriteCheck->setActive(false);
    spriteDisable->setActive(false);
    buttonSelect->onClick.add({this, [index, select] { select(index); }});
}

void InterAttackMode::created()
{
    for (int32_t i = 0; i < modes; ++i) {
        uiModeData.push_back(baseMode.copy(uiTable->object()));
        uiModeData.back()->SetData(i, {this, &InterAttackMode::SelectMode});
    }
    uiTable->reposition();
}

bool InterAttackMode::IsOldEnough() { return point(ePOINT::LEVEL) >= leastLevel; }

void InterAttackMode::OnOpen()
{
    constexpr int32_t fightsAreAllowed = 1;
    NGUIBehaviour::OnOpen();
    if (!GameData::Inst()->_UserData) return; // no character yet
    for (const auto& row : uiModeData) row->SetCheck(point(ePOINT::PVPMODE));
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    // A zone of another type disables every row. Otherwise, also without a zone row, players from
    // level 40 get all modes and lower ones only peace.
    if (zone && zone->dwBattleModeType != fightsAreAllowed)
        SetModeActive(noMode);
    else
        SetModeActive(IsOldEnough() ? allModes : +ePVPMODE::PVPMODE_PEACE);

    constexpr int32_t kinds[] = {473, 474, 475, 3016, 3017}; // the last two: wars
    const auto kind = static_cast<size_t>(zone ? zone->dwBattleModeType : 0);
    // The cast turns a negative type into a huge number, so one comparison rejects both ends of
    // the range. Type 3 reads string 3016; type 5 gives an empty text.
    const std::string here = kind < std::size(kinds) ? TableHelper::GetString(kinds[kind]) : "";
    labelMessage[0]->setText(zone ? StringMng::Format(TableHelper::GetString(472), here) : "");
    labelMessage[1]->setText(StringMng::Format(TableHelper::GetString(476), point(ePOINT::BUTCHERPOINT)));
    labelMessage[2]->setText(TableHelper::GetString(477));
}

void InterAttackMode::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterAttackMode::SetModeActive(int32_t index)
{
    for (const auto& row : uiModeData) row->SetDisable(index != allModes && row->index != index);
}

void InterAttackMode::SelectMode(int32_t mode)
{
    // No request is sent for the mode already in use, or for a mode other than peace below the
    // required level; the window just closes.
    if (mode == point(ePOINT::PVPMODE) || (mode != +ePVPMODE::PVPMODE_PEACE && !IsOldEnough())) return OnClose(false);
    const PacketListener<_PACKET_RESPONSE_PVP_MODE> listener{
        this, [this](const auto& reply) {
            if (reply->nReturnCode > 0) {
                // Replaces the whole array, which holds the level and the butcher points as well
                // as the mode.
                user().nPoint = reply->nPoint;
                window<InterMainStatus>(NGType::MainStatus)->UpdateAttackMode();
                EntityMgr::instance()->UpdateMunpaEnemyList(); // the mode "Bounties" uses it
                OnClose(false);
            }
            return reply->nReturnCode;
        }};
    packets().Send_ReqPvpMode(listener, static_cast<ePVPMODE>(mode));
}
