/*
 * Shows one monster of the monster book and sends the requests for registering it and for entering
 * its dungeon. SetData looks up the player's entry and the table row for its level, keeps the row
 * in tbl, and fills the widget. UpdateCount can also run alone later, since it reads the entry
 * again. The button handlers depend on tbl and do nothing while it is null.
 */
#include "features/growth/MonsterInfo.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/growth/InterMonsterBook.h"
#include "features/quests/WayToTask.h"
#include "net/protocol/Constants.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/MonsterBook.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(MonsterInfo)

constexpr int32_t levelsAhead = 10; // maximum level above the player's

auto& books() { return user().MonsterBook; }

/// Processes the reply to the registration of a monster, even if the window has closed.
void takeRegistration(const _PACKET_RESPONSE_MONSTER_BOOK_REGIST& reply)
{
    // The record comes first, so the window is told about the registration when the new level is
    // already stored. Without an open window, only the display is skipped.
    UpdateMonsterBook(user(), reply.MonsterBook);
    AudioManager::instance()->Play("Sounds/UI/UI/s_monsterInfoConfirm_01.wav");
    if (const auto book = NGUIManager::instance()->GetUI<InterMonsterBook>(NGType::MonsterBook, false))
        book->uiMonsterBook->ShowRegistered(reply.nMonsterBookID);
}
} // namespace

int32_t MonsterInfo::MonsterID() const { return tbl ? static_cast<int32_t>(tbl->dwID) : 0; }

// ---- Content

void MonsterInfo::SetData(int32_t nBookID)
{
    // Without an entry in the book, the widget keeps its previous monster. If the table row is
    // missing instead, tbl becomes null, which turns off UpdateCount and the button handlers.
    const auto* const entry = FindBookData(books(), nBookID);
    if (!entry) return;
    const _ABILITY_INFO *now = nullptr, *next = nullptr;
    // Also sets maxValue, now and next. UpdateCount measures the progress against maxValue, so it
    // has to run after this call.
    tbl = TableHelper::GetMonsterBookLevelInfo(nBookID, entry->nLevel, maxValue, now, next);
    if (!tbl) return;
    const auto* const creature = TableManager::instance()->mTableCreature.Find(nBookID);
    monsterLevel = creature ? creature->dwLevel_Max : 0;

    labelLevel->setText(entry->nLevel > 0 ? StringMng::Format(TableHelper::GetString(717), entry->nLevel) : "");
    AtlasLink::UISprite(spriteIcon, tbl->dwIconid, true);
    labelName->setText(tbl->MonserName());
    ShowAbilities(now, next);
    if (isConfirmWindow)
        NGUIManager::AddFx("FX_UI_InterMonsterBook_01", object(), 1);
    else
        ShowButtons();
    UpdateCount();
}

void MonsterInfo::ShowAbilities(const _ABILITY_INFO* now, const _ABILITY_INFO* next)
{
    size_t used = 0;
    const auto show = [&](int32_t ability, float) {
        // Battle power is left out and takes up no row. Abilities that come after all the rows are
        // in use are dropped.
        if (ability == +eABILITY::BATTLE_POWER || used == abilityInfo.size()) return;
        const auto value = [ability](const _ABILITY_INFO* of, const char* none) {
            return of ? GameData::GetAbilityValue(ability, of->value[static_cast<size_t>(ability)]) : none;
        };
        abilityInfo[used++]->SetDataStep(GameData::GetAbilityName(ability), value(now, "0"),
                                         isConfirmWindow ? "" : value(next, ""));
    };
    // One level decides which abilities are listed: the current one, or the next one if there is
    // no current one. In the second case the current values read "0".
    if (now || next) (now ? now : next)->GetAbility(show);
    for (size_t i = 0; i < abilityInfo.size(); ++i) UICommon::Show(abilityInfo[i], i < used);
}

void MonsterInfo::ShowButtons()
{
    UICommon::Show(buttonPosition, !Dungeon);
    UICommon::Show(buttonRegist, !Dungeon);
    UICommon::Show(buttonDungeon, Dungeon);
    if (Dungeon) UICommon::SetEnable(buttonDungeon, !IsTooStrong(), true); // stays clickable to explain why
}

void MonsterInfo::UpdateCount()
{
    if (!tbl) return;
    const auto* const found = FindBookData(books(), MonsterID());
    // A monster without an entry is treated as level 0 with no defeats.
    const _MONSTER_BOOK_DATA entry = found ? *found : _MONSTER_BOOK_DATA{};
    if (sliderJungsu) {
        // cmp_greater_equal compares the values correctly even if one type is signed and the other
        // is not. At the highest level the bar is forced to full and the count is hidden.
        const bool isFull = std::cmp_greater_equal(entry.nLevel, tbl->dwmax_level);
        const auto needed = static_cast<float>(maxValue);
        sliderJungsu->setValue(isFull ? 1 : UICommon::Rate(0, needed, static_cast<float>(entry.nCount)));
        sliderJungsu->foreground->setColor(Theme::color(isFull ? "jade" : "brass"));
        labelJungsu->setText(StringMng::Format("{0:N0} / {1:N0}", entry.nCount, maxValue));
        labelJungsu->object()->setActive(!isFull);
    }
    spriteIcon->setColor(entry.nLevel > 0 ? Color(1, 1, 1) : Color(0.5f, 0.5f, 0.5f));
    // The rest concerns the register button and the stamp, which are updated only in list items.
    if (isConfirmWindow) return;

    constexpr uint32_t registerIt = 236, raiseIt = 237;
    UICommon::SetEnable(buttonRegist, CanRaise(entry));
    buttonRegist->label->setText(TableHelper::GetString(entry.nLevel == 0 ? registerIt : raiseIt));
    completeStamp->object()->setActive(entry.nLevel >= Define::MAX_MONSTER_BOOK_LEVEL);
}

// ---- Widget handlers

void MonsterInfo::OnRegist()
{
    if (!tbl) return;
    Analytics::LogEvent("collection_regist");
    // Captures nothing of the widget, so the reply can be processed after the widget is gone.
    const auto registered = [](const auto& reply) { takeRegistration(*reply); };
    packets().Send_ReqMonsterBookRegist(covered(registered), MonsterID());
}

void MonsterInfo::OnPosition()
{
    if (!tbl) return;
    GoHunting(MonsterID(), baseNGUI);
}

// A player of level 30 may meet monsters up to level 40, and level 41 is too strong. Without a
// creature row monsterLevel is 0, so the monster does not count as too strong.
bool MonsterInfo::IsTooStrong() const { return user().nPoint[+ePOINT::LEVEL] + levelsAhead < monsterLevel; }

void MonsterInfo::OnEnterDungeon()
{
    constexpr int32_t permit = 42;
    constexpr uint32_t noPermit = 554, tooStrong = 556;
    if (!tbl) return;
    // The permit is checked first, so a player who lacks both the permit and the level is told
    // about the permit.
    if (!IsActiveAura(user(), permit)) return MessageBox::Set(TableHelper::GetString(noPermit));
    if (IsTooStrong()) return MessageBox::Set(TableHelper::GetString(tooStrong));

    // The zone changes only from the reply, after the server has been told which monster to use.
    // The character is looked up at that time, because it may no longer exist.
    const auto enter = [](const auto&) {
        constexpr int32_t dungeon = 4001;
        if (const auto own = ownCharacter()) own->ChangeZone(dungeon, {});
    };
    packets().Send_ReqRegistVIPDungeon(covered(enter), MonsterID());
}
