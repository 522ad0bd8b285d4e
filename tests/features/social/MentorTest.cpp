/*
 * Plays both sides of a mentor group: the player uses the teacher window, while Mei acts through a
 * plain client. The tests tap a button or send Mei's request, let time run so that replies and
 * broadcasts reach the window, and then compare tabs, rows, passive skills and battle power with
 * the service's groups. Some replies are dropped or delayed, to show that the window neither loses
 * its state nor applies an answer to the wrong mentor. Mei must be registered and listed before
 * the player can find her, which teach() does.
 */
#include "../../world/InZone.h"
#include "features/social/InterChattingMini.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Mentors.h"
#include "player/Passives.h"
#include "server/SharedState.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/MessageBox.h"

using enum eSAJEMEMBERSTATE;

/// Fixture for mentors and disciples, with a second player, Mei.
class MentorTest : public WithMei
{
protected:
    // Passive skills of a new group: the mentor gets the first, a disciple the second.
    static constexpr int32_t ofMentor = 930101, ofDisciple = 930201;
    const uint32_t me = player.record.dwPlayerID, her = mei.record.dwPlayerID;

    MentorTest() { MessageBox::Inst(); }

    static Ref<InterTeacher> teacher() { return window<InterTeacher>(NGType::Teacher); }
    static Ref<InterTeacher> open()
    {
        Pilot::openWindow("Teacher");
        run(1);
        return teacher();
    }
    // Describes the tabs in order, with one word and a space for each: "shown" is selected, "open"
    // can be selected, "closed" is disabled. Before the player has a group with a disciple, this
    // gives "shown closed ".
    static std::string tabs()
    {
        std::string tabs;
        for (const auto& toggle : teacher()->toggles)
            tabs += toggle->value() ? "shown " : toggle->isEnabled() ? "open " : "closed ";
        return tabs;
    }
    // The container also keeps rows that are not in use, so only active ones count.
    static std::vector<Ref<TeacherItemSearch>> rows(const Ref<UIReuseContainer>& list)
    {
        std::vector<Ref<TeacherItemSearch>> rows;
        list->GetData([&](int32_t, const Ref<GameObject>& row) {
            if (row->isActive()) rows.push_back(row->get<TeacherItemSearch>());
        });
        return rows;
    }
    static void agree()
    {
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Do you really want to part?");
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(2);
    }
    // Sends a request for another player and then lets time run, so that the player's client can
    // handle what the service broadcasts because of it.
    template <class Reply, class Request> int32_t ask(PlainClient& client, const Request& request)
    {
        const int32_t code = client.ask<Reply>(request)->nReturnCode;
        run(1);
        return code;
    }
    // Asks the service, not the client. Applicants already belong to the group; 0 means none.
    uint32_t groupOf(const server::Player& each) const
    {
        const server::MentorGroup* const group = service.sharedState->mentors.of(each);
        return group ? group->id : 0;
    }
    /// Registers Mei as a mentor.
    void teach()
    {
        mei.point(ePOINT::GRADE) = 4;
        EXPECT_EQ(ask<_PACKET_RESPONSE_REGIST_SABU>(client, _PACKET_REQUEST_REGIST_SABU{.dwPlayerID = her}), 1);
        EXPECT_EQ(ask<_PACKET_RESPONSE_SABU_LIST_VISIBLE>(client,
                                                          _PACKET_REQUEST_SABU_LIST_VISIBLE{.dwSajeID = groupOf(mei)}),
                  1);
    }
    // An allow of 1 accepts an applicant. With 0 the mentor removes a member, even an accepted
    // disciple.
    int32_t answer(PlainClient& mentor, uint32_t group, uint32_t disciple, int32_t allow)
    {
        return ask<_PACKET_RESPONSE_ALLOW_JEJA>(
            mentor, _PACKET_REQUEST_ALLOW_JEJA{.dwSajeID = group, .dwPlayerID = disciple, .nAllow = allow});
    }
    // Looks at the client's data, while power() reads the service's record. Tests use both to see
    // that the two sides agree.
    static bool knows(int32_t passive) { return FindPassive(GameData::Inst()->_UserData->PassiveData, passive); }
    static float power(const server::Player& each) { return each.record.fAbility[+eABILITY::BATTLE_POWER]; }
};

TEST_F(MentorTest, PlayerTeachesDiscipleAndUnregisters)
{
    const auto search = open()->uiTeacherSearch;
    EXPECT_EQ(tabs(), "shown closed ");
    EXPECT_FALSE(search->uiButtonRegister->isEnabled()) << "needs grade 4";
    // Sets the grade on the service and in the client's copy, as no packet announces this change.
    // UpdateData then makes the window read it.
    player.point(ePOINT::GRADE) = GameData::Inst()->_UserData->nPoint[+ePOINT::GRADE] = 4;
    search->UpdateData();
    tap(search->uiButtonRegister);
    // The group must be listed although the window closes right after the tap, so the request to
    // show it cannot depend on the open window.
    teacher()->OnClose(false);
    run(4);
    ASSERT_NE(groupOf(player), 0);
    EXPECT_TRUE(service.sharedState->mentors.of(player)->isListed) << "listed shortly after, even with a closed window";

    const auto list = client.ask<_PACKET_RESPONSE_SABU_LIST>(_PACKET_REQUEST_SABU_LIST{.dwPlayerID = her});
    ASSERT_EQ(list->SabuList[0].dwPlayerID, me);
    const uint32_t group = list->SabuList[0].dwSajeID;
    EXPECT_EQ(ask<_PACKET_RESPONSE_REGIST_JEJA>(client, _PACKET_REQUEST_REGIST_JEJA{.dwSajeID = group}), 1);
    bool hasNews = false;
    InterTeacher::CheckBadgePath([&](bool news) { hasNews = news; });
    EXPECT_TRUE(hasNews);
    open();
    EXPECT_FALSE(search->uiButtonRegisterCancel->isEnabled()) << "an applicant is waiting";
    const auto asking = rows(search->uiReuseContainer1);
    ASSERT_EQ(asking.size(), 1u);
    EXPECT_EQ(asking[0]->labelName->text(), "Mei");

    // Both get a passive skill.
    for (server::Player* each : {&player, &mei}) each->updateAbilities();
    // Measured after the abilities were calculated afresh, so that later differences come from the
    // passive skills alone and the values can be compared for equality once Mei has left.
    const float mine = power(player), hers = power(mei);
    tap(asking[0]->uiButtonAccept);
    run(1);
    EXPECT_EQ(tabs(), "open shown ");
    const auto& items = teacher()->uiTeacherManagement->teacherItems;
    EXPECT_EQ(items[0]->labelName->text() + items[1]->labelName->text(), player.record.szNickName.str() + "Mei");
    // The first row is the player's own as mentor, who cannot quit. For a disciple, the same
    // button on the mentor's row leaves the group.
    EXPECT_FALSE(items[0]->uiButtonQuit->object()->isActive());
    EXPECT_EQ(items[0]->skillSlot[0]->nSkillID, ofMentor);
    EXPECT_EQ(items[1]->skillSlot[0]->nSkillID, ofDisciple);
    EXPECT_TRUE(knows(ofMentor));
    EXPECT_GT(power(player), mine);
    EXPECT_GT(power(mei), hers);
    EXPECT_EQ(own->info->fAbility[+eABILITY::BATTLE_POWER], power(player));

    // The player hides from the list, and Mei leaves.
    tap(teacher()->toggles[0]);
    tap(search->uiButtonVisibleCancel);
    run(1);
    EXPECT_EQ(ask<_PACKET_RESPONSE_UNREGIST_JEJA>(client, _PACKET_REQUEST_UNREGIST_JEJA{.dwSajeID = group}), 1);
    // Without a disciple the second tab closes again, although the player stays registered and can
    // still return to the list.
    EXPECT_EQ(tabs(), "shown closed ");
    EXPECT_FALSE(knows(ofMentor));
    EXPECT_EQ(power(player), mine);
    EXPECT_EQ(power(mei), hers);
    run(3);
    tap(search->uiButtonVisible);
    EXPECT_TRUE(service.sharedState->mentors.of(player)->isListed);
    tap(search->uiButtonRegisterCancel);
    EXPECT_TRUE(service.sharedState->mentors.groups.empty());
    EXPECT_TRUE(search->uiButtonRegister->object()->isActive());
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(MentorTest, PlayerJoinsMentorAndLeaves)
{
    teach();
    const auto search = open()->uiTeacherSearch;
    // Reads the row again for each use, as the list may have been filled anew since the last tap.
    const auto master = [&] { return rows(search->uiReuseContainer2).at(0); };
    tap(master()->uiButtonRequest);
    ASSERT_EQ(groupOf(player), groupOf(mei));
    EXPECT_FALSE(master()->uiButtonRequest->object()->isActive());
    run(5);
    tap(master()->uiButtonCancel);
    EXPECT_EQ(groupOf(player), 0);
    run(5);
    tap(master()->uiButtonRequest);

    EXPECT_EQ(answer(client, groupOf(mei), me, 1), 1);
    EXPECT_EQ(tabs(), "closed shown ");
    EXPECT_TRUE(knows(ofDisciple));
    const auto leave = [&] {
        tap(teacher()->uiTeacherManagement->teacherItems[0]->uiButtonQuit);
        agree();
    };
    // The first attempt to leave gets no reply, so the client must keep the passive skill until
    // the service has confirmed the leave.
    service.script<_PACKET_REQUEST_UNREGIST_JEJA>(server::drop());
    leave();
    EXPECT_TRUE(knows(ofDisciple));
    // Gives the unanswered request time to end. The messages it leaves are closed one by one,
    // because the next question must be the one on top.
    run(20);
    while (MessageBox::top()) Pilot::press("MessagePopup.buttonDatas0.button"), run(0.5);
    leave();
    EXPECT_EQ(tabs(), "shown closed ");
    EXPECT_FALSE(knows(ofDisciple));
    EXPECT_EQ(groupOf(player), 0);

    // The mentor removes the player.
    run(5);
    tap(master()->uiButtonRequest);
    answer(client, groupOf(mei), me, 1);
    ASSERT_TRUE(knows(ofDisciple));
    // This time the mentor ends it. The player is told by a line in the chat and not by a message
    // box; the chat line may have a prefix, so only its end is compared.
    answer(client, groupOf(mei), me, 0);
    EXPECT_EQ(tabs(), "shown closed ");
    EXPECT_FALSE(knows(ofDisciple));
    EXPECT_FALSE(MessageBox::top());
    EXPECT_TRUE(InterChattingMini::Filtered().back()->chatMessage.message.ends_with("Mei is no longer your master."));
}

TEST_F(MentorTest, KeepsGroupWithoutReply)
{
    teach();
    tap(rows(open()->uiTeacherSearch->uiReuseContainer2).at(0)->uiButtonRequest);
    answer(client, groupOf(mei), me, 1);
    // Closing the window makes the next open() ask for the members again. That request is dropped,
    // and the window must still open with the group it already knows.
    teacher()->OnClose(false);
    service.script<_PACKET_REQUEST_SAJE_MEMBER_INFO>(server::drop());
    open();
    EXPECT_TRUE(teacher()->IsActive());
    EXPECT_EQ(tabs(), "closed shown ");
    EXPECT_TRUE(knows(ofDisciple));
}

TEST_F(MentorTest, RemovesUnregisteredMentorFromList)
{
    teach();
    const auto search = open()->uiTeacherSearch;
    const auto master = rows(search->uiReuseContainer2).at(0);
    // The player's list is not told about this, so the row kept in master now offers a mentor who
    // is gone. The failed request must remove it.
    EXPECT_EQ(ask<_PACKET_RESPONSE_UNREGIST_SABU>(client, _PACKET_REQUEST_UNREGIST_SABU{.dwPlayerID = her}), 1);
    tap(master->uiButtonRequest);
    run(0.5);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "There is no such master.");
    EXPECT_TRUE(rows(search->uiReuseContainer2).empty());
}

TEST_F(MentorTest, ReloadsMentorListAfterReconnect)
{
    using List = _PACKET_REQUEST_SABU_LIST;
    teach();
    // Drops the list request made by the given action, waits until the player is back in the zone,
    // and returns how many mentors are listed then. A result of 1 means that the list was
    // requested again without another tap.
    const auto breakLineBy = [&](const Action& ask) {
        service.script<List>(server::drop());
        ask();
        const auto search = teacher()->uiTeacherSearch;
        EXPECT_FALSE(search->labelNoHave2->isActive()) << "empty list is not confirmed";
        EXPECT_TRUE(waitFor([this] { return player.isInZone && hasArrived(); }));
        run(1);
        return rows(search->uiReuseContainer2).size();
    };
    EXPECT_EQ(breakLineBy([] { open(); }), 1u);
    EXPECT_EQ(breakLineBy([] { tap(teacher()->uiTeacherSearch->uiButtonRefresh); }), 1u);
}

TEST_F(MentorTest, LateReplyBelongsToRequestedMentor)
{
    teach();
    PlainClient his(service);
    server::Player& gao = his.enter("Gao");
    gao.point(ePOINT::GRADE) = 4;
    ask<_PACKET_RESPONSE_REGIST_SABU>(his, _PACKET_REQUEST_REGIST_SABU{});
    ask<_PACKET_RESPONSE_SABU_LIST_VISIBLE>(his, _PACKET_REQUEST_SABU_LIST_VISIBLE{.dwSajeID = groupOf(gao)});
    const auto search = open()->uiTeacherSearch;
    ASSERT_EQ(rows(search->uiReuseContainer2).size(), 2u);
    service.lag = 1;
    const auto row = rows(search->uiReuseContainer2)[0];
    // Copied before the swap, because the row shows the other mentor after UpdateData. The reply,
    // which lags behind, must be matched to this ID and not to the row's position.
    const uint32_t asked = row->sabuData.dwSajeID;
    tap(row->uiButtonRequest);
    std::swap(InterTeacher::SabuList[0], InterTeacher::SabuList[1]);
    search->UpdateData();
    run(3);
    EXPECT_EQ(groupOf(player), asked);
    // With an application pending, the list shrinks from two mentors to the one who was asked.
    ASSERT_EQ(rows(search->uiReuseContainer2).size(), 1u);
    EXPECT_EQ(rows(search->uiReuseContainer2)[0]->sabuData.dwSajeID, asked);

    // The player leaves the mentor, and closes the window before the reply.
    answer(groupOf(gao) == asked ? his : client, asked, me, 1);
    run(3);
    tap(teacher()->uiTeacherManagement->teacherItems[0]->uiButtonQuit);
    // Pressed directly instead of through agree(), which would run for 2 and let the reply in.
    // With a lag of 1, closing after 0.3 comes before it.
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.3);
    teacher()->OnClose(false);
    run(3);
    // The reply must change the client's data even though no window is open to receive it.
    EXPECT_FALSE(knows(ofDisciple));
    EXPECT_EQ(GameData::Inst()->_UserData->SajeData.dwSajeID, 0);
}
