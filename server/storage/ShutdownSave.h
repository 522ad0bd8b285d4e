#pragma once

namespace server
{
class GameService;

/// Graceful shutdown: saves all progress, and retries after a failure, such as a full disk. Example:
///
///     for (ShutdownSave save(service); save.goesOn(isStopped);) …
class ShutdownSave
{
public:
    explicit ShutdownSave(GameService& service);

    /// Saves, and retries at intervals. False once saving has succeeded or was given up. `isStopped`: a stop signal arrived
    /// since the last call.
    bool goesOn(bool isStopped);
    bool isDone() const { return isDone_; }

private:
    GameService& service_;
    const double begin_;
    double nextTry_ = 0; // in Time::real(), as is begin_
    bool isDone_ = false;
};
} // namespace server
