/*
 * Keeps the chosen token as an index into a fixed table, and swaps the token on the board to
 * match. The index is read from the preferences at the start and whenever they have moved, and a
 * state from the profile service can replace it. A choice by the player goes to the preferences,
 * the board and the service, and then to the listeners of CHANGED.
 */
#include "game/profile/GameSkinsManager.h"

#include "base/Find.h"
#include "engine/assets/Assets.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "server/ProfileServer.h"
#include "ui/core/UILinkStorageManager.h"

namespace Game {

using namespace Profile;

// The position in this table is what the preferences store, so changing the order would give
// players another token.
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
    Read();
    _prefs->MOVED.Add(this, &GameSkinsManager::Read);
    _board->BUILT.Add(this, &GameSkinsManager::PutOnBoard);
}

void GameSkinsManager::Read()
{
    // With two skins the range is 0 to 1: a stored 5 becomes 1, and a stored -1 becomes 0.
    _chosen = std::clamp<int32_t>(_prefs->Get(key, 0), 0, std::size(skins) - 1);
}

void GameSkinsManager::SetState(Fetched state)
{
    const auto* tokens = state ? state->SkinGroups.Find(SkinType::Tokens) : nullptr;
    _known = tokens ? tokens->SkinItems : List<SkinGroupItem>();
    auto chosen = std::ranges::find(skins, tokens ? tokens->SelectedSkinKey : String(), &TokenSkin::view);
    if (chosen != std::end(skins))
        Keep(int32_t(chosen - skins));
}

void GameSkinsManager::Choose(int32_t skin)
{
    Keep(skin);
    PutOnBoard();
    String token = skins[skin].view;
    // A token that the service hasn't listed is collected before it is selected. Adding it to
    // _known keeps a later choice from collecting it again.
    if (!FindBy(_known, &SkinGroupItem::SkinKey, token)) {
        _known.push_back({.SkinKey = token});
        _profileServer->CollectSkin(token);
    }
    _profileServer->SelectSkin(SkinType::Tokens, token);
    CHANGED.Invoke();
}

void GameSkinsManager::Keep(int32_t skin)
{
    _chosen = skin;
    _prefs->SetAsync(key, skin);
}

void GameSkinsManager::Show(int32_t skin, const Ref<Transform>& place)
{
    Assets::Load<ViewTemplate>(skins[skin].view)->Instantiate(place->Object());
}

void GameSkinsManager::PutOnBoard()
{
    // The exchange notes the new index and returns the old one, so the same token isn't built
    // twice.
    if (std::exchange(_onBoard, _chosen) == _chosen)
        return;
    DestroyNow(_boardView->token->Object());
    _boardView->token = Assets::Load<ViewTemplate>(skins[_chosen].view)
                            ->Instantiate<BoardTokenController>(_boardView->Object());
    // The replacement is another object: the link has to point to it, and it has to be moved to
    // where the player stands.
    _links->Link(UILinkKey::Board_Player, _boardView->token);
    _board->MoveTokenToPosition(_board->CurrentPosition(), true, false);
}

}
