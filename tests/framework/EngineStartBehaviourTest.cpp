/*
 * Checks how EngineStartBehaviour ties a game's context to the running engine. TestStart installs
 * Listener, which subscribes to application and tick events when it is initialised and appends a
 * word to story for what it hears, so the order of events can be compared as one string. The other
 * tests look at the context as shown in the scene, at a manager that throws and at a context
 * disposed early.
 */
#include "framework/start/EngineStartBehaviour.h"

#include "engine/Program.h"
#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/SceneObject.h"
#include "framework/application/TimerManager.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;

namespace {

std::string story;

class Listener : public Manager {
protected:
    void Initialize() override
    {
        Manager::Initialize();
        _application->START.Add(this, [] { story += "start "; });
        _application->PAUSE.Add(this, [] { story += "pause "; });
        _application->RESUME.Add(this, [] { story += "resume "; });
        _application->FOCUS.Add(this, [](bool hasFocus) { story += hasFocus ? "focus " : "blur "; });
        _application->QUIT.Add(this, [] { story += "quit "; });
        _tick->TICK.Add(this, [] { story += "tick "; });
        _tick->POST_TICK.Add(this, [] { story += "late "; });
        // The word is added before the throw, so the second "tick late end" in story shows that an
        // error here doesn't cost the following frame.
        _tick->END_OF_FRAME.Add(this, [] {
            story += "end ";
            throw std::runtime_error("the next frame has its turn all the same");
        });
    }

private:
    Inject<IApplication> _application{this};
    Inject<ITick> _tick{this};
};

class TestStart : public EngineStartBehaviour {
public:
    void Restart() { Context->Dispose(); }
    using EngineStartBehaviour::AddBehaviours;

private:
    void PreinitializeContext() override { Context->Install<Listener>(); }
};

}

TEST(EngineStartBehaviour, TellsTheGameOfFramesAndOfWhatHappensToTheProgram)
{
    {
        // The inner scope destroys the runtime before story is compared, because the closing
        // "quit" is told on that destruction.
        Runtime runtime({.manual = true});
        SceneObject::Create("start")->Add<TestStart>();
        runtime.Step(0.1f);
        App::InjectPause(true);
        App::InjectPause(false);
        App::InjectFocus(false);
        runtime.Step(0.1f);
    }
    EXPECT_EQ(story, "start tick late end pause resume blur tick late end quit ");
    ExpectError("event handler of Listener: the next frame has its turn all the same");
}

TEST(EngineStartBehaviour, ShowsItsContextInTheScene)
{
    Runtime runtime({.manual = true});
    auto start = SceneObject::Create("start")->Add<TestStart>();
    start->AddBehaviours();
    Ref<SceneObject> all = start->Object()->ChildAt(0);
    EXPECT_EQ(all->Name(), "ZandorraSDK.GameContext");
    EXPECT_TRUE(std::ranges::any_of(all->GetAll<EngineBehaviour>(),
        [](const auto& shown) { return dynamic_cast<Listener*>(shown->Target.Get()); }));
}

TEST(EngineStartBehaviour, EndsTheProgramWhenAManagerFails)
{
    struct Broken : Manager {
        void Initialize() override { throw std::runtime_error("no luck"); }
    };
    struct BrokenStart : EngineStartBehaviour {
        void PreinitializeContext() override { Context->Install<Broken>(); }
    };
    TemporaryRoot folder; // else it might meet another game
    const char* arguments[] = {"game", "--headless", "--data", folder.path.c_str()};
    // The exception thrown in Initialize doesn't come out of RunProgram but becomes its exit code
    // 1; the 4 is the number of entries in arguments.
    EXPECT_EQ(RunProgram(4, arguments, "Game", [] { SceneObject::Create("start")->Add<BrokenStart>(); }), 1);
    ExpectError("Broken can't be initialised: no luck");
}

TEST(EngineStartBehaviour, EndsAfterTheGameHasDisposedItsContext)
{
    // story is shared by the whole file, so words from an earlier test would spoil the comparison
    // below.
    story.clear();
    {
        Runtime runtime({.manual = true});
        auto start = SceneObject::Create("start")->Add<TestStart>();
        // The context goes before the first frame, so Listener hears neither "start" nor, when the
        // runtime ends, "quit".
        start->Restart();
        runtime.Step(0.1f);
    }
    EXPECT_EQ(story, ""); // nobody is left to listen
}
