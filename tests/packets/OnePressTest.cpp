// Controls send one request per tap, and ignore further taps until the reply.

#include "core/CoroutineAgent.h"
#include "engine/Http.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "features/shop/InterPriceMessage.h"
#include "GameServer.h"
#include "net/protocol/packets/Party.h"
#include "net/SessionService.h"
#include "Pilot.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UIButtonPress.h"

namespace
{
using Join = _PACKET_RESPONSE_PARTY_JOIN;

// Builds controls that a simulated finger can tap. Each test compares the taps with the requests
// that reach the server, and calls reply() when an answer should arrive.
class OnePressTest : public GameServer
{
protected:
    OnePressTest() { root->add<Panel>(); }

    // The sprite and the touch area are added before the control, and one frame runs before the
    // control is handed out. Use different x values for controls that exist together, or they lie
    // on top of each other.
    template <class Control = Button> Ref<Control> make(float x = 0)
    {
        const auto object = GameObject::create("control", root);
        object->setPosition({x, 0});
        object->add<Sprite>();
        TouchArea::on(object);
        const auto control = object->add<Control>();
        Frame::run();
        return control;
    }
    // Each request uses the same onReply listener, so replies counts the answers to all of them.
    Action join()
    {
        return [this] { packets.Send_ReqPartyJoin(onReply, 7); };
    }
    /// Taps `button`. Returns the number of requests that the client has sent since the last call of received().
    size_t tap(const Ref<Button>& button)
    {
        finger.tap(button->object());
        return received().size();
    }
    void reply() { say(Join{.nReturnCode = 1}); }

    const Ref<GameObject> root = GameObject::create("root")->add<UIRoot>()->object();
    const PacketListener<Join> onReply = [this](const Held<Join>&) { return ++replies; };
    int replies = 0;
    Finger finger;
};
} // namespace

TEST_F(OnePressTest, SecondTapBeforeTheReplySendsNothing)
{
    const auto button = make();
    button->onClick.add(join());
    EXPECT_EQ(tap(button), 1u);
    EXPECT_EQ(tap(button), 0u);
    reply();
    EXPECT_EQ(tap(button), 1u);

    // Taps that begin before the reply, or while another finger presses the button, do not count either.
    finger.press(button->object());
    reply();
    finger.release();
    EXPECT_EQ(received().size(), 0u);
    Finger another(1);
    // While the second finger holds the button, the first finger's tap counts once. Lifting the
    // second finger adds nothing.
    another.press(button->object());
    EXPECT_EQ(tap(button), 1u);
    another.release();
    EXPECT_EQ(received().size(), 0u);

    hangUp();
    connect();
    EXPECT_EQ(tap(button), 1u) << "the lost connection ends the wait";
    // The wait is measured from the last tap: at 4.5 seconds the button is still blocked, and at 5
    // it is free.
    run(4.5);
    EXPECT_EQ(tap(button), 0u);
    run(0.5);
    EXPECT_EQ(tap(button), 1u) << "the wait ends after five seconds";
    // Two requests are open now, the first already five seconds old. One reply is enough to
    // release the button.
    reply();
    EXPECT_EQ(tap(button), 1u) << "the reply belonged to the earlier request";
}

TEST_F(OnePressTest, TapRightAfterTheReplySendsNothing)
{
    const auto button = make();
    button->onClick.add(join());
    // The tap after the reply must be ignored whether the reply came at once or took two seconds.
    for (const double lag : {0, 2}) {
        EXPECT_EQ(tap(button), 1u) << "a new tap";
        run(lag);
        reply();
        // Switching the object off and on must not make the button forget that a reply has just
        // arrived.
        button->object()->setActive(false); // as when its row is refilled
        button->object()->setActive(true);
        // Presses the place where make() puts the button, not the button object itself.
        finger.pressAt({0, 0});
        finger.release();
        EXPECT_EQ(received().size(), 0u) << lag;
    }
}

TEST_F(OnePressTest, ReplyToAnEarlierRequestDoesNotReleaseTheButton)
{
    const auto button = make();
    button->onClick.add(join());
    // This request does not come from the button but is first in line, so the first reply belongs
    // to it. The button stays blocked until the second.
    packets.Send_ReqPartyJoin(onReply, 7);
    // Drops the request above from the count, so that the next tap counts only its own.
    received();
    EXPECT_EQ(tap(button), 1u);
    reply();
    EXPECT_EQ(tap(button), 0u) << "the reply belonged to the earlier request";
    reply();
    EXPECT_EQ(tap(button), 1u);
}

TEST_F(OnePressTest, RequestsWithoutAListenerDoNotBlockTheButton)
{
    int presses = 0;
    const auto button = make();
    // The sum tells whether the button was blocked: 3 means that each tap sent a request, although
    // no reply arrived in between.
    const auto tapThreeTimes = [&](const Action& action) {
        button->onClick.clear();
        button->onClick.add(action);
        return tap(button) + tap(button) + tap(button);
    };
    EXPECT_EQ(tapThreeTimes([&] { ++presses; }), 0u);
    EXPECT_EQ(presses, 3);
    EXPECT_EQ(tapThreeTimes([&] { packets.Send_ReqPcInfo(7); }), 3u) << "the request has no reply of its own";
    EXPECT_EQ(tapThreeTimes([&] { packets.Send_ReqPartyJoin({}, 7); }), 3u) << "no listener waits for the reply";

    // Held buttons repeat at their own pace.
    button->onClick.clear();
    // Handlers of onPress are not held back by an open request, unlike those of onClick.
    button->onPress.add(join());
    EXPECT_EQ(tap(button) + tap(button) + tap(button), 3u);
}

TEST_F(OnePressTest, SwitchingTabsSendsARequestEachTime)
{
    const std::array tabs{make<Toggle>(-200), make<Toggle>(200)};
    for (const auto& tab : tabs) {
        // Tabs of one group switch each other off, so one tap changes both. The handler checks the
        // value, and only the tab that was switched on sends. No reply arrives between the taps,
        // yet each must send.
        tab->group = 7;
        tab->onChange.add([this, tab] {
            if (tab->value()) join()();
        });
    }
    for (int i : {0, 1, 0, 1}) {
        EXPECT_EQ(tap(tabs[i]), 1u);
        EXPECT_TRUE(tabs[i]->value());
    }
}

TEST_F(OnePressTest, DialogAnswerBlocksTheButtonThatOpenedIt)
{
    NGUIManager::LoadManager();
    run(0.5);
    MessageBox::Inst();
    const auto price = NGUIManager::instance()->GetUI<InterPriceMessage>(NGType::PriceMessage, true);
    price->onDone = [pay = join()](int32_t) { pay(); };
    // Each entry has the path of the button that confirms and the action that opens its dialog.
    // Both dialogs send the same request when confirmed.
    const std::pair<const char*, Action> questions[] = {
        {"MessagePopup.buttonDatas1.button",
         [&] {
             MessageBox::Set(
                 "Buy it?", [pay = join()](bool) { pay(); }, 0, MessageBox::BS_OKCANCEL);
         }},
        {"InterPriceMessage.buttonOk", [&] { price->OnOpen(2, 300, "Buy it?"); }}};
    for (const auto& [yes, ask] : questions) {
        const auto button = make();
        button->onClick.add(ask);
        // The second round shows that the reply releases the button for another purchase.
        for (int times = 0; times < 2; ++times) {
            EXPECT_EQ(tap(button), 0u);
            Pilot::press(yes);
            EXPECT_EQ(received().size(), 1u);
            // The request came from the dialog, but it must also block the button that opened the
            // dialog. Otherwise this tap would ask again.
            tap(button);
            run(0.2);
            EXPECT_FALSE(Pilot::find(yes)) << "the purchase is already running";
            reply();
        }
        // The next button is created at the same place, so this one must be gone.
        button->object()->destroy();
    }
}

TEST_F(OnePressTest, DialogsOpenedByATapAcceptTheNextTapAtOnce)
{
    makeAndOpen("[tb_mobile_errormessage]\ndwID | szText | dwShowType\n7 | The party is full. | 0\n");
    NGUIManager::LoadManager();
    run(0.5);
    MessageBox::Inst();
    // Waits for a dialog, taps its button as soon as it is found and reports whether that closed
    // it. A dialog that ignored the tap is cleared here, and the extra second keeps one case from
    // affecting the next.
    const auto isAnsweredAtOnce = [this] {
        Pilot::until([] { return static_cast<bool>(MessageBox::top()); });
        const auto ok = Pilot::find("MessagePopup.buttonDatas0.button");
        if (!ok) throw std::logic_error("There is no question.");
        finger.pressAt(Vec2(ok->worldPosition()));
        finger.release();
        run(0.1);
        const bool isAnswered = !MessageBox::top();
        MessageBox::Clear();
        run(1);
        return isAnswered;
    };
    const auto button = make(-500);
    const Action ask = [] { MessageBox::Set("Join?", {}); };
    const auto askIn = [ask](float seconds) {
        return Action([=] { CoroutineAgent::DelaySecondsRoutine(ask, seconds); });
    };
    // The delay before the dialog opens decides: after 0 or 0.8 seconds it still belongs to the
    // tap, after 3 seconds it does not.
    for (const auto& [asks, isAwaited] :
         {std::pair(ask, true), {askIn(0), true}, {askIn(0.8f), true}, {askIn(3), false}})
    {
        button->onClick.clear();
        button->onClick.add(asks);
        tap(button);
        EXPECT_EQ(isAnsweredAtOnce(), isAwaited) << "a dialog right after the tap is expected, a later one is not";
    }

    button->onClick.clear();
    // The listener returns the refusal code. For -7, the dialog shows row 7 of the table above.
    button->onClick.add([this] { packets.Send_ReqPartyJoin([](const auto& reply) { return reply->nReturnCode; }, 7); });
    tap(button);
    // The reply takes two seconds, but its dialog still counts as expected because it answers the
    // player's own request.
    run(2);
    say(Join{.nReturnCode = -7});
    EXPECT_TRUE(isAnsweredAtOnce()) << "the reply to the player's request";

    const PacketListener<Join> onNews = [](const auto&) {
        MessageBox::Set("Mei invites you.", {});
        return 1;
    };
    // A standing listener, so the dialog it opens does not answer a request of the player and must
    // not accept a tap at once.
    packets.AddEvent(Join().nID, onNews);
    say(Join{.nReturnCode = 1});
    EXPECT_FALSE(isAnsweredAtOnce()) << "the dialog was opened by another player";
}

TEST_F(OnePressTest, HeldButtonRepeatsAfterEachReply)
{
    const auto button = make();
    button->onClick.add(join());
    button->object()->add<UIButtonPress>();
    // The finger stays down for the whole test. During the first second only one request goes out,
    // and the next has to wait for the reply.
    finger.press(button->object());
    run(1);
    EXPECT_EQ(received().size(), 1u);
    reply();
    run(1);
    EXPECT_EQ(received().size(), 1u);
    finger.release();
}

TEST_F(OnePressTest, ControlMayDisappearBeforeTheReply)
{
    const auto button = make();
    button->onClick.add([&] {
        // The control disappears inside its own handler, before the request is sent, so the wait
        // must not survive on the hidden control.
        button->object()->setActive(false);
        packets.Send_ReqPartyJoin(onReply, 7);
    });
    EXPECT_EQ(tap(button), 1u);
    button->object()->setActive(true);
    EXPECT_EQ(tap(button), 1u) << "the reopened control is not blocked";
    button->object()->destroy();
    // Two requests are open and this answers the first. The listener hears it although the button
    // is destroyed, so replies is 1.
    reply();
    EXPECT_EQ(replies, 1);
}

TEST_F(OnePressTest, WebRequestsBlockTheButton)
{
    // Keeps each exchange unanswered until the test answers or drops it, so the button's wait
    // lasts as long as the test needs.
    struct Web : HttpTransport
    {
        std::vector<std::unique_ptr<HttpExchange>> waiting;
        void send(std::unique_ptr<HttpExchange> exchange) override { waiting.push_back(std::move(exchange)); }
    };
    const auto web = std::make_shared<Web>();
    Http::setTransport(web);
    SessionService session;
    session.Setup("http://server/", false);
    const auto button = make();
    button->onClick.add([&] { session.Request("mail", Json(), [](ReturnCode, const Json&) {}); });
    // Returns the number of exchanges kept, not of new ones, so an unchanged number means that the
    // tap was ignored.
    const auto sent = [&] {
        tap(button);
        return web->waiting.size();
    };
    EXPECT_EQ(sent(), 1u);
    EXPECT_EQ(sent(), 1u);
    // Destroying an exchange without an answer ends its request. After a frame the button is free,
    // and the next tap brings the count from 0 to 1.
    web->waiting.clear(); // the connection is lost
    frame();
    EXPECT_EQ(sent(), 1u);
    // The answered exchange stays in the list, so the next request makes the count 2.
    web->waiting[0]->answer(200, {}, "{}");
    frame();
    EXPECT_EQ(sent(), 2u);
}
