/*
 * Plays a movie as a timed series of stills beside a sound. load() fills `movie_` and reports the
 * result, play() resets the clock and starts the sound, and updated() advances the clock and
 * selects the picture. A null `frame_` means that the first picture is still to come.
 */
#include "engine/Video.h"

#include "engine/GameObject.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/Texture.h"

namespace
{
COMPONENT(VideoPlayer)
} // namespace

void VideoPlayer::load(const std::string& path)
{
    stop();
    movie_ = {};
    const bool isRead = Guard(path.c_str(), [&] {
        const auto file = Assets::load<TextAsset>(path);
        if (file) movie_ = fromJson<Movie>(Json::parse(file->bytes));
    });
    // A missing picture makes the movie unreadable; a missing sound does not.
    const bool isWhole = !movie_.pictures.empty() && std::ranges::all_of(movie_.pictures, [](const Still& still) {
        return still.picture != nullptr;
    });
    if (isRead && isWhole)
        onReady();
    else
        onError(Unreadable, 0);
}

void VideoPlayer::play()
{
    stop();
    plays_ = true;
    const auto sound = object()->getOrAdd<AudioSource>();
    sound->clip = movie_.sound;
    sound->play();
}

void VideoPlayer::stop()
{
    plays_ = false;
    position_ = 0;
    frame_ = nullptr;
    if (const auto sound = object()->get<AudioSource>()) sound->stop();
}

void VideoPlayer::setVolume(float volume) { object()->getOrAdd<AudioSource>()->volume = volume; }

void VideoPlayer::updated()
{
    if (!plays_) return;
    const bool isFirst = !frame_;
    // The first update does not advance the clock, so the movie begins at 0.
    if (!isFirst) position_ += Time::step();
    if (const Still* still = stillAt(position_)) {
        frame_ = still->picture;
        if (isFirst) onFirstFrame();
    } else {
        // Cleared before the callback, so that onEnd can call play() again. The last picture stays
        // in `frame_`.
        plays_ = false;
        onEnd();
    }
}

/// Returns the picture at a time of the movie; null after its end.
const VideoPlayer::Still* VideoPlayer::stillAt(float seconds) const
{
    for (const Still& still : movie_.pictures) {
        // With stills of 2.5 and 4 seconds, time 3 leaves 0.5 for the second one, and 6.5 is past
        // the end.
        if (seconds < still.seconds) return &still;
        seconds -= still.seconds;
    }
    return nullptr;
}
