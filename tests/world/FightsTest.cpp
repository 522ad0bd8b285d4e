/*
 * Plays fights between the client's own character and Mei, a second player: packets go out from
 * the service's side, and the tests check what the client makes of them in health, animation,
 * damage texts and windows. hits() and dies() send the packets, run() lets time pass, and the
 * entities are read afterwards. Both helpers leave the service's records alone, so the client's
 * health can differ from the record until the next packet with points arrives.
 */
#include "engine/Animator.h"
#include "engine/Scene.h"
#include "InZone.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "world/AnimationMgr.h"
#include "world/effects/AniEventTrigger.h"
#include "world/overhead/DamageText.h"
#include "world/overhead/UICanvas.h"

namespace
{
class FightsTest : public WithMei
{
protected:
    FightsTest()
    {
        EXPECT_TRUE(waitFor([this] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    }

    void dies(int32_t id)
    {
        player.send(_PACKET_BROADCAST_CREATURE_DIE{
            .nAttackID = mei.sequence, .nDeadID = id, .szNickName = "Mei", .szMunpaName = "Reed Boats"});
    }
    /// Tells the client the result of Mei's attack or heal: entity `id` is left with `hp` health points.
    void hits(int32_t id, int32_t hp, eDAMAGE damage = eDAMAGE::DAMAGE_HP, eJUDGE judge = eJUDGE::JUDGE_SUCCESS)
    {
        _PACKET_BROADCAST_HIT hit{.nAttackerID = mei.sequence, .nPoint = mei.record.nPoint};
        // The first victim entry stays at its defaults, so the client has to look past it to find
        // this one. The damage is 5 in each hit, and that is the number the texts show.
        hit.Victim[1] = {.nTargetID = id, .eJudge = judge, .eDamage = damage, .nDamage = 5};
        // Health is stated as the value left, not derived from the damage: after 90, a hit with 20
        // leaves 20 and not 85.
        hit.Victim[1].nPoint[+ePOINT::HP] = hp;
        player.send(hit);
    }
    /// Counts the visible damage texts of this type.
    static size_t shown(eDamageText type)
    {
        return std::ranges::count_if(UICanvas::Get()->arrayDamageText.at(+type).list,
                                     [](const auto& number) { return number->text->isVisible(); });
    }
    static const std::string& stateOf(const Entity& entity) { return entity._animationMgr->_animator->state(); }
};
} // namespace

TEST_F(FightsTest, DeadPlayerDisappearsUnlessRevived)
{
    const Ref<Entity> figure = figureOf(mei);
    hits(mei.sequence, 0);
    dies(mei.sequence);
    run(0.3);
    EXPECT_EQ(stateOf(*figure), "Die");
    mei.record.Pos.vPos.x += 3;
    player.send(_PACKET_BROADCAST_CREATURE_ADD{.eCreatureType = Vantor::Enum::eCREATURETYPE::CREATURE_PC,
                                               .nSequenceID = mei.sequence,
                                               .Move = mei.creature().Move});
    // Longer than the 2 seconds in which a dead figure goes, as tested below, so a removal still
    // pending from the first death would show here.
    run(3);
    ASSERT_TRUE(figure) << "the revived player has disappeared";
    EXPECT_FALSE(figure->_bIsDead);
    EXPECT_EQ(stateOf(*figure), "Armed_Wait");
    EXPECT_TRUE(figure->distanceCheck(Vector3(mei.record.Pos.vPos), 0.5f))
        << "the revived player is at the old position";

    // The repeated message must neither remove the figure early nor keep it: it is there after 1.5
    // seconds and gone after 2.
    dies(mei.sequence);
    dies(mei.sequence);
    run(1.5);
    EXPECT_TRUE(figure);
    run(0.5);
    EXPECT_FALSE(figure);
}

TEST_F(FightsTest, NotificationsAfterAHitOverrideItsValues)
{
    const float before = own->info->fAbility[+eABILITY::HEALTH_POINT];
    // This hit holds the points from before the experience is added. No frame is run between the
    // two calls, so the client must end up with the later, higher values and must not show a loss.
    player.send(_PACKET_BROADCAST_HIT{.nAttackerID = own->_ID, .nPoint = player.record.nPoint});
    player.addExperience(200'000);
    run(0.5);
    EXPECT_GT(own->curHp, before);
    EXPECT_EQ(own->curHp, player.point(ePOINT::HP));
    EXPECT_EQ(shown(eDamageText::HPLoss), 0u);
    EXPECT_EQ(service.count<_PACKET_REQUEST_DRINK_POTION>(), 0) << "health is full";

    // Only the client learns of the 50; the record keeps its points, and the heal packet brings
    // them back.
    hits(own->_ID, 50);
    player.send(_PACKET_BROADCAST_CREATURE_HEAL{.nCreatureID = own->_ID, .nPoint = player.record.nPoint});
    run(0.5);
    EXPECT_EQ(own->curHp, player.point(ePOINT::HP));
}

TEST_F(FightsTest, ReviveWindowOpensAfterACutScene)
{
    const auto windows = NGUIManager::instance();
    const auto scene = windows->GetUI(NGType::CameraTween, true);
    scene->OnOpen();
    dies(own->_ID);
    run(4);
    EXPECT_FALSE(windows->IsLoadedOpened(NGType::Revive));
    scene->OnClose(false);
    ASSERT_TRUE(waitFor([&] { return windows->IsLoadedActive(NGType::Revive); }, 2));
    EXPECT_NE(Pilot::text("InterRevive._labelTitle").find("Mei"), std::string::npos);
}

TEST_F(FightsTest, HitsChangeHealthAndAnimation)
{
    using enum eDAMAGE;
    using enum eJUDGE;
    constexpr int32_t id = 1'000'000,
                      wildBoar = 3001; // `id`: not known to the service, so that the creature stands still
    entities->InsertNPC(id, wildBoar);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
    const auto boar = entities->FindID(id);
    boar->SetPos(own->entityGO->worldPosition(), {}, false);
    boar->SetVisible(true);
    // The rows act on the same boar in turn. A heal and a miss cause no flinch, and neither does
    // the hit that leaves no health; the health value counts even where the judgement is a miss.
    const struct
    {
        int32_t hp;
        eDAMAGE damage;
        eJUDGE judge;
        bool flinches;
    } cases[] = {{70, DAMAGE_HP, JUDGE_SUCCESS, true},
                 {70, DAMAGE_HP, JUDGE_MISS, false},
                 {90, HEAL_HP, JUDGE_MISS, false},
                 {20, DAMAGE_HP, JUDGE_CRITICAL, true},
                 {0, DAMAGE_HP, JUDGE_SUCCESS, false}};
    for (const auto& [hp, damage, judge, flinches] : cases) {
        hits(id, hp, damage, judge);
        // Polling catches a short animation at whatever moment it plays; rows without a flinch
        // wait the full second.
        EXPECT_EQ(waitFor([&] { return stateOf(*boar) == "Hurt"; }, 1), flinches) << hp;
        EXPECT_EQ(boar->curHp, hp);
        run(1);
    }
    // The attacker is hidden.
    figureOf(mei)->bVisible = false;
    // Thresholds of 0 keep automatic potions from raising the health of 7 before it is read.
    GameData::userSetting.autoPotionHPValue = GameData::userSetting.autoPotionMPValue = 0;
    hits(own->_ID, 7);
    run(0.3);
    EXPECT_EQ(own->curHp, 7);
    EXPECT_EQ(stateOf(*own), "Armed_Wait");
}

TEST_F(FightsTest, DamageNumbersRiseFromTheVictim)
{
    using enum eDAMAGE;
    using enum eJUDGE;
    figureOf(mei)->SetPos(own->entityGO->worldPosition(), {}, false);
    const struct
    {
        int32_t victim;
        eDAMAGE damage;
        eJUDGE judge;
        eDamageText type;
        std::string text;
    } cases[] = {{mei.sequence, DAMAGE_HP, JUDGE_SUCCESS, eDamageText::Hit, "5"},
                 {own->_ID, DAMAGE_HP, JUDGE_SUCCESS, eDamageText::MyHit, "5"},
                 {own->_ID, DAMAGE_HP, JUDGE_CRITICAL, eDamageText::Critical, "5"},
                 {own->_ID, HEAL_HP, JUDGE_SUCCESS, eDamageText::Heal, "5"},
                 {own->_ID, DAMAGE_HP, JUDGE_MISS, eDamageText::Miss, TableHelper::GetString(238)}};
    for (const auto& [victim, damage, judge, type, text] : cases) {
        hits(victim, 50, damage, judge);
        run(0.3);
        ASSERT_EQ(shown(type), 1) << +type;
        const auto number = Scenes::findObject(text);
        ASSERT_TRUE(number) << text;
        const auto label = number->get<DamageText>()->text->object();
        const Vec3 before = label->worldPosition();
        run(0.2);
        EXPECT_GT((label->worldPosition() - before).length(), 2) << +type;
        // Two seconds after the hit the text must be gone; otherwise the next row with a "5" could
        // find this one.
        run(1.5);
        EXPECT_EQ(shown(type), 0) << +type;
    }

    // The first of three labels is reused shortly before its end, and then shows for its full time.
    for (int i = 0; i < 4; ++i) {
        hits(own->_ID, 50, DAMAGE_HP, JUDGE_CRITICAL);
        run(0.4);
    }
    // The hits come at 0, 0.4, 0.8 and 1.2 seconds, and the check at 2.3. The third text is then
    // 1.5 seconds old and over, while the fourth, on the first one's label, is 1.1 seconds old and
    // still visible.
    run(0.7);
    EXPECT_EQ(shown(eDamageText::Critical), 1);
    EXPECT_FALSE(DamageText::Add(own->entityGO, {}, "5", static_cast<eDamageText>(3)));

    // Players that show only their name have no numbers.
    constexpr int32_t onlyNames = 6;
    run(3);
    for (const int32_t filter : {onlyNames, 0}) {
        GameData::userSetting.playerFilter = filter;
        hits(mei.sequence, 50);
        run(0.2);
        EXPECT_EQ(shown(eDamageText::Hit), filter == onlyNames ? 0 : 1);
    }
}

TEST_F(FightsTest, ReportsOnlyOwnHits)
{
    constexpr int32_t twoBlows = 20202;
    // Mei goes first, as the count is not reset in between: it stays 0 through her attack, is 1
    // after the first blow of the own character and 2 after the second.
    for (const Ref<Entity>& fighter : {Ref<Entity>(figureOf(mei)), Ref<Entity>(own)}) {
        fighter->_AniTrigger->_attackKey = 5;
        fighter->_animationMgr->SetAttack(twoBlows, 1, 1);
        run(0.6);
        EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_HIT>(), fighter == own);
        run(1);
    }
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_HIT>(), 2);
    EXPECT_EQ(service.last<_PACKET_REQUEST_PLAYER_HIT>()->nAttackKey, 5);
    EXPECT_EQ(service.last<_PACKET_REQUEST_PLAYER_HIT>()->nType, 0);
}

TEST_F(FightsTest, DeathClosesDialogsAndOpensTheReviveWindow)
{
    MessageBox::Inst();
    MessageBox::Set("Leave the party?");
    run(0.2);
    EXPECT_TRUE(MessageBox::top());
    dies(own->_ID);
    run(1);
    EXPECT_EQ(stateOf(*own), "Die");
    EXPECT_TRUE(MessageBox::top());
    run(1);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_TRUE(NGUIManager::instance()->IsLoaded(NGType::Revive));
    EXPECT_EQ(own->killmeID, mei.sequence);
    EXPECT_EQ(own->killmeName, "Mei");
    EXPECT_EQ(own->killmeMunpaName, "Reed Boats");
    // Unlike Mei's figure, which is gone 2 seconds after her death, the own character stays in the
    // world.
    EXPECT_TRUE(entities->_MyChar);
    EXPECT_TRUE(entities->CreatureDeadList.empty());
}
