#include "ui/OthersAsk.h"

#include "engine/Time.h"
#include "player/Forget.h"
#include "ui/MayCome.h"
#include "ui/NGUIManager.h"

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

private:
    static constinit inline std::vector<PlaceInLine*> line;
};

/// Who looks at his party, or at a team, may wait for just that.
bool mayAsk(During bears = During::Nothing)
{
    const auto windows = NGUIManager::instance();
    const bool isAtIt = windows->IsLoadedActive(NGType::Party) || windows->IsLoadedActive(NGType::ArenaTeam);
    return mayCome(During::Errand | During::NewLevel | bears | (isAtIt ? During::Page : During::Nothing));
}
} // namespace

/// Who has read a page all the time can read a question over it in the end.
Task AskForOthers(MessageBox::MessageData question, double patience, Action unseen)
{
    const PlaceInLine place;
    const double latest = Time::game() + patience;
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
        co_await Until([&] { return isOver() || Time::game() > latest || (place.isFirst() && mayAsk()); });
        if (isOver()) co_return;
        if (!place.isFirst() || !mayAsk(During::Page)) co_return unseen();
        MessageBox::Set(question);
        co_await NextFrame();
        co_await Until(
            [&] { return *isAnswered || isOver() || !MessageBox::top(); }); // who falls sees no boxes any more
    }
}
