/*
 * Gives typed access to the game database, with one row cache per table. GAME_TABLES is the single
 * source: the class expands it to declare the caches, and the .cpp expands it again to name them,
 * register them with SQLiteManager and choose the preloaded ones, so a table added to the list
 * takes part in all these steps. Callers reach the caches through tables() or instance(), which
 * normally give one shared object. The texts of shop offers and events stand apart from the list,
 * because they come from the server and may be absent.
 */
#pragma once

#include "tables/SQLiteManager.h"

// All tables of the database: row class, member, name, and when rows are loaded. Preloaded tables are those that code iterates.
// clang-format off
#define GAME_TABLES(TABLE) \
    TABLE(_TABLE_CREATURE, mTableCreature, "tb_mobile_creature", WhenAsked)                                      \
    TABLE(_TABLE_CREATURE_ABILITY, mTableCreatureAbility, "tb_mobile_creature_ability", WhenAsked)               \
    TABLE(_TABLE_ADVENT_MONSTER, mTableAdventMonster, "tb_mobile_advent_monster", WhenAsked)                     \
    TABLE(_TABLE_ZONE, mTableZone, "tb_mobile_zone", WhenAsked)                                                  \
    TABLE(_TABLE_ITEM, mTableItem, "tb_mobile_item", WhenAsked)                                                  \
    TABLE(_TABLE_ITEM_ABILITY, mTableItemAbility, "tb_mobile_item_ability", WhenAsked)                           \
    TABLE(_TABLE_ITEM_LEVEL, mTableItemLevel, "tb_mobile_item_level", Preloaded)                                 \
    TABLE(_TABLE_STARTEQUIP, mTableStartEquip, "tb_mobile_startequip", WhenAsked)                                \
    TABLE(_TABLE_MAKEEQUIP, mTableMakeEquip, "tb_mobile_makequip", WhenAsked)                                    \
    TABLE(_TABLE_WEAPONFX, mTableWeaponFX, "tb_mobile_weaponfx", WhenAsked)                                      \
    TABLE(_TABLE_ICON, mTableIcon, "tb_mobile_icon", WhenAsked)                                                  \
    TABLE(_TABLE_SKILL, mTableSkill, "tb_mobile_skill", WhenAsked)                                               \
    TABLE(_TABLE_SKILL_BOOK, mTableSkillBook, "tb_mobile_skill_book", Preloaded)                                 \
    TABLE(_TABLE_PASSIVE, mTablePassive, "tb_mobile_passive", WhenAsked)                                         \
    TABLE(_TABLE_PASSIVE_ABILITY, mTablePassiveAbility, "tb_mobile_passive_ability", WhenAsked)                  \
    TABLE(_TABLE_COMBINE, mTableCombine, "tb_mobile_combine", WhenAsked)                                         \
    TABLE(_TABLE_Quest, mTableQuest, "tb_mobile_quest", WhenAsked)                                               \
    TABLE(_TABLE_QuestTalk, mTableQuestTalk, "tb_mobile_questtalk", WhenAsked)                                   \
    TABLE(_TABLE_Emoticon, mTableEmoticon, "tb_mobile_emoticon", WhenAsked)                                      \
    TABLE(_TABLE_Exp, mTableExp, "tb_mobile_exp", WhenAsked)                                                     \
    TABLE(_TABLE_QuestReward, mTableQuestReward, "tb_mobile_quest_reward", WhenAsked)                            \
    TABLE(_TABLE_MonsterBook, mTableMonsterBook, "tb_mobile_monster_book", WhenAsked)                            \
    TABLE(_TABLE_MonsterBook_Ability, mTableMonsterBookAbility, "tb_mobile_monster_book_ability", WhenAsked)     \
    TABLE(_TABLE_MonsterBook_UIMaterial, mTableMonsterBookUIMaterial, "tb_mobile_ui_petbook", WhenAsked)         \
    TABLE(_TABLE_MonsterBook_Reward, mTableMonsterBookReward, "tb_mobile_monster_book_reward", WhenAsked)        \
    TABLE(_TABLE_TRIGGER_EVENT, mTableTriggerEvent, "tb_mobile_trigger_event", WhenAsked)                        \
    TABLE(_TABLE_WARP_ZONE, mTableWarpZone, "tb_mobile_warp_zone", Preloaded)                                    \
    TABLE(_TABLE_TRIGGER_CAMTWEEN, mTableTriggerCamTween, "tb_mobile_trigger_camtween", WhenAsked)               \
    TABLE(_TABLE_ENVIRONMENT, mTableEnvironment, "tb_mobile_environment", Preloaded)                             \
    TABLE(_TABLE_String, mTableString, "tb_mobile_string", WhenAsked)                                            \
    TABLE(_TABLE_GradeAbility, mTableGradeAbility, "tb_mobile_grade_ability", WhenAsked)                         \
    TABLE(_TABLE_GradeUp, mTableGradeUp, "tb_mobile_grade_up", WhenAsked)                                        \
    TABLE(_TABLE_PetAbility, mTablepetAbility, "tb_mobile_pet_ability", WhenAsked)                               \
    TABLE(_TABLE_Pet, mTablePet, "tb_mobile_pet", Preloaded)                                                     \
    TABLE(_TABLE_Achieve, mTableAchieve, "tb_mobile_achieve", Preloaded)                                         \
    TABLE(_TABLE_AchieveAbility, mTableAchieveAbility, "tb_mobile_achieve_ability", WhenAsked)                   \
    TABLE(_TABLE_AchieveGrade, mTableAchieveGrade, "tb_mobile_achieve_grade", Preloaded)                         \
    TABLE(_TABLE_DUNGEON_REWARD, mTableDungeonReward, "tb_mobile_dungeon_reward", WhenAsked)                     \
    TABLE(_TABLE_ENCHANT, mTableEnchant, "tb_mobile_enchant", WhenAsked)                                         \
    TABLE(_TABLE_EVOLUTION, mTableEvolution, "tb_mobile_evolution", WhenAsked)                                   \
    TABLE(_TABLE_LEVELGIFT, mTableLevelGift, "tb_mobile_levelgift", WhenAsked)                                   \
    TABLE(_TABLE_STONE_LEVEL, mTableStoneLevel, "tb_mobile_stone_level", Preloaded)                              \
    TABLE(_TABLE_STONE_EVOLUTION, mTableStoneEvolution, "tb_mobile_stone_evolution", WhenAsked)                  \
    TABLE(_TABLE_SHOP, mTableShop, "tb_mobile_shop", Preloaded)                                                  \
    TABLE(_TABLE_SHOP_PACKAGE_ITEM, mTableShopPackageItem, "tb_mobile_shop_package_item", WhenAsked)             \
    TABLE(_TABLE_SCHEDULE, mTableSchedule, "tb_mobile_schedule", WhenAsked)                                      \
    TABLE(_TABLE_ERRORMESSAGE, mTableErrorMessage, "tb_mobile_errormessage", WhenAsked)                          \
    TABLE(_TABLE_POSITION, mTablePosition, "tb_mobile_position", WhenAsked)                                      \
    TABLE(_TABLE_ATTEND, mTableAttend, "tb_mobile_attend", Preloaded)                                            \
    TABLE(_TABLE_ATTEND_REWARD, mTableAttendReward, "tb_mobile_attend_reward", WhenAsked)                        \
    TABLE(_TABLE_TUTORIAL, mTableTutorial, "tb_mobile_tutorial", WhenAsked)                                      \
    TABLE(_TABLE_BUBBLE_SAY, mTableBubbleSay, "tb_mobile_bubble_say", WhenAsked)                                 \
    TABLE(_TABLE_BUBBLE_SAY_STRING, mTableBubbleSayString, "tb_mobile_bubble_say_string", WhenAsked)             \
    TABLE(_TABLE_SOUND_LIST, mTableSoundList, "tb_mobile_sound_list", WhenAsked)                                 \
    TABLE(_TABLE_SOUND, mTableSound, "tb_mobile_sound", WhenAsked)                                               \
    TABLE(_TABLE_EVENT_CONTROL, mTableEventControl, "tb_mobile_event_control", WhenAsked)                        \
    TABLE(_TABLE_EVENT_ROOT, mTableEventRoot, "tb_mobile_event_root", WhenAsked)                                 \
    TABLE(_TABLE_EVENT_GROUP, mTableEventGroup, "tb_mobile_event_group", WhenAsked)                              \
    TABLE(_TABLE_EVENT, mTableEvent, "tb_mobile_event", Preloaded)                                               \
    TABLE(_TABLE_EVENT_REWARD, mTableEventReward, "tb_mobile_event_reward", WhenAsked)                           \
    TABLE(_TABLE_ROULETTEPOINT, mTableRoulettePoint, "tb_mobile_roulettepoint", WhenAsked)                       \
    TABLE(_TABLE_EVENT_ROULETTE_REWARD, mTableEventRouletteReward, "tb_mobile_event_roulette_reward", WhenAsked) \
    TABLE(_TABLE_EVENT_ROULETTE2, mTableEventRoulette2, "tb_mobile_event_roulette2", WhenAsked)                  \
    TABLE(_TABLE_EVENT_NPC, mTableEventNPC, "tb_mobile_event_npc", WhenAsked)                                    \
    TABLE(_TABLE_STAR, mTableStar, "tb_mobile_star", WhenAsked)                                                  \
    TABLE(_TABLE_STAR_ABILITY, mTableStarAbility, "tb_mobile_star_ability", WhenAsked)                           \
    TABLE(_TABLE_PET_ADVENTURE, mTablePetAdventure, "tb_mobile_adventure", WhenAsked)                            \
    TABLE(_TABLE_RANKING, mTableRanking, "tb_mobile_ranking", WhenAsked)                                         \
    TABLE(_TABLE_GUILD, mTableGuild, "tb_mobile_guild", WhenAsked)                                               \
    TABLE(_TABLE_GUILDBOOK, mTableGuildBook, "tb_mobile_guild_book", WhenAsked)                                  \
    TABLE(_TABLE_GUILDPASSIVE, mTableGuildPassive, "tb_mobile_guild_passive", WhenAsked)                         \
    TABLE(_TABLE_GUILDREWARD, mTableGuildReward, "tb_mobile_guild_reward", Preloaded)                            \
    TABLE(_TABLE_GUILDWAR, mTableGuildWar, "tb_mobile_guildwar", Preloaded)                                      \
    TABLE(_TABLE_AGIT_ADMIN, mTableAgitAdmin, "tb_mobile_agit_admin", WhenAsked)                                 \
    TABLE(_TABLE_AGIT_FIRE, mTableAgitFire, "tb_mobile_agit_fire", WhenAsked)                                    \
    TABLE(_TABLE_AGIT_FOOD, mTableAgitFood, "tb_mobile_agit_food", WhenAsked)                                    \
    TABLE(_TABLE_AGIT_LEVEL, mTableAgitLevel, "tb_mobile_agit_level", WhenAsked)                                 \
    TABLE(_TABLE_AGIT_POTION, mTableAgitPotion, "tb_mobile_agit_potion", WhenAsked)                              \
    TABLE(_TABLE_AGIT_SYMBOL, mTableAgitSymbol, "tb_mobile_agit_symbol", WhenAsked)                              \
    TABLE(_TABLE_CONTENT_LIMIT, mTableContentLimit, "tb_mobile_content_limit", WhenAsked)                        \
    TABLE(_TABLE_ARENA_ABILITY, mTableArenaAbility, "tb_mobile_arena_ability", WhenAsked)                        \
    TABLE(_TABLE_ARENA_GRADE, mTableArenaGrade, "tb_mobile_arena_grade", Preloaded)                              \
    TABLE(_TABLE_ARENA_REWARD, mTableArenaReward, "tb_mobile_arena_reward", Preloaded)                           \
    TABLE(_TABLE_ARENA2_LEAGUE, mTableArena2League, "tb_mobile_arena2_league", Preloaded)                        \
    TABLE(_TABLE_ARENA2_BUFF, mTableArena2Buff, "tb_mobile_arena2_buff", WhenAsked)                              \
    TABLE(_TABLE_ARENA2_SEASON, mTableArena2Season, "tb_mobile_arena2_season", Preloaded)                        \
    TABLE(_TABLE_TITLE, mTableTitle, "tb_mobile_title", WhenAsked)                                               \
    TABLE(_TABLE_TITLE_ABILITY, mTableTitleAbility, "tb_mobile_title_ability", WhenAsked)                        \
    TABLE(_TABLE_REGEN, mTableRegen, "tb_mobile_regen", WhenAsked)                                               \
    TABLE(_TABLE_PROPERTY_ABILITY, mTablePropertyAbility, "tb_mobile_property_ability", Preloaded)               \
    TABLE(_TABLE_PROPERTY_ENCHANT, mTablePropertEnchanty, "tb_mobile_property_enchant", Preloaded)               \
    TABLE(_TABLE_PROPERTY_GROUP, mTablePropertyGroup, "tb_mobile_property_group", WhenAsked)                     \
    TABLE(_TABLE_SET_ITEM_GROUP, mTableSetItemGroup, "tb_mobile_set_item_group", WhenAsked)                      \
    TABLE(_TABLE_CLEAR, mTableClear, "tb_mobile_clear", WhenAsked)                                               \
    TABLE(_TABLE_AURA, mTableAura, "tb_mobile_aura", WhenAsked)                                                  \
    TABLE(_TABLE_AURA_ABILITY, mTableAuraAbility, "tb_mobile_aura_ability", WhenAsked)                           \
    TABLE(_TABLE_ITEM_PACK_CLASS, mTableItemPackClass, "tb_mobile_item_pack_class", WhenAsked)                   \
    TABLE(_TABLE_ITEM_PACK_CLASS_01, mTableItemPackClass01, "tb_mobile_item_pack_class_01", WhenAsked)           \
    TABLE(_TABLE_ITEM_PACK_CLASS_02, mTableItemPackClass02, "tb_mobile_item_pack_class_02", WhenAsked)           \
    TABLE(_TABLE_ITEM_PACK_LEVEL, mTableItemPackLevel, "tb_mobile_item_pack_level", WhenAsked)                   \
    TABLE(_TABLE_ITEM_PACK_LEVEL_COUNT, mTableItemPackLevelCount, "tb_mobile_item_pack_level_count", WhenAsked)  \
    TABLE(_TABLE_TRANSCENDENCE, mTableTranscendence, "tb_mobile_transcendence", WhenAsked)                       \
    TABLE(_TABLE_ITEM_COMBINE, mTableItemCombine, "tb_mobile_item_combine", WhenAsked)                           \
    TABLE(_TABLE_PARTY_TARGET, mTablePartyTarget, "tb_mobile_partytarget", WhenAsked)                            \
    TABLE(_TABLE_GUILD_STORE, mTableGuildStore, "tb_mobile_guild_store", WhenAsked)                              \
    TABLE(_TABLE_EQUIPMENT_BOOK, mTableEquipmentBook, "tb_mobile_equipment_book", WhenAsked)                     \
    TABLE(_TABLE_GUILD_DUNGEON, mTableGuildDungeon, "tb_mobile_guild_dungeon", WhenAsked)                        \
    TABLE(_TABLE_REVISION_ABILITY, mTableRevisionAbility, "tb_mobile_revision_ability", WhenAsked)               \
    TABLE(_TABLE_DESTRUCTION, mTableDestruction, "tb_mobile_destruction", WhenAsked)                             \
    TABLE(_TABLE_BANNED_WORD, mTableBannedWord, "tb_mobile_banned_word", WhenAsked)                              \
    TABLE(_TABLE_NAMECOLOR, mTableNamecolor, "tb_mobile_namecolor", WhenAsked)                                   \
    TABLE(_TABLE_OPENZONE, mTableOpenZone, "tb_mobile_open_zone", Preloaded)                                     \
    TABLE(_TABLE_PVP, mTablePvp, "tb_mobile_pvp", WhenAsked)                                                     \
    TABLE(_TABLE_EFFECTGOODS, mTableEffectGoods, "tb_mobile_effectgoods", WhenAsked)                             \
    TABLE(_TABLE_EFFECTGOODS_ABILITY, mTableEffectGoodsAbility, "tb_mobile_effectgoods_ability", WhenAsked)      \
    TABLE(_TABLE_SEASONPASS, mTableSeasonPass, "tb_mobile_seasonpass", Preloaded)                                \
    TABLE(_TABLE_RANK_RAID, mTableRankRaid, "tb_mobile_rank_raid_01", Preloaded)                                 \
    TABLE(_TABLE_TEACHER, mTableTeacher, "tb_mobile_teacher", WhenAsked)                                         \
    TABLE(_TABLE_CLOTH_BOOK, mTableClothBook, "tb_mobile_cloth_book", WhenAsked)                                 \
    TABLE(_TABLE_CLOTH_BOOK_ABILITY, mTableClothBookAbility, "tb_mobile_cloth_book_ability", WhenAsked)          \
    TABLE(_TABLE_GIBO, mTableGibo, "tb_mobile_gibo", WhenAsked)                                                  \
    TABLE(_TABLE_GIBO_ABILITY, mTableGiboAbility, "tb_mobile_gibo_ability", WhenAsked)                           \
    TABLE(_TABLE_GIBO_ENCHANT, mTableGiboEnchant, "tb_mobile_gibo_enchant", WhenAsked)                           \
    TABLE(_TABLE_GIBO_LEVEL, mTableGiboLevel, "tb_mobile_gibo_level", Preloaded)                                 \
    TABLE(_TABLE_GIBO_EVOLUTION, mTableGiboEvolution, "tb_mobile_gibo_evolution", WhenAsked)                     \
    TABLE(_TABLE_COUPLE, mTableCouple, "tb_mobile_couple", WhenAsked)                                            \
    TABLE(_TABLE_COUPLE_LEVEL, mTableCoupleLevel, "tb_mobile_couplelevel", WhenAsked)
// clang-format on

/// The game tables: static data, such as items, creatures, skills and zones.
///
///     const auto tables = TableManager::instance();
///     if (const _TABLE_ITEM* item = tables->mTableItem.TryGetValue(id)) …          // with tables/rows/ItemRows.h
///     for (const auto* goods : tables->Query("dwShopGroup == {0}", tables->mTableShop, group)) …
///
/// TableHelper has common lookups.
class TableManager : public SQLiteManager
{
public:
    // Returns the instance that an OtherTables object has put in place, or else the program's own.
    // The own instance is a function-local static: the first call constructs it, even if another
    // instance is in place at that moment, and the language makes this construction happen once
    // when several threads call together. The result is never null and stays owned by its owner,
    // so don't delete it. Ask again after a switch, because a pointer kept from earlier still
    // leads to the previous instance.
    static TableManager* instance();

    // Gives each listed cache its table name; the body is empty. In the initializer list every
    // entry of GAME_TABLES ends with a comma, as in mTableItem("tb_mobile_item"), so one more
    // initializer has to follow the list, and mTableShopString(nullptr) fills that place. If you
    // remove it, put another member there, or the constructor no longer compiles. The constructor
    // is public so that further instances can exist beside the shared one; such an instance must
    // outlive the OtherTables object that refers to it.
    TableManager();
    // Stops and joins the loader thread before anything is destroyed. The order matters: C++ runs
    // this body first, then destroys the caches, and only then runs the destructor of
    // SQLiteManager. Left to the base class, the join would come too late, and the thread could
    // still write to caches that are already gone. The shared instance is a static object, so for
    // it this happens at program exit, which therefore waits until the thread has ended.
    ~TableManager() override;

    // Passes every cache in GAME_TABLES to AddTable(), in the order of the list. A new table thus
    // needs no change here, only its line in the list, and its row header in the .cpp if none of
    // those included there defines the row. The server's texts, mTableShopString and
    // mTableEventString, are not registered. A call from the constructor of SQLiteManager would
    // not reach this override, since the caches don't exist at that point.
    void AddTables() override;
    // Closes the database through SQLiteManager, then sets TableHelper::maxlevel back to 0, its
    // mark for "not read yet". Without the reset, a level cap of, say, 60 read from one database
    // would still be in force after another one with a cap of 70 is opened. The field is private,
    // which is why TableHelper declares this class a friend. It is also static, so closing one
    // instance clears the remembered value for all of them.
    void Close() override;
    /// Selects the tables that ThreadOpen preloads.
    void PreLoadTables();

// Turns each entry of the list into a public member: the entry for mTableItem becomes
// TableCache<struct _TABLE_ITEM> mTableItem; with its own semicolon, so none follows GAME_TABLES
// below. The word struct declares the row class on the spot if it is not known yet. That keeps the
// row headers out of this one; code that reads the fields of a row includes the header from
// tables/rows itself. The name and loading arguments are ignored here, so WhenAsked and Preloaded
// need no definition at this point.
#define DECLARE_TABLE(Row, member, name, loading) TableCache<struct Row> member;
    // The order of the list is also the order in which the caches are constructed, and the reverse
    // of the order in which they are destroyed. A member's name can't be derived from the table's
    // name: mTablePetAdventure reads "tb_mobile_adventure", and mTableMonsterBookUIMaterial reads
    // "tb_mobile_ui_petbook". Renaming a member therefore affects only C++ code, while the quoted
    // name has to match the database.
    GAME_TABLES(DECLARE_TABLE)
#undef DECLARE_TABLE

    // ---- Names and descriptions of shop offers and events, which the server can change. Null until the server has sent them.
    std::unique_ptr<TableCache<struct _TABLE_SHOP_STRING>> mTableShopString;
    // Check for null before each use, unlike with the caches above, which are plain members and
    // exist as long as the manager. This pointer needs no initializer in the constructor, since a
    // unique_ptr starts out null. It owns its cache: assigning a new one destroys the old, so
    // don't keep raw pointers to the cache across an update of the texts. Close() itself does not
    // reset it.
    std::unique_ptr<TableCache<struct _TABLE_EVENT_STRING>> mTableEventString;

    /// Applies the server's texts of shop offers and events. Requests them first if they are missing; if the request fails,
    /// offers a retry.
    void RequestTable();
    /// Replaces the texts of shop offers and events with the server's texts in the player's language. Call it when the language
    /// changes.
    void UpdateLanguage();

private:
    void SetLanguageShop(const std::string& code);
    void SetLanguageEvent(const std::string& code);
};

// Short form of instance() for direct member access, as in tables().mTableItem. It needs no null
// check, because instance() falls back to the address of its static object. Bind the result to a
// reference: a copy does not compile, since the unique_ptr members can't be copied. A reference
// kept for long does not follow a switch: after auto& t = tables(), creating an OtherTables object
// changes what tables() returns, but t still means the earlier instance.
inline TableManager& tables() { return *TableManager::instance(); }
