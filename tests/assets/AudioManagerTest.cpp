/*
 * Checks music, interface sounds, voices and positional sounds, mostly by measuring what is really
 * played. Frames advance the game in fixed steps, Sound::render returns the samples for the same
 * span, and listen() turns them into an average volume for each side. A sound has to end before
 * the next one is measured, which is why many calls of listen() discard their result.
 * StreamedMusicTest works with packed content and a web host instead and inspects the audio
 * sources directly.
 */
#include "assets/AudioManager.h"

#include "../tables/MadeTables.h"
#include "assets/AssetBundleOptions.h"
#include "assets/AudioSource3d.h"
#include "assets/ResourceManager.h"
#include "engine/Asset.h"
#include "engine/Camera.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/SilentTap.h"
#include "engine/ui/TouchArea.h"
#include "PackedContent.h"
#include "player/GameData.h"
#include "ui/BadgeManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/PoolManager.h"

namespace
{
// Game time and rendered sound both advance by this span per frame, 20 frames for a second, so
// fades and samples stay together.
constexpr float step = 0.05f;

/// Returns a WAV file with a tone of 113 milliseconds.
std::string tone()
{
    // The length must be given, since the text contains null characters that would otherwise end
    // it.
    std::string file("RIFF\0\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x22\x56\0\0\x44\xAC\0\0\2\0\x10\0data", 40);
    file += std::string("\x88\x13\0\0", 4); // 5000 bytes
    // The sign of the wave changes after 25 samples, so 2500 samples of two bytes hold 50 periods
    // and fill the 5000 bytes.
    for (int i = 0; i < 2500; ++i) file += i / 25 % 2 ? std::string("\0\x20", 2) : std::string("\0\xE0", 2);
    return file;
}

class AudioManagerTest : public MadeTables
{
protected:
    AudioManagerTest()
    {
        Time::setFrameStep(step);
        Sound::openLoopback();
        audio->ChangeVolume(AudioManager::Main, 1);
        audio->ChangeVolume(AudioManager::Music, 0.5f);
    }

    /// Runs the game for `seconds`. Returns the average volume of each channel: left in x, right in y.
    Vec2 listen(float seconds)
    {
        Vec2 sum;
        float count = 0;
        for (float t = 0; t < seconds; t += step) {
            Frame::run();
            const auto samples = Sound::render(step);
            // Left and right samples alternate. Their absolute values are added, as the positive
            // and negative halves of a wave would cancel out.
            for (size_t i = 0; i < samples.size(); i += 2, ++count)
                sum = sum + Vec2{std::abs(samples[i]), std::abs(samples[i + 1])};
        }
        // Tiny averages become exactly 0, which lets the tests compare silence with EXPECT_EQ.
        const auto heard = [&](float side) {
            return side / count < 1e-6f ? 0 : side / count;
        }; // some sound cards produce slight noise
        return {heard(sum.x), heard(sum.y)};
    }

    const Ref<AudioManager> audio = AudioManager::instance();
};
} // namespace

TEST_F(AudioManagerTest, MusicFadesBetweenScenes)
{
    // All pieces of music have the same volume.
    Assets::setFiles([](const std::string& path) {
        return path.ends_with(".wav") && path != "missing.wav" ? std::optional(tone()) : std::nullopt;
    });
    const auto resources = ResourceManager::instance();

    audio->Setup("Login.wav");
    const float start = listen(0.2f).x;
    listen(1);
    const float full = listen(0.5f).x;
    EXPECT_GT(full, 0.01f);
    EXPECT_LT(start, full / 2);

    // Music fades to silence before it changes. Loading scenes do not change it.
    resources->LoadScene("Empty", false);
    EXPECT_NEAR(listen(1).x / full, 1, 0.01f);
    for (const float volume : {0.5f, 0.36f, 0.1f}) {
        SCOPED_TRACE(volume);
        audio->ChangeVolume(AudioManager::Music, volume);
        listen(0.2f);
        const float before = listen(0.5f).x;
        resources->LoadScene("House", false);
        listen(2 * step);
        float last = listen(step).x / before;
        EXPECT_NEAR(last, 0.5f, 0.1f);
        while (last > 0.1f) {
            const float now = listen(step).x / before;
            // Per step the volume has to fall, but by less than 0.15. From 0.5 that takes at least
            // three steps to get below 0.1: above 0.35, above 0.2, then lower.
            ASSERT_GT(now, last - 0.15f) << "the music is cut off";
            ASSERT_LT(now, last) << "the new music begins too early";
            last = now;
        }
        listen(1);
        EXPECT_NEAR(listen(1).x / before, 1, 0.01f);
    }
    audio->ChangeVolume(AudioManager::Music, 0.5f);
    listen(0.1f);

    // With a fade from three times the volume, the old music continues for a while. If the new music is missing, it returns.
    audio->ChangeBGM("missing.wav", 3);
    // The part of the fade above 1 is not heard: after 1.2 seconds the music is still at full
    // volume, and shortly after that it has dropped below 0.8.
    EXPECT_NEAR(listen(1.2f).x / full, 1, 0.01f);
    listen(0.2f);
    EXPECT_LT(listen(step).x / full, 0.8f);
    listen(1);
    EXPECT_NEAR(listen(1).x / full, 1, 0.01f);

    audio->ChangeVolume(AudioManager::Main, 0.5f);
    listen(0.1f);
    EXPECT_NEAR(listen(1).x / full, 0.5f, 0.01f);
}

TEST_F(AudioManagerTest, JingleIsFollowedByMusic)
{
    Assets::setFiles([](const std::string& path) {
        return path.ends_with(".wav") ? std::optional(tone()) : std::nullopt; // 0.11 seconds
    });
    audio->Setup("battle.wav");
    listen(1);
    audio->ChangeBGM("won.wav", 0.6f, "calm.wav");
    std::vector<std::string> heard;
    // 60 frames of 0.05 seconds cover 3 seconds. A name is noted when it differs from the last
    // one, and silent frames between two pieces are skipped.
    for (int frame = 0; frame < 60; ++frame) {
        listen(step);
        const auto sources = audio->object()->getAll<AudioSource>();
        const auto music = std::ranges::find_if(sources, [](auto& source) { return source->isPlaying(); });
        if (music != sources.end() && (heard.empty() || heard.back() != (*music)->clip->name))
            heard.push_back((*music)->clip->name);
    }
    EXPECT_EQ(heard, (std::vector<std::string>{"battle", "won", "calm"}));
    EXPECT_GT(listen(1).x, 0) << "the music loops";
    EXPECT_EQ(audio->strCurSceneBGM, "calm.wav");
}

TEST_F(AudioManagerTest, AudioContinuesOnAnotherSoundCard)
{
    audio->Setup("Sounds/Musics/Field1.ogg");
    EXPECT_GT(listen(1).x, 0);
    // Played once now, before the output is replaced. The later call has to make the same sound
    // audible on the new output.
    audio->PlayOneShot("UI", "s_direct_item_fail_01");
    Sound::openLoopback();
    EXPECT_GT(listen(1).x, 0);
    audio->ChangeVolume(AudioManager::Music, 0);
    listen(1);
    EXPECT_EQ(listen(0.2f).x, 0);
    audio->PlayOneShot("UI", "s_direct_item_fail_01");
    EXPECT_GT(listen(0.2f).x, 0) << "the sound was lost with the first sound card";
}

TEST_F(AudioManagerTest, ButtonsClickUnlessTheyHaveTheirOwnSound)
{
    // Music that does not exist leaves silence, so the measured volume belongs to the click.
    audio->Setup("Sounds/Musics/missing.ogg");
    const auto object = GameObject::create("button");
    const auto button = object->add<Button>();
    const auto area = TouchArea::on(object);
    // Measures the first 0.1 seconds after a click and then waits 2 seconds, so that the sound
    // does not run into the next measurement.
    auto loudness = [&] {
        area->click();
        const float loud = listen(0.1f).x;
        listen(2);
        return loud;
    };
    listen(step);
    const float click = loudness();
    EXPECT_GT(click, 0);

    button->onClick.add([this] { audio->PlayOneShot("UI", "s_direct_item_success_01"); });
    const float own = loudness();
    audio->PlayOneShot("UI", "s_direct_item_success_01");
    // A click mixed in would change the volume, so equality with the sound played alone proves the
    // replacement.
    EXPECT_FLOAT_EQ(own, listen(0.1f).x) << "the button's own sound replaces the click";
    listen(2);

    button->onClick.clear();
    button->setEnabled(false);
    EXPECT_EQ(loudness(), 0);
    // Enabled again, or the silence would still come from the disabled button rather than from
    // SilentTap.
    button->setEnabled(true);
    object->add<SilentTap>();
    EXPECT_EQ(loudness(), 0);
}

TEST_F(AudioManagerTest, NewMailPlaysASoundOnce)
{
    audio->Setup("Sounds/Musics/missing.ogg");
    auto isHeard = [&](NGType news, bool show) {
        BadgeManager::instance()->ShowBadgePath(news, show);
        const bool heard = listen(0.2f).x > 0;
        listen(1);
        return heard;
    };
    EXPECT_FALSE(isHeard(NGType::Friend, true));
    EXPECT_TRUE(isHeard(NGType::Mail, true));
    EXPECT_FALSE(isHeard(NGType::Mail, true)) << "the mail is not new";
    // Hiding the badge is silent but arms the sound again: it plays when the badge goes from
    // hidden to shown.
    EXPECT_FALSE(isHeard(NGType::Mail, false));
    EXPECT_TRUE(isHeard(NGType::Mail, true));
}

/// Fixture for sounds from packed content. `SlowHost` keeps requests waiting until the test answers them.
class StreamedMusicTest : public PackedContent
{
protected:
    struct SlowHost : Host
    {
        std::vector<std::unique_ptr<HttpExchange>> waiting;
        // Takes over the exchange without answering it. The test moves it on to the real host
        // later, in an order of its choice.
        void send(std::unique_ptr<HttpExchange> exchange) override { waiting.push_back(std::move(exchange)); }
    };
};

TEST_F(StreamedMusicTest, LastRequestedMusicPlays)
{
    for (const char* name : {"first.wav", "second.wav"}) write(name, tone() + name);
    install(false);
    AssetBundleOptions::setMode(aMode::Streaming);
    ResourceManager::instance()->Setup("http://patch");
    const auto slow = std::make_shared<SlowHost>();
    // Set after Setup(), so requests sent during the setup are not held back and the music
    // requests are the ones that wait.
    Http::setTransport(slow);

    const auto audio = AudioManager::instance();
    for (const char* name : {"first.wav", "second.wav"}) {
        audio->ChangeEventSnd(name, true);
        audio->EventSndUpdate();
    }
    Frame::run();
    Frame::run();
    ASSERT_EQ(slow->waiting.size(), 2);
    // The second file arrives first. The late answer for the first one must not replace the music
    // that was requested last.
    for (const size_t next : {1, 0}) {
        host->send(std::move(slow->waiting[next]));
        for (int frame = 0; frame < 5; ++frame) Frame::run();
        const auto sources = audio->object()->getAll<AudioSource>();
        const auto music = std::ranges::find_if(sources, [](auto& source) { return source->loop; });
        ASSERT_TRUE((*music)->clip);
        EXPECT_EQ((*music)->clip->name, "second");
    }
}

TEST_F(StreamedMusicTest, HitSoundsVaryInPitchAndRecording)
{
    for (const char* path : {"Effects/cut.wav", "Effects/Take2/cut.wav", "Effects/Take3/cut.wav", "Effects/fall.wav"})
        write(path, tone());
    write("_ExtraBundles/AudioSource3d.json", R"({"_source": {"hasPlace": true}})");
    install(true);
    ResourceManager::instance()->Setup("http://patch");
    EntityMyself own;
    own.entityGO = GameObject::create("own");
    EntityMgr::instance()->_MyChar = &own;

    const auto pool = PoolManager::instance();
    std::map<std::string, std::set<float>> pitches; // by sound file
    // Thirty blows make it very likely that each recording of the cut is picked: with equal
    // chances, a given one is left out with probability (2/3)^30, about 1 in 190,000.
    for (int blow = 0; blow < 30; ++blow) {
        for (const char* path : {"Effects/cut.wav", "Effects/fall.wav"}) pool->PlaySnd(path, &own);
        for (const auto& source : pool->object()->getAllBelow<AudioSource3d>())
            pitches[source->_path].insert(source->_source->pitch);
        for (int frame = 0; frame < 3; ++frame) Frame::run();
    }
    ASSERT_EQ(pitches.size(), 4);
    for (const auto& [path, heard] : pitches) {
        EXPECT_GT(heard.size(), 2) << path;
        EXPECT_TRUE(*heard.begin() >= 0.92f && *heard.rbegin() <= 1.08f) << path;
    }
    // The entity lives on the stack of this test, and the singleton would keep pointing to it
    // afterwards.
    EntityMgr::instance()->_MyChar = nullptr;
}

TEST_F(AudioManagerTest, ZonesHaveTwoPiecesOfMusicOrNone)
{
    makeAndOpen(R"(
[tb_mobile_zone]
dwID | szBGM1 | szBGM2
101  | a.ogg  | b.ogg
102  | c.ogg  |
)");
    std::set<std::string> heard;
    auto enter = [&](int32_t zone) {
        GameData::Inst()->SetZoneID(zone);
        audio->OnSceneChange("InGame");
        return audio->strCurSceneBGM;
    };
    for (int i = 0; i < 50; ++i) heard.insert(enter(101));
    EXPECT_EQ(heard, (std::set<std::string>{"a.ogg", "b.ogg"}));
    // Puts known music in place first. Zone 102 has one piece instead of two, so entering it
    // leaves this music as it is.
    audio->OnSceneChange("characterselect");
    EXPECT_EQ(enter(102), "Sounds/Musics/CharacterChoice.ogg");
}

TEST_F(AudioManagerTest, VolumeSettingHoldsForSoundsOfTheScene)
{
    audio->ChangeVolume(AudioManager::Effect, 0.25f);
    const auto clip = ResourceManager::instance()->Load<AudioClip>("Sounds/Musics/Field1.ogg");
    const auto brook = GameObject::create("brook")->add<AudioSource>();
    brook->clip = clip;
    brook->volume = 0.8f;
    audio->PlaySnd(clip, "growl.wav", {}, 0);
    audio->OnSceneChange("House");
    audio->ChangeVolume(AudioManager::Main, 0.5f);
    listen(0.1f);
    EXPECT_EQ(brook->volume, 0.8f);
    // This is 0.25 for effects times 0.5 for the main volume. The source's own 0.8 stays separate,
    // so a change of the settings does not overwrite it.
    EXPECT_EQ(brook->busVolume, 0.125f);
    EXPECT_EQ(Scenes::findComponent<AudioSource3d>()->_source->volume, 0.25f);
}

TEST_F(AudioManagerTest, PlaysInterfaceVoiceAndPositionalSounds)
{
    audio->Setup("Sounds/Musics/missing.ogg");
    EXPECT_EQ(listen(0.5f).x, 0);

    audio->PlayOneShot("UI", "UI_ButtonClick");
    const float one = listen(0.1f).x;
    EXPECT_GT(one, 0);
    listen(1);
    audio->PlayOneShot("UI", "UI_ButtonClick");
    audio->PlayOneShot("UI", "UI_ButtonClick");
    EXPECT_GT(listen(0.1f).x, one * 1.5f);
    audio->PlayOneShot("Item", "4");
    audio->PlayOneShot("Nothing", "1");
    listen(1);
    EXPECT_EQ(listen(0.1f).x, 0);

    audio->PlayVoice("Sounds/Voice/greeting.wav");
    EXPECT_GT(listen(0.3f).x, 0);
    EXPECT_TRUE(audio->IsPlayingVoice());
    audio->StopVoice();
    EXPECT_EQ(listen(0.1f).x, 0);

    // A sound 5 metres to the right of the listener, who then moves to its other side.
    const auto character = GameObject::create("character");
    audio->SetListner(character);
    const auto clip = ResourceManager::instance()->Load<AudioClip>("Sounds/Musics/Field1.ogg");
    audio->Play(clip, Vec3(5, 0, 0));
    Vec2 sides = listen(0.5f);
    EXPECT_GT(sides.y, sides.x * 1.5f);
    character->setPosition({10, 0, 0});
    listen(step);
    sides = listen(0.5f);
    EXPECT_GT(sides.x, sides.y * 1.5f);
    character->setPosition({5.5f, 0, 0});
    listen(step);
    sides = listen(0.5f);
    EXPECT_GT(sides.y, sides.x * 0.5f) << "close sounds are heard on both sides";
    character->setPosition({10, 0, 0});
    // After the length of the clip the sound has ended, and its object must be gone as well.
    listen(clip->length());
    EXPECT_FALSE(Scenes::findObject("Audio: field1"));

    // The stereo position follows the screen, not the character's direction.
    const auto camera = GameObject::create("camera")->add<Camera>();
    camera->isMain = true;
    // The listener stands at x = 10 and the sound at x = 5, left on the screen. Turned by 180
    // degrees, the character has it on the right, so a louder left side shows that the camera
    // decides.
    character->setRotation(Quat::euler({0, 180, 0}));
    audio->Play(clip, Vec3(5, 0, 0));
    listen(step);
    sides = listen(0.5f);
    EXPECT_GT(sides.x, sides.y * 1.5f);

    character->destroy(); // the listener is replaced
    listen(0.1f);
    EXPECT_TRUE(Scenes::findComponent<AudioListener>());
}
