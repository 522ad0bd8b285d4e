/*
 * Keeps the HUD's icons for auras and passive skills in step with the player's record. SetData
 * rebuilds them all, while AddAuraData and DelAuraData change a single one. The children of
 * uiTable are the list itself: Slots gathers them anew at each call, and buffCount is kept beside
 * them by hand. CheckTimeLimitBuff collects the slots with a time limit and runs a one-second
 * timer that removes the expired ones. Selecting an icon stores its end in showtime, from which
 * updated writes the countdown while the popup is open.
 */
#include "hud/InterBuff.h"

#include "core/StringMng.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "features/arena/ArenaManager.h"
#include "hud/InterRevive.h"
#include "net/protocol/records/User.h"
#include "net/StartupServices.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/InterWebView.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterBuffskill.prefab", InterBuff)

/// Returns the address of the community page. Empty if the StartupDirectory has none, or if its flag COUPON hides the page.
std::string communityPage()
{
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    return service && !service->IsFlag(StartupFlag::COUPON) ? service->community : "";
}

DateTime now() { return GameData::Inst()->GetServerDateTimeNow(); }

void place(const Ref<GameObject>& object, const Ref<GameObject>& point)
{
    object->setParent(point, false);
    object->setPosition({});
}
} // namespace

void InterBuff::created()
{
    UICommon::Show(slotItem, false);
    UICommon::Show(btnCafe, false);
    uiTable->onReposition.add(uiTableTop, &Table::reposition);
    ClearBuffInfo();
    UpdateBuffCount();
    UICommon::Show(spriteSkill, false);
}

void InterBuff::enabled()
{
    const bool isArena = ArenaManager::arenaType == ArenaManager::ARENATYPE::TEAM;
    const auto& points = isArena ? pointArena : pointNormal;
    // The button's parent is moved, not the button itself, so everything attached to that parent
    // moves along.
    place(btnSkill->object()->parent(), points[0]);
    place(objPopup, points[1]);
    objPopup->setActive(false);
    UICommon::Show(btnCafe, !isArena && !communityPage().empty());
}

// ---- Icons

std::vector<Ref<UIBuffSlot>> InterBuff::Slots() const
{
    std::vector<Ref<UIBuffSlot>> slots;
    // Children that are switched off are left out, so an icon hidden by Remove no longer counts as
    // part of the list.
    for (const auto& child : uiTable->object()->children())
        if (const auto slot = child->get<UIBuffSlot>(); slot && child->isOn()) slots.push_back(slot);
    return slots;
}

Ref<UIBuffSlot> InterBuff::GetBuffSlot(int32_t buffID) const
{
    for (const auto& slot : Slots())
        if (slot->data && slot->data->id == buffID) return slot;
    return nullptr;
}

Held<BuffItemInfo> InterBuff::GetBuffItemInfo(int32_t buffID) const
{
    const auto slot = GetBuffSlot(buffID);
    return slot ? slot->data : nullptr;
}

// Raises the count but does not refresh the number on the button; callers run UpdateBuffCount when
// they have finished adding.
Ref<UIBuffSlot> InterBuff::AddSlot()
{
    ++buffCount;
    uiTable->repositionLater();
    return slotItem.copy(uiTable->object());
}

void InterBuff::AddAuraSlot(const _AURA_DATA& aura)
{
    // Auras pass their own id to Select, whereas passive skills pass 0, so only an aura can become
    // selectAuraId.
    AddSlot()->SetData(aura, {this, [this](const Held<BuffItemInfo>& buff) { Select(*buff, buff->id); }});
}

void InterBuff::Remove(const Ref<UIBuffSlot>& slot)
{
    // The text of a removed aura must not stay in the popup. The test for 0 keeps the text of a
    // selected passive skill.
    if (selectAuraId != 0 && slot->data->id == selectAuraId) ClearBuffInfo();
    UICommon::HideDestroy(slot->object());
    --buffCount;
    UpdateBuffCount();
    uiTable->repositionLater();
}

void InterBuff::SetData()
{
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return;
    UICommon::DestroyActiveChild(uiTable->object());
    buffCount = 0;

    constexpr int32_t passivesOff = 1333;
    // Aura 1333 suppresses the icons of all passive skills. It can stand anywhere in AuraData, so
    // the aura loop has to finish before the passive loop reads this flag.
    bool hasPassives = true;
    for (const _AURA_DATA& aura : user->AuraData) {
        if (aura.nAuraID == 0) continue;
        AddAuraSlot(aura);
        if (aura.nAuraID == passivesOff) hasPassives = false;
    }
    for (const _PASSIVE_DATA& passive : user->PassiveData)
        if (hasPassives && passive.nPassiveID != 0)
            AddSlot()->SetData(passive.nPassiveID,
                               {this, [this](const Held<BuffItemInfo>& buff) { Select(*buff, 0); }});
    uiTable->repositionLater();
    UpdateBuffCount();
    CheckTimeLimitBuff();
    // Cancelling first leaves a single pending selection when SetData runs several times within
    // half a second.
    CancelCall({this, &InterBuff::SelectClick});
    CallAfter(0.5f, {this, &InterBuff::SelectClick});
}

void InterBuff::AddAuraData(const _AURA_DATA& AuraData)
{
    if (AuraData.nAuraID == 0) return;
    const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(AuraData.nAuraID);
    if (const auto slot = GetBuffSlot(AuraData.nAuraID)) {
        if (slot->data->timeLimit) {
            slot->data->time = GetDateTime(AuraData.DateTime);
            // The popup counts down from its own copy of the end time, which has to follow when
            // the selected aura is renewed.
            if (selectAuraId == AuraData.nAuraID) showtime = slot->data->time;
            CheckTimeLimitBuff();
        }
        slot->SetValue(AuraData.nAuraValue); // replaces the countdown of the last minute
    } else {
        AddAuraSlot(AuraData);
        UpdateBuffCount();
        CheckTimeLimitBuff();
        constexpr int32_t strength = 801, ownTexts = 2, youFeelStronger = 989;
        if (row && row->dwType == strength && row->dwLinkTable == ownTexts) // only for a new buff
            InterMessage::Set(TableHelper::GetString(youFeelStronger), 1);
    }
    constexpr int32_t keepsExperience = 505;
    // Reached for new and renewed auras alike, unlike the message above.
    if (row && row->dwType == keepsExperience) InterRevive::bExpDropGuard = true;
}

void InterBuff::DelAuraData(const _AURA_DATA& AuraData)
{
    const auto slot = AuraData.nAuraID == 0 ? nullptr : GetBuffSlot(AuraData.nAuraID);
    if (!slot) return;
    Remove(slot);
    CheckTimeLimitBuff();
}

void InterBuff::UpdateBuffCount()
{
    const bool hasSome = buffCount != 0;
    btnSkill->setEnabled(hasSome);
    labelNumber->setText(hasSome ? std::to_string(buffCount) : "");
    btnEffect->setActive(hasSome);
}

// ---- Expiry

void InterBuff::CheckTimeLimitBuff()
{
    const Action everySecond(this, &InterBuff::InvokeBuff);
    checkBuffList = Slots();
    // Slots without a time limit never expire, so they must not keep the timer alive.
    std::erase_if(checkBuffList, [](const auto& slot) { return !slot->data->timeLimit; });
    if (checkBuffList.empty()) {
        CancelCall(everySecond);
        UICommon::Show(spriteSkill, false);
    } else if (!IsCallPending(everySecond)) { // keep a running timer: frequent auras would delay it forever
        CallEvery(1, 1, everySecond);
    }
}

void InterBuff::InvokeBuff()
{
    bool endsSoon = false;
    const auto hasEnded = [&](const Ref<UIBuffSlot>& slot) {
        // An empty reference counts as ended, which drops it from the list before its data is
        // read.
        if (!slot) return true;
        const TimeSpan left = slot->data->time - now();
        if (left <= TimeSpan()) {
            // Remove changes the table and the count but not checkBuffList, which must stay
            // untouched while erase_if walks through it.
            Remove(slot);
            return true;
        }
        if (left < TimeSpan::minutes(1)) {
            // Less than a minute is left, so the seconds part is the whole remainder: 0:42 shows
            // 42. At exactly one minute, the label is not yet changed.
            slot->labelCount->setText(std::to_string(left.seconds()));
            endsSoon = true;
        }
        return false;
    };
    std::erase_if(checkBuffList, hasEnded);
    // With nothing left to watch, this call stops the timer and hides the warning.
    if (checkBuffList.empty()) return CheckTimeLimitBuff();
    UICommon::Show(spriteSkill, endsSoon);
}

// ---- Selected buff

void InterBuff::SelectClick()
{
    // Uses the icon's own click handler, so the first buff is selected as if the player had
    // clicked it. Without icons, nothing happens.
    if (const auto slots = Slots(); !slots.empty()) slots.front()->OnBtnClick();
}

void InterBuff::Select(const BuffItemInfo& buff, int32_t auraId)
{
    selectAuraId = auraId;
    labelTitle->setText(buff.szName);
    labelExp->setText(buff.szDescription);
    // A buff without a time limit gets the present as its end, so updated finds no time left and
    // blanks the time label.
    showtime = buff.timeLimit ? buff.time : now();
    ClickImg(buff.id);
}

void InterBuff::ClickImg(int32_t id)
{
    for (const auto& slot : Slots()) slot->objClickImg->setActive(slot->data->id == id);
}

void InterBuff::ClearBuffInfo()
{
    for (const auto& label : {labelTitle, labelTime, labelExp}) label->setText("");
    selectAuraId = 0;
}

void InterBuff::updated()
{
    if (!objPopup->isActive()) return;
    constexpr int32_t timeLeft = 997, dayUnit = 246;
    const TimeSpan left = showtime - now();
    if (labelTitle->text().empty() || left <= TimeSpan()) return labelTime->setText("");
    // The day part appears only from 24 hours on: 26 hours left give 1, the day unit and 02, while
    // 5 hours give just 05.
    const std::string hours =
        left.days() > 0 ? StringMng::Format("{0}{1} {2:00}", left.days(), TableHelper::GetString(dayUnit), left.hours())
                        : StringMng::Format("{0:00}", left.hours());
    labelTime->setText(StringMng::Format(TableHelper::GetString(timeLeft), hours, left.minutes(), left.seconds()));
}

// ---- Buttons

void InterBuff::OnBtnSkill()
{
    objPopup->setActive(true);
    SelectClick();
}

void InterBuff::OnBtnClose()
{
    ClearBuffInfo();
    objPopup->setActive(false);
}

void InterBuff::OnButtonCafe() { InterWebView::OpenUrl(communityPage(), Localization::text("Community")); }
