#include "engine/Time.h"

#include <atomic>
#include <chrono>
#include <cmath>

namespace
{
double deviceSeconds()
{
    using namespace std::chrono;
    return duration<double>(steady_clock::now().time_since_epoch()).count();
}

DateTime deviceUtc()
{
    using namespace std::chrono;
    return DateTime::fromUnix(duration<double>(system_clock::now().time_since_epoch()).count());
}

const double startSeconds = deviceSeconds();

struct State
{
    double game = 0, realAtFrame = 0;
    float step = 0, realStep = 0, scale = 1;
    uint64_t frame = 0;
} state;

// Atomic: log writers and the heartbeat thread read these values.
std::atomic<double> frameStep = 0; // 0: real clocks
std::atomic<double> setReal = 0;
std::atomic<int64_t> setUtcBase = 0; // date at which setReal was 0
std::atomic<int64_t> clockGap = 0;   // difference to the device's clock after setUtcNow()

/// Simulated time, rounded to ticks: ten steps of 0.1 s are exactly a second.
TimeSpan simulated() { return {std::llround(setReal * TimeSpan::ticksPerSecond)}; }
} // namespace

double Time::game() { return state.game; }
double Time::real() { return frameStep > 0 ? setReal.load() : deviceSeconds() - startSeconds; }
float Time::step() { return state.step; }
float Time::realStep() { return state.realStep; }
uint64_t Time::frame() { return state.frame; }
DateTime Time::utcNow()
{
    return frameStep > 0 ? DateTime(setUtcBase) + simulated() : deviceUtc() + TimeSpan{clockGap};
}
DateTime Time::now() { return utcNow().toLocal(); }
float Time::scale() { return state.scale; }
void Time::setScale(float scale) { state.scale = scale; }

void Time::setFrameStep(double seconds)
{
    if (frameStep == 0) {
        const DateTime now = utcNow();
        setReal = std::ceil(real()); // whole seconds, so that sums of steps are exact
        setUtcBase = (now - simulated()).ticks;
    }
    frameStep = seconds;
}

bool Time::isSimulated() { return frameStep > 0; }
void Time::advance(double seconds) { setReal = setReal + seconds; }
void Time::setUtcNow(DateTime now)
{
    clockGap = (now - deviceUtc()).ticks;
    setUtcBase = (now - simulated()).ticks;
}

void Time::beginFrame()
{
    if (frameStep > 0) advance(frameStep);
    const double now = real();
    // After a long pause (debugger, sleeping phone), game time does not jump.
    constexpr double longestStep = 1.0 / 3;
    state.realStep = static_cast<float>(state.frame == 0 ? frameStep.load() : now - state.realAtFrame);
    state.step = static_cast<float>(std::min<double>(state.realStep, frameStep > 0 ? 1e9 : longestStep)) * state.scale;
    state.realAtFrame = now;
    state.game += state.step;
    ++state.frame;
}
