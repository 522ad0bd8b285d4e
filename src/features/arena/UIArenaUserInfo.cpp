/*
 * Fills the arena panel from one _ARENA_DATA record. SetData writes the widgets that the arenas
 * have in common, then branches on the type of the window: the single arena adds the grade and the
 * battle power of the arena preset, the team arena adds the league. The battle power arrives later
 * in a reply from the server and replaces the number that SetData wrote first.
 */
#include "features/arena/UIArenaUserInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/ArenaRows.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Items.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/User.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
COMPONENT(UIArenaUserInfo)
}

void UIArenaUserInfo::SetData(const _ARENA_DATA& data)
{
    constexpr uint32_t score = 796;
    labelName->setText(user().szNickName);
    // Without an own character the label keeps its previous text.
    if (const auto own = ownCharacter()) labelBattlePower->setText(UICommon::GetDigitNumber(own->nfightingPower()));
    AtlasLink::UISprite(spriteFace, GameData::GetClassIcon(user().eGender, user().eClass));
    labelAccumHonor->setText(arenaPointText(data.nAccumHonorPoint));
    labelWinCount->setText(UICommon::GetDigitNumber(data.nWinCount));
    labelDailyHonor->setText(arenaPointText(data.nDailyHonorPoint));
    labelCurrentRanking->setText(arenaRankText(data.nCurrentRanking));
    labelRanking->setText(arenaRankText(data.nRanking));
    labelScore->setText(
        StringMng::Format(TableHelper::GetString(score), data.nWinCount, data.nDrewCount, data.nLoseCount));
    if (baseNGUI->ngType == NGType::ArenaSingle) {
        ShowGrade(data);
        ShowPowerInArena();
    }
    // Must follow the common labels, because ShowLeague replaces the current ranking with a dash
    // when there is no league.
    if (baseNGUI->ngType == NGType::ArenaTeam) ShowLeague(data);
}

void UIArenaUserInfo::ShowPowerInArena()
{
    // Compares addresses, not contents: if both refer to the same preset, the power that SetData
    // has already shown is the right one and no request is needed.
    if (&ArenaDeck(user()) == &CurrentDeck(user())) return;
    const auto onReply = [this](const Held<_PACKET_RESPONSE_DECK_BATTLE_POWER_INFO>& reply) {
        // The pointer difference is the index of the preset in DeckData: the third preset gives 2.
        // The preset is looked up when the reply arrives, not when the request is sent.
        const float power = reply->fBattlePower.at(&ArenaDeck(user()) - user().DeckData.data());
        // A power of 0 leaves the character's own power on the label. Otherwise the value is
        // rounded to the nearest integer.
        if (power > 0) labelBattlePower->setText(UICommon::GetDigitNumber(std::lrint(power)));
        return 1;
    };
    packets().Send_ReqDeckBattlePowerInfo({this, onReply});
}

void UIArenaUserInfo::ShowGrade(const _ARENA_DATA& data)
{
    constexpr uint32_t percent = 760;
    auto& grades = TableManager::instance()->mTableArenaGrade;
    const auto* const grade = grades.Find(std::max(1, data.nHonorGrade)); // the first grade before any match
    // Null at the last grade. The branch below then shows a dash and a full bar.
    const auto* const next = grades.Find(std::max(1, data.nHonorGrade) + 1);
    UICommon::Show(spriteNoLeague, !grade);
    UICommon::Show(spriteGrade, grade != nullptr);
    labelGrade->setText(grade ? grade->GradeName() : "-");
    if (grade) AtlasLink::UISprite(spriteGrade, static_cast<uint32_t>(grade->dwIcon));
    if (grade && next) {
        // The bar covers the span from this grade's threshold to the next one; grade 1 and below
        // start at 0. With thresholds of 1000 and 1500 and 1200 points, the label shows 300 points
        // to go and the bar stands at 200 / 500 = 0.4.
        const int32_t base = data.nHonorGrade > 1 ? grade->dwArenaExp_Max : 0;
        labelDailyReward->setText(arenaPointText(next->dwArenaExp_Max - data.nAccumHonorPoint));
        progressDailyReward->setValue(static_cast<float>(data.nAccumHonorPoint - base) /
                                      static_cast<float>(next->dwArenaExp_Max - base));
    } else {
        labelDailyReward->setText("-");
        progressDailyReward->setValue(1);
    }
    // A value of 0 leaves the label empty. Others are rounded up, so 0.2 is shown as 1 and not as
    // 0.
    labelPercent->setText(
        data.fArenaGrade == 0 ? "" : StringMng::Format(TableHelper::GetString(percent), std::ceil(data.fArenaGrade)));
}

void UIArenaUserInfo::ShowLeague(const _ARENA_DATA& data)
{
    const auto* const league = TableManager::instance()->mTableArena2League.Find(data.nLeague);
    ArenaManager::SetArenaInfo(data.nLeague, spriteLeadgue, labelCurrentLeague, spriteNoLeague);
    if (goRewardInfo) goRewardInfo->setActive(league != nullptr);
    UICommon::Show(labelPercent, false);
    if (league) {
        // The codes in brackets colour the first number only; [-] ends the colour before the
        // slash.
        labelDailyReward->setText(
            StringMng::Format("[FCD03CFF]{0}[-]/{1}", data.nDailyHonorPoint, league->dwLeague_DayLimit));
        // The lower bound of 1 prevents a division by zero if the table has a daily limit of 0.
        progressDailyReward->setValue(static_cast<float>(data.nDailyHonorPoint) /
                                      static_cast<float>(std::max(1, league->dwLeague_DayLimit)));
    } else {
        labelCurrentLeague->setText("-");
        labelCurrentRanking->setText("-");
    }
}

void UIArenaUserInfo::OnExchangeItem()
{
    Analytics::LogEvent("arena_team_store");
    InterShop::OnOpenArena();
}
