/*
 * Makes one view from the template for each listed cell that can take it, all within a single
 * call.
 */
#include "game/board/scene/SpawnObjectsAction.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "framework/log/Log.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/GameBoardManager.h"

namespace Game {

bool SpawnObjectsAction::Do()
{
    for (int32_t id : _cells) {
        Ref<BaseCellView> cell = _board->GetCellView(id);
        // A missing cell or one without room is logged and skipped, so the others still get
        // theirs.
        if (cell && cell->CanAddAdditionalView())
            cell->AddAdditionalView(
                Assets::Load<ViewTemplate>(_template)->Instantiate<BoardAdditionalView>());
        else
            Log::Warning(LogChannel::Board, "BoardCell {} has no room for {}", id, _template);
    }
    return true;
}

}
