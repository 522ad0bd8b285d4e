/*
 * Shows the party held by PartyManager and turns the buttons into requests. UpdateData is the
 * central refresh: it adapts the controls to the leader or a member, fills the cards, and only
 * then derives the count and the goal from them. SetPartyGoalText also decides whether the start
 * button is enabled, using WhyNotSetOut, while OnStart makes the checks that answer with a
 * message. A changed name is only marked at first and is sent later by OnSubmitName.
 */
#include "features/social/UIPartyManagement.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/quests/InterFieldBoss.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIPartyManagement.json", UIPartyManagement)

constexpr int32_t chooseGoalFirst = 488;
} // namespace

void UIPartyManagement::created()
{
    // Typing only sets _bInputChange. Both the submit event and the focus check in updated() lead
    // to OnSubmitName, and the flag lets just one of them send the name.
    _inputName->onChange.add(this, &UIPartyManagement::OnChangeName);
    _inputName->onSubmit.add(this, &UIPartyManagement::OnSubmitName);
}

/// Submits the entered party name when the input loses the focus.
void UIPartyManagement::updated()
{
    if (_bInputChange && !_inputName->isSelected()) OnSubmitName();
}

void UIPartyManagement::OnClose()
{
    UIInternalBase::OnClose();
    // The two dialogs and the selection of a new leader would otherwise outlast the panel that
    // they belong to.
    StopDeciding();
}

/// Closes the leader's dialogs, and ends the selection of a new leader.
void UIPartyManagement::StopDeciding()
{
    endEntrustCallback();
    _uiPartyGoalSetting->OnClose();
    _uiPartyMemberSetting->OnClose();
}

// ---- Contents

void UIPartyManagement::UpdateData()
{
    constexpr int32_t title = 752, members = 753;
    partyInfoLabel->setText(TableHelper::GetString(title));
    _inputName->setPlaceholder(Localization::text("InterParty.NewName"));
    const auto party = PartyManager::instance();
    if (!party->_selfParty) return;
    const bool isLeader = party->IsLeader();
    for (const auto& button : {_btnGoalMng, _btnAutoRequest, _btnMemberSetting})
        EnableUnless(button, isLeader ? "" : Localization::text("WhyNot.OnlyLeader"));
    UICommon::Show(_inputName, isLeader);
    UICommon::Show(_isAutoAccept, isLeader);
    UICommon::Show(_btnEntrust, isLeader);
    UICommon::Show(_btnAssume, !isLeader);
    // The leadership can pass to someone else while a dialog is open; the former leader must not
    // go on using it.
    if (!isLeader) StopDeciding();
    _labelName->setText(party->_selfParty->szName);
    // Set without notice, because OnChangeAutoAccept would send the value straight back to the
    // server.
    _isAutoAccept->setWithoutNotice(party->_selfParty->nAutoJoin == 1);
    // Must come before the count and the goal text: Members() counts the cards, not the entries of
    // the party.
    ShowMembers();
    txt_partyCount->setText(StringMng::Format(TableHelper::GetString(members), Members()));
    // Passes in the values that are already stored, so this call only refreshes the text and the
    // start button.
    SetPartyGoalText(party->_AutoZoneID, party->_AutoTargetID);
    _uiTable->repositionLater();
}

void UIPartyManagement::ShowMembers()
{
    // The party must exist here; UpdateData returns earlier without one.
    const _PARTY& party = *PartyManager::instance()->_selfParty;
    for (size_t i = 0; i < party.PartyMember.size(); ++i) {
        // A card is created when the index reaches the end of the list and is reused afterwards,
        // so its callback is set only once.
        if (i == _PartyCharList.size()) {
            _PartyCharList.push_back(_PartyCharItem.copy(_uiTable->object()));
            _PartyCharList[i]->_endEntrustCallback = {this, &UIPartyManagement::endEntrustCallback};
        }
        _PartyCharList[i]->SetData(party.PartyMember[i], party.nPartyID);
    }
}

void UIPartyManagement::SetPartyGoalText(int32_t nZoneID, int32_t nTargetID)
{
    const auto party = PartyManager::instance();
    // The goal is stored first, because both WhyNotSetOut and GetGoalName read it from
    // PartyManager.
    party->_AutoZoneID = nZoneID;
    party->_AutoTargetID = nTargetID;
    EnableUnless(_btnStart, WhyNotSetOut());
    _labelGoalMng->setText(UIPartyGoalSetting::GetGoalName());
}

std::ptrdiff_t UIPartyManagement::Members() const
{
    return std::ranges::count_if(_PartyCharList, &PartyChar::isMember);
}

std::string UIPartyManagement::WhyNotSetOut() const
{
    const auto party = PartyManager::instance();
    if (party->_AutoZoneID == PartyManager::huntingZone) return ""; // every member can look at the monster's page
    // Before the party has set out, only the leader may start; afterwards the other members can
    // use the button to follow.
    if (!party->IsLeader() && !party->HasSetOut()) return Localization::text("WhyNot.OnlyLeader");
    if (!CheckPartyMemberNum()) return Localization::text("WhyNot.TooMany");
    // Setting out for a dungeon is possible only from a field zone. This comes last, so the
    // reasons above take precedence.
    return GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_FIELD ? "" : Localization::text("WhyNot.NotFromHere");
}

/// Whether the party is small enough for the dungeon that is its goal. OnStart() checks the minimum number of members.
bool UIPartyManagement::CheckPartyMemberNum() const
{
    const int32_t room = PartyManager::instance()->RoomThere();
    // With room for 4, 4 members pass and 5 do not. A room of 0 passes too, so that OnStart can
    // ask for a goal.
    return room == 0 || Members() <= room;
}

void UIPartyManagement::ClickPartyInfo()
{
    MessageBox::Set(TableHelper::GetString(754), {}, 0, MessageBox::BS_OK, TableHelper::GetString(752));
}

// ---- Name and admission

void UIPartyManagement::OnSubmitName()
{
    constexpr int32_t badName = 2;
    // Clearing the flag at once makes a second call return here, for example the one from
    // updated() after a submit.
    if (!std::exchange(_bInputChange, false)) return;
    // The text is copied before the input is emptied below.
    const std::string name = _inputName->text();
    _inputName->setSelected(false);
    // With a notice, OnChangeName would mark the emptied input as a new edit.
    _inputName->setWithoutNotice("");
    const auto& party = PartyManager::instance()->_selfParty;
    if (!party || name.empty()) return;
    // The limit applies to the bytes from GetBytes, not to characters: 3 bytes are refused, 4 are
    // accepted.
    if (StringMng::GetBytes(name).size() < 4) return MessageBox::Set(TableHelper::GetString(badName));
    // The reply can arrive after the panel is gone, so the reference is tested. The label changes
    // only after success, and a refused name leaves the old one visible.
    const auto onReply = [self = Ref(this), name](const auto& reply) {
        if (reply->nReturnCode > 0 && self) self->_labelName->setText(name);
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyName(onReply, party->nPartyID, name);
}

void UIPartyManagement::OnChangeAutoAccept()
{
    if (const auto& party = PartyManager::instance()->_selfParty)
        packets().Send_ReqPartyAutoJoin([](const auto& reply) { return reply->nReturnCode; }, party->nPartyID,
                                        _isAutoAccept->value());
}

void UIPartyManagement::OnMemberSetting() { _uiPartyMemberSetting->OnOpen(); }

// ---- Leader

void UIPartyManagement::OnEntrust()
{
    Analytics::LogEvent("partydungeon_appoint");
    // Offers the choice on the cards of other members; empty cards and the player's own get false.
    for (const auto& card : _PartyCharList) card->bEntrust(card->isMember() && !PartyManager::IsMySelf(card->playerID));
}

void UIPartyManagement::endEntrustCallback()
{
    for (const auto& card : _PartyCharList) card->bEntrust(false);
}

void UIPartyManagement::OnAssume()
{
    constexpr int32_t notNow = 867;
    const auto party = PartyManager::instance();
    // A request that is already under way gets the same message as a refused one.
    if (party->_isLeaderRequesting) return MessageBox::Set(TableHelper::GetString(notNow));
    packets().Send_ReqPartyLeaderEntrust([](const auto& reply) {
        if (reply->nReturnCode < 1) MessageBox::Set(TableHelper::GetString(notNow));
        return 1; // message already shown
    });
}

void UIPartyManagement::OnLeave()
{
    Analytics::LogEvent("partydungeon_leave");
    const auto party = PartyManager::instance();
    const uint32_t own = user().dwPlayerID;
    // The leave packet is sent from here only if AutoEntrust returns false.
    if (!party->AutoEntrust(own)) party->SendLeavePacket(own);
}

// ---- Goal

void UIPartyManagement::OnGoalMng() { _uiPartyGoalSetting->OnOpen(); }

void UIPartyManagement::OnAutoRequest()
{
    Analytics::LogEvent("partydungeon_autojoin");
    const auto party = PartyManager::instance();
    if (party->_AutoZoneID == 0) return MessageBox::Set(TableHelper::GetString(chooseGoalFirst));
    party->AutoMatchParty(party->_AutoZoneID);
}

/// Opens the field boss window at `monsterID`, the monster that is the party's goal.
void UIPartyManagement::ShowPrey(int32_t monsterID)
{
    // The party window closes before the boss window opens.
    baseNGUI.as<InterParty>()->OnCloseWnd();
    const auto bosses = window<InterFieldBoss>(NGType::FieldBoss);
    bosses->OnOpen();
    bosses->uiFieldBoss->Choose(monsterID);
}

void UIPartyManagement::OnStart()
{
    Analytics::LogEvent("partydungeon_start");
    const auto party = PartyManager::instance();
    // Handled first, because a monster goal needs neither room in a dungeon nor a second member.
    if (party->_AutoZoneID == PartyManager::huntingZone) return ShowPrey(party->_AutoTargetID);
    if (party->RoomThere() == 0) return MessageBox::Set(TableHelper::GetString(chooseGoalFirst));
    // Checked here and not in WhyNotSetOut, so that a lone player can tap the button and read what
    // is missing.
    if (Members() < 2) return MessageBox::Set(Localization::text("InterParty.OneIsMissing"));
    party->SetOut();
}
