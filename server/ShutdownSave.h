#pragma once

namespace server
{
class GameService;

/// What a service does when it ends. Nothing that was played is lost because a disk is full: it waits for room, unless
/// somebody does not want to.
///
///     for (ShutdownSave save(service); save.goesOn(isStopped);) …
class ShutdownSave
{
public:
    explicit ShutdownSave(GameService& service);

    /// To be called all the time. `isStopped`: somebody has stopped it since the last time.
    bool goesOn(bool isStopped);
    bool isDone() const { return isDone_; }

private:
    GameService& service_;
    const double begin_;
    double nextTry_ = 0; // both by Time::real()
    bool isDone_ = false;
};
} // namespace server
