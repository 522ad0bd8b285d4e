#include "ui/OthersAsk.h"

#include "features/quests/StageClear.h"
#include "player/Forget.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

#include <algorithm>
#include <vector>

namespace
{
/// Among the questions that wait.
class PlaceInLine
{
public:
    PlaceInLine() { line.push_back(this); }
    ~PlaceInLine() { std::erase(line, this); }
    PlaceInLine(const PlaceInLine&) = delete;
    PlaceInLine& operator=(const PlaceInLine&) = delete;

    bool isFirst() const { return line.front() == this; }
    static bool isTaken() { return !line.empty(); }

private:
    static constinit inline std::vector<PlaceInLine*> line;
};

/// Who looks at his party, or at a team, may wait for just that. And while his character fights by itself, or all is over in
/// his dungeon, he has time.
During idle()
{
    using enum EntityMyself::CurrentBehaviour;
    const auto windows = NGUIManager::instance();
    const bool isAtIt = windows->IsLoadedActive(NGType::Party) || windows->IsLoadedActive(NGType::ArenaTeam);
    const auto own = ownCharacter();
    const auto now = own ? own->_currentBehaviour() : Normal;
    return (isAtIt ? During::Page : During::Nothing) |
           (AutoPlay <= now && now <= GuildQuest ? During::Fight : During::Nothing) |
           (StageClear::ShowsResult() ? During::Page | During::Dungeon : During::Nothing);
}
} // namespace

bool DoOthersAsk() { return PlaceInLine::isTaken(); }

Task AskForOthers(MessageBox::MessageData question, During bears)
{
    const PlaceInLine place;
    const Moment moment(During::Errand | During::NewLevel | bears);
    const int32_t character = OneCharacter::left();
    const auto isOver = [&] {
        return OneCharacter::left() != character || (question.funcClose && question.funcClose());
    };
    const auto isAnswered = std::make_shared<bool>();
    question.callback = [isAnswered, answer = question.callback](bool agrees) {
        *isAnswered = true;
        if (answer) answer(agrees);
    };
    if (question.actionTimeover)
        question.actionTimeover = [isAnswered, action = question.actionTimeover] {
            *isAnswered = true;
            action();
        };
    while (!*isAnswered && !isOver()) {
        co_await Until([&] { return isOver() || (place.isFirst() && moment(idle())); });
        if (isOver()) co_return;
        MessageBox::Set(question);
        co_await NextFrame();
        co_await Until(
            [&] { return *isAnswered || isOver() || !MessageBox::top(); }); // who falls sees no boxes any more
    }
}
