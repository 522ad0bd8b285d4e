// Tests of animation events: effects, sounds and camera shakes.

#include "world/effects/AniEventTrigger.h"
#include "../InZone.h"
#include "assets/AudioSource3d.h"
#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Json.h"
#include "engine/ModelFile.h"
#include "net/protocol/packets/Items.h"
#include "player/Dates.h"
#include "world/AnimationMgr.h"
#include "world/CompCameraShake.h"
#include "world/effects/FxObjectManager.h"
#include "world/PoolManager.h"

namespace
{
// Fixture with two characters near each other: `own` belongs to the player, and Mei is another
// player whose figure the client shows. The constructor waits until this figure is dressed, as the
// tests start animations on it at once.
class AniEventTriggerTest : public WithMei
{
protected:
    AniEventTriggerTest()
    {
        EXPECT_TRUE(waitFor([this] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    }

    /// Counts the active effects of this name that `by` has started.
    static size_t playing(const Entity& by, const std::string& name)
    {
        // The effects are listed under the ID of the entity that started them, and their names end
        // with the same ID. An entity without a list has started none.
        const auto& all = FxObjectManager::instance()->_fxObjectMgr;
        const auto list = all.find(by._ID);
        if (list == all.end()) return 0;
        return std::ranges::count(list->second, name + std::to_string(by._ID), [](const auto& it) { return it->name; });
    }
    // Collects the file names of the clips in the pool's audio sources. A path without a slash
    // stays whole, since `rfind` then returns npos, and npos + 1 is 0.
    static std::set<std::string> sounds()
    {
        std::set<std::string> paths;
        for (const auto& source : PoolManager::instance()->object()->getAllBelow<AudioSource3d>(true))
            paths.insert(source->_path.substr(source->_path.rfind('/') + 1));
        return paths;
    }
    /// Tells the client that Mei has hit all `victims`.
    void hits(const std::vector<int32_t>& victims)
    {
        // Each victim loses 50 health points in a successful hit. The packet goes straight to the
        // client, which gets 0.2 seconds to show it.
        _PACKET_BROADCAST_HIT hit{.nAttackerID = mei.sequence, .nPoint = mei.record.nPoint};
        for (size_t i = 0; i < victims.size(); ++i) {
            hit.Victim[i] = {.nTargetID = victims[i], .eJudge = eJUDGE::JUDGE_SUCCESS, .eDamage = eDAMAGE::DAMAGE_HP};
            hit.Victim[i].nPoint[+ePOINT::HP] = 50;
        }
        player.send(hit);
        run(0.2);
    }
};
} // namespace

TEST_F(AniEventTriggerTest, EffectSettingHidesAttackEffects)
{
    constexpr int32_t stroke = 126;
    const Ref<EntityPlayer> other = figureOf(mei);
    // The setting 0 hides the attack effects of both fighters, 2 shows those of the player alone,
    // and 1 shows all.
    const struct
    {
        int32_t setting;
        bool own, others;
    } cases[] = {{0, false, false}, {2, true, false}, {1, true, true}};
    for (const auto& [setting, showsOwn, showsOthers] : cases) {
        SCOPED_TRACE(setting);
        GameData::userSetting.fx = setting;
        for (const Ref<EntityPlayer>& fighter : {Ref<EntityPlayer>(own), other})
            fighter->_animationMgr->SetAttack(stroke, 0, 1);
        run(0.4);
        // The sound must be there in each case: the setting concerns only what is seen.
        EXPECT_TRUE(sounds().contains("swing_1.wav"));
        // A number is compared with a bool here, so `true` demands exactly one effect, not just
        // some.
        EXPECT_EQ(playing(*own, "Slash"), showsOwn);
        EXPECT_EQ(playing(*other, "Slash"), showsOthers);
        for (const auto& effect : FxObjectManager::instance()->_fxObjectMgr[own->_ID])
            EXPECT_EQ(effect->layer, LayerManager::TransparentFX)
                << "the effect is on a layer that some cameras do not show";
        hits({own->_ID, other->_ID});
        // Mei is the attacker, so the cuts on both victims are listed under her ID. That makes
        // two, and none if the effects of others are hidden.
        EXPECT_EQ(playing(*other, "Cut"), showsOthers ? 2 : 0);
        other->LevelUp(); // not an attack effect
        run(0.1);
        EXPECT_EQ(playing(*other, "FX_Levelup"), 1);
        // Long enough for the effects to end, so that they are not counted in the next case.
        run(6);
        EXPECT_EQ(playing(*other, "FX_Levelup") + playing(*other, "Slash") + playing(*own, "Slash"), 0);
    }

    // Hidden players have no effects.
    constexpr int32_t nobody = 1;
    // The effect setting is still 1 from the last case, which shows everything. Only the player
    // filter can hide the stroke now.
    GameData::userSetting.playerFilter = nobody;
    run(1);
    other->_animationMgr->SetAttack(stroke, 0, 1);
    run(0.4);
    EXPECT_EQ(playing(*other, "Slash"), 0);
}

TEST_F(AniEventTriggerTest, OwnAttacksShakeTheCameraOnce)
{
    constexpr int32_t whirl = 20202; // a skill with two hits
    // Counts how often a shake begins within 1.2 seconds, not how long it lasts. `before` takes
    // the state of the last frame in the loop header: off, on, on, off, on would count as 2.
    const auto shakes = [](const Ref<EntityPlayer>& fighter) {
        int count = 0;
        bool before = false;
        fighter->_animationMgr->SetAttack(whirl, 1, 1);
        for (int frames = 0; frames < 12; ++frames, before = CompCameraShake::isShaking()) {
            run(0.1);
            count += CompCameraShake::isShaking() && !before;
        }
        return count;
    };
    EXPECT_EQ(shakes(figureOf(mei)), 0);
    // The test starts the attack by calling the animation directly, so it marks it as the player's
    // own by hand. The skill hits twice, yet the camera may start to shake only once.
    own->_AniTrigger->_isMyAttack = true;
    EXPECT_EQ(shakes(own), 1);
}

TEST_F(AniEventTriggerTest, VoicesDependOnTheGender)
{
    for (const auto& [gender, voice] :
         {std::pair(eGENDER::GENDER_MALE, "hurt_M.wav"), {eGENDER::GENDER_FEMALE, "hurt_F.wav"}})
    {
        // In the second round, this also shows that the male character has not used the female
        // voice.
        EXPECT_FALSE(sounds().contains(voice));
        own->gender = gender;
        own->_animationMgr->SetHurt();
        run(1);
        EXPECT_TRUE(sounds().contains(voice));
    }
}

TEST_F(AniEventTriggerTest, RunningShowsTheEquippedDust)
{
    constexpr int32_t blossomDust = 4;
    own->_animationMgr->SetMove(true);
    run(1);
    // Without dust equipped, running must not start any effect. The character keeps running while
    // the packet below equips one.
    EXPECT_TRUE(FxObjectManager::instance()->_fxObjectMgr.empty());
    _PACKET_BROADCAST_UPDATE_EFFECT worn{.nSequenceID = own->_ID};
    worn.EffectData[3] = {.nSerial = 1, .nEffectID = blossomDust, .DateTime = {}};
    // The end date is one day after the time of the service, so the dust has not expired when the
    // client checks it.
    SetDateTime(worn.EffectData[3].DateTime, service.now() + TimeSpan::days(1));
    player.send(worn);
    run(2);
    for (const char* variant : {"01", "02", "03"})
        EXPECT_GT(playing(*own, std::string("Blossom_Dust_3_") + variant), 0);
}

TEST_F(AniEventTriggerTest, EachRunHasFootfallsWithSoundAndRunEffect)
{
    int runs = 0;
    for (const Clip& clip : Assets::load<ModelFile>("Models/Human.glb")->clips) {
        if (!clip.name.ends_with("Run") || clip.name == "Pet_Run") continue;
        ++runs;
        // Exactly two events of each clip, one for each foot, must have a single effect and a
        // single sound that is marked as a step.
        EXPECT_EQ(std::ranges::count_if(clip.events,
                                        [](const ClipEvent& event) {
                                            const auto data = fromJson<TREventData>(Json::parse(event.text));
                                            return data._exfxList.size() == 1 && data._sndList.size() == 1 &&
                                                   data._sndList[0]._isStep;
                                        }),
                  2)
            << clip.name;
    }
    // Fails if the clips are renamed, as the loop would then find too few of them or none.
    EXPECT_GE(runs, 4);
}
