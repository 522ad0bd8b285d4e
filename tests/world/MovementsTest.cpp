// Tests of character models, their attack animations, and the events in them.

#include "../tables/MadeTables.h"
#include "engine/Animator.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "world/AnimationMgr.h"
#include "world/effects/AniEventTrigger.h"
#include "world/Entity.h"

#include <set>

namespace
{
class MovementsTest : public MadeTables
{
protected:
    MovementsTest()
    {
        // Frame::run() now advances the clock by 0.02 s, and the frame counts below rest on that:
        // 150 frames are 3 s, 10 frames are 0.2 s.
        Time::setFrameStep(0.02);
        makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
        open();
    }

    struct Figure
    {
        // Must stay declared before `trigger`: members are initialised in order of declaration,
        // and the initialiser of `trigger` already uses the object.
        const Ref<GameObject> object;
        const Ref<AniEventTrigger> trigger = object->add<AniEventTrigger>();
        AnimationMgr moves;

        explicit Figure(const std::string& path, eCLASS weapon = {}) : object(Layouts::make(path))
        {
            moves.Init2(object, weapon);
            moves.SetArmed(true);
            // One frame lets the animator enter its resting state, which attack() and the monster
            // test read as their reference.
            Frame::run();
        }
        ~Figure() { object->destroy(); }

        const std::string& state() const { return moves._animator->state(); }

        /// Plays an attack. Returns the reported events, such as "begins ends ", any problems, and the final animation state.
        std::string attack(const std::function<void()>& begin, float speed = 1)
        {
            constexpr int32_t victim = 7;
            const std::string waits = state();
            std::string told;
            int32_t blows = 0;
            double end = 0;
            bool isOver = false;
            // A report with a non-empty hit list takes one from `blows`, and the start of the
            // attack adds the announced number, so 0 at the end means that both agree. With 3
            // announced and 2 heard, 1 is left. The callback is a named object because the same
            // one is removed below.
            const Callback<void(const ClipEvent&)> hear(
                [&](const ClipEvent& event) { blows -= event.text.find(R"("_hitList":[{)") != std::string::npos; });
            moves._animator->onEvent.add(hear);
            trigger->_attackSpeed = speed;
            trigger->AttackEndCallBack(victim, [&](int32_t count, float seconds) {
                told += "begins ";
                blows += count;
                end = Time::game() + seconds;
            });
            // Any end report stops the wait, but it counts as "ends " just for the right victim
            // and within 0.05 s, or two and a half frames, of the announced time.
            trigger->Endcallback = [&](int32_t target) {
                isOver = true;
                if (target == victim && std::abs(Time::game() - end) < 0.05) told += "ends ";
            };
            begin();
            Frame::run();
            if (state() == waits) told += "does not move ";
            // Waits for both the resting state and the end report, in whichever order they come.
            // After 150 frames it gives up, so an attack that does not end shows in the returned
            // text instead of blocking the test.
            for (int frames = 0; frames < 150 && (state() != waits || !isOver); ++frames) Frame::run();
            moves._animator->onEvent.remove(hear);
            if (blows != 0) told += std::to_string(blows) + " blows are missing ";
            return told + state();
        }
    };
};
} // namespace

TEST_F(MovementsTest, EveryPlayerAttackReportsItsStartAndEnd)
{
    for (const auto& [wclass, letter] : {std::pair(eCLASS::CLASS_1, "K"),
                                         {eCLASS::CLASS_2, "S"},
                                         {eCLASS::CLASS_3, "B"},
                                         {eCLASS::CLASS_4, "A"},
                                         {eCLASS::CLASS_5, "E"},
                                         {eCLASS::CLASS_6, "D"}})
    {
        SCOPED_TRACE(letter);
        Figure figure(std::string("Character/PC_") + letter + "/PC_" + letter + "_NODE.prefab", wclass);
        // The speed 1.5 goes to the animation and, through attack(), to the trigger as well, since
        // the announced end is compared with the moment of the end report.
        for (const int32_t plain : {112, 113, 126, 127, 128, 129, 130, 131, 134})
            EXPECT_EQ(figure.attack([&] { figure.moves.SetAttack(plain, 0, 1.5f); }, 1.5f), "begins ends Armed_Wait");
        int skills = 0;
        for (const auto* skill : tables->Query("dwID > 0", tables->mTableSkill)) {
            // The millions of a skill's ID give its class: 2010101 / 1'000'000 is 2.
            if (skill->dwID / 1'000'000 != +wclass) continue;
            const auto use = [&] { figure.moves.SetAttack(skill->dwMotion_index, skill->dwID, 1); };
            EXPECT_EQ(figure.attack(use), "begins ends Armed_Wait") << skill->dwID;
            ++skills;
        }
        // Without this, a class with no matching rows would pass untested.
        EXPECT_GT(skills, 2);
    }
}

TEST_F(MovementsTest, EveryMonsterHasAttackHurtAndDeathAnimations)
{
    Entity entity;
    // Several rows can share a look; the set makes the loop below test a prefab once.
    std::set<std::string> looks;
    for (const auto* row : tables->Query("dwID > 0", tables->mTableCreature))
        if (row->dwType == eCREATURETYPE::MONSTER) looks.insert(row->szMonsterLook);
    EXPECT_GT(looks.size(), 3U);
    for (const std::string& look : looks) {
        SCOPED_TRACE(look);
        Figure figure(look + ".prefab");
        const std::string waits = figure.state();
        constexpr int32_t skill = 9001001;
        for (const auto& [motion, mugong] : {std::pair(0, 0), {1, 0}, {0, skill}, {111, skill}, {222, skill}})
            EXPECT_EQ(figure.attack([&] { figure.moves.SetNPCAttack(motion, mugong, entity); }), "begins ends " + waits)
                << motion;
        figure.moves.SetNPCHurt();
        Frame::run();
        EXPECT_EQ(figure.state(), "Hurt");

        // The death animation is not interrupted.
        figure.moves.SetDie(true);
        figure.moves.SetNPCHurt();
        figure.moves.SetNPCAttack(0, 0, entity);
        Frame::run();
        EXPECT_EQ(figure.state(), "Die");
        EXPECT_GT(figure.moves.GetDieLength(), 1.4f);
        figure.moves.SetDie(false);
        Frame::run();
        EXPECT_EQ(figure.state(), waits);

        // Slow motion, as for the last boss of a dungeon.
        figure.moves.SetAttackSpeed(0.1f);
        const float before = figure.moves._animator->time();
        for (int frames = 0; frames < 10; ++frames) Frame::run();
        // 10 frames of 0.02 s at a speed of 0.1 give 0.02; at normal speed it would be 0.2.
        EXPECT_NEAR(figure.moves._animator->time() - before, 0.02f, 0.005f);
    }
}
