#pragma once

#include "engine/Subtitles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "engine/Video.h"

/// Movie player with subtitles and a close button.
class UIMdiaPlayer : public Component
{
public:
    Ref<VideoPlayer> m_MediaPlayer;
    Ref<Texture> m_Texture;
    Opt<Label> m_Subtitle;
    Ref<Button> btnClose;

    // Settings for playback on activation.
    bool m_AutoPlay = false;
    bool isSubtitle = false;
    std::string m_MovieFile, m_SubtitleFile;

    Action onFinalize; // the movie has ended or was closed
    Callback<void(int code, int extra)> onError;

    void Play(const std::string& movie, const std::string& subtitle);
    void Stop();
    void OnClickClose() { onFinalize(); }

    LAYOUT_FIELDS(m_MediaPlayer, m_Texture, m_Subtitle, btnClose, m_AutoPlay, isSubtitle, m_MovieFile, m_SubtitleFile)
    LAYOUT_HANDLERS(On(btnClose, OnClickClose))

protected:
    void started() override;
    void updated() override;

private:
    void Load();
    void LoadSubtitle();
    void OnFirstFrameReady();

    std::vector<Subtitle> m_Items;
    size_t m_ItemIndex = 0; // index of the current or next subtitle
    bool isItemShown = false;
    bool isAfterFirstFrame = false;
};
