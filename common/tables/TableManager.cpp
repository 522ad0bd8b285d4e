/*
 * Expands the GAME_TABLES list once for each job: naming the caches, registering them and picking
 * those to preload. Also decides which TableManager callers get, the built-in one or one put in
 * place by an OtherTables object.
 */
#include "tables/TableManager.h"

#include "tables/OtherTables.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/SocialRows.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"

static TableManager* otherTables = nullptr;

TableManager* TableManager::instance()
{
    static TableManager tables;
    return otherTables ? otherTables : &tables;
}

// Nested objects must end in reverse order: each puts back the pointer it found, which is null for
// the outermost.
OtherTables::OtherTables(TableManager& tables) : before_(std::exchange(otherTables, &tables)) {}

OtherTables::~OtherTables() { otherTables = before_; }

#define MAKE_TABLE(Row, member, name, loading) member(name),
TableManager::TableManager() : GAME_TABLES(MAKE_TABLE) mTableShopString(nullptr) {}
TableManager::~TableManager() { stopLoading(); } // joins the loader thread, which writes to the tables

void TableManager::AddTables()
{
#define ADD_TABLE(Row, member, name, loading) AddTable(member);
    GAME_TABLES(ADD_TABLE)
}

void TableManager::Close()
{
    SQLiteManager::Close();
    TableHelper::maxlevel = 0;
}

void TableManager::PreLoadTables()
{
    // For mTableItem the test below becomes 0 == 1, for mTableShop 1 == 1, so only the second name
    // is passed on.
    enum { WhenAsked, Preloaded };
#define ADD_PRE_TABLE(Row, member, name, loading)                                                                      \
    if (loading == Preloaded) AddPreTable(name);
    GAME_TABLES(ADD_PRE_TABLE)
}
