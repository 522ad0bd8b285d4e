/*
 * Shows the mentor group with one likeability level for the mentor and one for the disciples
 * together. OnOpen loads the level steps into both sliders before UpdateData plays values on them.
 * UpdateData first resets everything, then GetMember hands the members to two callbacks that fill
 * the items and add up the disciples' values.
 */
#include "features/social/UITeacherManagement.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/records/User.h"
#include "player/Mentors.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UITeacherManagement.json", UITeacherManagement)
}

void UITeacherManagement::OnOpen()
{
    std::vector<uint64_t> ofTeacher, ofFollowers;
    TableHelper::GetTeacherExpSet(ofTeacher, ofFollowers);
    sliderTeacher->SetStep(std::move(ofTeacher));
    sliderFollowers->SetStep(std::move(ofFollowers));
    UIInternalBase::OnOpen();
    UpdateData();
}

void UITeacherManagement::UpdateData()
{
    const auto& members = InterTeacher::SajeMembers;
    const _SAJE_MEMBER* const own = FindPlayerID(members, user().dwPlayerID);
    goInfo->setActive(own && IsSabuSaje(*own));
    // Without a mentor in the list, nothing else would reset the teacher slider, so both start
    // from 0.
    for (const auto& slider : {sliderTeacher, sliderFollowers}) slider->UpdateSlider(0, true);
    for (const auto& item : teacherItems) item->Clear();

    const bool isMaster = own && own->SajeData.eMemberState == eSAJEMEMBERSTATE::SAJEMEMBERSTATE_MASTER;
    const auto show = [&](const Ref<TweenSliderBig>& slider, const Ref<Label>& step, int64_t likeability) {
        // A negative value would wrap to a huge number in the unsigned type: -5 is shown as 0
        // instead.
        const auto value = static_cast<uint64_t>(std::max<int64_t>(likeability, 0));
        slider->Play(value);
        step->setText(StringMng::Format(TableHelper::GetString(717), slider->GetStep(value)));
    };
    int64_t likeability = 0; // sum of all disciples
    const auto teacher = [&](int32_t, const _SAJE_MEMBER& master) {
        // The flag is true here for a member who is not the mentor; on the disciples' items it is
        // true for the mentor.
        teacherItems[0]->SetData(master, own && !isMaster);
        show(sliderTeacher, labelTeacherStep, master.SajeData.nFeel);
    };
    const auto disciple = [&](int32_t position, const _SAJE_MEMBER& member) {
        // The cast also turns a negative position into a value beyond the array. A disciple
        // without an item still counts towards the sum.
        if (const auto row = static_cast<size_t>(position); row < teacherItems.size())
            teacherItems[row]->SetData(member, isMaster);
        likeability += member.SajeData.nFeel;
    };
    GetMember(members, teacher, disciple);
    show(sliderFollowers, labelFollowersStep, likeability);
    labelLikeability->setText(UICommon::GetDigitNumber(likeability));
}
