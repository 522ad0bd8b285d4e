/*
 * Fills a character panel from two sources: the server's reply to a character info request, and
 * what the client already holds, such as the user's points, the own character and the tables.
 * UpdateData only sends the request; the listener then spreads a successful reply over the
 * overview, the growth bars and the statistics. Where the client lacks a table row or the own
 * character, a section keeps its former content or shows the bare id.
 */
#include "features/growth/UIInfoMine.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/arena/ArenaManager.h"
#include "features/growth/UIReceiving.h"
#include "features/guild/InterGuild.h"
#include "net/protocol/packets/Upgrades.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/User.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"

#include <cmath>

namespace
{
PART("UI/Parts/UIInfoMine.json", UIInfoMine)

/// Returns the text for an id without a table row: the number, in red unless it is 0.
std::string unknown(int32_t id) { return (id == 0 ? "" : "[ff0000]") + std::to_string(id); }
} // namespace

void UIInfoMine::Opening()
{
    // The atlas has to be set on each opening, because Closing drops it again.
    if (spriteMunpa) spriteMunpa->setAtlas(InterGuild::GetGuildIcon());
}

void UIInfoMine::Closing()
{
    // After this the sprite no longer refers to the guild icon atlas while the panel is closed.
    if (spriteMunpa) spriteMunpa->setAtlas(nullptr);
}

void UIInfoMine::UpdateData()
{
    const PacketListener<_PACKET_RESPONSE_CHARACTER_INFO> listener(this, [this](const auto& reply) {
        // A return code of 0 or less leaves the panel as it was. The code is handed back to the
        // caller in either case.
        if (reply->nReturnCode > 0) {
            UpdateBaseTab(reply->CharacterInfo);
            UpdateGrowthBar(reply->CharacterInfo);
            UpdateGameReport(reply->CharacterInfo.nGameLog);
        }
        return reply->nReturnCode;
    });
    packets().Send_ReqCharacterInfo(listener);
}

// ---- Overview

void UIInfoMine::UpdateBaseTab(const _CHARACTER_INFO& info)
{
    // Only the battle power reads the packet. The other sections take their values from client
    // state and are refreshed here so that the tab changes as a whole.
    UpdatePower(info);
    UpdataMunpa();
    UpdateReceiving();
    UpdateAchievement();
    UpdateArena();
}

// Grades up to 1 are rose, 2 and 3 white, and from 4 on jade: grade 3 fails both tests and falls
// through to white.
Color UIInfoMine::GradeColor(int32_t grade) { return Theme::color(grade <= 1 ? "rose" : grade > 3 ? "jade" : "white"); }

void UIInfoMine::UpdatePower(const _CHARACTER_INFO& info)
{
    // The sprite name is built from the rank plus one, so nBattlePower 2 asks for the grade name
    // of 3. GradeColor below takes the rank without this shift.
    const std::string rank = StringMng::Format("Grade_{0}02", TableHelper::GetGradeName(info.nBattlePower + 1));
    for (const auto& sprite : {spritePowerBaseTab, spritePowerGrowthTab}) sprite->setSpriteName(rank);
    // The current power comes from the own character, not from the packet. Without a character the
    // label keeps its text, but still gets the new colour.
    if (const auto own = EntityMgr::instance()->_MyChar)
        labelCurPower->setText(UICommon::GetDigitNumber(own->nfightingPower()));
    labelCurPower->setColor(GradeColor(info.nBattlePower));
    labelBasePower->setText(UICommon::GetDigitNumber(info.nBaseAverage));
}

void UIInfoMine::UpdataMunpa()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || !own->info) return;
    // A copy, so that stripping the NULs does not alter the mark in the character's info.
    auto mark = own->info->szMark;
    mark.removeNuls();
    const bool isMember = IsInGuild(*own->info);
    spriteMunpa->setSpriteName(isMember ? mark.view() : "Icon_GM_Defaurt");
    labelMunpaName->setText(isMember ? own->info->szMunpaName.ToString() : TableHelper::GetString(449));
}

void UIInfoMine::UpdateReceiving()
{
    // Ids of texts in the string table. Each is a pattern that is formatted with one number, a
    // grade or a level.
    constexpr uint32_t grade = 241, isHighest = 483, fromLevel = 448;
    if (const auto* const next = UIReceiving::NextGrade()) {
        labelReceiving->setText(StringMng::Format(TableHelper::GetString(grade), next->dwgrade_no));
        // A level equal to dwgradelevel is enough. Below it, the button is given a text that names
        // the required level.
        const bool isHighEnough = user().nPoint[+ePOINT::LEVEL] >= next->dwgradelevel;
        return EnableUnless(
            btnReceiving, isHighEnough ? "" : StringMng::Format(TableHelper::GetString(fromLevel), next->dwgradelevel));
    }
    // Reached only when there is no next grade, so the label shows the present one and the button
    // has nothing left to open.
    labelReceiving->setText(StringMng::Format(TableHelper::GetString(isHighest), user().nPoint[+ePOINT::GRADE]));
    labelReceiving->setColor(Theme::color("ash"));
    btnReceiving->setEnabled(false);
}

void UIInfoMine::UpdateAchievement()
{
    // A grade without a table row leaves the former name and icon in place.
    const auto* const grade = tables().mTableAchieveGrade.Find(user().nPoint[+ePOINT::ACHIEVEGRADE]);
    if (!grade) return;
    labelAchievement->setText(grade->AchieveName());
    AtlasLink::UISprite(spriteAchievement, grade->dwIcon);
}

void UIInfoMine::UpdateArena()
{
    const _ARENA_DATA arena = ArenaManager::ArenaSingleData();
    // An nArenaID of 0 selects the row of grade 1, whatever nHonorGrade holds.
    const auto* const grade = tables().mTableArenaGrade.Find(arena.nArenaID == 0 ? 1 : arena.nHonorGrade);
    if (!grade) return;
    labelArena->setText(grade->GradeName());
    AtlasLink::UISprite(spriteArena, static_cast<uint32_t>(grade->dwIcon));
    // Rankings start at 1. Anything lower shows a dash, without a league.
    if (arena.nRanking < 1) return labelArenaRank->setText("-");
    // Rounded up: an fArenaGrade of 2.1 gives league 3, while 2.0 stays 2.
    const auto league = static_cast<int32_t>(std::ceil(arena.fArenaGrade));
    labelArenaRank->setText(StringMng::Format("{0} ({1})",
                                              StringMng::Format(TableHelper::GetString(316), arena.nRanking),
                                              StringMng::Format(TableHelper::GetString(760), league)));
}

// ---- Growth and statistics

void UIInfoMine::UpdateGrowthBar(const _CHARACTER_INFO& info)
{
    // The bindings go by position, here and in the two groups below. If members of the packet
    // struct are reordered, this still compiles but the bars show each other's values.
    const auto& [character, skill, stars, pet] = info.CharacterPoint;
    spriteCharPoint->SetGrowthBar(character);
    spriteSkillPoint->SetGrowthBar(skill);
    spriteConstellationPoint->SetGrowthBar(stars);
    spritePetPoint->SetGrowthBar(pet);
    const auto& [items, equipment, level, enchant, stones, wing] = info.ItemPoint;
    spriteItemPoint->SetGrowthBar(items);
    spriteEquipPoint->SetGrowthBar(equipment);
    spriteGrowthPoint->SetGrowthBar(level);
    spriteEnchantPoint->SetGrowthBar(enchant);
    spritePropertyPoint->SetGrowthBar(stones);
    spriteWingPoint->SetGrowthBar(wing);
    const auto& [challenges, book, achievements, arena] = info.ChallengePoint;
    spriteChallengePoint->SetGrowthBar(challenges);
    spriteMonsterBookPoint->SetGrowthBar(book);
    spriteAchievementPoint->SetGrowthBar(achievements);
    spriteArenaPoint->SetGrowthBar(arena);
}

void UIInfoMine::UpdateGameReport(std::span<const int32_t> gameLog)
{
    for (size_t i = 0; i < gameReport.size(); ++i) {
        // Entry 0 is skipped: row 0 shows gameLog[1] and row 10 shows gameLog[11]. The index is
        // not checked, so the span needs one element more than there are rows.
        const int32_t value = gameLog[i + 1];
        std::string text = UICommon::GetDigitNumber(value);
        // The first two entries are ids, not amounts: a quest, shown by the title of its zone
        // group, and a zone, shown by its dungeon step.
        if (i == 0) {
            const _TABLE_Quest* const quest = tables().mTableQuest.Find(value);
            text = quest ? quest->ZoneGroupTitle() : unknown(value);
        } else if (i == 1) {
            const _TABLE_ZONE* const zone = tables().mTableZone.Find(value);
            text = zone ? std::to_string(zone->dwDungeonStep) : unknown(value);
        }
        gameReport[i]->UpdateValue(text);
    }
}

// ---- Widget handlers

void UIInfoMine::Open(NGType ngType) { open(ngType); }

void UIInfoMine::ShowPage()
{
    // The new page starts from the reset position, not from the offset left by the former page.
    scrollViewGrowth->resetPosition();
    tableGrowth->repositionLater(); // after the toggles have switched the rows
}
