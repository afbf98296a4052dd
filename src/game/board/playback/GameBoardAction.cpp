#include "game/board/playback/GameBoardAction.h"

#include "framework/context/IContext.h"
#include "framework/log/Log.h"
#include "game/attack/AttackSteps.h"
#include "game/board/GamePlayManager.h"
#include "game/board/playback/PayoutSteps.h"
#include "game/board/playback/StarSteps.h"
#include "game/board/playback/ThrowSteps.h"
#include "game/boosters/BoosterSteps.h"
#include "game/cells/CellSteps.h"
#include "game/checkpoints/CheckPointSteps.h"
#include "game/shields/ShieldSteps.h"
#include "game/spies/SpySteps.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/PayingCells.h"

#include <typeindex>
#include <unordered_map>

namespace Game {

using namespace Board;

namespace {

using OutputPointer = std::shared_ptr<const Output>;
using StepMaker = std::shared_ptr<BoardStep> (*)(const OutputPointer&);
struct StepKind {
    StepMaker Make = nullptr;
    bool IsGame = false; // fast games leave it out
};
using StepTable = std::unordered_map<std::type_index, StepKind>;

template <class Step> StepTable::value_type Shows(bool isGame = false)
{
    using T = typename Step::OutputType;
    auto make = [](const OutputPointer& output) -> std::shared_ptr<BoardStep> {
        auto step = std::make_shared<Step>();
        step->SetOutput(std::static_pointer_cast<const T>(output));
        return step;
    };
    return {typeid(T), {make, isGame}};
}
template <class Step> StepTable::value_type Plays()
{
    return Shows<Step>(true);
}

// These outcomes aren't shown, because others show what has come of them.
template <class T> StepTable::value_type Skips()
{
    return {typeid(T), {}};
}

const StepTable steps = {
    Shows<CubesOutputSubAction>(),
    Shows<MoveOutputSubAction>(),
    Shows<ItemsOutputSubAction>(),
    Shows<CellItemsOutputSubAction>(),

    Plays<CasinoOutputSubAction>(),
    Shows<CommunityChestOutputSubAction>(),
    Plays<DarkScamBankHeistOutputSubAction>(),
    Plays<DarkScamShutDownOutputSubAction>(),
    Plays<LawOutputSubAction>(),
    Plays<PoliceOutputSubAction>(),
    Shows<PoliceStateChangedOutputSubAction>(),
    Plays<ShootingGalleryOutputSubAction>(),
    Shows<EventPointsCollectOutputSubAction>(),
    Shows<ShieldCollectOutputSubAction>(),
    Shows<SpyHuntCollectOutputSubAction>(),
    Shows<StarLevelChangedOutputSubAction>(),
    Shows<StarsCollectOutputSubAction>(),
    Shows<BoosterObjectUnlimitedDicesCollectSubAction>(),

    Skips<RandomOutput>(),
    Skips<DebugOutput>(),
    Skips<CircleChangedOutput>(),
    Skips<StartOutput>(),
    Skips<BusinessOutput>(),
    Skips<BribeOutput>(),
    Skips<DarkScamOutput>(),
    Skips<ShootingGalleryTargetsOutput>(),
    Skips<ShieldStateChangedOutput>(),
    Skips<SpyHuntStateChangedOutput>(),
    Skips<EventPointsStateChangedOutput>(),
    Skips<BoosterObjectsStateChangedOutput>(),
};

}

bool GameBoardAction::Do()
{
    for (const OutputPointer& output : std::exchange(_outputs, {}))
        Add(output, *_context);
    return true;
}

void GameBoardAction::Add(const OutputPointer& pointer, IContext& game)
{
    const Output& output = *pointer;
    if (std::exchange(_hasWheelPaid, false) && output.As<ItemsOutput>())
        return;
    if (const auto* wheel = output.As<StarsCollectOutput>())
        _hasWheelPaid = !wheel->Items.empty();

    auto found = steps.find(typeid(output));
    if (found == steps.end())
        Log::Error(LogChannel::Board, "Can't find SubAction for output {}", ShortTypeNameOf(output));
    if (found == steps.end() || !found->second.Make)
        return;
    std::shared_ptr<BoardStep> step = found->second.Make(pointer);
    game.GetInjector().Inject(*step);
    step->Prepare();
    if (found->second.IsGame && game.Get<GamePlayManager>()->IsFastGame())
        return step->PayAll();
    AddAction(std::move(step));
}

void GameBoardAction::CancelCompleteHandler()
{
    Log::Warning(LogChannel::Game, "[GamePlayManager] Force completing GameBoardAction!");
    _owed->PayAll();
}

}
