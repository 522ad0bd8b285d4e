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

// Read by other threads too: log writers, the heartbeat.
std::atomic<double> frameStep = 0; // 0: the device's clocks run
std::atomic<double> setReal = 0;
std::atomic<int64_t> setUtcBase = 0; // the date at which setReal was 0
std::atomic<int64_t> clockGap = 0;   // from the device's clock to what it is set to

/// To the nearest tick: ten steps of a tenth are a second.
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
        setReal = std::ceil(real()); // so that sums of whole steps are exact, whenever it begins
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
    // After a long stop (a debugger, a sleeping phone) the game does not leap ahead.
    constexpr double longestStep = 1.0 / 3;
    state.realStep = static_cast<float>(state.frame == 0 ? frameStep.load() : now - state.realAtFrame);
    state.step = static_cast<float>(std::min<double>(state.realStep, frameStep > 0 ? 1e9 : longestStep)) * state.scale;
    state.realAtFrame = now;
    state.game += state.step;
    ++state.frame;
}
