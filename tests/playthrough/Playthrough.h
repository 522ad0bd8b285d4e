#pragma once

#include "../engine/TemporaryFolder.h"
#include "../features/guild/WithGuild.h"
#include "../world/StepOut.h"
#include "features/arena/UIArenaTabList.h"
#include "features/growth/MonsterArea.h"
#include "features/items/AutoEquip.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMap.h"
#include "player/UserItems.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Tower.h"
#include "server/world/Zone.h"
#include "tables/ContentTables.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

#include <iostream>

/// Returns the ids of the rows of a table. A condition can follow the table's name.
inline std::vector<int32_t> numbersOf(const std::string& table)
{
    const TemporaryFolder folder;
    const auto content = App::contentPath();
    try {
        makeTables(content / "tables", folder.path / "Table.db", folder.path / "texts.txt", content);
    } catch (const ContentError& error) { // no test runs yet that could report it
        std::cerr << error.what();
        std::exit(1);
    }
    SqliteDatabase database;
    database.Open(folder.path / "Table.db");
    std::vector<int32_t> numbers;
    for (const Json& row : database.ExecuteQuery("SELECT dwID FROM " + table))
        numbers.push_back(static_cast<int32_t>(row["dwID"].toInt()));
    return numbers;
}

/// Fixture that plays the game's content automatically. It confirms dialogs, and revives the character after a death.
class Playthrough : public WithGuild
{
protected:
    static constexpr int32_t guilds = 5; // the level from which players can join a guild

    Playthrough()
    {
        service.options.usesNavmesh = true; // as in hosted games
        GameData::userSetting.autoSummon = true;
    }

    // ---- Character
    /// Raises the character to `level`, and gives it skills and equipment for this level, potions and money.
    void reach(int32_t level)
    {
        auto& tables = service.tables;
        while (player.point(ePOINT::LEVEL) < level)
            player.addExperience(static_cast<int32_t>(tables.mTableExp.Find(player.point(ePOINT::LEVEL))->dwExp_max -
                                                      player.record.llExp));
        auto& deck = player.record.DeckData.at(static_cast<size_t>(player.record.nDeckPreset));
        const int32_t wclass = +player.record.eClass;
        for (const auto* skill : tables.Query("dwCategory / 1000 = {0} and dwReqLevel <= {1} and dwSkillLevel = 1",
                                              tables.mTableSkillBook, wclass, level))
        {
            player.learn(*skill);
            const auto free = std::ranges::find(deck.nEquipSkill, 0);
            if (skill->dwCategory_SkillType != 2 && free != deck.nEquipSkill.end())
                player.setSkillSlot(player.record.nDeckPreset, static_cast<int32_t>(free - deck.nEquipSkill.begin()),
                                    skill->dwID);
        }
        for (const auto* item : tables.Query("dwItemType = {0} and dwReqClass in (0, {1}) and dwReqgrade <= {2}",
                                             tables.mTableItem, +eITEMTYPE::ITEMTYPE_EQUIP, wclass, level))
            player.give(item->dwID);
        std::ranges::copy(BestEquipment(player.record), deck.nEquipItem.begin());
        player.give(10001, 50);
        player.give(10002, 20 + 2 * level);
        player.point(ePOINT::GOLD) += 20'000;
        player.point(ePOINT::CASH) = player.point(ePOINT::RUBY) = 5000;
        player.updateAbilities();
        player.heal();
    }
    /// Returns to the character selection, and enters the game again, so that the client reloads the character's data. Confirms
    /// the dialogs that appear.
    void comeBack()
    {
        run(3); // rewards are announced first
        while (answer()) run(1);
        enterAgain();
        while (answer()) run(1);
    }

    // ---- Actions
    /// Returns a creature's name and id for error messages, such as "Wild Boar (3001)".
    static std::string nameOf(int32_t creature)
    {
        const std::string name = TableHelper::GetCreatureName(creature), id = std::to_string(creature);
        return name.empty() ? "creature " + id : name + " (" + id + ")";
    }
    void require(bool holds, const std::string& orElse) const
    {
        if (holds) return;
        const auto& at = player.record.Pos;
        throw std::runtime_error(orElse + ": in zone " + std::to_string(at.nZone) + ", at " +
                                 std::to_string(static_cast<int>(at.vPos.x)) + ", " +
                                 std::to_string(static_cast<int>(at.vPos.z)));
    }
    /// Plays until `isSo` returns true. After `seconds`, throws std::runtime_error with a text that begins with `orElse`.
    /// `line`: control to tap whenever the character is idle.
    void playUntil(const std::function<bool()>& isSo, const std::string& orElse, double seconds = 900,
                   const std::string& line = {})
    {
        using enum EntityMyself::CurrentBehaviour;
        for (const double end = Time::real() + seconds; !waitFor(isSo, 0.5);) {
            require(Time::real() < end, orElse);
            // not while the character only walks past
            const bool fights = ownCharacter() && ownCharacter()->_currentBehaviour() != Normal;
            if (fights && !isHelped) stepOut(player);
            if (!answer() && !line.empty() && hasArrived() && entities->_MyChar->_currentBehaviour() == Normal)
                Pilot::tryPress(line);
        }
    }
    bool answer()
    {
        require(deaths() < 9, "He dies again and again");
        for (const char* const question :
             {"InterRevive._btnExit", "InterRevive._btnRevive", "InterStageClear02.btnConfirm2",
              "InterStageClear02.btnConfirm", "InterStageClear_3vs3.btnConfirm",
              "InterArenaSingleUI.uiArenaGameResult.btnConfirm", "InterArenaTeamUI.uiArenaArrangementResult.OnClick",
              "InterArenaTeamUI.uiArenaGameResult.OnClickConfirm", "MessagePopup.buttonDatas1.button",
              "MessagePopup.buttonDatas0.button", "InterNpcTalk.OnNext", "InterNpcQuest.btnAccept",
              "InterNpcQuest.btnEnter", "InterNpcQuest.btnOk", "InterQuestResult.btnContinue",
              "InterBetterItem.btnEquip", "InterMainQuickSlot.collectButton.button"})
            if (Pilot::tryPress(question)) return true;
        return false;
    }
    int deaths() const { return service.count<_PACKET_REQUEST_PLAYER_RESPAWN>(); }
    /// Whether the player is in this zone, both in the service and in the client.
    bool isIn(int32_t zone) const
    {
        const auto game = GameData::Inst();
        return player.record.Pos.nZone == zone && game->curZoneID == zone && !game->isZoneChanging && hasArrived();
    }
    static void setAuto(bool on) { window<InterMainJoystick>(NGType::MainJoystick)->SetAuto(on); }
    /// Closes the windows that have a title bar.
    static void closeWindows()
    {
        for (const auto& bar : UIRoot::find()->object()->getAllBelow<UITitlebar>()) bar->OnClose();
        run(0.3);
    }
    /// Starts the journey to a destination in the map's list. Throws std::runtime_error if the map does not list it.
    void travel(int32_t zone, UIMapLocal::AreaDataType kind, int32_t id)
    {
        setAuto(false);
        entities->_MyChar->MoveStop();
        run(0.5); // arriving from the previous journey closes the map
        Pilot::openWindow("Map");
        const auto map = window<InterMap>(NGType::Map);
        map->UpdateData(zone);
        run(1);
        tap(map->uiMapLocal->toggleTab[+kind]);
        const auto rows = map->uiMapLocal->uiTableType->object()->getAllBelow<MonsterArea>();
        const auto row = std::ranges::find(rows, id, [](const auto& each) { return each->tblId; });
        require(row != rows.end(),
                "The map does not list " + (kind == UIMapLocal::AreaDataType::Warp ? std::to_string(id) : nameOf(id)));
        tap((*row)->subButton);
        if (MessageBox::top()) Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
        closeWindows();
    }

    // ---- Dungeons and battles
    /// Enters `zone`. If the zone is closed, first advances the service's clock until the zone opens. Also fulfils some other
    /// conditions for entry, such as a party, but not the required level.
    void enter(const _TABLE_ZONE& zone)
    {
        using enum eZONETYPE;
        auto& tables = service.tables;
        const auto* const hours = tables.mTableSchedule.Find(static_cast<int32_t>(zone.dwScheduleId));
        const DateTime today = service.now();
        TimeSpan left;
        while (hours && !hours->CheckEnable(service.now(), hours->dwServiceStep, left)) {
            require(service.now() < today + TimeSpan::days(8), "It is never open");
            service.setNow(service.now() + TimeSpan::minutes(10));
        }
        server::Dungeons dungeons(player);
        for (const _TABLE_ZONE* before = &zone; before->dw_Condition;) {
            before = tables.mTableZone.Find(before->dw_Condition);
            dungeons.enter(*before);
            if (isForBosses(zone.dwZoneType)) dungeons.countClear(*before); // completed on the same day
        }
        if (server::Tower::isFloor(zone))
            for (const auto* floor :
                 tables.Query("dwZoneType = {0} and dwID < {1}", tables.mTableZone, +zone.dwZoneType, zone.dwID))
                dungeons.countClear(*floor);
        dungeons.tell();
        if (isForParties(zone.dwZoneType)) service.parties->create(player, zone.dwID);
        run(0.5);
        closeWindows();
        switch (zone.dwZoneType) {
        case ZONETYPE_ARENA:
            Pilot::openWindow("ArenaSingle");
            run(1);
            tap(UIRoot::find()->object()->getBelow<UIArenaTabListItem>()->buttonBattle);
            break;
        case ZONETYPE_VIP_DUNGEON: {
            constexpr int32_t boar = 3001, permit = 42;
            player.prey = boar;
            player.zone().restartAura(player.sequence, permit, 1800, 0);
            [[fallthrough]];
        }
        default: Pilot::goTo(zone.dwID);
        }
        playUntil([&] { return isIn(zone.dwID); }, "He cannot enter " + zone.szZonename.text(), 60);
    }
    bool isHelped = false; // health is restored, so that telegraphs need not be avoided
    /// Fights with automatic play until a result window (StageClear) or the dialog InterRevive opens, or the zone changes.
    /// Returns whether a StageClear window is open. Restores the character's health throughout the fight, because many dungeons
    /// are made for a party.
    bool fight(const _TABLE_ZONE& zone, const std::function<void()>& look = {})
    {
        const auto shows = [](NGType type) { return NGUIManager::instance()->IsLoadedActive(type); };
        const auto hasWon = [&] { return shows(NGType::StageClear) || shows(NGType::StageClearGuild); };
        setAuto(true);
        isHelped = true;
        playUntil(
            [&] {
                if (player.isAlive()) player.heal();
                if (look && player.isInZone) look();
                return hasWon() || shows(NGType::Revive) || !isIn(zone.dwID);
            },
            "It does not end", std::max(900, zone.dwPlayTime + 30));
        isHelped = false;
        return hasWon();
    }
    void leave(const _TABLE_ZONE& zone)
    {
        setAuto(false);
        Pilot::tryPress("InterMainMenu.uiButtons6"); // unless a result covers the button, which leads out, too
        playUntil([&] { return player.record.Pos.nZone != zone.dwID && hasArrived(); }, "He cannot leave it", 300);
    }
};
