/*
 * Turns each output of a turn into a step: Add looks up its kind, makes, injects and prepares the
 * step, then queues it or, in a fast game, pays a game's step at once.
 */
#include "game/board/playback/GameBoardAction.h"

#include "framework/context/IContext.h"
#include "framework/log/Log.h"
#include "game/board/GamePlayManager.h"
#include "game/board/playback/BoardSteps.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

using namespace Board;

bool GameBoardAction::Do()
{
    for (const std::shared_ptr<const Output>& output : std::exchange(_outputs, {}))
        Add(output, *_context);
    return true;
}

void GameBoardAction::Add(const std::shared_ptr<const Output>& pointer, IContext& game)
{
    const Output& output = *pointer;
    // The flag lasts for one output: whatever comes next clears it, and only an ItemsOutput is
    // left out because of it.
    if (std::exchange(_hasWheelPaid, false) && output.As<ItemsOutput>())
        return;
    if (const auto* wheel = output.As<StarsCollectOutput>())
        _hasWheelPaid = !wheel->Items.empty();

    const BoardSteps::Kind* kind = game.Get<BoardSteps>()->Find(output);
    if (!kind)
        Log::Error(LogChannel::Board, "Can't find SubAction for output {}", ShortTypeNameOf(output));
    if (!kind || !kind->Make)
        return;
    std::shared_ptr<BoardStep> step = kind->Make(pointer);
    game.GetInjector().Inject(*step);
    // Prepare already uses injected managers, so it has to follow Inject.
    step->Prepare();
    if (kind->IsGame && game.Get<GamePlayManager>()->IsFastGame())
        return step->PayAll();
    AddAction(std::move(step));
}

void GameBoardAction::CancelCompleteHandler()
{
    Log::Warning(LogChannel::Game, "[GamePlayManager] Force completing GameBoardAction!");
    _owed->PayAll();
}

}
