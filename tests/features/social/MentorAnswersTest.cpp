/*
 * Tests the service's answers about mentor groups with plain clients, without any window. A client
 * registers as mentor, makes its group visible, and others apply and are accepted or refused; each
 * step returns a code, where 1 means success. The tests set grades, factions and times directly in
 * the player records to reach a case quickly. The groups live in the service's shared state and
 * its data folder, so a test can also restart the service and read them back.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Party.h"
#include "server/SharedState.h"

namespace server
{
namespace
{
class MentorAnswersTest : public testing::Test
{
protected:
    // Declared before the service, so it is destroyed after it: the service has its folder until
    // the end. It also outlives a service that a test replaces.
    const TemporaryFolder folder;
    std::unique_ptr<GameService> service = std::make_unique<GameService>(GameService::Options{.data = folder.path});

    // Holds a reference to a player that belongs to the service, so a Client must not be used
    // after its service is gone.
    struct Client : PlainClient
    {
        Player& player;
        Client(GameService& service, const std::string& name) : PlainClient(service), player(enter(name)) {}

        // Returns 0 for a player without a group. Applicants count as members here, not just
        // accepted disciples.
        uint32_t group() const
        {
            const MentorGroup* const group = service.sharedState->mentors.of(player);
            return group ? group->id : 0;
        }
        int32_t teach() { return ask<_PACKET_RESPONSE_REGIST_SABU>(_PACKET_REQUEST_REGIST_SABU{})->nReturnCode; }
        int32_t stop() { return ask<_PACKET_RESPONSE_UNREGIST_SABU>(_PACKET_REQUEST_UNREGIST_SABU{})->nReturnCode; }
        int32_t askToLearn(uint32_t group)
        {
            return ask<_PACKET_RESPONSE_REGIST_JEJA>(_PACKET_REQUEST_REGIST_JEJA{.dwSajeID = group})->nReturnCode;
        }
        int32_t answer(const Client& other, bool allow)
        {
            return ask<_PACKET_RESPONSE_ALLOW_JEJA>(
                       _PACKET_REQUEST_ALLOW_JEJA{
                           .dwSajeID = group(), .dwPlayerID = other.player.record.dwPlayerID, .nAllow = allow})
                ->nReturnCode;
        }
        // The reply has a fixed number of places. Those with a player ID of 0 are empty and are
        // skipped.
        std::vector<std::string> listed()
        {
            std::vector<std::string> names;
            for (const _SABU_LIST& each : ask<_PACKET_RESPONSE_SABU_LIST>(_PACKET_REQUEST_SABU_LIST{})->SabuList)
                if (each.dwPlayerID) names.push_back(each.szNickName.str());
            return names;
        }
        void show() { ask<_PACKET_RESPONSE_SABU_LIST_VISIBLE>(_PACKET_REQUEST_SABU_LIST_VISIBLE{.dwSajeID = group()}); }
    };
};
} // namespace

TEST_F(MentorAnswersTest, GroupIsLimitedToFiveMembersAndThreeDisciples)
{
    Client mentor(*service, "Gao"), first(*service, "Ah"), second(*service, "Bo"), third(*service, "Cai"),
        fourth(*service, "Ding"), fifth(*service, "En");
    using namespace ErrorCode;
    // A new player lacks the grade for teaching; grade 4 is enough.
    EXPECT_EQ(mentor.teach(), ERROR_CONDITION);
    mentor.player.point(ePOINT::GRADE) = 4;
    EXPECT_EQ(mentor.teach(), 1);
    EXPECT_EQ(mentor.teach(), ERROR_SAJE_ALEADY_SABU);
    EXPECT_EQ(first.askToLearn(99), ERROR_NOT_EXIST_SAJE);
    // Registering alone does not list a mentor. The group appears after show().
    EXPECT_TRUE(first.listed().empty());
    mentor.show();
    EXPECT_EQ(first.listed(), std::vector<std::string>{"Gao"});

    const uint32_t group = mentor.group();
    fifth.player.record.eFaction = eFACTION::FACTION_CHAOS;
    first.player.record.eFaction = mentor.player.record.eFaction = eFACTION::FACTION_ORDER;
    EXPECT_EQ(fifth.askToLearn(group), ERROR_INVALID_FACTION);
    fifth.player.record.eFaction = eFACTION::FACTION_ORDER;
    // Applicants take up places too: the mentor and these four make five, so the fifth player gets
    // ERROR_MAX_MEMBER though nobody has been accepted yet.
    for (Client* each : {&first, &second, &third, &fourth}) {
        each->player.record.eFaction = eFACTION::FACTION_ORDER;
        EXPECT_EQ(each->askToLearn(group), 1);
        EXPECT_EQ(each->all<_PACKET_BROADCAST_SAJE_UPDATE>().size(), 1u);
    }
    EXPECT_EQ(first.askToLearn(group), ERROR_ALEADY_SAJE);
    EXPECT_EQ(fifth.askToLearn(group), ERROR_MAX_MEMBER);
    EXPECT_TRUE(fifth.listed().empty());
    EXPECT_EQ(first.listed(), std::vector<std::string>{"Gao"}) << "the group stays visible to its applicants";
    // Waiting applicants are enough to keep the mentor from giving up the group.
    EXPECT_EQ(mentor.stop(), ERROR_JEJA_EXIST);
    EXPECT_EQ(first.answer(second, true), ERROR_NOT_SABU);
    EXPECT_EQ(mentor.answer(fifth, true), ERROR_NOT_SAJE_MEMEBER);

    // The third acceptance reaches the limit of disciples, which removes the fourth applicant. The
    // group then has four members, below the limit of five, so a new application fails with
    // ERROR_MAX_JEJA instead of ERROR_MAX_MEMBER.
    for (Client* each : {&first, &second, &third}) EXPECT_EQ(mentor.answer(*each, true), 1);
    EXPECT_EQ(fourth.group(), 0) << "the application ends when the group is full";
    EXPECT_EQ(fourth.all<_PACKET_BROADCAST_JEJA_REFUSED>().size(), 1u);
    EXPECT_EQ(fourth.askToLearn(group), ERROR_MAX_JEJA);
}

TEST_F(MentorAnswersTest, HidesInactiveMentors)
{
    Client mentor(*service, "Gao"), disciple(*service, "Ah");
    mentor.player.point(ePOINT::GRADE) = 4;
    mentor.player.record.eFaction = disciple.player.record.eFaction;
    mentor.teach();
    mentor.show();
    service->disconnect(mentor.connection);
    EXPECT_EQ(disciple.listed(), std::vector<std::string>{"Gao"});
    // Moves the time of leaving 60 days back, at 86400 seconds a day. Being offline alone does not
    // hide a mentor, as the check before shows.
    mentor.player.leftAt -= 60 * 86400;
    service->sharedState->pauseEnded = {}; // other players have been online meanwhile
    EXPECT_TRUE(disciple.listed().empty());
}

TEST_F(MentorAnswersTest, HuntingTogetherRaisesTheBondAndAbilities)
{
    {
        // The block ends both clients before the service they refer to is replaced.
        Client mentor(*service, "Gao"), disciple(*service, "Ah");
        mentor.player.point(ePOINT::GRADE) = 4;
        mentor.player.record.eFaction = disciple.player.record.eFaction;
        mentor.teach();
        disciple.askToLearn(mentor.group());
        // The disciple is still an applicant, so this hunt must not count. Otherwise the abilities
        // would rise one hunt too early, within the loop below.
        huntedTogether(mentor.player);
        mentor.answer(disciple, true);
        const float before = mentor.player.record.fAbility[+eABILITY::BATTLE_POWER];
        // A hunt counts for the whole group, whichever member reports it: 99 from the disciple and
        // 1 from the mentor give both a bond of 100, and only the last one raises the abilities.
        for (int i = 0; i < 99; ++i) huntedTogether(disciple.player);
        EXPECT_EQ(mentor.player.record.fAbility[+eABILITY::BATTLE_POWER], before);
        mentor.received.clear();
        huntedTogether(mentor.player);
        EXPECT_GT(mentor.player.record.fAbility[+eABILITY::BATTLE_POWER], before);
        EXPECT_EQ(mentor.all<_PACKET_BROADCAST_SAJE_UPDATE>().size(), 1u);
        // With the disciple out of the zone, the next hunt leaves the bond at 100.
        disciple.player.isInZone = false;
        huntedTogether(mentor.player);
    }
    // The old service must be gone before the new one opens the same folder. A plain assignment
    // would create the new one first.
    service.reset();
    service = std::make_unique<GameService>(GameService::Options{.data = folder.path});
    Client disciple(*service, "Ah");
    const auto info =
        disciple.ask<_PACKET_RESPONSE_SAJE_MEMBER_INFO>(_PACKET_REQUEST_SAJE_MEMBER_INFO{.dwSajeID = disciple.group()})
            ->SajeInfo;
    EXPECT_EQ(info.SajeMember[0].SajeData.nFeel, 100);
    EXPECT_EQ(info.SajeMember[1].SajeData.nFeel, 100);
    EXPECT_EQ(info.SajeMember[0].PassiveData[0].nPassiveID, 930102);
    // Only the disciple has entered again, so the first member, the mentor, is offline.
    EXPECT_EQ(info.SajeMember[0].nOnline, 0);
}

TEST_F(MentorAnswersTest, DeletedMentorEndsTheGroup)
{
    Client disciple(*service, "Ah");
    {
        Client mentor(*service, "Gao");
        mentor.player.point(ePOINT::GRADE) = 4;
        mentor.player.record.eFaction = disciple.player.record.eFaction;
        mentor.teach();
        disciple.askToLearn(mentor.group());
        mentor.answer(disciple, true);
        mentor.player.record.eState = eSTATE::STATE_UNREGIST;
    }
    // Taken while the disciple still has the bonus of the group, so that its loss shows at the
    // end.
    const float before = disciple.player.record.fAbility[+eABILITY::BATTLE_POWER];
    disciple.received.clear();
    Time::setFrameStep(0.1);
    Time::advance(60);
    // The deleted player is removed during this update, and the group ends with the player. The
    // disciple gets the same packet as a refused applicant.
    service->update();
    EXPECT_EQ(service->player("Gao"), nullptr);
    EXPECT_EQ(disciple.group(), 0);
    EXPECT_EQ(disciple.all<_PACKET_BROADCAST_JEJA_REFUSED>().size(), 1u);
    EXPECT_LT(disciple.player.record.fAbility[+eABILITY::BATTLE_POWER], before);
}
} // namespace server
