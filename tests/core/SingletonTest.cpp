/*
 * Checks two kinds of singletons that live as components of game objects. Get only looks for an
 * existing one, while instance and Inst create it if needed. A MonoSingleton has an object of its
 * own or sits where a scene placed it; those of SingletonBase share one object. Destruction and
 * scene changes are followed by a frame before the result is examined.
 */
#include "core/MonoSingleton.h"
#include "core/SingletonBase.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <gtest/gtest.h>

namespace Shop
{
class Keeper : public MonoSingleton<Keeper>
{
public:
    int initialised = 0, *destroyedCount = nullptr;

protected:
    void Initializations() override
    {
        ++initialised;
        // The instance must already be registered when this hook runs; otherwise asking for it
        // here would start a second creation.
        EXPECT_EQ(instance(), Ref<Keeper>(this));
    }
    void Destroy() override
    {
        // Only the test that places keepers in a scene supplies a counter, so the pointer is
        // usually null.
        if (destroyedCount) ++*destroyedCount;
    }
};

class Register : public SingletonBase<Register>
{
};
class Scales : public SingletonBase<Scales>
{
};
class Broken : public MonoSingleton<Broken>
{
public:
    Broken() { throw std::runtime_error("no"); }
};
} // namespace Shop
using namespace Shop;

namespace
{
std::vector<std::string> logged;
void keepLog()
{
    Log::subscribe(
        Log::Subscriber([](const std::string& text, const std::string&, Log::Type) { logged.push_back(text); }));
}

// Asks for the Keeper from its own creation hook, before a Keeper added later to the same object
// has had its turn.
class AsksEarly : public Component
{
    void created() override { Keeper::instance(); }
};
} // namespace

TEST(MonoSingleton, CreatedOnceAndSurvivesSceneChanges)
{
    // Accepts any scene name and builds nothing, so loading needs no content.
    Scenes::setBuilder([](const std::string&, const Ref<Scene>&) { return true; });
    EXPECT_FALSE(Keeper::Get());
    const Ref<Keeper> keeper = Keeper::instance();
    EXPECT_EQ(Keeper::instance(), keeper);
    EXPECT_EQ(Keeper::Get(), keeper);
    EXPECT_EQ(keeper->initialised, 1);
    EXPECT_EQ(keeper->object()->name, "Shop.Keeper");
    Scenes::load("next");
    Frame::run();
    EXPECT_EQ(Keeper::Get(), keeper);
    EXPECT_TRUE(keeper);
}

TEST(MonoSingleton, InstanceInASceneEndsWithTheScene)
{
    Scenes::setBuilder([](const std::string&, const Ref<Scene>&) { return true; });
    int destroyed = 0;
    auto place = [&] {
        // Added by hand, the keeper belongs to the current scene and ends with it, unlike one made
        // by instance().
        auto keeper = GameObject::create("placed")->add<Keeper>();
        keeper->destroyedCount = &destroyed;
        return keeper;
    };
    const auto first = place(), extra = place();
    EXPECT_EQ(Keeper::instance(), first);
    // The first keeper holds the place, so the extra one is never initialised, and its end must
    // not call Destroy or clear the instance.
    EXPECT_EQ(extra->initialised, 0);
    extra->object()->destroy();
    Frame::run();
    EXPECT_EQ(Keeper::Get(), first);
    EXPECT_EQ(destroyed, 0);

    Scenes::load("next");
    Frame::run();
    EXPECT_FALSE(Keeper::Get());
    EXPECT_EQ(destroyed, 1);
    EXPECT_NE(Keeper::instance(), first);
}

TEST(MonoSingleton, InitialisesOnceEvenIfAccessedEarly)
{
    const auto object = GameObject::create("both");
    // While the object is inactive, both components can be added before their creation hooks run.
    // Activation then starts with AsksEarly, which must find the waiting Keeper and not cause a
    // second initialisation.
    object->setActive(false);
    object->add<AsksEarly>();
    const auto keeper = object->add<Keeper>();
    object->setActive(true);
    EXPECT_EQ(Keeper::Get(), keeper);
    EXPECT_EQ(keeper->initialised, 1);
}

TEST(MonoSingleton, LogsAFailedConstructorAndRemovesItsObject)
{
    keepLog();
    // The exception of the constructor does not reach the caller, who gets an empty reference and
    // a log entry.
    EXPECT_FALSE(Broken::instance());
    ASSERT_EQ(logged.size(), 1u);
    EXPECT_TRUE(logged[0].starts_with("Problem during the creation of Shop.Broken")) << logged[0];
    EXPECT_FALSE(Scenes::findObject("Shop.Broken"));
}

TEST(SingletonBase, SingletonsShareOneObject)
{
    EXPECT_FALSE(Register::Get());
    const auto till = Register::Inst();
    const auto scales = Scales::Inst();
    EXPECT_EQ(till->object(), scales->object());
    EXPECT_EQ(till->object()->name, "Singleton");
    const auto extra = GameObject::create("extra")->add<Register>();
    // This removes a surplus component, so the registered one must stay. Destroying till itself
    // clears the registration, and the next Inst makes a new component.
    extra->destroy();
    Frame::run();
    EXPECT_EQ(Register::Get(), till);
    till->destroy();
    Frame::run();
    EXPECT_FALSE(Register::Get());
    EXPECT_NE(Register::Inst(), till);
}

TEST(Singletons, NotCreatedWhileTheProgramEnds)
{
    struct Late : Component
    {
        void destroyed() override
        {
            // Creation is refused although the Keeper still exists, as Get shows three lines on.
            EXPECT_FALSE(Keeper::instance());
            EXPECT_FALSE(Register::Inst());
            EXPECT_TRUE(Keeper::Get());
        }
    };
    keepLog();
    GameObject::create("late")->add<Late>();
    Keeper::instance();
    Register::Inst();
    Frame::quit();
    Frame::run();
    // Two refusals but one message: Register::Inst returns empty without logging.
    ASSERT_EQ(logged.size(), 1u);
    EXPECT_EQ(logged[0], "Singleton Instance 'Shop.Keeper' already destroyed on application quit. Won't create again - "
                         "returning null.");
}
