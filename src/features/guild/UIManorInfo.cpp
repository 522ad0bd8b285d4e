/*
 * Shows the guild's manor at a glance and gives its leaders the controls for level and access.
 * UpdateData() fills the panel from the player's stored manor data, with the fire's remaining
 * seconds passed in. The access flags follow the server: a click sends the wanted state, and the
 * toggles are redrawn from the reply. The level button checks the conditions locally and then
 * opens a popup. The fire has its own countdown, which is cancelled on closing.
 */
#include "features/guild/UIManorInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorInfo.json", UIManorInfo)
} // namespace

void UIManorInfo::OnOpen()
{
    UIInternalBase::OnOpen();
    // The popup may still be open from the last visit, so the panel starts with it closed.
    _popupLevelup->OnClose();
}

void UIManorInfo::OnClose()
{
    CancelCalls(this);
    UIInternalBase::OnClose();
}

void UIManorInfo::UpdateData(int32_t remaintime)
{
    const _MUNPA_AGIT_DATA& manor = user().AgitData;
    InterGuild::SetSprite(spriteMark, user().MunpaData.szMark.str());
    labelGuildName->setText(user().MunpaData.szMunpaName);
    const bool leads = GameData::Inst()->bIsGuildManager();
    // The toggles are handled as buttons here, so one loop covers the six controls reserved for
    // leaders.
    for (const Ref<Button>& button : std::initializer_list<Ref<Button>>{btnLevelUp, btnKickOut, btnBlock[0],
                                                                        btnBlock[1], toggleBlock[0], toggleBlock[1]})
        UICommon::SetEnable(button, leads);
    // Must come after the loop: at the highest level it disables btnLevelUp again, which the loop
    // has just enabled for a leader.
    ShowLevel();
    // Despite the name, a positive nOpen is taken as a blocked manor, and nAlly likewise as
    // blocked partners.
    blockManor = manor.nOpen > 0;
    blockPartner = manor.nAlly > 0;
    ShowBlocks();
    labelVisitorNow->setText(UICommon::GetDigitNumber(manor.nVisitor_Now));
    labelVisitorToday->setText(UICommon::GetDigitNumber(manor.nVisitor_Today));
    labelVisitorTotal->setText(UICommon::GetDigitNumber(manor.nVisitor_Total));
    auto& keepers = TableManager::instance()->mTableAgitAdmin;
    // The grade's text id is 925 plus the grade, so grade 2 uses 927. A keeper that isn't in the
    // table leaves its label as it was.
    for (const auto& [id, label] : {std::pair(manor.nQuestNpcID, labelQuestNpc),
                                    {manor.nFoodNpcID, labelFoodNpc},
                                    {manor.nPotionNpcID, labelPotionNpc}})
        if (const auto* const keeper = keepers.Find(id))
            label->setText(TableHelper::GetString(static_cast<uint32_t>(925 + keeper->dwGrade)));
    labelSymbol->setText(text(717, manor.nBellLevel));
    SetFireData(remaintime);
}

void UIManorInfo::ShowLevel()
{
    const _MUNPA_AGIT_DATA& manor = user().AgitData;
    auto& levels = TableManager::instance()->mTableAgitLevel;
    const auto* const level = levels.Find(manor.nLevel);
    if (!level) return;
    labelLevel->setText(text(717, manor.nLevel));
    // The last level is the one whose row names no next level. It shows a full bar and the "max"
    // label in place of the price.
    const bool isHighest = level->dwNextAgitLevel < 1;
    UICommon::Show(spriteGuildGold, !isHighest);
    UICommon::Show(labelGuildGold, !isHighest);
    UICommon::Show(labelMax, isHighest);
    if (isHighest) {
        labelExp->setText("");
        sliderExp->setValue(1);
        btnLevelUp->setEnabled(false);
    } else if (const auto* const next = levels.Find(level->dwNextAgitLevel)) {
        // Price and required experience stand in the row of the next level. Experience beyond the
        // requirement is cut off: 1200 of 1000 shows as 1000 of 1000, with a full bar.
        const int32_t exp = std::min(manor.nExp, next->dwAgitExp);
        labelExp->setText(text(914, UICommon::GetDigitNumber(exp), UICommon::GetDigitNumber(next->dwAgitExp)));
        sliderExp->setValue(UICommon::Rate(0, static_cast<float>(next->dwAgitExp), static_cast<float>(exp)));
        labelGuildGold->setText(
            UICommon::GetPrice(next->dwConsumeValue, user().MunpaData.nGold >= next->dwConsumeValue));
    }
}

void UIManorInfo::OnLevelUp()
{
    auto& levels = TableManager::instance()->mTableAgitLevel;
    const auto* const level = levels.Find(user().AgitData.nLevel);
    const auto* const next = level && level->dwNextAgitLevel > 0 ? levels.Find(level->dwNextAgitLevel) : nullptr;
    // 0 means no refusal. The first condition that fails picks the message, so a guild short of
    // both gold and experience is told about the gold.
    uint32_t refusal = 0;
    if (!next)
        refusal = 844;
    else if (user().MunpaData.nGold < next->dwConsumeValue)
        refusal = 843;
    else if (user().MunpaData.nLevel < next->dwCheckGuildLevel)
        refusal = 844;
    else if (user().AgitData.nExp < next->dwAgitExp)
        refusal = 933;
    if (refusal) return InterMessage::Set(TableHelper::GetString(refusal));
    _popupLevelup->OnOpen({});
}

// ---- Access

void UIManorInfo::ShowBlocks()
{
    // Set without notice, because the toggles' handlers would otherwise send another request for
    // each redraw.
    toggleBlock[0]->setWithoutNotice(blockManor);
    toggleBlock[1]->setWithoutNotice(blockPartner);
    // The partner setting has no use of its own while the whole manor is blocked, so it is hidden
    // then.
    goBlockPartner->setActive(!blockManor);
}

// Each request carries the full state, with one part changed from the stored flags. Blocking the
// manor keeps the partner flag, while unblocking it clears that flag: from (true, true) it sends
// false for both.
void UIManorInfo::OnBlockManor() { ReqOpen(!blockManor, false, !blockManor && blockPartner); }
void UIManorInfo::OnBlockPartner() { ReqOpen(blockManor, false, !blockPartner); }
// Leaves both access flags as they are; this is the one request that sets `outsiders`.
void UIManorInfo::OnKickOut() { ReqOpen(blockManor, true, blockPartner); }

void UIManorInfo::ReqOpen(bool manor, bool outsiders, bool partner)
{
    // The flags change here and not on the click. A refusal therefore only needs ShowBlocks() to
    // put a clicked toggle back to the stored state.
    const auto changed = [this](const auto& reply) {
        blockManor = reply->nAgitOpen > 0;
        blockPartner = reply->nAllyOpen > 0;
        ShowBlocks();
    };
    packets().Send_ReqMunpaAgitOpen(covered(this, changed, [this](int32_t) { ShowBlocks(); }),
                                    static_cast<int32_t>(user().MunpaData.dwMunpaID), manor, outsiders, partner);
}

// ---- Fire

void UIManorInfo::SetFireData(int32_t timeSec)
{
    CancelCalls(this);
    const bool burns = timeSec > 0;
    labelFire->setText(TableHelper::GetString(burns ? 929 : 930));
    UICommon::Show(labelFireTime, burns);
    if (!burns) return;
    // An end time in server time keeps the countdown right even if a timer call comes late, as
    // each call computes the rest anew.
    fireRemainTime = GameData::Inst()->GetServerDateTimeNow() + TimeSpan::seconds(timeSec);
    ShowFireTime();
    CallEvery(1, 1, {this, &UIManorInfo::ShowFireTime});
}

void UIManorInfo::ShowFireTime()
{
    const TimeSpan left = fireRemainTime - GameData::Inst()->GetServerDateTimeNow();
    // Passing 0 stops the timer, switches the text to "no fire" and hides the time.
    if (left.totalSeconds() <= 0) return SetFireData(0);
    labelFireTime->setText(
        StringMng::Format("{0} {1}", TableHelper::GetString(480), UICommon::GetStringTimeSpanSimple(left)));
}
