#include "game/board/playback/GameBoardAction.h"

#include "framework/log/Log.h"
#include "game/board/playback/ThrowSteps.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"
#include "shared/board/Stars.h"
#include "shared/board/cells/CasinoCell.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/LawCell.h"
#include "shared/board/cells/PayingCells.h"
#include "shared/board/cells/PoliceCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"

#include <typeindex>
#include <unordered_map>

namespace Game {

using namespace Board;

namespace {

using OutputPointer = std::shared_ptr<const Output>;
using StepMaker = std::shared_ptr<ActionBase> (*)(const OutputPointer&);
using StepTable = std::unordered_map<std::type_index, StepMaker>;

template <class Step> StepTable::value_type Shows()
{
    using T = typename Step::OutputType;
    return {typeid(T), [](const OutputPointer& output) -> std::shared_ptr<ActionBase> {
                auto step = std::make_shared<Step>();
                step->SetOutput(std::static_pointer_cast<const T>(output));
                return step;
            }};
}

// Others show what has come of it.
template <class T> StepTable::value_type Skips()
{
    return {typeid(T), nullptr};
}

const StepTable steps = {
    Skips<RandomOutput>(),
    Skips<DebugOutput>(),
    Shows<CubesOutputSubAction>(),
    Shows<MoveOutputSubAction>(),
    Skips<CircleChangedOutput>(),
    Skips<StartOutput>(),
    Skips<BusinessOutput>(),
    Skips<BribeOutput>(),
    Skips<ShieldStateChangedOutput>(),
    Skips<SpyHuntStateChangedOutput>(),
    Skips<EventPointsStateChangedOutput>(),
    Skips<BoosterObjectsStateChangedOutput>(),
};

}

bool GameBoardAction::Do()
{
    for (const auto& pointer : _outputs) {
        const Output& output = *pointer;
        auto step = steps.find(typeid(output));
        if (step == steps.end())
            Log::Error(LogChannel::Board, "Can't find SubAction for output {}", ShortTypeNameOf(output));
        else if (step->second)
            AddAction(step->second(pointer));
    }
    return true;
}

}
