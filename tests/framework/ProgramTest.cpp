#include "base/Waits.h"
#include "base/Workers.h"
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"
#include "framework/actions/ActionManager.h"
#include "framework/start/EngineStartBehaviour.h"
#include "framework/tasks/TaskScheduler.h"

using namespace ZandorraSDK;

// A small game: a token moves over frames, and a worker counts what that is worth.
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

class MoveToken : public ActionBase {
public:
    explicit MoveToken(int32_t cells) : _cells(cells) {}
    bool Do() override { return Follow(Move()); }

private:
    Routine Move()
    {
        for (int32_t i = 0; i < _cells; ++i) {
            co_await NextFrame();
            _token->Move();
        }
    }

    int32_t _cells;
    Inject<Token> _token{this};
};

class Reward : public ActionBase {
public:
    bool Do() override { return Follow(Count()); }

private:
    Routine Count()
    {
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
        _actions->AddAction<Turn>();
    }

private:
    Inject<ActionManager> _actions{this};
};

class GameExtension : public IExtension {
public:
    void Extend(IContext& context) override
    {
        context.Install<Token>();
        context.Install<Bank>();
        context.Install<IBank, Bank>();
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
    {
        Runtime runtime({.manual = true});
        SceneObject::Create("start")->Add<GameStart>();
        for (int frame = 0; frame < 10; ++frame)
            runtime.Step(0.1f);
        EXPECT_EQ(story, "token bank cell1 cell2 cell3 paid300 turn-over ");
        story.clear();
    }
    EXPECT_EQ(story, "bank-disposed token-disposed bank-freed token-freed ");
}
