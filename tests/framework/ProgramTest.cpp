/*
 * Plays a whole small game twice in one folder and compares the order of everything that happens
 * with a fixed text. GameStart installs the managers, Bank queues a Turn as it initializes, and
 * the turn moves the Token and then pays for the cell it has reached. The steps append words to
 * the shared story, which outlives the game, so that destructors can still write to it when the
 * Runtime ends.
 */
#include "base/Waits.h"
#include "base/Workers.h"
#include "engine/Runtime.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Text.h"
#include "framework/actions/ActionManager.h"
#include "framework/actions/Flow.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "framework/start/EngineStartBehaviour.h"
#include "framework/tasks/TaskScheduler.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"

#include <gmock/gmock.h>

using namespace ZandorraSDK;

// A small game: a token moves over frames, and a worker counts what that is worth. It greets the player on
// every layer and knows how often he came.
namespace {

std::string story;

template <class... Args> void Tell(fmt::format_string<Args...> text, Args&&... args)
{
    story += fmt::format(text, std::forward<Args>(args)...) + " ";
}

class IBank {
public:
    virtual ~IBank() = default;
    virtual void Pay(int32_t amount) = 0;
};

class Token : public Manager {
public:
    ~Token() override { Tell("token-freed"); }
    void Dispose() override { Tell("token-disposed"); }

    void Move() { Tell("cell{}", ++_cell); }
    int32_t Cell() const { return _cell; }

protected:
    void Initialize() override
    {
        Manager::Initialize();
        Tell("token");
    }

private:
    int32_t _cell = 0;
};

class MoveToken : public Flow {
public:
    explicit MoveToken(int32_t cells) : _cells(cells) {}

private:
    Routine Run() override
    {
        // Each move first waits for a frame of its own, so three cells take three frames; with
        // zero cells the flow ends without waiting.
        for (int32_t i = 0; i < _cells; ++i) {
            co_await NextFrame();
            _token->Move();
        }
    }

    int32_t _cells;
    Inject<Token> _token{this};
};

class Reward : public Flow {
    Routine Run() override
    {
        // The cell is read into the lambda before the worker starts, so the worker never touches
        // the token. Reward runs after MoveToken(3) and finds cell 3, hence 3 * 100 = 300.
        int32_t worth = co_await Workers::Run([cell = _token->Cell()] { return cell * 100; });
        _bank->Pay(worth);
    }

    Inject<Token> _token{this};
    Inject<IBank> _bank{this};
};

class Turn : public ActionBase {
public:
    bool Do() override
    {
        AddAction<MoveToken>(3);
        AddAction<Reward>();
        return true;
    }

protected:
    void SuccessCompleteHandler() override { Tell("turn-over"); }
};

class Bank : public Manager, public IBank {
public:
    ~Bank() override { Tell("bank-freed"); }
    void Dispose() override { Tell("bank-disposed"); }

    void Pay(int32_t amount) override { Tell("paid{}", amount); }

protected:
    void Initialize() override
    {
        Manager::Initialize();
        Tell("bank");
        // The turn is queued while Greeter has yet to initialize, but "visit" still comes before
        // "cell1" in the story, as the first move waits for a frame.
        _actions->AddAction<Turn>();
    }

private:
    Inject<ActionManager> _actions{this};
};

class GreetingView : public Component {
public:
    SLOT(Text, title);
};

class Greeter : public Manager {
protected:
    void Initialize() override
    {
        Manager::Initialize();
        // A missing entry counts as 0: the first game stores 1, the second reads it and stores 2.
        int32_t visit = _prefs->Get("visits", 0) + 1;
        _prefs->SetAsync("visits", visit);
        Tell("visit{}", visit);

        auto greeting = _prefabs->Get("Greeting", true);
        for (UILayer layer : EnumValues<UILayer>()) {
            auto view = greeting->Instantiate<GreetingView>();
            view->title->SetText("hello " + NameOf(layer));
            _layers->GetLayer(layer).Add(view->Object());
        }
    }

private:
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<IPrefabManager> _prefabs{this};
    Inject<UILayers> _layers{this};
};

class GameExtension : public IExtension {
public:
    void Extend(IContext& context) override
    {
        context.Install<Token>();
        context.Install<Bank>();
        // Makes Reward's IBank the same Bank as above: the story has only one "bank" and one
        // "bank-freed".
        context.Install<IBank, Bank>();
        context.Install(std::make_shared<PlayerPrefsFile>(Files::PersistentPath()));
        context.Install<Greeter>();
    }
};

class GameStart : public EngineStartBehaviour {
protected:
    void PreinitializeContext() override
    {
        Context->Install<ActionManager>();
        Context->Install<GameExtension>();
    }
};

}

TEST(Program, PlaysATurnAndLeavesNothingBehind)
{
    // Outside the loop, so that the second game finds the preferences of the first.
    TemporaryRoot root;
    for (int32_t visit = 1; visit <= 2; ++visit) {
        story.clear();
        {
            Runtime runtime({.manual = true, .root = root.path});
            TestDriver driver(runtime);
            // Has to be there before GameStart, as Greeter asks for this prefab when it
            // initializes.
            Views::Get().Add<GreetingView>("Greeting");
            SceneObject::Create("start")->Add<GameStart>();
            driver.Steps(10);
            EXPECT_EQ(story, fmt::format("token bank visit{} cell1 cell2 cell3 paid300 turn-over ", visit));
            for (UILayer layer : EnumValues<UILayer>())
                EXPECT_THAT(driver.VisibleTexts(), testing::Contains("hello " + NameOf(layer)));
            story.clear();
        }
        // Both managers are disposed before either is freed, each time in reverse order of
        // installation.
        EXPECT_EQ(story, "bank-disposed token-disposed bank-freed token-freed ");
    }
}
