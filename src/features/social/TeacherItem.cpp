/*
 * Shows a member of a mentor group on a card and handles the button that ends the relation.
 * SetData() keeps a copy of the member, and the button takes the group, the player and the member
 * state from that copy. After confirmation, a master's card makes the player leave the group, and
 * another card dismisses its disciple. Both requests go through TeacherItemSearch, and their
 * callbacks update the mentoring window if it is shown.
 */
#include "features/social/TeacherItem.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/TeacherItem.json", TeacherItem)

void refresh()
{
    if (const auto window = shownWindow<InterTeacher>(NGType::Teacher)) window->RefreshList({});
}

void leave(uint32_t group)
{
    TeacherItemSearch::Send_ReqUnregistJeja(group, [] {
        // The stored group and the member list are emptied before the refresh, so that the window
        // does not show the old group again.
        user().SajeData = {};
        InterTeacher::UpdateMembers({});
        refresh();
    });
}

void dismiss(uint32_t group, uint32_t disciple)
{
    TeacherItemSearch::Send_ReqAllowJeja(group, disciple, false, [] {
        const auto window = shownWindow<InterTeacher>(NGType::Teacher);
        // While disciples remain, updating the management tab is enough. Without any, the whole
        // list is refreshed.
        if (window && GetJejaCount(InterTeacher::SajeMembers) > 0)
            window->uiTeacherManagement->UpdateData();
        else
            refresh();
    });
}
} // namespace

void TeacherItem::Clear()
{
    goInfo->setActive(false);
    sprite->setSpriteName("0");
    for (const auto& label : {labelName, labelLevel, labelPower, labelLikeability, labelMap}) label->setText("");
    labelChannel->setText("");
    for (const auto& slot : skillSlot) slot->Clear();
    UICommon::Show(uiButtonQuit, false);
}

void TeacherItem::SetData(const _SAJE_MEMBER& member, bool canQuit)
{
    const _SAJE_DATA& data = member.SajeData;
    // Must compare before the next line overwrites the old member.
    if (sajeMember.SajeData.dwPlayerID != data.dwPlayerID) Touch::forget(object());
    sajeMember = member;
    goInfo->setActive(true);
    AtlasLink::UISprite(sprite,
                        GameData::GetClassIcon(static_cast<eGENDER>(data.nGender), static_cast<eCLASS>(data.nJob)));
    labelName->setText(data.szNickName);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), data.nLevel));
    labelLikeability->setText(UICommon::GetDigitNumber(data.nFeel));
    labelPower->setText(TableHelper::GetString(119) + " " + UICommon::GetDigitNumber(BattlePower(member)));
    if (const auto* const zone = TableManager::instance()->mTableZone.Find(member.Move.nZone))
        labelMap->setText(zone->ZoneName());
    for (size_t i = 0; i < skillSlot.size(); ++i) {
        const int32_t skill = member.PassiveData[i].nPassiveID;
        // A passive id of 0 means an empty slot, which is hidden.
        UICommon::Show(skillSlot[i], skill != 0);
        skillSlot[i]->SetSkillData(skill);
    }
    UICommon::Show(uiButtonQuit, canQuit);
}

void TeacherItem::OnTeacher_TeacherQuit()
{
    Analytics::LogEvent("teacher_teacher_quit");
    const _SAJE_DATA& data = sajeMember.SajeData;
    const bool isMaster = data.eMemberState == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_MASTER;
    // Captures the ids by value, so the answer applies to the member shown when the question
    // opened, even if the card has changed since.
    MessageBox::Ask(TableHelper::GetString(595), [isMaster, group = data.dwSajeID, id = data.dwPlayerID] {
        isMaster ? leave(group) : dismiss(group, id);
    });
}
