/*
 * Plays a movie into a texture and shows subtitles in step with its position. Play(), or started()
 * with m_AutoPlay, leads to Load(); the player's callbacks then start playback and report the
 * first frame, the end and errors. From the first frame on, updated() copies the picture and walks
 * through m_Items with m_ItemIndex.
 */
#include "frontend/UIMdiaPlayer.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"

void UIMdiaPlayer::started()
{
    if (!m_MediaPlayer) return;
    m_MediaPlayer->onReady = {m_MediaPlayer, &VideoPlayer::play};
    m_MediaPlayer->onFirstFrame = {this, &UIMdiaPlayer::OnFirstFrameReady};
    m_MediaPlayer->onEnd = {this, [this] { onFinalize(); }};
    m_MediaPlayer->onError = {this, [this](int code, int extra) { onError(code, extra); }};
    if (m_AutoPlay) Load();
}

void UIMdiaPlayer::Play(const std::string& movie, const std::string& subtitle)
{
    m_MovieFile = movie;
    m_SubtitleFile = subtitle;
    Load();
}

void UIMdiaPlayer::Load()
{
    // Holds updated() back until the new movie's first frame, when OnFirstFrameReady() resets the
    // index into the subtitles.
    isAfterFirstFrame = false;
    if (isSubtitle) LoadSubtitle();
    if (!m_MovieFile.empty()) m_MediaPlayer->load(m_MovieFile);
}

void UIMdiaPlayer::Stop()
{
    m_MediaPlayer->stop();
    m_Items.clear();
}

/// Loads the subtitles in the player's language, such as Intro.zh-TW.srt, or else the default file. They are optional.
void UIMdiaPlayer::LoadSubtitle()
{
    if (m_SubtitleFile.empty()) return;
    Log::information("subtitle : " + m_SubtitleFile);
    Guard("the subtitles", [&] {
        std::string own = m_SubtitleFile;
        // Without a dot, rfind() returns npos and min() turns it into the end of the name: "Intro"
        // becomes "Intro.zh-TW".
        own.insert(std::min(own.rfind('.'), own.size()), "." + Localization::language().code);
        if (const auto file = Assets::load<TextAsset>(Assets::file(own) ? own : m_SubtitleFile))
            m_Items = readSubtitles(file->bytes);
    });
}

void UIMdiaPlayer::OnFirstFrameReady()
{
    isAfterFirstFrame = true;
    m_ItemIndex = 0;
    isItemShown = false;
}

void UIMdiaPlayer::updated()
{
    if (!isAfterFirstFrame) return;
    m_Texture->setPicture(m_MediaPlayer->frame());

    // Subtitles appear in file order. Expired ones are skipped, one in each frame.
    const int position = m_MediaPlayer->position();
    // The size is checked first because Stop() may have emptied m_Items while a subtitle was
    // shown. An item ending at 3000 is still shown at 3000 and cleared at 3001.
    if (isItemShown && (m_ItemIndex >= m_Items.size() || m_Items[m_ItemIndex].end < position)) {
        m_Subtitle->setText("");
        isItemShown = false;
        ++m_ItemIndex;
    }
    if (isItemShown || m_ItemIndex >= m_Items.size()) return;
    const Subtitle& item = m_Items[m_ItemIndex];
    if (item.end < position) {
        ++m_ItemIndex;
    } else if (item.start <= position) {
        std::string text;
        for (const std::string& line : item.lines) text += line + "\n";
        m_Subtitle->setText(text);
        isItemShown = true;
    }
}
