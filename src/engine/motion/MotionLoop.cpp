#include "engine/motion/MotionLoop.h"

#include "base/Console.h"
#include "base/Time.h"
#include "engine/motion/TweenState.h"

namespace Engine {

MotionPlayer::MotionPlayer()
{
    MotionLoop::Get()._players.push_back(this);
}

MotionPlayer::~MotionPlayer()
{
    std::erase(MotionLoop::Get()._players, this);
}

MotionLoop& MotionLoop::Get()
{
    static auto& loop = *new MotionLoop;
    return loop;
}

// Players that are made meanwhile have nothing to play before the next frame. None of the list goes: a player
// that is destroyed here keeps its memory until the scene is tidied up.
void MotionLoop::Run()
{
    TweenPool::Get().Run();
    for (size_t i = 0; i < _players.size(); ++i)
        _players[i]->PlayFrame(Time::Delta());
}

void MotionLoop::Clear()
{
    TweenPool::Get().Clear();
    _warnings.clear();
}

void MotionLoop::WarnOnce(std::string text)
{
    auto [warning, isNew] = _warnings.insert(std::move(text));
    if (isNew)
        Console::Warn(*warning);
}

}
