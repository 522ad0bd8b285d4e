#pragma once

#include "engine/render/Picture.h"
#include "engine/Sound.h"

/// Movie player. A movie consists of still pictures and a sound, and is described by a file such as:
///
///     {"sound": "Sounds/Musics/Login.ogg", "pictures": [{"picture": "Movies/Dawn.jpg", "seconds": 2.5}, …]}
class VideoPlayer : public Component
{
public:
    enum Error { Unreadable = 1 };

    // Set before load().
    Action onReady;
    Action onFirstFrame;
    Action onEnd;
    Callback<void(int code, int extra)> onError;

    /// Loads a movie, then calls onReady or onError.
    void load(const std::string& path);
    /// Plays from the beginning.
    void play();
    void stop();
    void setVolume(float volume); // 0 to 1

    int position() const { return static_cast<int>(position_ * 1000); } // milliseconds
    /// Current picture; null before the first frame and after stop().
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
