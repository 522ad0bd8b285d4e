#include "server/storage/ShutdownSave.h"

#include "engine/Time.h"
#include "server/GameService.h"
#include "server/storage/SavedData.h"
#include "server/storage/ServiceFolder.h"

#include <iostream>

namespace server
{
ShutdownSave::ShutdownSave(GameService& service) : service_(service), begin_(Time::real())
{
    announce(service.options.data, ""); // no new players
}

bool ShutdownSave::goesOn(bool isStopped)
{
    constexpr double betweenTries = 1, sameStop = 1; // seconds; a parent process forwards the first Ctrl+C
    const double now = Time::real();
    const bool isFirst = nextTry_ == 0, isEnough = isStopped && now > begin_ + sameStop;
    if (now < nextTry_ && !isEnough) return true;
    nextTry_ = now + betweenTries;
    try {
        service_.saveAtEnd(SavedData::usualTimeout); // a longer one would delay the reaction to a stop signal
        isDone_ = true;
        if (!isFirst) std::cerr << "All progress is saved." << std::endl;
    } catch (const std::exception& problem) {
        if (isFirst)
            std::cerr << "\nThe latest progress IS NOT SAVED YET: " << problem.what()
                      << "\nIf the disk is full, free some space: then it is saved automatically. Ctrl+C ends the "
                         "service without saving it."
                      << std::endl;
    }
    return !isDone_ && !isEnough;
}
} // namespace server
