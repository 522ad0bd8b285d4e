/*
 * Plays a dialogue from a list of line ids and reports its end through `finish`. OnOpenTalk()
 * stores the list before it calls Greet(), which reads it to find the characters for the camera,
 * and then ShowTalk() shows the first line. Taps and the timeout both move on through ShowTalk(),
 * which closes the window once the index passes the end of the list. OnClose() undoes the scene
 * with the speaker and rotation that Greet() stored.
 */
#include "features/quests/InterNpcTalk.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Time.h"
#include "engine/ui/Typewriter.h"
#include "engine/ui/UIRoot.h"
#include "features/quests/QuestManager.h"
#include "player/GameData.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"
#include "world/overhead/UIEntityText.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterNpcTalk.prefab", InterNpcTalk)
using TalkType = InterNpcTalk::TalkType;
COMPONENT(TalkType)
} // namespace

void InterNpcTalk::TalkType::Clear()
{
    labelName->setText("");
    labelTalk->setText("");
    goNext->setActive(false);
}

void InterNpcTalk::OnOpenTalk(const std::vector<uint32_t>& listTalk, Callback<void(bool)> finish,
                              const Ref<Entity>& entity)
{
    // An empty list counts as a completed dialogue: `finish` gets true at once and the window does
    // not open.
    if (listTalk.empty()) return finish(true);
    QuestManager::instance()->_isNpcTalking = true;
    OnOpen();
    this->listTalk = listTalk;
    this->finish = std::move(finish);
    Greet(entity);
    ShowTalk(0);
}

/// Shows a past dialogue again. This does not count as talking to an NPC.
void InterNpcTalk::OpenAgain(const std::vector<uint32_t>& listTalk)
{
    OnOpenTalk(listTalk, {}, nullptr);
    // OnOpenTalk() has just set this flag, so it has to be reset after that call.
    QuestManager::instance()->_isNpcTalking = false;
    turnsByItself_ = false;
}

namespace
{
/// Tries to move the own character away from the speaker if they stand too close together for a dialogue.
void makeRoom(const Ref<EntityMyself>& own, const Vec3& speaker)
{
    constexpr float slack = 0.3f, free = 0.8f, step = 25; // metres, metres, degrees
    constexpr int places = 14;                            // straight back first, then alternating to the right and left
    const float apart = own->TalkRange() - 0.1f;
    // Being a little too close is tolerated. With a talk range of 3, `apart` is 2.9, and the
    // character moves only if it is within 2.6 of the speaker.
    if (!own->distanceCheck(speaker, apart - slack)) return;
    const Vec3 here = own->carrier().entityGO->worldPosition();
    Vec3 way{here.x - speaker.x, 0, here.z - speaker.z};
    // Standing almost on top of the speaker gives no usable direction, so the character's own
    // backward direction is taken.
    if (way.length() < 0.1f) way = own->carrier().entityGO->worldRotation() * Vec3(0, 0, -1);
    const auto isTaken = [&](const Vec3& place) {
        return std::ranges::any_of(EntityMgr::instance()->EntityList, [&](const Held<Entity>& other) {
            return other.get() != own.get() && other->entityGO && other->distanceCheck(place, free);
        });
    };
    for (int i = 1; i <= places; ++i) {
        // Integer division drops the fraction: i = 1 gives 0 degrees, 2 gives 25, 3 gives -25, 4
        // gives 50, and 14 gives 175.
        const float aside = step * static_cast<float>(i % 2 ? -i / 2 : i / 2);
        const Vec3 place = speaker + Quat::euler({0, aside, 0}) * way.normalized() * apart;
        const WalkPath path = Navigation::path(here, place);
        // A place needs a complete path no longer than three times `apart`, and no other entity
        // within `free`. If all 14 places fail, the character stays where it is.
        if (path.status != WalkPath::Complete || path.length() > 3 * apart || isTaken(place)) continue;
        const Ref<Entity> target = own->curaction.target;
        own->Warp(path.corners.back());
        // Puts the saved target back, so that the character still has it after Warp().
        own->curaction.target = target;
        return own->MoveStop(); // sends the position to the server
    }
}
} // namespace

/// Turns the speaker and the own character to each other, and starts a camera close-up of the dialogue.
void InterNpcTalk::Greet(const Ref<Entity>& entity)
{
    const auto own = EntityMgr::instance()->_MyChar;
    currentTalkEntity = QuestManager::instance()->lastSpeaker = entity;
    if (!entity || !entity->entityGO || !own || !own->entityGO) return;
    const auto& model = entity->entityGO;
    // Comes before the turns below, because they need the character's final position.
    makeRoom(own, model->worldPosition());
    // Has to be read before LookAt() turns the speaker, as OnClose() restores this rotation.
    talkEntityRotation = model->worldRotation();
    const Vec3 player = own->entityGO->worldPosition();
    entity->LookAt({player.x, model->worldPosition().y, player.z});
    entity->_animationMgr->SetTalk(true);
    own->carrier().LookAt(model->worldPosition());
    own->_animationMgr->SetTalk(true);

    constexpr float near = 5;
    std::vector<Ref<Entity>> talkers{entity, own};
    // Other characters with a line in this dialogue join the shot if they stand within `near` of
    // the speaker. Each is added once, even with several lines.
    for (const uint32_t id : listTalk) {
        const auto* const line = TableManager::instance()->mTableQuestTalk.Find(static_cast<int32_t>(id));
        const auto other = line ? EntityMgr::instance()->GetEntityFromNPC_ID(line->dwCreatureIndex) : nullptr;
        if (other && other->distanceCheck(model->worldPosition(), near) &&
            std::ranges::find(talkers, other) == talkers.end())
            talkers.push_back(other);
    }
    GameData::Inst()->gamemain->cameramanager->FollowEntity(model, talkers);
}

void InterNpcTalk::OnClose(bool bBack)
{
    if (!IsOpened()) return;
    turnsByItself_ = true;
    QuestManager::instance()->lastTalkEnd = Time::game();
    // Empties the member before the call, so that one dialogue cannot report its end twice.
    std::exchange(finish, {})(bBack);
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    if (const auto field = GameData::Inst()->gamemain; field && field->cameramanager)
        field->cameramanager->FollowEntity(nullptr);
    if (const auto own = EntityMgr::instance()->_MyChar) own->_animationMgr->SetTalk(false);
    if (currentTalkEntity && currentTalkEntity->entityGO) {
        currentTalkEntity->entityGO->setWorldRotation(talkEntityRotation);
        currentTalkEntity->_animationMgr->SetTalk(false);
    }
    currentTalkEntity = nullptr;
}

// ---- Lines

void InterNpcTalk::ShowTalk(size_t n)
{
    if (n >= listTalk.size()) return OnClose(true);
    auto& tables = *TableManager::instance();
    const auto id = static_cast<int32_t>(listTalk[n]);
    const _TABLE_QuestTalk* const line = tables.mTableQuestTalk.Find(id);
    // An id without a row is logged and skipped. If no later id has a row either, the dialogue
    // closes as completed.
    if (!line) {
        Log::warning(StringMng::Format("_TABLE_QuestTalk Index: {0}", id));
        return ShowTalk(n + 1);
    }
    curTalk = n;
    fTime = fDelay;
    const auto& box = talkType[0];
    // A line with creature index 0 sets no name, so the name from the previous line has to be
    // removed first.
    box->Clear();
    const auto own = EntityMgr::instance()->_MyChar;
    box->labelTalk->setText(StringMng::Format(line->StoryText(), own ? own->info->szName.ToString() : ""));
    box->labelTalk->object()->getOrAdd<Typewriter>()->restart();
    if (line->dwCreatureIndex != 0) box->labelName->setText(TableHelper::GetCreatureName(line->dwCreatureIndex));
    box->goNext->setActive(n + 1 < listTalk.size());
}

bool InterNpcTalk::isTyping() const { return talkType[0]->labelTalk->object()->getOrAdd<Typewriter>()->isTyping(); }

void InterNpcTalk::afterUpdated()
{
    if (!IsOpened() || !turnsByItself_ || isTyping()) return;
    // The countdown waits for the typewriter, so that a line stays for the full `fDelay` after its
    // last letter.
    fTime -= Time::step();
    if (fTime < 0) ShowTalk(curTalk + 1);
}

void InterNpcTalk::OnNext()
{
    Analytics::LogEvent("quest_npctalk_next");
    if (isTyping())
        talkType[0]->labelTalk->object()->get<Typewriter>()->finish();
    else
        ShowTalk(curTalk + 1);
}

void InterNpcTalk::OnSkip()
{
    Analytics::LogEvent("quest_npctalk_skip");
    skipButton->object()->setActive(false);
    OnClose(true);
}

void InterNpcTalk::SetUpperBg()
{
    constexpr float part = 0.21f; // part of the screen height
    const auto height = static_cast<float>(UIRoot::find()->activeHeight());
    // Positions count from the screen centre to the centre of the bar. With a screen height of
    // 1000 and a bar height of 300, the bar starts at 650, just out of view, and ends at 440. Its
    // lower edge is then at 290, which covers the top 210, or 21 % of the screen.
    const float above = (height + static_cast<float>(upperBg->object()->get<Widget>()->height())) / 2;
    upperBg->from = {0, above, 0};
    upperBg->to = {0, above - part * height, 0};
    Tweener::replay(upperBg->object());
}
