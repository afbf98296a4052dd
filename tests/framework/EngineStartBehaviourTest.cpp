#include "framework/start/EngineStartBehaviour.h"

#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/scene/SceneObject.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Text.h"
#include "framework/application/TimerManager.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "framework/views/PrefabProvider.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;

namespace {

std::string calls;

class NoteView : public Component {
public:
    SLOT(Text, title);
};

// One for each layer.
class NoteMediator : public Tracked, public IMediator<NoteView> {
public:
    void Mediate() override { Target->title->SetText(Target->Object()->Parent()->Name()); }
    void UnMediate() override { calls += "~note "; }
};

class Visits : public Manager {
public:
    int32_t Count() { return _prefs->Get("visits", 0); }

    void Dispose() override { calls += "~visits "; }

protected:
    void Initialize() override
    {
        Manager::Initialize();
        _prefs->SetAsync("visits", Count() + 1);
        _application->QUIT.Add(this, &Visits::OnQuit);
        _tick->END_OF_FRAME.Add(this, &Visits::OnEndOfFrame);
    }

private:
    void OnQuit() { calls += "quit "; }
    void OnEndOfFrame()
    {
        calls += "frame ";
        if (std::exchange(_isFirstFrame, false))
            throw std::runtime_error("one bad frame");
    }

    Inject<PlayerPrefsFile> _prefs{this};
    Inject<IApplication> _application{this};
    Inject<ITick> _tick{this};
    bool _isFirstFrame = true;
};

class TestStart : public EngineStartBehaviour {
public:
    GameContext& Game() { return *Context; }

protected:
    void PreinitializeContext() override
    {
        Context->Install(std::make_shared<PlayerPrefsFile>(Files::PersistentPath()));
        Context->Install<Visits>();
    }
};

struct EngineStartBehaviourTest : testing::Test {
    void SetUp() override { calls.clear(); }
    TemporaryRoot root;
};

}

TEST_F(EngineStartBehaviourTest, RunsAProgramFromItsStartToItsEnd)
{
    for (int32_t visit = 1; visit <= 2; ++visit) {
        Runtime runtime({.manual = true, .root = root.path});
        TestDriver driver(runtime);
        Views::Get().Add<NoteView>("Note");
        GameContext& game = SceneObject::Create("start")->Add<TestStart>()->Game();
        EXPECT_EQ(game.Get<Visits>()->Count(), visit);

        auto& mediators = *game.Get<MediatorContext>();
        for (UILayer layer : EnumValues<UILayer>()) {
            mediators.Map<NoteMediator>(std::make_shared<LayerPrefabProvider<NoteView>>("Note", layer));
            mediators.Get<NoteMediator>();
            driver.Steps(2);
            EXPECT_THAT(driver.VisibleTexts(), testing::Contains(NameOf(layer)));
        }
        calls.clear();
        driver.Steps(2);
    }
    EXPECT_EQ(calls, "frame frame quit ~visits ");
}

TEST_F(EngineStartBehaviourTest, TellsTheGameWhatHappensToTheProgram)
{
    Runtime runtime({.manual = true, .root = root.path});
    GameContext& game = SceneObject::Create("start")->Add<TestStart>()->Game();
    IApplication& application = *game.Get<IApplication>();
    std::string story;
    application.START.Add(&game, [&] { story += "start "; });
    application.PAUSE.Add(&game, [&] { story += "pause "; });
    application.RESUME.Add(&game, [&] { story += "resume "; });
    application.FOCUS.Add(&game, [&](bool hasFocus) { story += hasFocus ? "focus " : "blur "; });
    game.Get<ITimer>()->TICK.Add(&game, [&] { story += "tick "; });
    game.Get<ITimer>()->POST_TICK.Add(&game, [&] { story += "late "; });

    runtime.Step(0.1f);
    App::InjectPause(true);
    App::InjectPause(false);
    App::InjectFocus(false);
    EXPECT_EQ(story, "start tick late pause resume blur ");
}
