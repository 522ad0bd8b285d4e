/*
 * Runs the dialog that follows a death or the end of a dungeon, including its countdown, its texts
 * and its choice of buttons. OnOpen() stores the time, fills the contents through SetData(), and
 * then either shows the dialog or, while the player is typing, starts ComeBack(), which waits and
 * shows it later. Both updated() and ComeBack() call OnRevive() when the time runs out, and a
 * remaining time of 0 means that there is no limit. Damage is recorded beforehand through
 * Wounded(); the resulting totals decide the tip and whether the button for improving the
 * character appears.
 */
#include "hud/InterRevive.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "features/growth/InterSkillList.h"
#include "features/growth/UIReceiving.h"
#include "features/items/AutoEquip.h"
#include "features/social/InterChatting.h"
#include "features/social/PartyManager.h"
#include "net/protocol/records/User.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterRevive.prefab", InterRevive)

// Text ids
constexpr int32_t atTheStart = 172, leave = 173, inCamp = 3008;

struct
{
    float byRedGround = 0, byBlows = 0;
    bool hasFallen = false;
} wounds; // damage to the own character that has not healed yet

// These values live outside the dialog, so without a reset they would carry over to the next
// character.
ON_CHARACTER_LEFT
{
    InterRevive::RateOffset = 0;
    InterRevive::bExpDropGuard = false;
    wounds = {};
}

/// Returns a window in which the player can make the character stronger now; by default, the smithy.
NGType pageForStrength()
{
    bool canLearn = false;
    // The order sets the priority: better equipment first, then Receiving, then skills.
    // ItemUpgrade remains when none of these applies.
    if (!WearsBest(user())) return NGType::Inventory;
    if (UIReceiving::CanRise()) return NGType::Receiving;
    // The result is read on the next line, so this relies on CheckBadgePath() calling the function
    // before it returns.
    InterSkillList::CheckBadgePath([&](bool can) { canLearn = can; });
    return canLearn ? NGType::SkillList : NGType::ItemUpgrade;
}

/// Closes the dialog while the player uses the window `page`. Then opens the dialog again, if the character is still dead.
Task askAgain(Ref<NGUIBehaviour> board, NGType page, int32_t lostRate)
{
    const auto isDead = [] { return ownCharacter() && ownCharacter()->_bIsDead; };
    // Waits until the page is really open before the dialog closes. If the character is revived in
    // the meantime, the task ends without touching the dialog.
    co_await Until([&] { return !isDead() || NGUIManager::instance()->IsLoadedOpened(page); });
    if (!isDead()) co_return;
    // The qualified call bypasses InterRevive::OnClose(), which ignores `true`.
    if (board) board->NGUIBehaviour::OnClose(true);
    co_await Until([] { return !NGUIManager::instance()->IsFullMode(); });
    if (!isDead()) co_return;
    // OnOpen() has already consumed RateOffset. Restoring it lets the new dialog show the same
    // loss of experience.
    InterRevive::RateOffset = lostRate;
    EntityMgr::AskToRevive();
}
} // namespace

void InterRevive::OnOpen(Kind nType, const std::string& message, float timer)
{
    constexpr int32_t lost = 368, saved = 369;
    // Relies on the order of Kind: Death, Murder and PartyDungeon offer a revival. A kind inserted
    // before PartyDungeon would get these buttons, too.
    const bool canRevive = nType <= PartyDungeon;
    _btnChargeRevive->object()->setActive(canRevive);
    _btnRevive->object()->setActive(canRevive);
    // GuildBattle has neither a revive nor an exit button, just the count of seconds, after which
    // OnRevive() runs by itself.
    _btnExit->object()->setActive(!canRevive && nType != GuildBattle);
    _labelCount->object()->setActive(nType == GuildBattle);
    remainTime = timer;

    std::string experience;
    // Taking the value resets it, so that a later dialog does not repeat the loss. A RateOffset of
    // -3 appears as "3%".
    lostRate_ = std::exchange(RateOffset, 0);
    if (lostRate_ < 0)
        experience = text(lost, std::to_string(-lostRate_) + "%");
    else if (std::exchange(bExpDropGuard, false))
        experience = text(saved);
    SetData(nType, message, experience);
    // A wait left over from an earlier dialog would otherwise show this one with the old remaining
    // time.
    comesBack_.stop();
    InterChatting::Now() >= InterChatting::HasSent ? WaitForWriter() : Show();
}

void InterRevive::Show()
{
    // The time is kept in a local variable because disabled() sets remainTime to 0, should the
    // window be disabled while OnOpen() runs.
    const float left = remainTime;
    OnOpen();
    remainTime = left;
    const auto windows = NGUIManager::instance();
    windows->InstantShowUI({NGType::ChattingMini});
    // The shade goes directly below the chat panel, so that the chat stays in front of it: if the
    // chat has depth 50, the shade gets 49.
    if (const auto chat = windows->GetUI(NGType::ChattingMini, false))
        panelShade->setDepth(chat->object()->getAbove<Panel>()->depth() - 1);
}

void InterRevive::WaitForWriter()
{
    // Saved before closing, since disabled() clears remainTime. The task then carries the time
    // while the window is hidden. The base method is called because the override ignores `true`,
    // and with `false` would stop the wait.
    const float left = remainTime;
    NGUIBehaviour::OnClose(true);
    comesBack_ = startInZone(ComeBack(left));
}

/// Opens the dialog once the player has finished typing. If the dialog's timer ends first, calls OnRevive() instead.
Task InterRevive::ComeBack(float left)
{
    // No limit becomes an infinite end, which the clock cannot reach, so that the wait ends only
    // when the player stops typing.
    const double end = left == 0 ? INFINITY : Time::game() + left;
    co_await Until([&] { return InterChatting::Now() < InterChatting::HasSent || Time::game() >= end; });
    // The end of the time is checked first, so it wins if the player finishes typing at the same
    // moment. After this check, the difference below is above 0 and cannot be mistaken for "no
    // limit". With 10 seconds left and 4 spent typing, the dialog returns with 6.
    if (Time::game() >= end) {
        OnRevive();
        co_return;
    }
    remainTime = left == 0 ? 0 : static_cast<float>(end - Time::game());
    Show();
}

void InterRevive::Wounded(float missing, int32_t lost, int32_t left, bool isRedGround)
{
    // The totals of a deadly fight are kept for the dialog, and cleared by the first damage after
    // it.
    if (wounds.hasFallen) wounds = {};
    const float all = wounds.byRedGround + wounds.byBlows;
    // Healing shows as missing health below the recorded total. With 60 by red ground, 40 by blows
    // and 50 missing, the factor is 0.5 and leaves 30 and 20; a blow of 25 then makes 30 and 45.
    // The minimum of 1 avoids a division by zero, and the clamp keeps health missing for other
    // reasons from enlarging the totals.
    const float unhealed = std::clamp(missing / std::max(all, 1.0f), 0.0f, 1.0f); // both kinds heal equally
    wounds.byRedGround *= unhealed;
    wounds.byBlows *= unhealed;
    (isRedGround ? wounds.byRedGround : wounds.byBlows) += static_cast<float>(lost);
    wounds.hasFallen = left <= 0;
}

/// Returns a tip about the main cause of the character's death, or a random tip if the character has not died.
std::string InterRevive::Tip()
{
    constexpr int32_t first = 20000, aboutRedGround = 20001, last = 20004;
    if (!wounds.hasFallen) return text(Random::range(first, last + 1));
    // Equal totals count as red ground. ShowWayToStrength() uses the same comparison, so its
    // button goes together with the tip about blows.
    if (wounds.byBlows > wounds.byRedGround) return Localization::text("InterRevive.Blows");
    return Random::range(0, 2) ? text(aboutRedGround) : Localization::text("InterRevive.HoldTheStick");
}

/// Shows or hides the button that opens a window for improving the character. Hides it if the dialog has a time limit, because
/// the player needs time in that window.
void InterRevive::ShowWayToStrength(Kind nType)
{
    const bool isDefeat = nType == Death || nType == FactionDungeon || nType == Boss;
    // Reads remainTime, so OnOpen() must set it before it calls SetData().
    const bool isTooWeak = isDefeat && remainTime == 0 && wounds.hasFallen && wounds.byBlows > wounds.byRedGround;
    _btnStronger->object()->setActive(isTooWeak);
    if (!isTooWeak) return;
    page_ = pageForStrength();
    // The text key contains the name of the page, for example "InterRevive.SkillList". Each page
    // that pageForStrength() can return needs such a text.
    _btnStronger->label->setText(Localization::text("InterRevive." + enumName(page_)));
}

/// Adapts the height of the frame to its contents.
void InterRevive::FitFrame()
{
    constexpr float top = 305, texts = 134, line = 36, button = 78, toButton = 50;
    const bool hasButton = _btnStronger->object()->isOn();
    // With the second text and the button, the height is 134 + 36 + 78 = 248. The frame's position
    // is then 305 - 124 = 181 and the button's 305 - 248 + 50 = 107. Subtracting half of the
    // height keeps the upper edge in place while the frame grows downwards.
    const float height = texts + (_labelText2->text().empty() ? 0 : line) + (hasButton ? button : 0);
    frame->setSize(frame->width(), static_cast<int>(height));
    frame->object()->setPosition({0, top - height / 2, 0});
    _btnStronger->object()->setPosition({0, top - height + toButton, 0});
}

/// Shows how to return to the party while its fight goes on, otherwise an encouragement.
void InterRevive::ShowWayBack()
{
    constexpr int32_t tryAgain = 20006;
    // updated() repeats this while a PartyDungeon dialog is open, because the fight can end in the
    // meantime.
    _labelText1->setText(PartyManager::instance()->FightsOn() ? Localization::text("InterRevive.FriendsAreThere")
                                                              : text(tryAgain));
}

void InterRevive::SetData(Kind nType, const std::string& message, const std::string& message2)
{
    constexpr int32_t defeated = 17, timeOver = 52, comeAgain = 990;
    const auto show = [this](const std::string& title, const std::string& text1, const std::string& text2) {
        _labelTitle->setText(title);
        _labelText1->setText(text1);
        _labelText2->setText(text2);
    };
    kind_ = nType;
    const std::string tip = Tip();
    const auto own = EntityMgr::instance()->_MyChar;
    switch (nType) {
    case Death:
        show(text(defeated), tip, message2);
        reviveText = text(GameData::Inst()->isInDungeon() ? leave : atTheStart);
        break;
    case Murder: {
        const bool hasGuild = own && !own->killmeMunpaName.empty(), hasBegun = own && own->hasBegun;
        // Without an own character there are no names to insert, and the plain text is used.
        const auto by = [&](int32_t id) { return own ? text(id, own->killmeName, own->killmeMunpaName) : text(id); };
        // Texts 801 and 804 are for a killer with a guild, 800 and 803 for one without. If the own
        // character began the fight, a remark about that replaces the second text, and the third
        // stays empty.
        show(by(hasGuild ? 801 : 800), hasBegun ? Localization::text("InterRevive.YouBegan") : by(hasGuild ? 804 : 803),
             hasBegun ? "" : text(802));
        reviveText = text(GameData::Inst()->isInDungeon() ? leave : atTheStart);
        break;
    }
    case PartyDungeon:
        show(text(defeated), "", message2);
        ShowWayBack();
        reviveText = text(leave);
        break;
    case TimeOver: show(message, tip, message2); break;
    case SomeTimeLeft: show(text(timeOver), text(comeAgain), message2); break;
    case NoTimeLeft: show(text(991), text(992), ""); break;
    case Cleared: show(text(21008, message), text(comeAgain), message2); break;
    case FactionDungeon:
    case Boss:
    case GuildBattle: show(text(defeated), tip, message2); break;
    default: break;
    }
    const bool hasEnded = nType == TimeOver || nType == SomeTimeLeft || nType == NoTimeLeft || nType == Cleared;
    if (hasEnded && own) own->SetActionLock(true);
    // GuildBattle gets no caption because its exit button is hidden. The kinds up to PartyDungeon
    // use reviveText instead.
    if (hasEnded || nType == Boss) exitText = text(leave);
    if (nType == FactionDungeon) exitText = text(inCamp);
    if (nType <= PartyDungeon) RubyCheck();
    // The order matters: FitFrame() measures according to whether this call has made the button
    // visible, and to the texts set above.
    ShowWayToStrength(nType);
    FitFrame();
    ShowCaptions();
}

void InterRevive::RubyCheck()
{
    const auto game = GameData::Inst();
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(game->curZoneID);
    if (zone) _labelruby->setText(UICommon::GetDigitNumber(zone->dwRevivalCost));
    // Having exactly the price is enough. Without a table row for the zone the price is unknown,
    // and the button stays disabled.
    _btnChargeRevive->setEnabled(zone && game->_UserData->nPoint[+ePOINT::RUBY] >= zone->dwRevivalCost);
}

// ---- Timer

void InterRevive::updated()
{
    // Hides the dialog when the player begins to type. Returning here leaves the countdown to
    // ComeBack().
    if (InterChatting::Now() >= InterChatting::HasSent) return WaitForWriter();
    if (kind_ == PartyDungeon) ShowWayBack();
    if (remainTime == 0) return;
    // Stopping at exactly 0 makes the comparison below reliable. As 0 also means no timer, the
    // next frame returns early and OnRevive() is not called again.
    remainTime = std::max(0.0f, remainTime - Time::step());
    ShowCaptions();
    if (remainTime == 0) OnRevive();
}

void InterRevive::ShowCaptions()
{
    constexpr int32_t onTheSpot = 171;
    // With 9.2 seconds left this is 10: the label shows 10, while the buttons show "(9)", so that
    // they reach 0 during the last second.
    const int32_t seconds = static_cast<int32_t>(std::ceil(remainTime)); // counts the current second, too
    const auto withTime = [&](const std::string& caption) {
        return seconds == 0 ? caption : StringMng::Format("{0} ({1})", caption, seconds - 1);
    };
    _btnChargeRevive->label->setText(text(onTheSpot));
    _btnRevive->label->setText(withTime(reviveText));
    _btnExit->label->setText(withTime(exitText));
    _labelCount->setText(std::to_string(seconds));
}

void InterRevive::disabled()
{
    remainTime = 0;
    NGUIBehaviour::disabled();
}

void InterRevive::OnClose(bool bBack)
{
    if (bBack) return;
    // Stops a hidden wait as well, otherwise the dialog would reappear after it has been closed
    // for good.
    comesBack_.stop();
    NGUIBehaviour::OnClose(false);
}

// ---- Buttons

void InterRevive::OnStronger()
{
    open(page_);
    // Runs at EntityMgr and not at this window, because the task goes on after the dialog has
    // closed. It receives lostRate_ in order to restore it later.
    EntityMgr::instance()->startTask(askAgain(Ref(this), page_, lostRate_));
}

void InterRevive::OnChargeRevive()
{
    // Stops the countdown, which could otherwise request another kind of revival through
    // OnRevive() before the answer arrives.
    remainTime = 0;
    EntityMgr::instance()->ReqPlayerRespawn(1);
}

void InterRevive::OnRevive()
{
    remainTime = 0;
    const auto game = GameData::Inst();
    // Also serves the exit button and the end of the timer. In a war zone the character respawns
    // even if it counts as a dungeon; in other dungeons it leaves.
    const bool canLeave = game->isInDungeon() && !isWar(game->curZoneType);
    const auto entities = EntityMgr::instance();
    if (!canLeave)
        entities->ReqPlayerRespawn(0);
    else if (entities->_MyChar)
        entities->_MyChar->ExitDungeon({});
}
