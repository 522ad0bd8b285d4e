/*
 * Opens the monster book from the menu or from a dungeon and loads its contents from the server.
 * The window appears at once, but the book inside stays hidden until the reply has been merged
 * into the user's record. That hidden state doubles as the sign that loading is unfinished. Badges
 * come from the same record, through GetLevelUpList, which serves both the overall badge and the
 * marks inside the window.
 */
#include "features/growth/InterMonsterBook.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/MonsterBook.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterMonsterBook.prefab", InterMonsterBook)
}

void InterMonsterBook::started()
{
    uiTitlebar->SetTitle(TableHelper::GetString(202));
    uiMonsterBook->SetTable();
}

void InterMonsterBook::OnOpen()
{
    // The flag is static and outlives the window, so both ways of opening must set it. The dungeon
    // entry also skips the content limit.
    MonsterInfo::Dungeon = false;
    OnOpen(true);
}

void InterMonsterBook::OnOpenDungeon()
{
    MonsterInfo::Dungeon = true;
    OnOpen(false);
}

void InterMonsterBook::OnOpen(bool checkLimit)
{
    if (checkLimit && !GameData::CheckContentLimit(ContentLimit, true)) return;
    NGUIBehaviour::OnOpen();
    uiMonsterBook->object()->setActive(false);
    uiMonsterBook->OnCloseConfirmWindow();
    Load();
}

void InterMonsterBook::Load()
{
    const auto show = [this](const Held<_PACKET_RESPONSE_MONSTER_BOOK_OPEN>& reply) {
        uiMonsterBook->object()->setActive(true);
        // Merged first, since the badge check below reads the user's record and not the reply.
        UpdateMonsterBook(*GameData::Inst()->_UserData, reply->MonsterBook);
        uiMonsterBook->UpdateAreaData();
        CheckNewContent(false);
    };
    packets().Send_ReqMonsterBookOpen(covered(this, show));
}

void InterMonsterBook::Rejoined()
{
    NGUIBehaviour::Rejoined();
    // An open window with a hidden book is still waiting for its reply, so the request is sent
    // again after rejoining.
    if (IsActive() && !uiMonsterBook->object()->isActive()) Load();
}

void InterMonsterBook::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    BadgeManager::instance()->CheckBadgePath(NGType::MonsterBook);
}

// ---- Badges

int32_t InterMonsterBook::GetLevelUpList(const std::function<void(int32_t, int32_t)>& actionLevelUp)
{
    const auto& user = GameData::Inst()->_UserData;
    if (!user) return 0;
    int32_t count = 0;
    ValidBookData(user->MonsterBook, [&](int32_t, const _MONSTER_BOOK& area, const _MONSTER_BOOK_DATA& monster) {
        if (!CanRaise(monster)) return;
        // Counted even without a callback, which is how CheckBadgePath uses it.
        ++count;
        if (actionLevelUp) actionLevelUp(area.nAreaCategory, monster.nMonsterID);
    });
    return count;
}

BADGE(NGType::MonsterBook, InterMonsterBook, Start)
void InterMonsterBook::CheckBadgePath(Callback<void(bool)> actionResult)
{
    actionResult(GameData::CheckContentLimit(ContentLimit) && GetLevelUpList() > 0);
}

void InterMonsterBook::CheckNewContent(bool)
{
    // The call below only adds marks, so those of monsters raised in the meantime must be removed
    // first.
    ClearBadgeTabCurData();
    GetLevelUpList(
        [this](int32_t area, int32_t monster) { AddBadgeTabCurData(area, static_cast<uint32_t>(monster), nullptr); });
}
