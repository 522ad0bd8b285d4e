#pragma once

#include "engine/render/Picture.h"
#include "engine/Sound.h"

/// Plays a movie: pictures one after the other, and a sound. Its file lists them:
///
///     {"sound": "Sounds/Musics/Login.ogg", "pictures": [{"picture": "Movies/Dawn.jpg", "seconds": 2.5}, …]}
///
/// Without a sound card it plays on in silence.
class VideoPlayer : public Component
{
public:
    enum Error { Unreadable = 1 };

    // Set before load().
    Action onReady;
    Action onFirstFrame;
    Action onEnd;
    Callback<void(int code, int extra)> onError;

    /// Reads a movie; then onReady or onError is called.
    void load(const std::string& path);
    /// From its beginning.
    void play();
    void stop();
    void setVolume(float volume); // 0 to 1

    int position() const { return static_cast<int>(position_ * 1000); } // milliseconds
    /// What is to be seen now; none before the first frame.
    const Held<Picture>& frame() const { return frame_; }

protected:
    void updated() override;

private:
    struct Still
    {
        Held<Picture> picture;
        float seconds = 0;

        FIELDS(picture, seconds)
    };
    struct Movie
    {
        Held<AudioClip> sound;
        std::vector<Still> pictures;

        FIELDS(sound, pictures)
    };

    const Still* stillAt(float seconds) const;

    Movie movie_;
    bool plays_ = false;
    float position_ = 0;
    Held<Picture> frame_;
};
