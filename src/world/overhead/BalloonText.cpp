/*
 * Shows a speech balloon for an entity and fades it out. BalloonTextCtrl starts a line when the
 * entity comes near and ends it when the entity leaves; ShowBalloonText picks the line from the
 * tables, and Say displays it. Say schedules FadeOutBalloon, which schedules Hide, so a new line
 * must first cancel the pending calls of the last one, or they would hide it early.
 */
#include "world/overhead/BalloonText.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "engine/ui/TweenAlpha.h"
#include "features/quests/QuestManager.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/TextRows.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "world/EntityMgr.h"
#include "world/overhead/Exclamation.h"
#include "world/overhead/FreeScreen.h"
#include "world/overhead/UIEntityText.h"

void BalloonText::BalloonTextCtrl(const Ref<Entity>& en, float dis)
{
    constexpr float _activeBalloonDistance = 10;
    const bool isNear = dis < _activeBalloonDistance;
    // Acts only on a change: mEntity is the entity whose approach has been handled, so a line is
    // not repeated while it stays near.
    if (isNear == (mEntity == en)) return;
    if (!isNear) {
        mEntity = nullptr;
        CancelCall({this, &BalloonText::FadeOutBalloon});
        // A pending Hide means that the fade is already running. Starting it again would make the
        // balloon jump back to full opacity.
        if (object()->isOn() && !IsCallPending({this, &BalloonText::Hide})) FadeOutBalloon();
        return;
    }
    // Both returns below leave mEntity as it is, so the next call tries again.
    if (!mayInterrupt(anythingBut(PlayerActivity::Talk | PlayerActivity::Hint | PlayerActivity::ZoneChange |
                                  PlayerActivity::Writing)))
        return;
    const auto quest = QuestManager::instance()->_mainQeust;
    if (quest && EntityMgr::instance()->GetEntityFromNPC_ID(quest->Target) == en) return; // says something else
    mEntity = en;
    ShowBalloonText(en);
}

void BalloonText::ShowBalloonText(const Ref<Entity>& en)
{
    if (const auto mark = en->entityText->exclamation; mark && mark->object()->isOn()) return;
    const auto tables = TableManager::instance();
    const _TABLE_CREATURE* const row = tables->mTableCreature.Find(en->_TblID);
    const _TABLE_BUBBLE_SAY* const lines = row ? tables->mTableBubbleSay.Find(row->dwBubbleSayID) : nullptr;
    const _TABLE_BUBBLE_SAY_STRING* const line =
        lines ? tables->mTableBubbleSayString.Find(RandomSay(lines->dwID)) : nullptr;
    if (!line) return;

    ChangeBalloonType(line->dwShapeType);
    Say(line->Message(), static_cast<float>(row->dwBubbleIntervalTime));
}

void BalloonText::Say(const std::string& words, float seconds)
{
    CancelCalls(this); // end of the last line
    SetData(StringMng::Format(words, user().szNickName));
    // The fade is part of the given time: a line of 5 seconds with a fade of 0.5 would start to
    // fade after 4.5. A line shorter than the fade starts to fade at once.
    CallAfter(std::max(seconds - balloonFadeDuration, 0.0f), {this, &BalloonText::FadeOutBalloon});
}

void BalloonText::StepAside(FreeScreen& screen)
{
    constexpr float perSecond = 8;
    const Vec3 aside = object()->position();
    const auto corners = image->worldCorners();
    // The area without the present shift, so that the room found is measured from the balloon's
    // home place and shifts do not add up.
    const Rect wanted{corners[0].x - aside.x, corners[0].y - aside.y, corners[2].x - aside.x, corners[2].y - aside.y};
    const Vec3 better(screen.makeRoom(wanted));
    // A new line jumps to its place, and later calls glide: a step of 0.025 seconds covers 0.2 of
    // the remaining way, so a distance of 50 shrinks to 40, then 32. The limit of 1 prevents
    // overshooting after a long frame.
    const float way = std::exchange(isNew_, false) ? 1 : std::min(perSecond * Time::realStep(), 1.0f);
    const Vec3 place = lerp(aside, better, way), end = tail->object()->position();
    const float corner = static_cast<float>(image->width() - tail->width()) / 2;
    object()->setPosition(place);
    // The tail moves against the balloon to keep its place, but not past the balloon's edge: with
    // widths of 200 and 20, a shift of 30 puts it at -30, and a shift of 120 at -90. The image
    // must not be narrower than the tail, as std::clamp needs ordered limits.
    tail->object()->setPosition({std::clamp(-place.x, -corner, corner), end.y, end.z});
}

int32_t BalloonText::RandomSay(int32_t ID)
{
    static int lastBalloonRandomNum = 0;
    const _TABLE_BUBBLE_SAY* const row = TableManager::instance()->mTableBubbleSay.Find(ID);
    if (!row) return 0;
    // The remainder keeps the index within the three lines: 2 plus a random 2 gives 1, which is
    // dwSay02. The last index is shared by all balloons.
    lastBalloonRandomNum = (lastBalloonRandomNum + Random::range(1, 3)) % 3;
    return std::array{row->dwSay01, row->dwSay02, row->dwSay03}.at(lastBalloonRandomNum);
}

void BalloonText::SetData(const std::string& str)
{
    constexpr int widest = 280, room = 14;
    object()->setActive(true);
    // The text is first measured without a limit, so short words get a narrow balloon: a width of
    // 100 gives an image of 128. Wider text is fixed at 280 and grows in height instead.
    text->setOverflow(Label::Overflow::Free);
    text->setText(str);
    if (text->width() > widest) {
        text->setOverflow(Label::Overflow::Height);
        text->setWidth(widest);
    }
    image->setSize(text->width() + 2 * room, text->height() + 2 * room);
    BalloonFade(0, 1, 0.3f);
    isNew_ = true;
}

void BalloonText::ChangeBalloonType(int32_t type)
{
    // Remembers the original sprite before the first change, as types other than 2 and 3 return to
    // it.
    if (usualImage_.empty()) usualImage_ = image->spriteName();
    image->setSpriteName(type == 2 ? balloonImg[0] : type == 3 ? balloonImg[1] : usualImage_);
}

void BalloonText::BalloonFade(float startAlpha, float endAlpha, float duration)
{
    const auto fade = image->object()->getOrAdd<TweenAlpha>(); // also fades the text
    fade->ignoresPause = true;
    fade->setValue(startAlpha);
    fade->playTo(endAlpha, duration);
}

void BalloonText::FadeOutBalloon()
{
    BalloonFade(1, 0, balloonFadeDuration);
    // Until this call runs, its pending state tells BalloonTextCtrl that the balloon is fading
    // out.
    CallAfter(balloonFadeDuration, {this, &BalloonText::Hide});
}

void BalloonText::Hide() { object()->setActive(false); }
