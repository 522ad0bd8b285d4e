/*
 * Queues questions that other players cause and shows them one at a time. Each AskForOthers()
 * coroutine holds a PlaceInLine in a shared static list for as long as it runs. Only the front one
 * may open its box, and only when its gate accepts the activities that idle() returns. When the
 * coroutine ends, its place is erased and the next question moves up.
 */
#include "ui/OthersAsk.h"

#include "features/quests/StageClear.h"
#include "player/CharacterScope.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

#include <algorithm>
#include <vector>

namespace
{
/// Position of a question in the queue.
class PlaceInLine
{
public:
    PlaceInLine() { line.push_back(this); }
    ~PlaceInLine() { std::erase(line, this); }
    // The queue stores the address of each place, so a copy would not be in it and the original
    // must not move.
    PlaceInLine(const PlaceInLine&) = delete;
    PlaceInLine& operator=(const PlaceInLine&) = delete;

    bool isFirst() const { return line.front() == this; }
    static bool isTaken() { return !line.empty(); }

private:
    static constinit inline std::vector<PlaceInLine*> line;
};

/// Returns activities that questions may interrupt at the moment, such as automatic fights.
PlayerActivity idle()
{
    using enum EntityMyself::CurrentBehaviour;
    const auto windows = NGUIManager::instance();
    const bool isAtIt = windows->IsLoadedActive(NGType::Party) || windows->IsLoadedActive(NGType::ArenaTeam);
    const auto own = ownCharacter();
    const auto now = own ? own->_currentBehaviour() : Normal;
    // The range test depends on the order of the enumerators from AutoPlay to GuildQuest.
    return (isAtIt ? PlayerActivity::Page : PlayerActivity::Nothing) |
           (AutoPlay <= now && now <= GuildQuest ? PlayerActivity::Fight : PlayerActivity::Nothing) |
           (StageClear::ShowsResult() ? PlayerActivity::Page | PlayerActivity::Dungeon : PlayerActivity::Nothing);
}
} // namespace

bool DoOthersAsk() { return PlaceInLine::isTaken(); }

Task AskForOthers(MessageBox::MessageData question, PlayerActivity bears)
{
    const PlaceInLine place;
    const InterruptionGate gate(PlayerActivity::Errand | PlayerActivity::NewLevel | bears);
    const int32_t character = CharacterScope::left();
    const auto isOver = [&] {
        return CharacterScope::left() != character || (question.funcClose && question.funcClose());
    };
    // Starts as false. It is shared because the callbacks may outlive this coroutine.
    const auto isAnswered = std::make_shared<bool>();
    question.callback = [isAnswered, answer = question.callback](bool agrees) {
        *isAnswered = true;
        if (answer) answer(agrees);
    };
    // Wrapped only if set, so that a question without this action still has none.
    if (question.actionTimeover)
        question.actionTimeover = [isAnswered, action = question.actionTimeover] {
            *isAnswered = true;
            action();
        };
    // If the box vanishes without an answer, the question keeps its place, waits for the gate
    // again and is shown once more.
    while (!*isAnswered && !isOver()) {
        co_await Until([&] { return isOver() || (place.isFirst() && gate(idle())); });
        if (isOver()) co_return;
        MessageBox::Set(question);
        co_await NextFrame();
        co_await Until(
            [&] { return *isAnswered || isOver() || !MessageBox::top(); }); // boxes disappear when the character dies
    }
}
