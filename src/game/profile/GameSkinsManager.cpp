#include "game/profile/GameSkinsManager.h"

#include "engine/assets/Assets.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "ui/core/UILinkStorageManager.h"

namespace Game {

static constexpr TokenSkin skins[] = {
    {"game_token_01", "SKIN_TOKEN_PAWN"}, {"game_token_skin_01", "SKIN_TOKEN_ROCKET"}};
static constexpr std::string_view key = "token_skin";

std::span<const TokenSkin> GameSkinsManager::Skins()
{
    return skins;
}

void GameSkinsManager::Initialize()
{
    Manager::Initialize();
    _chosen = std::clamp<int32_t>(_prefs->Get(key, 0), 0, std::size(skins) - 1);
    _board->BUILT.Add(this, &GameSkinsManager::PutOnBoard);
}

void GameSkinsManager::Choose(int32_t skin)
{
    _chosen = skin;
    _prefs->SetAsync(key, skin);
    PutOnBoard();
    CHANGED.Invoke();
}

void GameSkinsManager::Show(int32_t skin, const Ref<Transform>& place)
{
    Assets::Load<ViewTemplate>(skins[skin].view)->Instantiate(place->Object());
}

void GameSkinsManager::PutOnBoard()
{
    if (std::exchange(_onBoard, _chosen) == _chosen)
        return;
    DestroyNow(_boardView->token->Object());
    _boardView->token = Assets::Load<ViewTemplate>(skins[_chosen].view)
                            ->Instantiate<BoardTokenController>(_boardView->Object());
    _links->Link(UILinkKey::Board_Player, _boardView->token);
    _board->MoveTokenToPosition(_board->CurrentPosition(), true, false);
}

}
